using Kelvar.Core;
using Kelvar.Data;
using Kelvar.Navigation;
using OmbrelNet.Framework;
using OmbrelNet.GameServer;
using Social;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Brings the server's state of the player into the models, collects what the village produces, and keeps the book of dragons.</summary>
public sealed class PlayerController : IController
{
    private readonly BusConnections _connections = new();
    private readonly ResourcesEventBus _resourcesEventBus = ApplicationFacade.GetEventBus<ResourcesEventBus>();
    private bool _isSendingCollectRequest;
    private readonly BookEventBus _bookEventBus = ApplicationFacade.GetEventBus<BookEventBus>();
    private bool _bookOfDragonsClaimInProgress;

    public PlayerController()
    {
        _connections.Connect(_resourcesEventBus.CollectResource, SendCollectResourceRequest);
        _connections.Connect(_bookEventBus.RegisterRoster, SendRegisterRosterRequest);
        _connections.Connect(_bookEventBus.ClaimReward, SendClaimBookReward);
        _connections.Connect(ApplicationFacade.GetEventBus<BrimloEventBus>().BrimloUpdated, LoadThruskSkin);
        _connections.Connect(ApplicationFacade.GetEventBus<TutorialsEventBus>().TutorialStatesReceived, RegisterRoster);
        _connections.Connect(ApplicationFacade.GetEventBus<NotificationEventBus>().SchedulePushNotifications, SchedulePushNotifications);
        _connections.Connect(GetPlayerResourcesEvent.ResourcesUpdated, ResourcesUpdated);
        Guild.OnNewGuild += CheckGuildJoined;
    }

    private static PlayerModel Player => ApplicationFacade.GetModel<PlayerModel>();

    private static GuildModel Guild => SocialManager.Instance.GetModel<GuildModel>();

    private static IBackend Backend => ApplicationFacade.GetManager<IBackend>();

    public void Update()
    {
    }

    public void Dispose() => _connections.Dispose();

    /// <summary>Tells the game server of the player's first guild.</summary>
    private static void CheckGuildJoined()
    {
        if (Player.GuildData is { IsGuildVirgin: true } && Guild.IsGuilded)
        {
            Backend.JoinedGuild(new JoinedGuildRequest()).AddFulfilled(static response => Player.GuildData = response.GuildData);
        }
    }

    private static void ResourcesUpdated(List<ResourceData> resources) => Player.SetResources(resources);

    /// <summary>One at a time: further requests are dropped until the answer is there.</summary>
    private void SendCollectResourceRequest(ResourceType type)
    {
        CollectResourceRequest? request = type switch
        {
            ResourceType.Coin => new CollectCoinRequest(),
            ResourceType.Fish => new CollectFishRequest(),
            _ => null,
        };
        if (_isSendingCollectRequest || request == null)
        {
            return;
        }

        _isSendingCollectRequest = true;
        Backend.CollectResource(request)
            .AddFulfilled(answer => OnCollectResourceSuccess(type, answer))
            .AddFailed(error =>
            {
                _isSendingCollectRequest = false;
                NetworkUtil.HandleOnlyIfServerError(error, null);
            })
            .AddCancelled(() => _isSendingCollectRequest = false);
    }

    /// <summary>The gain is told while the model still holds the old amount, so that the counters can roll up to the new one.</summary>
    private void OnCollectResourceSuccess(ResourceType type, CollectResourceResponse answer)
    {
        Player.UpdateProducer(answer.BuildingParameters);
        _isSendingCollectRequest = false;
        var held = Player.GetResourceAmount(type);
        var gained = (answer.UpdatedResources.Find(resource => resource.Type == type)?.Amount ?? held) - held;
        _resourcesEventBus.ResourceCollected.Invoke(type, gained);
        Player.SetResources(answer.UpdatedResources);
        ApplicationFacade.GetEventBus<TrackingEventBus>().HomeResourceEarned.Invoke(type, gained);
    }

    /// <summary>The dragons of the first tutorial enter the book when it is over.</summary>
    private void RegisterRoster()
    {
        var basic = ApplicationFacade.GetModel<TutorialsModel>().TutorialStates.GetValueOrDefault(TutorialsModel.BasicTutorialId);
        if (Player.Dragons.OwnedCount == 0 && basic?.OverallState == TutorialOverallState.Done)
        {
            _bookEventBus.RegisterRoster.Invoke();
        }
    }

    private static void SendRegisterRosterRequest() => Backend.GetBookState(new GetBookStateRequest()).AddFulfilled(answer =>
    {
        Player.ResetOwnedDragons(answer.OwnedDragons);
        Player.SetBookState(answer.BookState);
    });

    private void SendClaimBookReward(string familyId, int count)
    {
        if (_bookOfDragonsClaimInProgress)
        {
            return;
        }

        _bookOfDragonsClaimInProgress = true;
        Backend.ClaimBookReward(new ClaimBookRewardRequest { DragonId = familyId, Count = count })
            .AddFulfilled(OnClaimBookReward)
            .AddFailed(error =>
            {
                _bookOfDragonsClaimInProgress = false;
                NetworkUtil.HandleErrorWithRetry(
                    error, () => SendClaimBookReward(familyId, count), inBootstrap: false, whenDone: () => _bookEventBus.OnRewardClaimed.Invoke(familyId, count, new RewardPayload()));
            })
            .AddCancelled(() => _bookOfDragonsClaimInProgress = false);
    }

