using System.Numerics;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>Asks its row or column for the size of the whole screen, or of another rectangle, such as for pages.</summary>
public partial class RectSizeFitter : Component, ILayoutElement
{
    [Authored] private bool _affectHeight;
    [Authored] private bool _affectWidth;
    [Authored] private RectTransform? _scalerRef;

    private Vector2 _screenSize;

    public int LayoutPriority => 1;

    public float PreferredWidth => _affectWidth ? _screenSize.X : Transform.SizeDelta.X;

    public float MinWidth => PreferredWidth;

    public float FlexibleWidth => 0;

    public float PreferredHeight => _affectHeight ? _screenSize.Y : Transform.SizeDelta.Y;

    public float MinHeight => PreferredHeight;

    public float FlexibleHeight => 0;

    /// <summary>What is measured when the template names nothing; none is the stage.</summary>
    protected virtual RectTransform? DefaultScaler => null;

    public void CalculateLayoutInputHorizontal() => UpdateScreenSize();

    public void CalculateLayoutInputVertical() => UpdateScreenSize();

    public void UpdateScreenSize() => _screenSize = (_scalerRef ?? DefaultScaler)?.Size ?? StageSpace.Size;
}
