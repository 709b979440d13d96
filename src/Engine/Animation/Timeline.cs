using System.Numerics;

namespace Kelvar.Engine;

/// <summary>What a layer is doing at this moment.</summary>
/// <param name="NormalizedTime">1 at the state's end. Loops go on counting: 2.5 is the middle of the third round.</param>
/// <param name="Entries">How often the state has been entered so far, this time included.</param>
public readonly record struct StateInfo(AnimationState State, int Layer, float NormalizedTime, int Entries)
{
    public string Name => State.Name;
}

/// <summary>
/// Plays a controller on something animated. State machines and simple clip players are both this class.
/// </summary>
public sealed class Timeline
{
    private readonly TimelineLayer[] _layers;
    private readonly float[] _parameters;
    private readonly AnimatedValue?[] _values;
    private readonly Vector4[] _rest;
    private readonly Vector4[] _pose;
    private readonly Dictionary<string, int> _events;
    private int _allEvents;

    public Timeline(AnimationController controller, IAnimated animated)
    {
        Controller = controller;
        _parameters = new float[controller.Parameters.Count];
        _values = [.. controller.Targets.Select(target => animated.FindValue(target.Part, target.Property, target.Choices))];
        _rest = [.. _values.Select(value => value?.Value ?? Vector4.Zero)];
        _pose = [.. _rest];
        _events = controller.States.SelectMany(state => state.Events).DistinctBy(known => known.Name).ToDictionary(known => known.Name, _ => 0);
        _layers = [.. controller.Layers.Select((layer, index) => new TimelineLayer(this, layer, index))];
        ResetParameters();
        foreach (var layer in _layers)
        {
            layer.Enter(0, 0, 0);
        }
    }

    /// <summary>An event of a state was reached. They come in order, each once a round.</summary>
    public event Action<AnimationEvent>? EventReached;

    public event Action<StateInfo>? StateEntered;

    public event Action<StateInfo>? StateLeft;

    public AnimationController Controller { get; }

    public float Speed { get; set; } = 1;

    /// <summary>Whether transitions are followed. A player of single clips stays where it was put.</summary>
    public bool FollowsTransitions { get; init; } = true;

    public StateInfo GetState(int layer = 0) => _layers[layer].Info;

    /// <summary>The state's course when it is current in some layer.</summary>
    public StateInfo? FindCurrent(string state)
    {
        foreach (var layer in _layers)
        {
            if (layer.Info.Name == state)
            {
                return layer.Info;
            }
        }

        return null;
    }

    /// <summary>How often a state has been entered. Compare two counts to learn of a visit however short it was.</summary>
    public int CountEntries(string state)
    {
        foreach (var layer in _layers)
        {
            var index = layer.Definition.IndexOf(state);
            if (index >= 0)
            {
                return layer.EntriesOf(index);
            }
        }

        return 0;
    }

    /// <summary>How often events have been reached: those of one name, or all.</summary>
    public int CountEvents(string? name = null) => name is null ? _allEvents : _events.GetValueOrDefault(name);

    /// <summary>Makes a state current at once. Events before <paramref name="normalizedTime"/> are skipped; from 1 on there are none.</summary>
    /// <param name="layer">Index of the layer, or -1 for the first that has the state.</param>
    public void Play(string state, int layer = -1, float normalizedTime = 0, float blend = 0)
    {
        foreach (var candidate in _layers)
        {
            var index = layer < 0 || layer == candidate.Index ? candidate.Definition.IndexOf(state) : -1;
            if (index >= 0)
            {
                candidate.Play(index, normalizedTime, blend);
                return;
            }
        }

        Log.Error($"The animation \"{Controller.Name}\" has no state \"{state}\". It has {string.Join(", ", Controller.States.Select(known => known.Name))}.");
    }

    /// <summary>Moves on: fires the events on the way, then changes state at most once a layer, then sets the values.</summary>
    public void Update(float seconds)
    {
        var moved = false;
        foreach (var layer in _layers)
        {
            moved |= layer.Advance(seconds * Speed);
        }

        if (moved)
        {
            Apply();
        }
    }

    /// <summary>Sets all values to the pose of this moment.</summary>
    public void Apply()
    {
        _rest.CopyTo(_pose, 0);
        foreach (var layer in _layers)
        {
            layer.Pose(_pose, _rest);
        }

        for (var i = 0; i < _values.Length; i++)
        {
            if (_values[i] is { } value)
            {
                value.Value = _pose[i];
            }
        }
    }

    /// <summary>Back to the first states, the default parameters and the values found at the start.</summary>
    public void Rebind()
    {
        ResetParameters();
        foreach (var layer in _layers)
        {
            layer.Play(0, 0, 0);
            layer.Settle();
        }

        Apply();
    }

    /// <summary>The value of a parameter. Triggers and bools are 0 or 1.</summary>
    public float GetParameter(string name) => FindParameter(name) is var index and >= 0 ? _parameters[index] : 0;

    /// <summary>Sets a parameter. A trigger stays set until a transition uses it or it is set back to 0.</summary>
    public void SetParameter(string name, float value)
    {
        if (FindParameter(name) is var index and >= 0)
        {
            _parameters[index] = value;
        }
    }

    public void ResetParameters()
    {
        for (var i = 0; i < _parameters.Length; i++)
        {
            _parameters[i] = Controller.Parameters[i].Default;
        }
    }

    /// <summary>Tells listeners that came after the start which states are current.</summary>
    internal void Announce()
    {
        foreach (var layer in _layers)
        {
            StateEntered?.Invoke(layer.Info);
        }
    }

    /// <summary>Tells listeners that the current states are over, because the animated object goes away.</summary>
    internal void Leave()
    {
        foreach (var layer in _layers)
        {
            layer.Leave();
        }
    }

    internal float ParameterAt(int index) => _parameters[index];

    internal Vector4 PoseAt(int target) => _pose[target];

    internal void RaiseEvent(AnimationEvent reached)
    {
        _allEvents++;
        _events[reached.Name]++;
        EventReached?.Invoke(reached);
    }

    internal void RaiseEntered(in StateInfo state) => StateEntered?.Invoke(state);

    internal void RaiseLeft(in StateInfo state) => StateLeft?.Invoke(state);

    internal bool AllHold(IReadOnlyList<AnimationCondition> conditions)
    {
        for (var i = 0; i < conditions.Count; i++)
        {
            if (!conditions[i].Holds(_parameters[conditions[i].Parameter]))
            {
                return false;
            }
        }

        return true;
    }

    internal void UseTriggers(IReadOnlyList<AnimationCondition> conditions)
    {
        for (var i = 0; i < conditions.Count; i++)
        {
            if (Controller.Parameters[conditions[i].Parameter].Kind == AnimationParameterKind.Trigger)
            {
                _parameters[conditions[i].Parameter] = 0;
            }
        }
    }

    private int FindParameter(string name)
    {
        var index = Controller.IndexOfParameter(name);
        if (index < 0)
        {
            Log.Error($"The animation \"{Controller.Name}\" has no parameter \"{name}\". It has {string.Join(", ", Controller.Parameters.Select(known => known.Name))}.");
        }

        return index;
    }
}
