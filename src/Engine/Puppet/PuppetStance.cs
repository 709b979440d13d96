using System.Numerics;

namespace Kelvar.Engine;

/// <summary>
/// How a part of one figure lies in the air, so that a single animation lets figures of any build fly. The animation's value
/// "soar" brings turn, bend and move, and "flight" the span.
/// </summary>
/// <param name="Turn">Degrees, clockwise.</param>
/// <param name="Bend">Degrees by which its tip turns further.</param>
/// <param name="Span">The length to which it unfolds, if it is shorter.</param>
/// <param name="Beat">How far it follows the beat of an animation.</param>
public sealed record PuppetStance(float Turn = 0, float Bend = 0, Vector2 Move = default, float Span = 0, float Beat = 1)
{
    public static readonly PuppetStance None = new();
}
