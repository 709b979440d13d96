using System.Numerics;
using Kelvar.Engine;

namespace Kelvar.Game.Tests.Monkeys;

/// <summary>Chooses among the things that a finger can reach. What has seldom been chosen is the most tempting, so the monkey gets deep.</summary>
internal sealed class Reach(Random random)
{
    private readonly Dictionary<string, int> _timesChosen = [];
    private readonly DrawList _drawn = new();

    /// <typeparam name="THandler">What the thing must be able to do.</typeparam>
    /// <param name="place">The view or popup: the same button counts as another thing in another place.</param>
    public (GameObject Thing, Vector2 At)? Choose<THandler>(Stage stage, string place) where THandler : class
    {
        _drawn.Build(stage.Scenes);
        var kinds = _drawn.Steps.Where(step => step is { CatchesPointer: true, Graphic: not null })
            .Select(step => (Thing: FindHandler<THandler>(step.Graphic!.GameObject)!, At: Inspection.MiddleOf(step.Place)))
            .Where(spot => spot.Thing != null && spot.Thing.GetComponent<Widget>() is not { Interactable: false } && IsOnStage(spot.At))
            .GroupBy(spot => NameOf(spot.Thing, place))
            .OrderBy(kind => -Math.Log(1 - random.NextDouble()) * (1 + _timesChosen.GetValueOrDefault(kind.Key)));
        foreach (var kind in kinds)
        {
            var spots = kind.ToArray();
            random.Shuffle(spots);
            foreach (var spot in spots.Take(6).Where(spot => FindHandler<THandler>(Inspection.FindAt(stage, spot.At)) == spot.Thing))
            {
                _timesChosen[kind.Key] = _timesChosen.GetValueOrDefault(kind.Key) + 1;
                return spot;
            }
        }

        return null;
    }

    private static bool IsOnStage(Vector2 at) => Math.Abs(at.X) < StageSpace.Size.X / 2 && Math.Abs(at.Y) < StageSpace.Size.Y / 2;

    /// <summary>The bars are the same everywhere, and so are the cells of the board.</summary>
    private static string NameOf(GameObject thing, string place) =>
        thing.GetComponent<TileAnchor>() != null ? nameof(TileAnchor)
        : thing.Transform.GetComponentInParent<Zodireru.Navigation.PopupViewBase>() != null ? place + Inspection.PathOf(thing)
        : Inspection.PathOf(thing);

    private static GameObject? FindHandler<THandler>(GameObject? from) where THandler : class =>
        from == null || from.GetComponent<THandler>() != null ? from : FindHandler<THandler>(from.Transform.Parent?.GameObject);
}
