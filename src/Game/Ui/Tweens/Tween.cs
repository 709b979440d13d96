using Kelvar.Engine;

namespace Kelvar.Tweens;

/// <summary>Leads a value from a start to an end over some time. It has no clock: its manager or owner plays it each frame.</summary>
public sealed class Tween<T> : Clip
{
    private static readonly StartEventHandler DefaultStartHandler = static _ => { };
    private static readonly UpdateEventHandler DefaultUpdateHandler = static (_, _) => { };
    private static readonly FinishEventHandler DefaultFinishHandler = static _ => { };

    private float _progress;
    private bool _started;
    private bool _finished;

    public Tween()
    {
    }

    public Tween(
        float duration, T start, T end, InterpolationFunction interpolation, EasingType easing, bool autoPool, AnimationCurve? curve = null) =>
        Set(duration, start, end, interpolation, easing, autoPool, curve);

    public delegate T InterpolationFunction(T first, T second, float scale);

    public delegate void StartEventHandler(Tween<T> tween);

    /// <param name="value">The value now.</param>
    /// <param name="progress">From 0 to 1, whichever way the tween runs.</param>
    public delegate void UpdateEventHandler(T value, float progress);

    public delegate void FinishEventHandler(Tween<T> tween);

    /// <summary>Once, before the first value.</summary>
    public event StartEventHandler OnStart = DefaultStartHandler;

    public event UpdateEventHandler OnUpdate = DefaultUpdateHandler;

    public event FinishEventHandler OnFinish = DefaultFinishHandler;

    /// <summary>Seconds.</summary>
    public float Duration { get; set; }

    public T Start { get; set; } = default!;

    public T End { get; set; } = default!;

    public InterpolationFunction Interpolation { get; set; } = static (_, second, _) => second;

    public EasingType EasingType { get; set; }

    /// <summary>Whether the manager takes it back by itself when it has finished.</summary>
    public bool AutoPool { get; set; }

    /// <summary>Takes the place of the easing.</summary>
    public AnimationCurve? Curve { get; set; }

    public bool IsPlaying => _started && !_finished;

    /// <summary>Whether it waits in the pool for its next use.</summary>
    internal bool IsPooled { get; set; }

    public bool Play(float elapsed, bool reverse)
    {
        if (_finished)
        {
            return false;
        }

        if (!_started)
        {
            _started = true;
            OnStart(this);
        }

        var time = reverse ? 1 - _progress : _progress;
        var scale = Curve?.Evaluate(time) ?? Easing.GetEasingFunction(EasingType)(time);
        OnUpdate(Interpolation(Start, End, scale), _progress);
        if (_finished)
        {
            return false;
        }

        if (_progress >= 1)
        {
            Stop(triggerFinish: true);
            return false;
        }

        _progress = Duration > 0 ? Math.Min(1, _progress + (elapsed / Duration)) : 1;
        return true;
    }

    public void Seek(float progress)
    {
        _finished = false;
        _progress = Math.Clamp(progress, 0, 1);
    }

    public void Stop(bool triggerFinish)
    {
        _finished = true;
        if (triggerFinish)
        {
            OnFinish(this);
        }
    }

    /// <summary>Back to the start, without listeners.</summary>
    public void Reset()
    {
        _progress = 0;
        _started = _finished = false;
        OnStart = DefaultStartHandler;
        OnUpdate = DefaultUpdateHandler;
        OnFinish = DefaultFinishHandler;
    }

    internal void Set(
        float duration, T start, T end, InterpolationFunction interpolation, EasingType easing, bool autoPool, AnimationCurve? curve)
    {
        Duration = duration;
        Start = start;
        End = end;
        Interpolation = interpolation;
        EasingType = easing;
        AutoPool = autoPool;
        Curve = curve;
    }
}
