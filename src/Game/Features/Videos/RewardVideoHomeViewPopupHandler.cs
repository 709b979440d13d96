/*
 * Turns the placement's state into one button with a text, an action and, in a cooldown, a timer.
 * OnShow draws it once and then lets the video events redraw it until OnClose drops the
 * connections. A tap only calls RewardVideoManager; the new look comes back through the events,
 * and OnCollectReward closes the popup.
 */
using Kelvar.Core;
using Social;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Shows what a film may bring. Its one button plays the film, and afterwards collects.</summary>
public sealed class RewardVideoHomeViewPopupHandler : QuestionPopupHandler<RewardVideoHomePopupView>
{
    private static readonly PlacementCategory Placement = PlacementCategory.HomeView;

    private readonly BusConnections _connections = new();

    private static RewardVideoModel Videos => ApplicationFacade.GetModel<RewardVideoModel>();

    private static RewardVideoManager Manager => ApplicationFacade.GetManager<RewardVideoManager>();

    public override void OnShow()
    {
        PopupView.ShowPotentialRewards(Placement);
        UpdateButtonVisuals();

        var events = ApplicationFacade.GetEventBus<RewardVideoEventBus>();
        // Sets the waiting state without asking the model, because this event comes before the
        // server is even told of the film. The next two events follow its answers and read the
        // real state.
        _connections.Connect(events.OnVideoEnded, SetWaitingForReward);
        _connections.Connect(events.OnVideoStateAfterWatch, UpdateButtonVisuals);
        _connections.Connect(events.OnVideoResourceReceived, UpdateButtonVisuals);
        _connections.Connect(events.OnCollectReward, () => Close());
        ApplicationFacade.GetEventBus<AnalyticsEventBus>().RewardVideoInteract.Invoke(Placement, RewardVideoFunnel.AdRequest, "");
        base.OnShow();
    }

    public override void OnClose()
    {
        _connections.Dispose();
        base.OnClose();
    }

    private static void WatchAction() => Manager.WatchVideoForPlacement(Placement);

    private static void CollectAction() => Manager.ConsumeRewardForPlacement(Placement);

    private void SetWaitingForReward() => Show(RewardVideoPlacementState.WaitingForReward);

    private void UpdateButtonVisuals() => Show(Videos.GetStateForPlacement(Placement));

    private void Show(RewardVideoPlacementState state)
    {
        // A null action means that there is nothing to tap, and the button is locked below.
        // WatchLimitReached isn't named here, so it takes the last arm and reads as no film.
        var (text, action) = state switch
        {
            RewardVideoPlacementState.ReadyToWatch => ("<sprite=34> " + Localization.Get("global_incentive_watch_now"), WatchAction),
            RewardVideoPlacementState.ReadyToCollect => (Localization.Get("global_incentive_collect"), CollectAction),
            RewardVideoPlacementState.WaitingForReward => (Localization.Get("global_incentive_waiting"), null),
            RewardVideoPlacementState.InCooldown => (Localization.Get("global_incentive_watch_in"), null),
            _ => (Localization.Get("global_incentive_no_ad"), (Action?)null),
        };
        PopupView.ConfirmationButtonBlock.ShowButton(new(action, ButtonText: text, ButtonColor: Swatches.Buttons.GetConfirmActive()));
        PopupView.ConfirmationButtonBlock.Interactable = action != null;
        // Hidden for each state first, or the timer of an earlier cooldown would stay beside
        // another text.
        PopupView.TimerComponentBlock.HideAndReset();
        if (state == RewardVideoPlacementState.InCooldown)
        {
            // The cast keeps the fraction, so 1500 ms give 1.5 seconds. The callback reads the
            // state again instead of assuming that a film is ready.
            PopupView.TimerComponentBlock.Show(Videos.GetCooldownRemainingTime(Placement) / (double)TimeModel.SecondsToMsLong, UpdateButtonVisuals);
        }
    }
}
