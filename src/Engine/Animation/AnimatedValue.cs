using System.Numerics;

namespace Kelvar.Engine;

/// <summary>
/// A value of an object that tracks can set: a number in X, a place or scale in X, Y and Z, a colour as red, green, blue and opacity.
/// </summary>
public abstract class AnimatedValue
{
    public abstract Vector4 Value { get; set; }
}

/// <summary>Something a timeline can move. <see cref="AnimationReader"/> lists the properties that files may name.</summary>
public interface IAnimated
{
    /// <summary>
    /// The value behind a track. <paramref name="part"/> is empty for the object itself; <paramref name="choices"/> lists the
    /// texts that the track switches between, in which case the value's X is an index into them. None when there is nothing
    /// to move: such a track rests.
    /// </summary>
    AnimatedValue? FindValue(string part, string property, IReadOnlyList<string> choices);
}
