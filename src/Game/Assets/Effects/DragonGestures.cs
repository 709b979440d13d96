using System.Numerics;
using Kelvar.Data;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>
/// Lets one of the dragons below it do something of its own now and then, in the way of its species, while that dragon has nothing else to do.
/// </summary>
public sealed partial class DragonGestures : Component
{
    private const string Calm = "calm";
    private const string Startled = "wince";

    /// <summary>Seconds in which a gesture gives way to something that matters.</summary>
    private const float GivingWay = 0.12f;

    /// <summary>Has the names of the species. At first comes the rest between two gestures, and then what those do that have no way of their own.</summary>
    [Authored] private AnimationController _ways;

    /// <summary>The states in which a dragon has time. One without a state machine always has.</summary>
    [Authored] private string[] _leisure = [];

    /// <summary>The least and the most seconds between two gestures.</summary>
    [Authored] private Vector2 _pause = new(5, 11);

    private readonly List<Puppet> _dragons = [];
    private Puppet? _dragon;
    private Timeline? _gesture;
    private float _wait;

    /// <summary>Something bad has happened at this place. Whoever is nearest and has time for it winces.</summary>
    public void Startle(Vector3 place)
    {
        FindIdle();
        if (_dragons.MinBy(dragon => Vector3.DistanceSquared(dragon.Transform.Position, place)) is { } nearest)
        {
            Play(nearest, Startled);
        }
    }

    protected override void OnEnabled() => Wait();

    protected override void OnAnimate()
    {
        if (_gesture is not null)
        {
            GoOn(_gesture);
        }
        else if ((_wait -= FrameTime.DeltaTime) <= 0)
        {
            Wait();
            Choose();
        }
    }

    protected override void OnDisabled() => End();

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
        End();
        (_dragon, _gesture) = (dragon, new Timeline(_ways, dragon.Gestures) { FollowsTransitions = false });
        _gesture.Play(way);
    }

    private void GoOn(Timeline gesture)
    {
        if (!_dragon.IsAlive)
        {
            _gesture = null;
            return;
        }

        if (gesture.GetState().Name != Calm && !HasTime(_dragon))
        {
            gesture.Play(Calm, blend: GivingWay);
        }

        gesture.Update(FrameTime.DeltaTime);
        if (gesture.GetState().NormalizedTime >= 1)
        {
            End();
        }
    }

    private void End()
    {
        if (_dragon.IsAlive)
        {
            _gesture?.Rebind();
        }

        _gesture = null;
    }

    private bool HasTime(Puppet dragon) => dragon is { IsActiveAndEnabled: true, Model: not null, Color.A: >= 1 }
        && (dragon.GetComponent<Animator>() is not { Controller: not null } motions || _leisure.Contains(motions.Timeline.GetState().Name));

    private string FindWay(Puppet dragon)
    {
        var species = DatabaseManager.Content.Find<DragonDatabase>()?.GetDragonById(dragon.Model!.Name.Split('/')[0])?.Species ?? DragonSpecies.Invalid;
        return SpeciesWays.Find(_ways, species) ?? _ways.Layers[0].States[1].Name;
    }
}
