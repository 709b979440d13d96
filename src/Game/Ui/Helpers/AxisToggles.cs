using System.Numerics;

namespace Kelvar;

/// <summary>A switch for each coordinate. Templates write the letters of those that are on, such as "xz".</summary>
public readonly record struct AxisToggles(bool X, bool Y, bool Z)
{
    public static AxisToggles Parse(string text) => text.AsSpan().ContainsAnyExcept("xyz")
        ? throw new FormatException($"\"{text}\" must be made of the letters x, y and z.")
        : new AxisToggles(text.Contains('x'), text.Contains('y'), text.Contains('z'));

    /// <summary>Each coordinate from the first vector where its switch is on, and from the second where it is off.</summary>
    public Vector3 Choose(Vector3 on, Vector3 off) => new(X ? on.X : off.X, Y ? on.Y : off.Y, Z ? on.Z : off.Z);
}
