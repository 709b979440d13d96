/*
 * Overwrites the player's models with one full answer from the server. UpdatePlayerGame fills the
 * PlayerModel first, then UpdateOtherModels passes the rest to the account, quest, draft and video
 * models. Most parts replace what was held, but arena data that is missing and teams that are
 * being edited leave the present values in place.
 */
using Kelvar.Navigation;
using Zodireru.Mvc;

namespace Kelvar;

/// <content>Taking everything that the server keeps of the player.</content>
public sealed partial class PlayerController
{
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
        // Null means that the answer has no arena part, and the one already held stays.
        player.ArenaData.Private = data.ArenaPrivateData ?? player.ArenaData.Private;
        player.ArenaData.Remote = data.ArenaRemoteData ?? player.ArenaData.Remote;
        player.SetDragons(data.Dragons);
        // SetDragons adds the kind of each dragon it takes to the owned kinds. Resetting after it
        // leaves just the server's list.
        player.ResetOwnedDragons(data.OwnedDragons);
        player.SetBookState(data.BookState);
        player.GuildData = data.GuildData;
        Refill(player.Eggs, data.Eggs, egg => egg.Uid);
        Refill(player.BreedSpots, data.Breeding.BreedSpots, spot => spot.Id);
        ApplicationFacade.GetModel<BreedingModel>().SetBoostState(data.Breeding);
        ApplicationFacade.GetEventBus<BreedingEventBus>().RestoreBreedSpot.Invoke();
        TakeTeams(player, data.TeamState);
        // Adds or updates by resource index. A building that the data leaves out keeps its record.
        data.Generators.ForEach(player.UpdateProducer);
        player.ClearResources();
        player.SetResources(data.Resources);
        // Needs the breeding spots and the fish from the steps above, as well as the cheapest pair
        // that SetDragons worked out.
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
        var isEditing = ApplicationFacade.GetManager<KelvarNavigationManager>().IsLoaded("BattleInfoView")
            || ApplicationFacade.GetModel<TutorialsModel>().IsInBasicTutorial();
        // The selected index belongs to the teams, so both are taken or neither.
        if (!isEditing)
        {
            player.SetTeams(state.Teams);
            player.CurrentlySelectedTeamIndex = state.CurrentTeamIndex;
        }

        // The server's own version is kept up to date even during editing.
        player.ServerTeams.Clear();
        player.ServerTeams.AddRange(state.Teams);
    }

    /// <summary>
    /// Empties and fills the same dictionary, so that whoever holds a reference to it sees the new
    /// content. What wasn't received is gone. When two items share a key, the later one wins: two
    /// eggs with the same uid leave one entry.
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
