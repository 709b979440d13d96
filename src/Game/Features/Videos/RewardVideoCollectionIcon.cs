/*
 * Shows the home placement's state as it stands in RewardVideoModel. UpdateVisuals reads it afresh
 * and hands itself to the timer as callback, so a cooldown leads to another reading. A tap opens
 * the popup, after the IDFA flow if that is due, and the popup's end refreshes the icon.
 */
using Kelvar.Engine;
using Kelvar.Navigation;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Shows in the village whether a film can be watched, a reward waits, or how long it is until the next.</summary>
public sealed partial class RewardVideoCollectionIcon : Component
{
    /// <summary>
    /// In seconds. With 200 ms of cooldown left, 0.2 is raised to 1, because 0 is what the timer
    /// gets when there is no cooldown.
    /// </summary>
    private const double ShortestWait = 1;

    [Authored] private GameObject _activeState;
    [Authored] private GameObject _inactiveState;
    [Authored] private GameObject _adAvailableIcon;
    [Authored] private GameObject _rewardAvailableIcon;
    [Authored] private TimerComponent _timer;

    public void UpdateVisuals()
    {
        var videos = ApplicationFacade.GetModel<RewardVideoModel>();
        var state = videos.GetStateForPlacement(PlacementCategory.HomeView);
        // A reward still on its way from the server counts as one that waits, so the icon doesn't
        // fall back to inactive in between.
        var (hasReward, coolsDown) = (state is RewardVideoPlacementState.ReadyToCollect or RewardVideoPlacementState.WaitingForReward, state == RewardVideoPlacementState.InCooldown);
        _inactiveState.Active = !(_activeState.Active = hasReward || state == RewardVideoPlacementState.ReadyToWatch);
        (_rewardAvailableIcon.Active, _adAvailableIcon.Active) = (hasReward, !hasReward);
        var seconds = videos.GetCooldownRemainingTime(PlacementCategory.HomeView) / (double)TimeModel.SecondsToMsLong;
        _timer.SetTime(coolsDown ? Math.Max(seconds, ShortestWait) : 0, UpdateVisuals);
    }

    public void HandleTap()
    {
        if (ApplicationFacade.GetManager<IdfaManager>().ShouldIDFAPrepromptTriggerForVideo())
        {
            new PrePromptIdfaPopupHandler().StartIDFAFlowWithCallback(ShowRewardVideoPopup, ignoreCooldown: true);
        }
        else
        {
            ShowRewardVideoPopup();
        }
    }

    public void ShowRewardVideoPopup()
    {
        ApplicationFacade.GetManager<KelvarNavigationManager>().ShowPopup<RewardVideoHomeViewPopupHandler>(out var popup);
        // Watching or collecting in the popup changes the state, so the icon has to read it again.
        popup.Question.Finally(UpdateVisuals);
    }
}
