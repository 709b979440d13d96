using System.Numerics;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>Shows a drawing over its rectangle, and covers no more than the drawing's outline to do so.</summary>
public sealed partial class UITightImage : MeshGraphic
{
    private static readonly Vector2[] WholeFrame = [new(0, 0), new(1, 0), new(1, 1), new(0, 1)];

    /// <summary>None shows a plain area of the colour.</summary>
    [Authored]
    public Sprite? Art { get; set; }

    public override Sprite? MainTexture => Art;

    protected override void OnPopulateMesh(List<UIVertex> vertices, List<int> indices)
    {
        var rect = Transform.Rect;
        foreach (var corner in Art is null ? WholeFrame : SpriteShapes.OutlineOf(Art))
        {
            vertices.Add(new UIVertex(new Vector3(rect.Min + (corner * rect.Size), 0), Color, corner));
        }

        for (var i = 2; i < vertices.Count; i++)
        {
            indices.AddRange(0, i - 1, i);
        }
    }
}
