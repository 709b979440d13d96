using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Decides what the back key does.</summary>
public sealed class BackButtonModel : IModel
{
    /// <summary>From these there is nowhere to go back to. Screens are known by name, as they belong to their features.</summary>
    private static readonly string[] RootViews = ["HomeView", "ZazAvadadTopBar", "ZazAvadadBottomBar"];

    public BackButtonParameters Parameters { get; set; }

    /// <summary>False for a moment after each press.</summary>
    public bool BackButtonActive { get; set; } = true;

    public bool QuitPopupActive { get; set; }

    public bool CanUseBackButton() => BackButtonActive;

    public BackButtonAction GetAction() => Parameters switch
    {
        _ when QuitPopupActive => BackButtonAction.ExitQuitPopup,
        { LoadingScreenActive: true } => BackButtonAction.ShowQuitPopup,
        { TooltipVisible: true } => BackButtonAction.ExitTooltip,
        { ActivePopup: { } popup } => popup.CurrentHandler is { CanBackOut: true } ? BackButtonAction.ExitPopup : BackButtonAction.ShowQuitPopup,
        { ActiveView: null } => BackButtonAction.ShowQuitPopup,
        { ActiveView: { } view } when RootViews.Contains(view.GetType().Name) => BackButtonAction.ShowQuitPopup,
        _ => BackButtonAction.ExitView,
    };

    public void Clear()
    {
    }
}
