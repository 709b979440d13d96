using Kelvar.Engine;

namespace Kelvar;

/// <summary>Asks its row or column for the size of the canvas that it is on.</summary>
public sealed partial class UIScreenSize : RectSizeFitter
{
    protected override RectTransform? DefaultScaler => Transform.Parent?.GetComponentInParent<Canvas>()?.Transform;
}
