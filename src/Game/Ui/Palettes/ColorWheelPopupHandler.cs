using Zodireru.Navigation;

namespace Kelvar;

/// <summary>Shows which colour beats which.</summary>
public sealed class ColorWheelPopupHandler : PopupHandlerBase<GenericPopupView>
{
    /// <summary>For what has waited while the player was reading.</summary>
    public event Action? Closed;

    public override bool CanBackOut => true;

    public override void OnShow()
    {
        PopupView.ColorWheel.Show();
        PopupView.Close.Show();
        base.OnShow();
    }

    public override void OnClose() => Closed?.Invoke();
}
