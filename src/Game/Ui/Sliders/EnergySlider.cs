using Kelvar.Engine;

namespace Kelvar;

/// <summary>Shows whole units in front, and how far the next one has come behind them.</summary>
public sealed partial class EnergySlider : CustomSlider
{
    [Authored] private Picture _plainBar;
    [Authored] private Picture _backgroundBar;
    [Authored] private Label _amount;

    private float _currentValue;

    public override void SetValue(float value, float maxValue)
    {
        _currentValue = Math.Min(value, maxValue);
        var units = (int)MathF.Floor(value);
        _amount.Text = Numbers.Write(units);
        _plainBar.FillAmount = Share(units, maxValue);
        _backgroundBar.FillAmount = Share(value, maxValue);
    }

    public override float GetValue() => _currentValue;
}
