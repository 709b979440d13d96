using System.Collections;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>A counter of the top bar. It rolls up to a greater amount and shows how full the store is.</summary>
public sealed partial class ResourceUiElement : Component
{
    private const float RollupTime = 0.66f;

    [Authored] private Label _text;
    [Authored] private Slider? _slicedImage;
    [Authored] private Picture? _fill;
    [Authored] private AnimationPlayer? _pulse;

    private Routine? _rollup;

    /// <summary>Where things fly to that come in.</summary>
    [Authored]
    public RectTransform Anchor { get; set; }

    /// <summary>Numbers below 10,000 are written out.</summary>
    [Authored]
    public bool IgnoreThousandSymbol { get; set; }

    /// <summary>So great at first that the first amount doesn't roll.</summary>
    public long CurrentValue { get; private set; } = long.MaxValue;

    /// <param name="capacity">None for a resource without a store.</param>
    public void SetResource(long value, long? capacity)
    {
        _rollup?.Stop();
        _slicedImage?.Value = capacity > 0 ? (float)value / capacity.Value : 0;
        _fill?.Color = value < Math.Max(capacity ?? long.MaxValue, 1) ? Swatches.ProgressBar.GetFill() : Swatches.ProgressBar.GetMaxCapacity();
        if (CurrentValue < value && GameObject.ActiveInHierarchy)
        {
            _rollup = StartRoutine(RollUp(CurrentValue, value));
            _pulse?.Play();
        }
        else
        {
            SetText(value);
        }

        CurrentValue = value;
    }

    private IEnumerator RollUp(long start, long end)
    {
        for (var time = 0f; time < RollupTime; time += FrameTime.DeltaTime)
        {
            SetText(Math.Min(end, start + (long)(time / RollupTime * (end - start))));
            yield return null;
        }

        SetText(end);
    }

    private void SetText(long value) => _text.Text = StringUtil.FormatLong(value, IgnoreThousandSymbol);
}
