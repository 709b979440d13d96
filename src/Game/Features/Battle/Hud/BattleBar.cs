using System.Numerics;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>A bar with round ends. Its fill jumps or glides, and a pale part behind it shows what has just been lost.</summary>
public sealed partial class BattleBar : Component
{
    /// <summary>The share below which the next blow is likely to be the last.</summary>
    private const float LastBit = 0.2f;

    /// <summary>However little of the fill will be gone, that part is seen at least this wide, as a share of the bar's height. A scratch must not look like a fifth of it.</summary>
    private const float NarrowestLoss = 0.35f;

    /// <summary>However little is left, it is seen at least this wide. Whose bar looks empty is taken for beaten.</summary>
    private const float NarrowestRest = 1.1f;

    [Authored] private Picture _fill;
    [Authored] private Picture? _lag;

    /// <summary>Burns over the part of the fill that will soon be gone. It is still there until then, and has to look like it.</summary>
    [Authored] private Picture? _doomed;

    /// <summary>Takes the place of the fill's drawing while hardly anything is left.</summary>
    [Authored] private Sprite? _lastArt;

    /// <summary>Burns for as long.</summary>
    [Authored] private GameObject? _lastGlow;

    /// <summary>Tells what the fill is, as long as there is any.</summary>
    [Authored] private GameObject? _sign;

    /// <summary>Takes the place of the fill's drawing when the bar is full.</summary>
    [Authored] private Sprite? _fullArt;

    /// <summary>As long as the number of a blow can be read, what it has taken can be seen.</summary>
    [Authored] private float _lagDelay = 0.6f;
    [Authored] private float _tweenMinDuration = 0.16f;
    [Authored] private float _tweenMaxDuration = 0.83f;

    /// <summary>The same for a blow that leaves nothing.</summary>
    [Authored] private float _lastDuration = 0.4f;

    private Sprite? _plainArt;
    private float _shown;
    private float _rest = 1;
    private float _from;
    private float _gliding;
    private float _time;
    private float _duration;

    public int Value { get; private set; }

    public int MaxValue { get; private set; }

    /// <summary>Seconds until the bar rests.</summary>
    public float TimeLeft => Math.Max(_duration - _time, 0);

    private float Share => MaxValue > 0 ? (float)Value / MaxValue : 0;

    /// <summary>Shows the value at once.</summary>
    public void SetValue(int value, int maxValue)
    {
        (MaxValue, Value) = (maxValue, Math.Clamp(value, 0, maxValue));
        _gliding = Share;
        _time = 0;
        _duration = 0;
        Show();
    }

    /// <param name="delay">Seconds for which the bar stays as it is.</param>
    /// <param name="isForetold">Whether a loss is a part of what was foretold.</param>
    public void TweenTo(int value, float delay = 0, bool isForetold = true)
    {
        var before = Share;
        Value = Math.Clamp(value, 0, MaxValue);

        // What is gained, or lost by something else, is no part of the loss that was foretold.
        _rest += isForetold || _rest >= 1 ? Math.Max(Share - before, 0) : Share - before;

        // Whoever has lost everything is soon gone himself. With a pale bar until then he would seem to have fallen in good health.
        var isLast = _lag is not null && Value == 0;
        (_from, _time) = (_gliding, (_lag is not null && Share < _gliding && !isLast ? -_lagDelay : 0) - delay);
        _duration = Math.Max(_tweenMinDuration, MathF.Abs(Share - _from) * (isLast ? _lastDuration : _tweenMaxDuration));
        Show();
    }

    /// <summary>Shows what will soon be gone.</summary>
    /// <param name="value">What there is now, even if the bar is still on its way there.</param>
    public void Foretell(int value, int loss)
    {
        // What the bar has yet to gain moves the rest when it comes.
        _rest = loss > 0 && MaxValue > 0 ? (float)(Math.Min(value, Value) - loss) / MaxValue : 1;
        Show();
    }

    protected override void OnFrame()
    {
        if (_time < _duration)
        {
            _time += FrameTime.DeltaTime;
            _gliding = _time < _duration ? float.Lerp(_from, Share, Easing.Apply(Ease.Out, Math.Max(_time / _duration, 0))) : Share;
            Show();
        }
    }

    private void Show()
    {
        _plainArt ??= _fill.Art;
        _shown = _time < -_lagDelay ? _shown : Share;
        _fill.Art = (_shown switch { >= 1 => _fullArt, < LastBit => _lastArt, _ => null }) ?? _plainArt;
        var share = _lag is null ? _gliding : Math.Min(_shown, _gliding);
        Stretch(_fill, share, NarrowestRest);
        if (_doomed is not null)
        {
            var rest = Math.Max(_rest - Math.Max(Share - share, 0), 0);
            Stretch(_doomed, share > rest ? share : 0, NarrowestLoss, from: rest);
        }

        _lastGlow?.Active = share is > 0 and < LastBit;
        _sign?.Active = _fill.GameObject.Active;
        if (_lag is not null)
        {
            Stretch(_lag, _gliding > _shown ? _gliding : 0, NarrowestRest);
        }
    }

    /// <summary>What is too narrow for a round end gets lower as well, as the end of the bar does, so that the last hundredths still tell.</summary>
    private void Stretch(Picture part, float share, float narrowest, float from = 0)
    {
        var bar = Transform.Size;
        var end = Math.Max(share * bar.X, NarrowestRest * bar.Y);
        var width = Math.Max(end - (from * bar.X), narrowest * bar.Y);
        var missing = Math.Max(1 - (width / bar.Y), 0);
        var height = MathF.Sqrt(1 - (missing * missing));
        part.GameObject.Active = share > 0;
        part.Transform.AnchorMin = new Vector2((end - width) / bar.X, (1 - height) / 2);
        part.Transform.AnchorMax = new Vector2(end / bar.X, (1 + height) / 2);
    }
}
