/*
 * Maps the screen state at a back press to a single action. Parameters and QuitPopupActive must be
 * up to date before GetAction reads them. GetAction ignores BackButtonActive, so callers have to
 * check CanUseBackButton separately.
 */
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Decides what the back key does.</summary>
public sealed class BackButtonModel : IModel
{
    public BackButtonParameters Parameters { get; set; }

    /// <summary>False for a moment after each press.</summary>
    public bool BackButtonActive { get; set; } = true;

    public bool QuitPopupActive { get; set; }

    public bool CanUseBackButton() => BackButtonActive;

    /// <summary>
    /// The first matching arm wins, so the order sets priority: quit popup, message, web view, and
    /// views only when no popup is open. One pending change means Wait without a popup, but an open
    /// popup is still handled; two mean Wait either way. A popup whose handler is null or can't
    /// back out leads to the quit popup.
    /// </summary>
    public BackButtonAction GetAction() => Parameters switch
    {
        _ when QuitPopupActive => BackButtonAction.ExitQuitPopup,
        { MessageVisible: true, HasJustCome: var isUnread } => isUnread ? BackButtonAction.Wait : BackButtonAction.AnswerMessage,
        { WebViewVisible: true } => BackButtonAction.ExitWebview,
        { TutorialActive: true } or { LoadingScreenActive: true } or { DownloadBundleVisible: true } => BackButtonAction.ShowQuitPopup,
        { TooltipVisible: true } => BackButtonAction.ExitTooltip,

        // What it is meant for is still coming in, or is about to.
        { ActivePopup.CurrentHandler: BuyInProgessPopupHandler } or { ActivePopup: null, ChangesOnTheirWay: > 0 } or { ChangesOnTheirWay: > 1 } => BackButtonAction.Wait,
        { ActivePopup.CurrentHandler: not { CanBackOut: true } } => BackButtonAction.ShowQuitPopup,
        { ActivePopup: not null, HasJustCome: var isUnread } => isUnread ? BackButtonAction.Wait : BackButtonAction.ExitPopup,
        { ActiveView: null or HomeView or ZazAvadadTopBar or ZazAvadadBottomBar } => BackButtonAction.ShowQuitPopup,
        { ActiveView: RootExplorationView } => BackButtonAction.TransitionToHomeView,
        { ActiveView: BreedingView or TieredQuestView, IsHomeViewLoaded: false } => BackButtonAction.GoToHomeView,
        _ => BackButtonAction.ExitView,
    };

    /// <summary>
    /// Resets nothing, so the parameters and both flags keep their values.
    /// </summary>
    public void Clear()
    {
    }
}
