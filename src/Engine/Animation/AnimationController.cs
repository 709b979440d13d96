namespace Kelvar.Engine;

public enum AnimationParameterKind
{
    Trigger,
    Bool,
    Integer,
    Float,
}

/// <summary>A value that code sets and transitions read. Triggers and bools are 0 or 1.</summary>
public sealed record AnimationParameter(string Name, AnimationParameterKind Kind, float Default);

/// <summary>
/// Everything that can happen to one kind of animated object: its states and what leads from one to another. Read from a file,
/// shared by all objects that play it, and never changed.
/// </summary>
public sealed class AnimationController
{
    public required string Name { get; init; }

    public required IReadOnlyList<AnimationParameter> Parameters { get; init; }

    public required IReadOnlyList<AnimationTarget> Targets { get; init; }

    /// <summary>Later layers have the last word about what they move.</summary>
    public required IReadOnlyList<AnimationLayer> Layers { get; init; }

    public IEnumerable<AnimationState> States => Layers.SelectMany(layer => layer.States);

    public AnimationState? FindState(string name) => States.FirstOrDefault(state => state.Name == name);

    public int IndexOfParameter(string name)
    {
        for (var i = 0; i < Parameters.Count; i++)
        {
            if (Parameters[i].Name == name)
            {
                return i;
            }
        }

        return -1;
    }
}

/// <summary>States of which one is current at any time. The first is where the layer starts.</summary>
public sealed class AnimationLayer
{
    public required string Name { get; init; }

    public required IReadOnlyList<AnimationState> States { get; init; }

    /// <summary>Transitions that lead away from every state.</summary>
    public required IReadOnlyList<AnimationTransition> FromAnyState { get; init; }

    /// <summary>Indices of the controller's targets that some state of this layer moves.</summary>
    public required IReadOnlyList<int> Targets { get; init; }

    /// <summary>Adds the distance from the resting value to what the layers before it set, instead of replacing it.</summary>
    public required bool Additive { get; init; }

    public int IndexOf(string state)
    {
        for (var i = 0; i < States.Count; i++)
        {
            if (States[i].Name == state)
            {
                return i;
            }
        }

        return -1;
    }
}

/// <summary>One thing that an object can be doing.</summary>
public sealed class AnimationState
{
    public required string Name { get; init; }

    /// <summary>Seconds at normal speed.</summary>
    public required float Duration { get; init; }

    public required float Speed { get; init; }

    public required bool Loop { get; init; }

    /// <summary>One entry for each target of the layer; none where the state leaves the value at rest.</summary>
    public required IReadOnlyList<AnimationTrack?> Tracks { get; init; }

    /// <summary>In order of time.</summary>
    public required IReadOnlyList<AnimationEvent> Events { get; init; }

    public required IReadOnlyList<AnimationTransition> Transitions { get; init; }
}

/// <summary>A moment in a state that code is told about.</summary>
public sealed record AnimationEvent(string Name, float Time, string Text);

/// <summary>Leads to another state as soon as its conditions hold and the state has played up to a point.</summary>
/// <param name="To">Index of the state in its layer.</param>
/// <param name="ExitTime">The point, as a share of the state's duration: 0 for at once, 1 for its end.</param>
/// <param name="Blend">Seconds in which the old pose melts into the new one.</param>
public sealed record AnimationTransition(int To, IReadOnlyList<AnimationCondition> Conditions, float ExitTime, float Blend)
{
    internal bool NeedsTrigger { get; init; }
}

public enum AnimationComparison
{
    Equal,
    NotEqual,
    Less,
    Greater,
}

/// <summary>Compares a parameter, named by its index, with a number.</summary>
public readonly record struct AnimationCondition(int Parameter, AnimationComparison Comparison, float Value)
{
    public bool Holds(float value) => Comparison switch
    {
        AnimationComparison.Equal => value == Value,
        AnimationComparison.NotEqual => value != Value,
        AnimationComparison.Less => value < Value,
        _ => value > Value,
    };
}
