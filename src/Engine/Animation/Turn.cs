using System.Numerics;

namespace Kelvar.Engine;

/// <summary>
/// How a figure turns round, which is drawn from one side only: it ducks, rears up with a hop, is seen from the other side from one frame
/// to the next while it moves most, and lands again.
/// </summary>
/// <param name="side">1 as it is drawn, -1 turned round, and what lies between is the way there.</param>
internal readonly struct Turn(float side)
{
    /// <summary>Share of the way to the middle after which it has left the ground.</summary>
    private const float TakeOff = 0.4f;

    private readonly float _duck = MathF.Sin(MathF.PI * Math.Clamp((1 - MathF.Abs(side)) / (2 * TakeOff), 0, 1));
    private readonly float _leap = Easing.Apply(Ease.Smooth, Math.Clamp((1 - MathF.Abs(side) - TakeOff) / (1 - TakeOff), 0, 1));

    public bool IsTurned => side < 0;

    /// <summary>Without the change of sides. It is never narrow.</summary>
    public Vector2 Stretch => new(1 + (0.05f * _duck) - (0.1f * _leap), 1 - (0.08f * _duck) + (0.06f * _leap));

    /// <summary>Degrees by which its head comes up and back.</summary>
    public float Rearing => (20 * _leap) - (4 * _duck);

    /// <summary>Of its height.</summary>
    public float Rise => (0.12f * _leap) - (0.02f * _duck);
}
