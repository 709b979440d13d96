namespace Kelvar.Engine;

/// <summary>
/// Waits for something in an animation. As content can be faulty and objects go away, no such wait outlasts ten seconds of game
/// time beyond what it waits for.
/// </summary>
public abstract class AnimationWait(Timeline timeline, string goal, float expected = 0) : Waitable
{
    private const float Patience = 10;

    private readonly double _end = FrameTime.GameTime + expected + Patience;

    protected Timeline Timeline { get; } = timeline;

    public sealed override bool KeepWaiting
    {
        get
        {
            if (IsOver)
            {
                return false;
            }

            if (FrameTime.GameTime < _end)
            {
                return true;
            }

            Log.Warning($"The animation \"{Timeline.Controller.Name}\" did not {goal} in time. What waited for it goes on.");
            return false;
        }
    }

    protected abstract bool IsOver { get; }
}

/// <summary>Waits until a state is current. A visit that is over by the next look counts too.</summary>
public sealed class WaitForStateEntered(Timeline timeline, string state) : AnimationWait(timeline, $"enter \"{state}\"")
{
    private readonly int _entries = timeline.CountEntries(state);

    protected override bool IsOver => Timeline.CountEntries(state) != _entries || Timeline.FindCurrent(state) is not null;
}

/// <summary>Waits until a state has played to its end once or is no longer current. It is over at once when the state isn't current.</summary>
public sealed class WaitForStateEnded(Timeline timeline, string state)
    : AnimationWait(timeline, $"end \"{state}\"", timeline.FindCurrent(state)?.State.Duration ?? 0)
{
    private readonly int _entries = timeline.CountEntries(state);

    protected override bool IsOver =>
        Timeline.FindCurrent(state) is not { NormalizedTime: < 1 } current || current.Entries != _entries;
}

/// <summary>Waits for the next event of a name, or for the next of any.</summary>
public sealed class WaitForAnimationEvent(Timeline timeline, string? name = null)
    : AnimationWait(timeline, name is null ? "reach an event" : $"reach the event \"{name}\"")
{
    private readonly int _count = timeline.CountEvents(name);

    protected override bool IsOver => Timeline.CountEvents(name) != _count;
}
