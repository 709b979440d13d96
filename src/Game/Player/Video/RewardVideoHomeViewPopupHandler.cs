/*
 * Runs the popup for the home screen's reward video. OnShow lists some possible rewards, draws the
 * button from the placement's state and subscribes to the video events, which redraw the button or
 * close the popup until OnClose drops the subscriptions. Watching and collecting go through
 * RewardVideoManager, while the state and the cooldown are read from RewardVideoModel.
 */
using Kelvar.Core;
using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Social;
using Zodireru.Mvc;
using Zodireru.Navigation;

namespace Kelvar;

/// <summary>Shows what a film may bring. Its one button plays the film, and afterwards collects.</summary>
public sealed class RewardVideoHomeViewPopupHandler : PopupHandlerBase<GenericPopupView>
{
    private const int ShownRewards = 3;

    private static readonly PlacementCategory Placement = PlacementCategory.HomeView;

    /// <summary>
    /// Filled by OnShow and emptied by OnClose, so the two have to come in pairs.
    /// </summary>
    private readonly BusConnections _connections = new();

    public Action? OnCloseCallback { get; set; }

    public override bool CanBackOut => true;

    private static RewardVideoModel Videos => ApplicationFacade.GetModel<RewardVideoModel>();

    private static RewardVideoManager Manager => ApplicationFacade.GetManager<RewardVideoManager>();

    public override void OnShow()
    {
        PopupView.Title.ShowWithLocalization("video_home_title");
        PopupView.Message.ShowWithLocalization("video_home_content");
        ShowPotentialRewards();
        UpdateButtonVisuals();
        PopupView.Close.Show();

        var events = ApplicationFacade.GetEventBus<RewardVideoEventBus>();
        _connections.Connect(events.OnVideoEnded, SetWaitingForReward);
        _connections.Connect(events.OnVideoStateAfterWatch, UpdateButtonVisuals);
        _connections.Connect(events.OnVideoResourceReceived, UpdateButtonVisuals);
        // A collected reward ends the popup's work, so this event closes it instead of redrawing
        // the button.
        _connections.Connect(events.OnCollectReward, () => Close());
        ApplicationFacade.GetEventBus<AnalyticsEventBus>().RewardVideoInteract.Invoke(Placement, RewardVideoFunnel.AdRequest, "");
        base.OnShow();
    }

    public override void OnClose()
    {
        // The subscriptions go first, so that events raised by the callback no longer reach this
        // popup.
        _connections.Dispose();
        OnCloseCallback?.Invoke();
    }

    private static void WatchAction() => Manager.WatchVideoForPlacement(Placement);

    private static void CollectAction() => Manager.ConsumeRewardForPlacement(Placement);

    private void ShowPotentialRewards()
    {
        var rewards = RewardsDatabase.Get();
        // Any missing link, from the placement to the reward's weights, ends in an empty list, and
        // the popup then shows no rewards instead of failing.
        List<string> guids = [.. rewards.GetEntity(OrvaneConfig.GetPlacementById(Placement.Value)?.RewardGuid)?.GetComponent<WeightedRewardData>()?.RewardGuids?.Keys.ToList() ?? []];
        // Sorting comes before the cut, so the order decides which are seen: of five rewards, the
        // first three in sorted order.
        SortRewardHelper.Sort(guids, new SortRewardVideoRewards(), asc: true);
        PopupView.CardContainer.ShowRewards(guids.Take(ShownRewards));
    }

    /// <summary>
    /// Sets the waiting look directly, without asking the model; the later events read the real
    /// state again.
    /// </summary>
    private void SetWaitingForReward() => Show(RewardVideoPlacementState.WaitingForReward);

    private void UpdateButtonVisuals() => Show(Videos.GetStateForPlacement(Placement));

    private void Show(RewardVideoPlacementState state)
    {
        // A null action means there is nothing to press: the text still shows, but the button is
        // made inactive below.
        var (text, action) = state switch
        {
            RewardVideoPlacementState.ReadyToWatch => ("<sprite=34> " + Localization.Get("global_incentive_watch_now"), WatchAction),
            RewardVideoPlacementState.ReadyToCollect => (Localization.Get("global_incentive_collect"), CollectAction),
            RewardVideoPlacementState.WaitingForReward => (Localization.Get("global_incentive_waiting"), null),
            RewardVideoPlacementState.InCooldown => (Localization.Get("global_incentive_watch_in"), null),
            _ => (Localization.Get("global_incentive_no_ad"), (Action?)null),
        };
        PopupView.ConfirmationButton.ShowButton(new(action, ButtonText: text, ButtonColor: Swatches.Buttons.GetConfirmActive()));
        PopupView.ConfirmationButton.Interactable = action != null;
        // Cleared for every state, so a countdown from an earlier cooldown doesn't stay beside
        // another text.
        PopupView.Timer.HideAndReset();
        if (state == RewardVideoPlacementState.InCooldown)
        {
            // The cast makes the division keep parts of a second. The timer gets
            // UpdateButtonVisuals as its callback, so the state is read anew without reopening the
            // popup.
            PopupView.Timer.Show(Videos.GetCooldownRemainingTime(Placement) / (double)TimeModel.SecondsToMsLong, UpdateButtonVisuals, start: true);
        }
    }
}
