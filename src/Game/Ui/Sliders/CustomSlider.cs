using Kelvar.Engine;
using Kelvar.Tweens;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>
/// A bar that shows a value out of a maximum. Each kind draws it in its own way; all can glide from one value to another, by
/// themselves or by a second bar behind them that lags.
/// </summary>
public abstract partial class CustomSlider : Component
{
    [Authored] private string _decreaseTrigger = "";
    [Authored] private string _decreaseAnimStateName = "";
    [Authored] private string _increaseTrigger = "";
    [Authored] private string _increaseAnimStateName = "";

    /// <summary>The bar that lags. It grows from its pivot.</summary>
    [Authored] private RectTransform? _background;

    /// <summary>What lights up where the value changes.</summary>
    [Authored] private RectTransform? _flash;

    private Tween<float>? _tween;

    [Authored]
    public float MaxValue { get; set; } = 1;

    private static TweenManager<float> Tweens => ApplicationFacade.GetManager<TweenManager>().Get<float>();

    public abstract void SetValue(float value, float maxValue);

    public abstract float GetValue();

    public virtual void SetMaxValue(float maxValue) => MaxValue = maxValue;

    public virtual void SetValue(float value) => SetValue(value, MaxValue);

    /// <summary>The trigger of the animation that goes with a change.</summary>
    public string GetTrigger(bool increase) => increase ? _increaseTrigger : _decreaseTrigger;

    /// <summary>The state that this trigger leads to.</summary>
    public string GetAnimStateName(bool increase) => increase ? _increaseAnimStateName : _decreaseAnimStateName;

    /// <summary>Glides to a value. The time is that of a change over the whole bar, and less for less, down to a minimum.</summary>
    /// <param name="callback">Called at the end; never when another change comes first.</param>
    public void TriggerTween(
        float startValue, float targetValue, EasingType tweenEasing, float tweenMinDuration, float tweenMaxDuration, Action? callback = null)
    {
        CleanTween();
        var duration = Math.Max(tweenMinDuration, MathF.Abs(Share(targetValue - startValue, MaxValue)) * tweenMaxDuration);
        _tween = Tweens.To(duration, startValue, targetValue, Interpolators.Interpolate, tweenEasing, autoPool: false);
        _tween.OnUpdate += (value, _) => Show(value);
        _tween.OnFinish += _ =>
        {
            CleanTween();
            callback?.Invoke();
        };
    }

    public void CleanTween()
    {
        if (_tween is { } tween)
        {
            _tween = null;
            tween.Stop(triggerFinish: false);
            Tweens.Pool(tween);
        }
    }

    public void ScaleBackground(float value) => Scale(_background, value);

    public void ScaleFlash(float value) => Scale(_flash, value);

    /// <summary>Where the bar is on its way to, or else where it stands.</summary>
    public float GetCurrentTweenTarget() => _tween?.End ?? GetValue();

    /// <summary>A bar without a maximum is empty.</summary>
    protected static float Share(float value, float maxValue) => maxValue > 0 ? value / maxValue : 0;

    /// <summary>A bar that goes away must not be moved any more. After a restart there is no one left to move it.</summary>
    protected override void OnDestroyed()
    {
        if (ApplicationFacade.HasManager<TweenManager>())
        {
            CleanTween();
        }
    }

    private void Show(float value)
    {
        if (_background != null)
        {
            ScaleBackground(value);
        }
        else
        {
            SetValue(value);
        }
    }

    private void Scale(RectTransform? image, float value) =>
        image?.LocalScale = image.LocalScale with { X = Share(value, MaxValue) };
}
