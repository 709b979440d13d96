using System.Numerics;
using SkiaSharp;

namespace Kelvar.Engine;

/// <summary>
/// The screen that was seen last. It fades away over the one that has come, or lies there until that one has slid over it. Nothing waits
/// for it, touches go through, and it is switched off the rest of the time.
/// </summary>
public sealed partial class ScreenFade : Graphic
{
    private const float UsualSeconds = 0.2f;
    private const float SlowSeconds = 0.4f;
    private const float GlideSeconds = 0.34f;

    /// <summary>Changes that follow sooner belong to the same one.</summary>
    private const float GlidingSeconds = 0.06f;

    private const float LongestHold = 0.3f;
    private const float FirstStep = 1 / 60f;

    private SKImage? _still;
    private float _seconds = UsualSeconds;
    private float _left;
    private float _glideLeft;
    private float _holdLeft;
    private Vector2 _way;
    private bool _isNew;
    private bool _isHeld;

    public ScreenFade() => CatchesPointer = false;

    /// <summary>Canvases of this order and above, such as bars, stay where they are while screens glide.</summary>
    public int SteadyFrom { get; set; } = int.MaxValue;

    /// <summary>How much of the screen's lower end such a bar covers, in stage units. Nothing is drawn there that could be shown to come from above.</summary>
    public float Foot { get; set; }

    /// <summary>Whether the screen is still on its way to its place.</summary>
    public bool Glides => _glideLeft > 0;

    /// <summary>What the screen that comes slides over.</summary>
    internal SKImage? Still => _still;

    /// <summary>How far the screen still is from its place, in stage units. Behind the last one it is drawn in its place, so that nothing has to be made on its way.</summary>
    public Vector2 Shift => _still is null || _isHeld ? Vector2.Zero : _way * MathF.Pow(Math.Clamp(_glideLeft / GlideSeconds, 0, 1), 3);

    /// <summary>To be called just before the screen changes. Several changes in a row are one for the eye, and what changes on a screen that is still coming comes with it.</summary>
    /// <param name="from">How far from its place the next screen begins, in stage units.</param>
    public void Begin(Vector2 from = default)
    {
        if (!GameObject.Active || (_left <= 0 && (from != default || !Glides)))
        {
            Restart(from);
        }
    }

    /// <summary>Gives the change that has just begun more time, for clouds that come up and would else be there at once.</summary>
    public void SlowDown()
    {
        Arrive();
        _left *= SlowSeconds / _seconds;
        _seconds = SlowSeconds;
    }

    /// <summary>Lets the screen of a change that has just begun glide in from elsewhere.</summary>
    /// <param name="from"><inheritdoc cref="Begin" path="/param[@name='from']"/></param>
    public void Turn(Vector2 from)
    {
        if (_glideLeft > GlideSeconds * 0.8f)
        {
            _way = from;
        }
    }

    /// <summary>Puts a screen that is still coming into its place. It fades in there, over as much of its way as has been seen.</summary>
    public void Arrive()
    {
        if (Glides && !_isHeld)
        {
            Restart();
        }

        if (Glides)
        {
            _glideLeft = 0;
            _left = _seconds = UsualSeconds;
        }
    }

    public override void Draw(Painter painter)
    {
        if (_still is not null && _left > 0 && (_isHeld || !Glides))
        {
            // Quickly at first: texts of both screens over each other can't be read.
            painter.DrawScreen(_still, Color.White.WithAlpha(MathF.Pow(Math.Clamp(_left / _seconds, 0, 1), 3)));
        }
    }

    protected override void OnLateFrame()
    {
        // A screen that is drawn for the first time may lack half of its pictures. The last one hides that.
        if (_isNew || (_holdLeft > 0 && Sprites.AnyHoles))
        {
            _isNew = false;
            _holdLeft -= FrameTime.UnscaledDeltaTime;
            return;
        }

        // The long frame in which the screen was made would swallow the first part of its way.
        var step = MathF.Min(FrameTime.SteadyDeltaTime, _isHeld ? FirstStep : float.MaxValue);
        _isHeld = false;
        _holdLeft = 0;
        _left -= step;
        _glideLeft -= step;
        if (_left <= 0 && _glideLeft <= 0)
        {
            GameObject.Active = false;
        }
    }

    protected override void OnEnabled() => Stage.Current.Arrival = this;

    protected override void OnDisabled()
    {
        Stage.Current.Arrival = null;
        _still?.Dispose();
        _still = null;
    }

    private void Restart(Vector2 from = default)
    {
        if (Stage.Current.TakeStill?.Invoke() is { } still)
        {
            _still?.Dispose();
            _still = still;
            _left = _seconds = from == default ? UsualSeconds : GlidingSeconds;
            (_way, _glideLeft, _holdLeft) = (from, from == default ? 0 : GlideSeconds, LongestHold);
            _isNew = _isHeld = true;
            GameObject.Active = true;
        }
    }
}
