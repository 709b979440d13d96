using Kelvar.Engine;

namespace Kelvar;

/// <summary>Makes the content of a scroll view as high as something that grows in it, and shows its end.</summary>
public sealed partial class ContentHeightSetter : Component
{
    [Authored] private RectTransform _preferedSize;
    [Authored] private RectTransform _thisRect;
    [Authored] private ScrollView _scroll;

    public void UpdateHeight()
    {
        _preferedSize.RebuildLayout();
        _thisRect.SizeDelta = _thisRect.SizeDelta with { Y = _preferedSize.Size.Y };
        _scroll.VerticalNormalizedPosition = 0;
    }
}
