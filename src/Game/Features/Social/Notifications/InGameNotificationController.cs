using Kelvar.Core;
using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Zodireru.Mvc;
using Zodireru.Toolbox;

namespace Kelvar;

/// <summary>Counts anew for the badges whenever the player's state has changed. Each feature adds its counts here.</summary>
public sealed class InGameNotificationController : IController
{
    private readonly BusConnections _connections = new();
    private readonly NotificationModel _notificationModel = ApplicationFacade.GetModel<NotificationModel>();
    private readonly NotificationEventBus _notificationEventBus = ApplicationFacade.GetEventBus<NotificationEventBus>();

    public InGameNotificationController()
    {
        _connections.Connect(_notificationEventBus.RefreshNotificationBadges, RefreshNotificationBadges);
        _connections.Connect(ApplicationFacade.GetEventBus<DragonCardStateEventBus>().RefreshRosterNotification, RefreshNotificationBadges);
        _connections.Connect(ApplicationFacade.GetEventBus<QuestsEventBus>().QuestStatesReceived, RefreshNotificationBadges);
        _connections.Connect(ApplicationFacade.GetEventBus<ApplicationEventBus>().PlayerGameUpdated, RefreshNotificationBadges);

        // A collection is told before the player has what it brings.
        _connections.Connect(
            ApplicationFacade.GetEventBus<ResourcesEventBus>().ResourceCollected, (_, _) => RuntimeHook.ExecuteNextFrame(RefreshNotificationBadges));
    }

    private static PlayerModel Player => ApplicationFacade.GetModel<PlayerModel>();

    private static BuildingsStateData Buildings => Player.BuildingsState;

    public void Update()
    {
    }

    public void Dispose() => _connections.Dispose();

    public void RefreshNotificationBadges()
    {
        if (!DatabaseManager.TryGetDatabase<BuildingDatabase>(out _))
        {
            return;
        }

        _notificationModel.Clear();
        CountRoster();
        _notificationModel.HomeRedBadgeCount = Enum.GetValues<BuildingType>().Sum(CountNews) + CountReadyEggs() + CountNewQuests();
        _notificationModel.HomeGreenBadgeCount = Enum.GetValues<BuildingType>().Count(CanAffordUpgrade) + (CanBreed() ? 1 : 0);
        _notificationModel.PathOfGloryBadgeCount = Player.IsFeatureOpen(Feature.Arena) ? Player.GetClaimablePathOfGloryRewardsCount() : 0;
        _notificationEventBus.NotificationBadgesUpdated.Invoke();
    }

    /// <summary>The buildings that the player begins with are no news.</summary>
    private static int CountNews(BuildingType building) =>
        (Buildings.IsBuildingNewlyUpgraded(building) ? 1 : 0)
        + (Buildings.IsBuildingNewlyUnlocked(building) && building is not (BuildingType.Meadery or BuildingType.Fishery or BuildingType.Barge) ? 1 : 0);

    private static int CountReadyEggs() =>
        (Buildings.GetBuildingUnlocked(BuildingType.Hatchery) ? Player.Hatchery.Slots.Count(static slot => slot.IsReadyToCollect()) : 0)
        + (Buildings.GetBuildingUnlocked(BuildingType.Breedery) ? Player.BreedSpots.Values.Count(static spot => spot.Occupied && spot.IsDone) : 0);

    private static int CountNewQuests() =>
        Player.IsFeatureUnlocked(Feature.Quests) ? ApplicationFacade.GetModel<TieredQuestsModel>().GetNewQuestCount() : 0;

    private static bool CanAffordUpgrade(BuildingType building) =>
        Buildings.GetBuildingUnlocked(building) && BuildingUtil.IsUpgradable(building) && BuildingUtil.HasCoinsForUpgrade(building);

    private static bool CanBreed() => Buildings.GetBuildingUnlocked(BuildingType.Breedery) && Player.CanBreed;

    private void CountRoster()
    {
        var counts = _notificationModel;
        counts.RosterTabRedBadgeCount = Player.DragonCardsStates.Values.Count(static states => states.Contains(PlayerModel.DragonCardState.New));
        counts.BookTabRedBadgeCount = Player.GetClaimableRewardsCount();
        counts.RosterRedBadgeCount = counts.RosterTabRedBadgeCount + counts.BookTabRedBadgeCount;
        counts.RosterGreenBadgeCount = counts.BookTabGreenBadgeCount = Player.BreedableDragons;
    }
}
