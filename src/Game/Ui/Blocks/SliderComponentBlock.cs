using Kelvar.Engine;

namespace Kelvar;

/// <summary>A bar of any kind, filled to a value out of a maximum.</summary>
public sealed partial class SliderComponentBlock : ComponentBlockBase
{
    [Authored] private CustomSlider _slider;

    public void ShowWithValues(float value, float max)
    {
        _slider.SetValue(value, max);
        Show();
    }

    public override void ResetState() => _slider.SetValue(0, 1);
}
