using System.Numerics;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>Draws the path of a chapter as stepping stones along its spline. Places on it are counted in nodes: 1.5 is half way from the second to the third.</summary>
public sealed partial class PathRenderer : Component
{
    private const float Stride = 42;

    /// <summary>How far a mask has to pass a stone, in nodes, until the stone has popped up.</summary>
    private const float PopLength = 0.1f;

    /// <summary>Half the size of the oval in which a node covers the path, and how far its middle lies below that of the node.</summary>
    private static readonly Vector2 NodeFoot = new(92, 72);

    private static readonly Vector2 NodeFootOffset = new(0, -20);

    private readonly List<Step> _steps = [];

    [Authored] private Spline _spline;
    [Authored] private Picture _stepTemplate;
    [Authored] private Sprite _regularLine;
    [Authored] private Sprite _pathExploredSkin;

    /// <param name="nodes">Where the nodes stand, in the order of the way.</param>
    public void Lay(List<Vector2> nodes)
    {
        if (_steps.Count > 0)
        {
            return;
        }

        var places = Enumerable.Range(0, (int)(_spline.Length / Stride) + 1).Select(i => _spline.GetLocationAlongSplineAtDistance(i * Stride).AsVector2()).ToList();
        List<int> stops = [0, .. nodes.Select(node => places.IndexOf(places.MinBy(place => Vector2.Distance(place, node))))];
        for (var leg = 0; leg < nodes.Count; leg++)
        {
            for (var i = stops[leg]; i < stops[leg + 1]; i++)
            {
                if (nodes.TrueForAll(node => ((places[i] - node - NodeFootOffset) / NodeFoot).Length() > 1))
                {
                    AddStep(places[i], leg - 1 + ((i - stops[leg]) * (1 - PopLength) / (stops[leg + 1] - stops[leg])));
                }
            }
        }
    }

    /// <param name="revealed">How far the path is seen at all.</param>
    /// <param name="explored">How far it has been walked.</param>
    public void SetMask(float revealed, float explored)
    {
        foreach (var (stone, place, size) in _steps)
        {
            var isExplored = place < explored;
            var passed = isExplored ? MathF.Min(revealed, explored) - place : revealed - place;
            stone.Art = isExplored ? _pathExploredSkin : _regularLine;
            stone.GameObject.Active = passed > 0;
            stone.Transform.LocalScale = new Vector3(new Vector2(size * Easing.Apply(Ease.OutBack, Math.Clamp(passed / PopLength, 0, 1))), 1);
        }
    }

    /// <summary>Stones get smaller towards the horizon.</summary>
    private void AddStep(Vector2 at, float place)
    {
        var stone = _stepTemplate.Instantiate(Transform);
        stone.Transform.AnchoredPosition = at;
        _steps.Add(new Step(stone, place, 0.91f - (at.Y / 5000)));
    }

    private readonly record struct Step(Picture Stone, float Place, float Size);
}
