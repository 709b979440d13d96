using Kelvar.Navigation;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>What a purchase has changed, however it was paid.</summary>
/// <param name="ShopState">None leaves it as it is.</param>
public sealed record Delivery(ShopStateData? ShopState, List<ResourceData> Resources, List<TrustPointsData> Trust, RewardPayload Rewards)
{
    /// <summary>What a draw has made of the meter and the boxes.</summary>
    public DraftsStateData? Drafts { get; init; }

    /// <summary>Whether the rewards bring a free draw from a box.</summary>
    public bool ContainsFreeDraftBoxPull { get; init; }

    /// <summary>Whether its dragons come out of eggs.</summary>
    public bool HatchesDragons { get; init; }

    /// <inheritdoc cref="RewardSequencePayload.ComesFromChest"/>
    public bool ComesFromChest { get; init; }

    /// <inheritdoc cref="RewardSequencePayload.ChestId"/>
    public string? ChestId { get; init; }

    private static KelvarNavigationManager Navigation => ApplicationFacade.GetManager<KelvarNavigationManager>();

    /// <summary>Who came for runes in the middle of something wants to get back to it.</summary>
    private static bool IsInAHurry =>
        Navigation.Model.IsViewLoaded<ShopView>() && (Navigation.Model.IsViewLoaded<BattleView>() || Navigation.Model.IsViewLoaded<NurturingView>());

    /// <summary>Puts it into the player's state and shows the rewards. Either way it ends with <see cref="ShopEventBus.MoveSequence"/>.</summary>
    /// <param name="whenSeen">Runs after the rewards, if they are shown.</param>
    public void Take(Action? whenSeen = null, bool isShown = true)
    {
        using var counters = ApplicationFacade.GetEventBus<NavigationEventBus>().SetTopBarResourcesLocked.Hold();
        var payload = Apply();
        if (isShown && Rewards.HasRewards && !IsInAHurry)
        {
            var sequence = ApplicationFacade.GetEventBus<RewardSequenceEventBus>();
            sequence.SequenceDone.ConnectOnce(whenSeen);
            sequence.Play.Invoke(payload, RewardSequenceStep.PlayAllSteps);
            return;
        }

        if (isShown && Rewards.HasRewards)
        {
            RewardSequenceEventBus.Tell(Rewards);
        }

        ApplicationFacade.GetEventBus<ShopEventBus>().MoveSequence.Invoke();
    }

    /// <summary>The same for a purchase that nobody waits for any more, which moves nothing on.</summary>
    public void TakeLate()
    {
        using var counters = ApplicationFacade.GetEventBus<NavigationEventBus>().SetTopBarResourcesLocked.Hold();
        var payload = Apply();
        if (Rewards.HasRewards)
        {
            ApplicationFacade.GetEventBus<RewardSequenceEventBus>().PlayLate(payload);
        }
    }

    /// <summary>Puts it into the player's state, and leaves the showing to the caller, who holds the counters until then.</summary>
    public RewardSequencePayload Apply()
    {
        var (player, drafts) = (ApplicationFacade.GetModel<PlayerModel>(), ApplicationFacade.GetModel<DraftsModel>());
        var (previousTrust, previousPoints) = (player.CaptureTrust(), drafts.MeterState.DraftMeterPoints);
        player.ShopState = ShopState ?? player.ShopState;
        drafts.DraftsStateData = Drafts ?? drafts.DraftsStateData;
        player.SetResources(Resources);
        player.SetTrusts(Trust);
        var newDragonIds = player.UpdateDragons(Rewards.PlayerDragonsGiven, updateCache: true);
        ApplicationFacade.GetEventBus<ShopEventBus>().ShopUpdated.Invoke();
        ApplicationFacade.GetEventBus<ApplicationEventBus>().PlayerGameUpdated.Invoke();
        return new(Rewards, newDragonIds, previousTrust, drafts.MeterState.DraftMeterPoints == previousPoints ? null : previousPoints, ContainsFreeDraftBoxPull)
        {
            HatchesDragons = HatchesDragons,
            ComesFromChest = ComesFromChest,
            ChestId = ChestId,
        };
    }
}
