using System.Numerics;
using System.Security.Cryptography;
using System.Text;
using Kelvar.Engine;

namespace Kelvar.Game.Tests.Monkeys;

/// <summary>
/// Chooses among the things that a finger can reach. What has seldom been chosen is tempting, and so is the way to a place in which the
/// monkey has seldom been, as far as it has learned that way. So it gets deep.
/// </summary>
internal sealed class Reach(int seed)
{
    private const int ChoicesInAnErrand = 24;

    private readonly Dictionary<string, int> _timesChosen = [];
    private readonly Dictionary<string, int> _visits = [];
    private readonly Dictionary<(string Place, string Thing), string> _doors = [];
    private readonly DrawList _drawn = new();
    private (string Place, string Thing)? _lastChoice;
    private Dictionary<string, int> _stepsToGoal = [];
    private int _choices;

    /// <summary>To be called before each act, with the view or popup that is on top.</summary>
    public void Arrive(string place)
    {
        _visits[place] = _visits.GetValueOrDefault(place) + 1;
        if (_lastChoice is { } door)
        {
            (_doors[door], _lastChoice) = (place, null);
        }

        if (++_choices % ChoicesInAnErrand == 0)
        {
            _stepsToGoal = CountSteps(_visits.MinBy(known => Chance(known.Key) * known.Value).Key);
        }

        if (_stepsToGoal.GetValueOrDefault(place, -1) == 0)
        {
            _stepsToGoal.Clear();
        }
    }

    /// <summary>Each topic has dice of its own in each act, so that one thing more or less on the screen changes no other throw.</summary>
    public Random Dice(string topic) => new(BitConverter.ToInt32(SHA256.HashData(Encoding.UTF8.GetBytes($"{seed} {_choices} {topic}"))));

    /// <typeparam name="THandler">What the thing must be able to do.</typeparam>
    public (GameObject Thing, Vector2 At)? Choose<THandler>(Stage stage, string place) where THandler : class
    {
        _drawn.Build(stage.Scenes);
        var kinds = _drawn.Steps.Where(step => step is { CatchesPointer: true, Graphic: not null })
            .Select(step => (Thing: FindHandler<THandler>(step.Graphic!.GameObject)!, step.Place))
            .Where(spot => spot.Thing != null && spot.Thing.GetComponent<Widget>() is not { Interactable: false } && IsOnStage(Inspection.MiddleOf(spot.Place)))
            .GroupBy(spot => NameOf(spot.Thing, place))
            .OrderBy(kind => Chance(kind.Key) / Appeal(place, kind.Key));
        foreach (var kind in kinds)
        {
            var dice = Dice($"where on {kind.Key}");
            var spots = dice.GetItems(kind.ToArray(), 4).Select(spot => (spot.Thing, At: SomewhereOn(spot.Place, dice)));
            foreach (var spot in spots.Where(spot => FindHandler<THandler>(Inspection.FindAt(stage, spot.At)) == spot.Thing))
            {
                (_timesChosen[kind.Key], _lastChoice) = (_timesChosen.GetValueOrDefault(kind.Key) + 1, (place, kind.Key));
                return spot;
            }
        }

        return null;
    }

    private static Vector2 SomewhereOn(RectTransform place, Random random)
    {
        var aside = new Vector2(random.NextSingle() - 0.5f, random.NextSingle() - 0.5f) * place.Size * 0.8f;
        return StageSpace.ToStage(place.TransformPoint(new Vector3(place.Rect.Center + aside, 0)));
    }

    /// <summary>Who draws the lowest of these, each divided by a weight, has been drawn by that weight.</summary>
    private double Chance(string topic) => -Math.Log(1 - Dice(topic).NextDouble());

    private double Appeal(string place, string thing)
    {
        var novelty = 1.0 / (1 + _timesChosen.GetValueOrDefault(thing));
        if (!_doors.TryGetValue((place, thing), out var behind) || behind == place)
        {
            return novelty;
        }

        var isOnTheWay = _stepsToGoal.TryGetValue(behind, out var left) && left < _stepsToGoal.GetValueOrDefault(place);
        return isOnTheWay ? 50 : novelty * Math.Min((double)_visits[place] / _visits[behind], 3);
    }

    private Dictionary<string, int> CountSteps(string goal)
    {
        var steps = new Dictionary<string, int> { [goal] = 0 };
        for (var far = 0; steps.ContainsValue(far); far++)
        {
            foreach (var (door, _) in _doors.Where(door => steps.GetValueOrDefault(door.Value, -1) == far))
            {
                steps.TryAdd(door.Place, far + 1);
            }
        }

        return steps;
    }

    private static bool IsOnStage(Vector2 at) => Math.Abs(at.X) < StageSpace.Size.X / 2 && Math.Abs(at.Y) < StageSpace.Size.Y / 2;

    /// <summary>The cells of the board are all alike, and the top bar is the same everywhere.</summary>
    private static string NameOf(GameObject thing, string place) =>
        thing.GetComponent<TileAnchor>() != null ? nameof(TileAnchor)
        : thing.GetComponentInParent<ZazAvadadTopBar>() != null ? Inspection.PathOf(thing)
        : place + Inspection.PathOf(thing);

    private static GameObject? FindHandler<THandler>(GameObject? from) where THandler : class =>
        from == null || from.GetComponent<THandler>() != null ? from : FindHandler<THandler>(from.Transform.Parent?.GameObject);
}
