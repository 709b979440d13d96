/*
 * Fills a picture by the value's share of its maximum and keeps both, so that a later glide
 * measures against the same maximum; the derived bar's text is set separately.
 */
using Kelvar.Engine;

namespace Kelvar;

/// <summary>A bar that uncovers its picture from the left.</summary>
public partial class SlicedSlider : CustomSlider
{
    [Authored] private Picture _slicedImage;

    private float _value;

    public override void SetValue(float value, float maxValue)
    {
        (_value, MaxValue) = (value, maxValue);
        _slicedImage.FillAmount = Share(value, maxValue);
    }

    public override float GetValue() => _value;

    public void SetOpacity(float alpha) => _slicedImage.Color = _slicedImage.Color.WithAlpha(alpha);

    /// <summary>
    /// Replaces the alpha too, so an opacity set by SetOpacity lasts only until this call.
    /// </summary>
    public void SetColor(Color newColor) => _slicedImage.Color = newColor;
}

/// <summary>The same with a text.</summary>
public sealed partial class TextSlicedSlider : SlicedSlider
{
    [Authored] private Label _text;

    public void SetText(string text) => _text.Text = text;
}
