using SkiaSharp;

namespace Kelvar.Engine;

/// <summary>
/// The screen that was seen last, fading away over the one that has come. Nothing waits for it, touches go through, and it is switched off
/// the rest of the time.
/// </summary>
public sealed partial class ScreenFade : Graphic
{
    private const float UsualSeconds = 0.15f;
    private const float SlowSeconds = 0.4f;

    private SKImage? _still;
    private float _seconds = UsualSeconds;
    private float _left;

    public ScreenFade() => CatchesPointer = false;

    /// <summary>To be called just before the screen changes. Several changes in a row are one for the eye.</summary>
    public void Begin()
    {
        if (!GameObject.Active && Stage.Current.TakeStill?.Invoke() is { } still)
        {
            _still = still;
            _left = _seconds = UsualSeconds;
            GameObject.Active = true;
        }
    }

    /// <summary>Gives the change that has just begun more time, for clouds that come up and would else be there at once.</summary>
    public void SlowDown()
    {
        _left *= SlowSeconds / _seconds;
        _seconds = SlowSeconds;
    }

    public override void Draw(Painter painter)
    {
        if (_still is not null)
        {
            // Quickly at first: texts of both screens over each other can't be read.
            painter.DrawScreen(_still, Color.White.WithAlpha(MathF.Pow(Math.Clamp(_left / _seconds, 0, 1), 3)));
        }
    }

    protected override void OnLateFrame()
    {
        _left -= FrameTime.SteadyDeltaTime;
        if (_left <= 0)
        {
            GameObject.Active = false;
        }
    }

    protected override void OnDisabled()
    {
        _still?.Dispose();
        _still = null;
    }
}
