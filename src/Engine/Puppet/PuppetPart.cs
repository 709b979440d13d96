using System.Numerics;

namespace Kelvar.Engine;

/// <summary>One movable piece of a puppet.</summary>
/// <param name="Parent">Name of the part it hangs on; empty when that is the whole figure.</param>
/// <param name="Pivot">The point it turns about, in units of the figure with y downward.</param>
/// <param name="Drawing">Name of its recording.</param>
/// <param name="Scale">Size of the drawing in the figure. It is not 1 for parts taken from another figure.</param>
/// <param name="Shift">Place of the drawing in the figure.</param>
/// <param name="Turn">How far it follows a turn that a pose asks for.</param>
/// <param name="Drop">Units that it moves down for each degree that a pose turns it back, for jaws that slide instead.</param>
/// <param name="Softness">How far it swings after the figure's movements, from 0 to 1.</param>
public sealed record PuppetPart(
    string Name, string Parent, Vector2 Pivot, string Drawing, float Scale, Vector2 Shift, float Turn, float Drop, float Softness)
{
    /// <summary>Degrees by which it curls for each degree that it swings.</summary>
    public float Suppleness { get; init; }

    public PuppetStance Stance { get; init; } = PuppetStance.None;
}
