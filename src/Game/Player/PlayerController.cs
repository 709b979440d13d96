/*
 * Carries the server's answers about the player into the models. UpdatePlayerGame takes a full
 * state, ResourcesUpdated takes balances that arrive by event, and SettlePayment takes those that
 * follow a purchase. The models are looked up at each use and not held here. Joining a guild is
 * the one change that this code reports to the server by itself, both when the guild event fires
 * and after a full state.
 */
using Kelvar.Core;
using Kelvar.Data;
using Kelvar.Navigation;
using OmbrelNet.Framework;
using OmbrelNet.GameServer;
using Social;
using Zodireru.Mvc;
using Zodireru.Toolbox;

namespace Kelvar;

/// <summary>Brings the server's state of the player into the models.</summary>
public sealed class PlayerController : IController
{
    private readonly BusConnections _connections = new();

    public PlayerController()
    {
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
        // GuildData can still be null when the guild event fires, and then nothing is sent.
        // UpdatePlayerGame checks again once it has set the data. The answer brings new guild
        // data, which replaces the old.
        if (Player.GuildData is { IsGuildVirgin: true } && Guild.IsGuilded)
        {
            Backend.JoinedGuild(new JoinedGuildRequest()).AddFulfilled(static response => Player.GuildData = response.GuildData);
        }
    }

    private static void ResourcesUpdated(List<ResourceData> resources) => Player.SetResources(resources);

    /// <summary>
    /// Takes over what is left after a service outside of the game has charged the player. He has paid by then, so that the balances are
    /// read in another way when this one is refused.
    /// </summary>
    public static void SettlePayment<TResponse>(Promise<TResponse, BackendError> balances, Func<TResponse, List<ResourceData>> read)
    {
        // Both routes end in Take, so that the rest of the game can't tell which of them brought
        // the balances.
        balances.AddFulfilled(answer => Take(read(answer)));
        balances.AddFailed(_ => Backend.GetPlayerResources(new()).AddFulfilled(static answer => Take(answer.Resources)));

        static void Take(List<ResourceData> resources)
        {
            // An empty list says nothing about the balances: they stay, and no update is
            // announced.
            if (resources.Count > 0)
            {
                Player.SetResources(resources);
                ApplicationFacade.GetEventBus<ApplicationEventBus>().PlayerGameUpdated.Invoke();
            }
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
        // The arena parts aren't written to the player here but handed to the listeners of the
        // bus.
        ApplicationFacade.GetEventBus<ArenaEventBus>().UpdateArenaStorage.Invoke(null, data.ArenaPrivateData, data.ArenaRemoteData);
        player.SetDragons(data.Dragons);
        // Must follow SetDragons, which adds the kinds of the dragons it takes. In the other
        // order, those kinds would be mixed into the server's list.
        player.ResetOwnedDragons(data.OwnedDragons);
        player.SetBookState(data.BookState);
        player.GuildData = data.GuildData;
        // Reads the guild data set just above. Any earlier, it would judge by the previous state.
        CheckGuildJoined();
        Refill(player.Eggs, data.Eggs, egg => egg.Uid);
        Refill(player.BreedSpots, data.Breeding.BreedSpots, spot => spot.Id);
        ApplicationFacade.GetModel<BreedingModel>().SetBoostState(data.Breeding);
        ApplicationFacade.GetEventBus<BreedingEventBus>().RestoreBreedSpot.Invoke();
        TakeTeams(player, data.TeamState);
        data.Generators.ForEach(player.UpdateProducer);
        // Gets the new balances while the player still holds the old ones, which the next two
        // steps replace.
        LevelUp.ExpectGifts(data.Resources);
        player.ClearResources();
        player.SetResources(data.Resources);
        // SetDragons has already worked this out, but from the old fish and spots. With 100 fish
        // held before, 500 in the data and a cheapest pair at 300, it found no breeding possible;
        // now that a spot is free, the result is true.
        player.UpdateCanBreed();
        player.SetTrusts(data.TrustPoints);
        player.SetAlphaRulesSeen(data.MiscellaneousData?.AlphaRulesSeen);
        // Listeners called during the steps above may have filled the cache from a half-loaded
        // state. Dropping it makes the next reader work it out anew.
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
        var isEditing = player.HasUnsavedTeams || ComingBattle.IsBeingPrepared
            || ApplicationFacade.GetModel<TutorialsModel>().IsInBasicTutorial();
        // Any one of the three conditions is enough to keep the player's teams and the selected
        // index.
        if (!isEditing)
        {
            player.SetTeams(state.Teams);
            player.CurrentlySelectedTeamIndex = state.CurrentTeamIndex;
        }

        // Outside of the condition, so that the server's version is known even while the player's
        // own differs.
        player.SetServerTeams(state.Teams);
    }

    /// <summary>
    /// Keeps the dictionary itself and replaces its content. Items that weren't received disappear,
    /// and of two with the same key the last one stays.
    /// </summary>
    private static void Refill<T>(Dictionary<string, T> held, List<T> received, Func<T, string> keyOf)
    {
        held.Clear();
        foreach (var item in received)
        {
            held[keyOf(item)] = item;
        }
    }
}