    private void OnClaimBookReward(ClaimBookRewardResponse answer)
    {
        _bookOfDragonsClaimInProgress = false;

        // The row of the book shows a single resource itself. It may be gone by now, so everything else is done here.
        var playsSequence = !answer.Rewards.IsSingleResource;
        var gain = new RewardSequencePayload(answer.Rewards, Player.UpdateDragons(answer.Rewards.PlayerDragonsGiven, updateCache: true), Player.CaptureTrust());
        ApplicationFacade.GetEventBus<NavigationEventBus>().SetTopBarResourcesLocked.Invoke(playsSequence);
        Player.SetResources(answer.UpdatedResources);
        Player.SetOwnedDragons(answer.OwnedDragons);
        Player.SetBookState(answer.BookState);
        _bookEventBus.OnRewardClaimed.Invoke(answer.FamilyId, answer.Count, answer.Rewards);
        ApplicationFacade.GetEventBus<NotificationEventBus>().RefreshNotificationBadges.Invoke();
        if (playsSequence)
        {
            ApplicationFacade.GetEventBus<RewardSequenceEventBus>().Play.Invoke(gain, RewardSequenceStep.PlayAllSteps);
        }
    }

    /// <summary>The order matters: later steps read what earlier ones have set.</summary>
    public static void UpdatePlayerGame(PlayerGameData data)
    {
        if (data.TimeOffset is { } offset)
        {
            ApplicationFacade.GetModel<ApplicationModel>().TimeOffset = offset.Map.Offset;
        }

        var player = Player;
        player.ShopState = data.ShopState;
        player.CapacityState = data.CapacityState;
        player.Hatchery = data.Hatchery;
        player.BuildingsState = data.BuildingState;
        player.SubscriptionData = data.SubscriptionData;
        ApplicationFacade.GetEventBus<ArenaEventBus>().UpdateArenaStorage.Invoke(null, data.ArenaPrivateData, data.ArenaRemoteData);
        player.SetDragons(data.Dragons);
        player.ResetOwnedDragons(data.OwnedDragons);
        player.SetBookState(data.BookState);
        player.GuildData = data.GuildData;
        CheckGuildJoined();
        Refill(player.Eggs, data.Eggs, egg => egg.Uid);
        Refill(player.BreedSpots, data.Breeding.BreedSpots, spot => spot.Id);
        ApplicationFacade.GetModel<BreedingModel>().SetBoostState(data.Breeding);
        ApplicationFacade.GetEventBus<BreedingEventBus>().RestoreBreedSpot.Invoke();
        TakeTeams(player, data.TeamState);
        data.Generators.ForEach(player.UpdateProducer);
        player.ClearResources();
        player.SetResources(data.Resources);
        player.UpdateCanBreed();
        player.SetTrusts(data.TrustPoints);
        player.SetAlphaRulesSeen(data.MiscellaneousData?.AlphaRulesSeen);
        player.UpdateBreedingCache();
        player.SetFeatureAvailability(data.FeatureAvailability);
        UpdateOtherModels(data);
    }

    private static void UpdateOtherModels(PlayerGameData data)
    {
        var account = ApplicationFacade.GetModel<AccountModel>();
        account.UpdateData(data.AccountData);
        account.UpdateSystemPromptData(data.SystemPromptTrackingDatas);
        ApplicationFacade.GetModel<TieredQuestsModel>().SetTieredQuestState(data.TieredQuestStateData, updateSync: true, triggersBus: true);
        ApplicationFacade.GetModel<DraftsModel>().DraftsStateData = data.DraftsStateData;
        var videos = ApplicationFacade.GetModel<RewardVideoModel>();
        videos.RewardVideosStateData = data.RewardVideosStateData;
        videos.LookForUpdate();
    }

    /// <summary>The teams that the player is putting together stay as they are.</summary>
    private static void TakeTeams(PlayerModel player, TeamStateData state)
    {
        var isEditing = ApplicationFacade.GetManager<KelvarNavigationManager>().Model.IsViewLoaded<BattleInfoView>()
            || ApplicationFacade.GetModel<TutorialsModel>().IsInBasicTutorial();
        if (!isEditing)
        {
            player.SetTeams(state.Teams);
            player.CurrentlySelectedTeamIndex = state.CurrentTeamIndex;
        }

        player.SetServerTeams(state.Teams);
    }

    private static void Refill<T>(Dictionary<string, T> held, List<T> received, Func<T, string> keyOf)
    {
        held.Clear();
        foreach (var item in received)
        {
            held[keyOf(item)] = item;
        }
    }

    /// <summary>The event that began last decides. Without one the everyday look comes back.</summary>
    private static void LoadThruskSkin()
    {
        var newest = ApplicationFacade.GetModel<BrimloModel>().BrimloEvents
            .OfType<ThruskSkinEventV2>()
            .Where(season => GenericValidator.IsValid(season, season.TemporalName))
            .OrderBy(season => season.Actual.UtcBeginAt)
            .LastOrDefault();
        Player.ThruskSkinBundle = ThruskSkinUtil.GetSkinName(newest?.SkinBundle ?? MainThruskSkin.Default);
        Player.NurturingSkinBundle = ThruskSkinUtil.GetSkinName(newest?.NurturingSkinBundle ?? NurtureThruskSkin.Default);
    }

    /// <summary>For a player who stays away.</summary>
    private static void SchedulePushNotifications()
    {
        var week = TimeSpan.FromDays(7);
        Reminders.Add("global_notif_general_inactive_one_day", NotificationFlag.General, TimeSpan.FromDays(1));
        Reminders.Add("global_notif_general_inactive_seven_day_repeat", NotificationFlag.General, week).RepeatInterval = week;
    }
}
