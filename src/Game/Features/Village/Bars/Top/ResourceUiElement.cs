using System.Collections;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>A counter of the top bar. It rolls up to a greater amount, and the bar that shows how full the store is goes with it.</summary>
public sealed partial class ResourceUiElement : Component
{
    private const float RollupTime = 0.66f;

    [Authored] private Label _text;
    [Authored] private Slider? _slicedImage;
    [Authored] private Picture? _fill;
    [Authored] private GameObject? _dimmedObject;
    [Authored] private AnimationPlayer? _pulse;

    private Routine? _rollup;
    private bool _hasStore;

    /// <summary>Of the bar while there is room; none is that of all bars.</summary>
    [Authored]
    public Color? FillColor { get; set; }

    /// <summary>Numbers of up to five digits are written out.</summary>
    [Authored]
    public bool IgnoreThousandSymbol { get; set; }

    /// <summary>So great at first that the first amount doesn't roll.</summary>
    public long CurrentValue { get; private set; } = long.MaxValue;

    /// <summary>The capacity that the bar compares with.</summary>
    public long UndisplayedMaxValue { get; private set; }

    public void SetResource(long value, long capacity)
    {
        var before = CurrentValue;
        (CurrentValue, UndisplayedMaxValue, _hasStore) = (value, Math.Max(capacity, 1), capacity > 0);
        _rollup?.Stop();
        SetDimmed(false);
        if (before < value && GameObject.ActiveInHierarchy)
        {
            _rollup = StartRoutine(RollUp(before, value));
        }
        else
        {
            ShowCurrentValue();
        }

        if (before != long.MaxValue)
        {
            _pulse?.Play();
        }
    }

    public void SetDimmed(bool dimmed) => _dimmedObject?.Active = dimmed;

    /// <summary>Hiding ends a roll-up halfway.</summary>
    protected override void OnEnabled()
    {
        if (_rollup != null)
        {
            ShowCurrentValue();
        }
    }

    private IEnumerator RollUp(long start, long end)
    {
        for (var time = 0f; time < RollupTime; time += FrameTime.DeltaTime)
        {
            ShowValue(Math.Min(end, start + (long)(Easing.Apply(Ease.Out, time / RollupTime) * (end - start))));
            yield return null;
        }

        ShowCurrentValue();
    }

    private void ShowCurrentValue()
    {
        ShowValue(CurrentValue);
        _fill?.Color = CurrentValue < UndisplayedMaxValue ? FillColor ?? Swatches.ProgressBar.GetFill() : Swatches.ProgressBar.GetMaxCapacity();
    }

    private void ShowValue(long value)
    {
        _text.Text = StringUtil.FormatLong(value, IgnoreThousandSymbol);
        _slicedImage?.Value = _hasStore ? (float)value / UndisplayedMaxValue : 0;
    }
}
