using System.Numerics;
using Kelvar.Data;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>
/// Lets one of the dragons below it do something of its own now and then, often in the way of its species, while that dragon has nothing else to do.
/// </summary>
public sealed partial class DragonGestures : Component
{
    private const string Calm = "calm";

    /// <summary>How often a dragon does what it has a reason for, or else what only its species does.</summary>
    private const float ShareOfReasons = 0.6f;
    private const float ShareOfSpecies = 0.35f;

    /// <summary>Seconds in which a gesture gives way to something that matters.</summary>
    private const float GivingWay = 0.12f;

    /// <summary>Has the names of the species. At first comes the rest between two gestures, and then what those do that have no way of their own.</summary>
    [Authored] private AnimationController _ways;

    /// <summary>The states in which a dragon has time. One without a state machine always has.</summary>
    [Authored] private string[] _leisure = [];

    /// <summary>What all of them do besides.</summary>
    [Authored] private string[] _habits = [];

    /// <summary>The least and the most seconds between two gestures.</summary>
    [Authored] private Vector2 _pause = new(5, 11);

    private readonly List<Puppet> _dragons = [];
    private readonly List<Gesture> _gestures = [];
    private Puppet? _dragon;
    private string _habit = "";
    private float _wait;

    /// <summary>What somebody does rather than pass the time. None for who is at ease.</summary>
    public Func<Puppet, string?>? FindReason { get; set; }

    /// <summary>Something has happened at this place. Whoever is nearest and has time answers to it.</summary>
    public void Answer(string way, Vector3 place)
    {
        FindIdle();
        if (_dragons.MinBy(dragon => Vector3.DistanceSquared(dragon.Transform.Position, place)) is { } nearest)
        {
            Wait();
            Play(nearest, way);
        }
    }

    protected override void OnEnabled() => Wait();

    protected override void OnAnimate()
    {
        for (var i = _gestures.Count - 1; i >= 0; i--)
        {
            if (!GoesOn(_gestures[i]))
            {
                _gestures.RemoveAt(i);
            }
        }

        if (_gestures.Count == 0 && (_wait -= FrameTime.DeltaTime) <= 0)
        {
            Wait();
            Choose();
        }
    }

    protected override void OnDisabled()
    {
        foreach (var gesture in _gestures.Where(static gesture => gesture.Dragon.IsAlive))
        {
            gesture.Course.Rebind();
        }

        _gestures.Clear();
    }

    private void Wait() => _wait = float.Lerp(_pause.X, _pause.Y, Chance.Dice.NextSingle());

    /// <summary>Whoever had the last turn lets the others go first.</summary>
    private void Choose()
    {
        FindIdle();
        if (_dragons.Count > 1)
        {
            _dragons.Remove(_dragon!);
        }

        if (_dragons.Count > 0)
        {
            var dragon = _dragons[Chance.Dice.Next(_dragons.Count)];
            Play(dragon, FindWay(dragon));
        }
    }

    private void FindIdle()
    {
        _dragons.Clear();
        GameObject.GetComponentsInChildren(_dragons);
        _dragons.RemoveAll(dragon => !HasTime(dragon));
    }

    private void Play(Puppet dragon, string way)
    {
        _dragon = dragon;
        if (_gestures.Find(gesture => gesture.Dragon == dragon) is not { } gesture)
        {
            gesture = new(dragon, new Timeline(_ways, dragon.Gestures) { FollowsTransitions = false });
            _gestures.Add(gesture);
            gesture.Course.Play(way);
        }
        else if (gesture.Course.GetState().Name != way)
        {
            gesture.Course.Play(way, blend: GivingWay);
        }
    }

    private bool GoesOn(Gesture gesture)
    {
        var (dragon, course) = gesture;
        if (!dragon.IsAlive)
        {
            return false;
        }

        if (course.GetState().Name != Calm && !HasTime(dragon))
        {
            course.Play(Calm, blend: GivingWay);
        }

        course.Update(FrameTime.DeltaTime);
        if (course.GetState().NormalizedTime < 1)
        {
            return true;
        }

        course.Rebind();
        return false;
    }

    private bool HasTime(Puppet dragon) => dragon is { IsActiveAndEnabled: true, Model: not null, Color.A: >= 1 }
        && (dragon.GetComponent<Animator>() is not { Controller: not null } motions || _leisure.Contains(motions.Timeline.GetState().Name));

    private string FindWay(Puppet dragon)
    {
        if (FindReason?.Invoke(dragon) is { } reason && Chance.Dice.NextSingle() < ShareOfReasons)
        {
            return reason;
        }

        if (_habits.Length > 1 && Chance.Dice.NextSingle() >= ShareOfSpecies)
        {
            string[] others = [.. _habits.Where(habit => habit != _habit)];
            return _habit = others[Chance.Dice.Next(others.Length)];
        }

        var species = DatabaseManager.Content.Find<DragonDatabase>()?.GetDragonById(dragon.Model!.Name.Split('/')[0])?.Species ?? DragonSpecies.Invalid;
        return SpeciesWays.Find(_ways, species) ?? _ways.Layers[0].States[1].Name;
    }

    private sealed record Gesture(Puppet Dragon, Timeline Course);
}
