/*
 * Maps a value's share of its maximum onto a stretch of a ring picture, and keeps the value,
 * capped at that maximum, for GetValue.
 */
using Kelvar.Engine;

namespace Kelvar;

/// <summary>A round bar that uses only a part of its ring.</summary>
public sealed partial class SlicedRadialSlider : CustomSlider
{
    [Authored] private float _minRadial;
    [Authored] private float _maxRadial = 1;

    private float _currentValue;

    private Picture Image => field ??= GetComponent<Picture>() ?? throw new InvalidOperationException($"{this} has no picture to fill.");

    public override void SetValue(float value, float maxValue)
    {
        _currentValue = Math.Min(value, maxValue);
        // Zero still fills up to _minRadial; with bounds 0.1 and 0.9, 5 of 10 gives 0.1 + 0.8 *
        // 0.5 = 0.5.
        Image.FillAmount = _minRadial + ((_maxRadial - _minRadial) * Math.Clamp(Share(value, maxValue), 0, 1));
    }

    public override float GetValue() => _currentValue;
}
