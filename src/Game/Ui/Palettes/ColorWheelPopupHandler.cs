using Zodireru.Navigation;

namespace Kelvar;

/// <summary>Shows which colour beats which.</summary>
public sealed class ColorWheelPopupHandler : PopupHandlerBase<GenericPopupView>
{
    public override bool CanBackOut => true;

    public override void OnShow()
    {
        PopupView.ColorWheel.Show();
        PopupView.Close.Show();
        base.OnShow();
    }
}
