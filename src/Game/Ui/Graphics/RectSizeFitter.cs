using Kelvar.Engine;

namespace Kelvar;

/// <summary>Asks its row or column for the size of the whole screen, or of another rectangle, such as for pages.</summary>
public sealed partial class RectSizeFitter : Component, ILayoutElement
{
    [Authored] private bool _affectHeight;
    [Authored] private bool _affectWidth;
    [Authored] private RectTransform? _scalerRef;

    public int LayoutPriority => 1;

    public float PreferredWidth => _affectWidth ? ScreenSize.X : Transform.SizeDelta.X;

    public float MinWidth => PreferredWidth;

    public float PreferredHeight => _affectHeight ? ScreenSize.Y : Transform.SizeDelta.Y;

    public float MinHeight => PreferredHeight;

    private System.Numerics.Vector2 ScreenSize => _scalerRef?.Size ?? StageSpace.Size;
}
