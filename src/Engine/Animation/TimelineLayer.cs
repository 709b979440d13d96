/*
 * Plays one layer's current state and turns its time into values. Advance lets MoveOn fire the
 * events that the step passes, then ChangeState may follow one transition; a true result makes the
 * timeline pose again. Pose writes into the array that the layers share, so it builds on what
 * earlier layers left there. Event handlers run in the midst of this and may call Play, so _visit
 * tells whether the state is still in the same visit.
 */
using System.Numerics;

namespace Kelvar.Engine;

/// <summary>The running half of an <see cref="AnimationLayer"/>: its current state and how far that has played.</summary>
internal sealed class TimelineLayer(Timeline timeline, AnimationLayer definition, int index)
{
    private readonly int[] _entries = new int[definition.States.Count];
    private readonly Vector4[] _blendFrom = new Vector4[definition.Targets.Count];

    /// <summary>
    /// A parameter can change the pose while the time stands still, so such a layer reports
    /// movement at each update.
    /// </summary>
    private readonly bool _followsParameter = definition.States.Any(state => state.Tracks.Any(track => track is { Parameter: >= 0 }));

    private int _current;
    private int _posedVisit;
    /// <summary>
    /// Goes up at each entry, because comparing _current would miss a state that is played anew.
    /// </summary>
    private int _visit;
    private int _rounds;
    private int _nextEvent;
    private float _time;
    private float _blendTime;
    private float _blendLength;
    private bool _unseen;
    private bool _left;

    public AnimationLayer Definition => definition;

    public int Index => index;

    public StateInfo Info => new(State, index, NormalizedTime, _entries[_current]);

    private AnimationState State => definition.States[_current];

    /// <summary>
    /// Two rounds and 1 second of a 2 second state give 2.5. A state without duration counts as
    /// ended at once.
    /// </summary>
    private float NormalizedTime => State.Duration > 0 ? _rounds + _time / State.Duration : 1;

    public int EntriesOf(int state) => _entries[state];

    /// <summary>Changes state for the code above, which must get to see it before any transition leads away again.</summary>
    public void Play(int state, float normalizedTime, float blend)
    {
        Leave();
        Enter(state, normalizedTime, blend);
        _unseen = true;
    }

    /// <summary>Tells that the current state is over, once.</summary>
    public void Leave()
    {
        if (!_left)
        {
            _left = true;
            timeline.RaiseLeft(Info);
        }
    }

    /// <summary>Lets transitions leave the state in the next update already.</summary>
    public void Settle() => _unseen = false;

    public void Enter(int state, float normalizedTime, float blend)
    {
        StartBlend(blend);
        _current = state;
        _left = false;
        _visit++;
        _entries[state]++;
        _rounds = 0;
        _time = Math.Clamp(normalizedTime, 0, 1) * State.Duration;
        _nextEvent = normalizedTime >= 1 ? State.Events.Count : FirstEventFrom(_time);
        timeline.RaiseEntered(Info);
    }

    /// <summary>Moves on in time. False when the layer rests and its pose is the one before.</summary>
    public bool Advance(float seconds)
    {
        var (visit, time, posed) = (_visit, _time, _posedVisit);
        // Read before the time is added, so that the update in which a blend ends still poses its
        // final value.
        var blends = _blendTime < _blendLength;
        _blendTime += seconds;
        MoveOn(seconds * State.Speed, visit);
        if (visit == _visit && !_unseen && timeline.FollowsTransitions)
        {
            ChangeState();
        }

        _unseen = false;
        return blends || _time != time || _visit != posed || _followsParameter;
    }

    public void Pose(Vector4[] pose, Vector4[] rest)
    {
        _posedVisit = _visit;
        var blend = _blendTime < _blendLength ? Easing.Apply(Ease.Smooth, _blendTime / _blendLength) : 1;
        for (var i = 0; i < definition.Targets.Count; i++)
        {
            var target = definition.Targets[i];
            var value = Evaluate(State.Tracks[i], rest[target]);
            if (timeline.Controller.Targets[target].Choices.Count > 0)
            {
                // A target with choices switches at once, with no blend or sum. Without a track,
                // an additive layer keeps what earlier layers chose.
                pose[target] = State.Tracks[i] is null && definition.Additive ? pose[target] : value;
                continue;
            }

            if (definition.Additive)
            {
                // Adds the offset from rest: rest 10, pose 12 and a track at 15 give 17.
                value += pose[target] - rest[target];
            }

            pose[target] = blend < 1 ? Vector4.Lerp(_blendFrom[i], value, blend) : value;
        }
    }

    private Vector4 Evaluate(AnimationTrack? track, Vector4 rest) =>
        track is null ? rest : track.Evaluate(track.Parameter < 0 ? _time : timeline.ParameterAt(track.Parameter));

    /// <summary>An event's handler may play another state, which ends this one's course on the spot.</summary>
    private void MoveOn(float seconds, int visit)
    {
        // With a duration of 2, a time of 1.5 and a step of 1, end is 2.5: the events left in this
        // round fire, then those up to 0.5 of the next, and _time becomes 0.5.
        var end = _time + seconds;
        while (true)
        {
            while (_nextEvent < State.Events.Count && State.Events[_nextEvent].Time <= end)
            {
                var reached = State.Events[_nextEvent++];
                _time = reached.Time;
                timeline.RaiseEvent(reached);
                if (visit != _visit)
                {
                    // _time belongs to the new visit now, so the rest of the step is dropped.
                    return;
                }
            }

            if (end < State.Duration || !State.Loop)
            {
                _time = Math.Min(end, State.Duration);
                return;
            }

            end -= State.Duration;
            _rounds++;
            _nextEvent = 0;
        }
    }

    private void ChangeState()
    {
        var transition = FindTransition(definition.FromAnyState, fromAnyState: true) ?? FindTransition(State.Transitions, fromAnyState: false);
        if (transition is not null)
        {
            // Cleared before the handlers run, so that a trigger set again by one of them stays
            // set.
            timeline.UseTriggers(transition.Conditions);
            Leave();
            Enter(transition.To, 0, transition.Blend);
        }
    }

    private AnimationTransition? FindTransition(IReadOnlyList<AnimationTransition> transitions, bool fromAnyState)
    {
        for (var i = 0; i < transitions.Count; i++)
        {
            var transition = transitions[i];
            // With no trigger to use up, the conditions could go on holding and restart the state
            // at each update.
            var restarts = fromAnyState && transition.To == _current && !transition.NeedsTrigger;
            if (!restarts && NormalizedTime >= transition.ExitTime && timeline.AllHold(transition.Conditions))
            {
                return transition;
            }
        }

        return null;
    }

    private void StartBlend(float seconds)
    {
        _blendTime = 0;
        _blendLength = seconds;
        for (var i = 0; seconds > 0 && i < definition.Targets.Count; i++)
        {
            // Taken from the pose last applied, so a blend that is broken off goes on from where
            // it was.
            _blendFrom[i] = timeline.PoseAt(definition.Targets[i]);
        }
    }

    private int FirstEventFrom(float time)
    {
        var next = 0;
        // Events must be sorted by time. With events at 0.2, 0.5 and 0.8, a start at 0.5 gives
        // index 1, and the one at 0.5 still fires.
        while (next < State.Events.Count && State.Events[next].Time < time)
        {
            next++;
        }

        return next;
    }
}
