using System.Numerics;

namespace Kelvar.Engine;

/// <summary>How scrolled content moves by itself: it glides on after a drag and springs back to its edges.</summary>
internal sealed class ScrollMotion
{
    /// <summary>What is left of the speed after a second.</summary>
    private const float Glide = 0.08f;
    private const float Spring = 14;
    private const float Still = 10;

    private double _trackedAt;

    public Vector2 Velocity { get; set; }

    /// <summary>Since the finger moved last.</summary>
    public double SecondsOfRest => FrameTime.RealtimeSinceStartup - _trackedAt;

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
        var back = new Vector2(StepAxis(overshoot.X, seconds), StepAxis(overshoot.Y, seconds));
        Velocity = new Vector2(overshoot.X == 0 ? Velocity.X : 0, overshoot.Y == 0 ? Velocity.Y : 0) * MathF.Pow(Glide, seconds);
        if (Velocity.LengthSquared() < Still * Still)
        {
            Velocity = Vector2.Zero;
        }

        return back + (Velocity * seconds);
    }

    private static float StepAxis(float overshoot, float seconds) =>
        MathF.Abs(overshoot) < 0.5f ? -overshoot : -overshoot * Math.Min(1, seconds * Spring);
}
