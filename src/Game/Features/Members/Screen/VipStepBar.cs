using System.Numerics;
using Kelvar.Engine;
using Social;

namespace Kelvar;

/// <summary>The collections that lead to the tower's next level, one step each.</summary>
public sealed partial class VipStepBar : Component
{
    [Authored] private Slider _slider;
    [Authored] private Label _text;
    [Authored] private RectTransform _dividers;
    [Authored] private GameObject _dividerTemplate;

    /// <summary>Where the filled part ends, from the bar's left end.</summary>
    public float Tip => _dividers.Size.X * _slider.Value;

    /// <param name="required">Below 1 at the top level.</param>
    public void Show(int count, int required)
    {
        _dividers.DestroyChildren();
        for (var step = 1; step < required; step++)
        {
            _dividerTemplate.Instantiate(_dividers).Transform.AnchoredPosition = new Vector2(_dividers.Size.X * step / required, 0);
        }

        SetCollectCountProgress(count, required);
    }

    /// <param name="count">May lie between two steps.</param>
    public void SetCollectCountProgress(float count, int required) =>
        (_slider.Value, _text.Text) = required < 1 ? (1, "MAX") : (Math.Clamp(count / required, 0, 1), Localization.Format("vip_gifts_to_level", Numbers.OutOf((int)count, required)));
}
