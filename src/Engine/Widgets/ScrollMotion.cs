using System.Numerics;

namespace Kelvar.Engine;

/// <summary>How scrolled content moves by itself: it glides on after a drag, swings over its edges and back, and follows wheel and keys softly.</summary>
internal sealed class ScrollMotion
{
    /// <summary>What is left of the speed after a second.</summary>
    private const float Glide = 0.08f;

    /// <summary>How fast the edges pull back what has left them. It never swings to the other side.</summary>
    private const float Spring = 18;

    /// <summary>How fast the content follows the wheel: nearly all of a turn is seen within a tenth of a second.</summary>
    private const float Haste = 24;
    private const float Still = 10;

    private double _trackedAt;

    public Vector2 Velocity { get; private set; }

    /// <summary>What wheel and keys still have to move.</summary>
    public Vector2 Way { get; set; }

    /// <summary>Since the finger moved last.</summary>
    public double SecondsOfRest => FrameTime.RealtimeSinceStartup - _trackedAt;

    /// <summary>Goes on at this speed alone.</summary>
    public void Set(Vector2 velocity) => (Velocity, Way) = (velocity, Vector2.Zero);

    /// <summary>Takes the speed of the finger, smoothed over the last few movements.</summary>
    public void Track(Vector2 movement)
    {
        _trackedAt = FrameTime.RealtimeSinceStartup;
        var speed = movement / MathF.Max(FrameTime.UnscaledDeltaTime, 0.001f);
        Velocity = Vector2.Lerp(Velocity, speed, Math.Min(1, FrameTime.UnscaledDeltaTime * 20));
    }

    /// <summary>A finger that rested before it left gives no speed.</summary>
    public void Release(bool glides)
    {
        if (!glides || SecondsOfRest > 0.1)
        {
            Velocity = Vector2.Zero;
        }
    }

    /// <summary>The movement of this frame, given how far the content has left its edges.</summary>
    public Vector2 Step(Vector2 overshoot, float seconds)
    {
        var (x, speedX) = StepAxis(overshoot.X, Velocity.X, seconds);
        var (y, speedY) = StepAxis(overshoot.Y, Velocity.Y, seconds);
        Velocity = new Vector2(speedX, speedY);
        var followed = Way.LengthSquared() < 1 ? Way : Way * (1 - MathF.Exp(-Haste * seconds));
        Way -= followed;
        return new Vector2(x, y) + followed;
    }

    private static (float Moved, float Speed) StepAxis(float overshoot, float speed, float seconds)
    {
        if (overshoot == 0)
        {
            var slower = speed * MathF.Pow(Glide, seconds);
            return MathF.Abs(slower) < Still ? (0, 0) : (slower * seconds, slower);
        }

        if (MathF.Abs(overshoot) < 0.5f && MathF.Abs(speed) < Still)
        {
            return (-overshoot, 0);
        }

        var (pull, left) = (speed + (Spring * overshoot), MathF.Exp(-Spring * seconds));
        return (((overshoot + (pull * seconds)) * left) - overshoot, (speed - (Spring * pull * seconds)) * left);
    }
}
