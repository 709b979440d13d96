using Kelvar.Navigation;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>What a purchase has changed, however it was paid.</summary>
/// <param name="ShopState">None leaves it as it is.</param>
public sealed record Delivery(ShopStateData? ShopState, List<ResourceData> Resources, List<TrustPointsData> Trust, RewardPayload Rewards)
{
    private static KelvarNavigationManager Navigation => ApplicationFacade.GetManager<KelvarNavigationManager>();

    /// <summary>Who came for runes in the middle of something wants to get back to it.</summary>
    private static bool IsInAHurry => Navigation.Model.IsViewLoaded<ShopView>() && (Navigation.Model.IsViewLoaded<BattleView>() || Navigation.Model.IsViewLoaded<NurturingView>());

    /// <summary>Puts it into the player's state and shows the rewards. Either way it ends with <see cref="ShopEventBus.MoveSequence"/>.</summary>
    /// <param name="whenSeen">Runs after the rewards, if they are shown.</param>
    public void Take(Action? whenSeen = null, bool isShown = true)
    {
        var player = ApplicationFacade.GetModel<PlayerModel>();
        var (bars, shop) = (ApplicationFacade.GetEventBus<NavigationEventBus>(), ApplicationFacade.GetEventBus<ShopEventBus>());
        bars.SetTopBarResourcesLocked.Invoke(true);
        var previousTrust = player.CaptureTrust();
        player.ShopState = ShopState ?? player.ShopState;
        player.SetResources(Resources);
        player.SetTrusts(Trust);
        var newDragonIds = player.UpdateDragons(Rewards.PlayerDragonsGiven, updateCache: true);
        shop.ShopUpdated.Invoke();
        ApplicationFacade.GetEventBus<ApplicationEventBus>().PlayerGameUpdated.Invoke();

        if (isShown && Rewards.HasRewards && !IsInAHurry)
        {
            var sequence = ApplicationFacade.GetEventBus<RewardSequenceEventBus>();
            sequence.SequenceDone.ConnectOnce(whenSeen);
            sequence.Play.Invoke(new RewardSequencePayload(Rewards, newDragonIds, previousTrust), RewardSequenceStep.PlayAllSteps);
            return;
        }

        bars.SetTopBarResourcesLocked.Invoke(false);
        bars.TopBarUpdate.Invoke(false);
        bars.EnableTopBannerNotifications.Invoke(true);
        shop.MoveSequence.Invoke();
    }
}
