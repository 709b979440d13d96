/*
 * Maps a mission to the action that brings the player to where it can be worked on.
 * GetGoToFeatureCallback tests the mission's kind, with missions bound to battle types going
 * through ByGameModes, and returns an action to run later or null. Whether battles lead to the
 * quests or the map is decided when the callback is asked for, whereas dragons are searched for,
 * and GoToExploration checks that the map is open, only when it runs.
 */
using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Kelvar.Navigation;
using Zodireru.Mvc;
using Zodireru.Navigation;

namespace Kelvar;

/// <summary>Where the player goes to get on with a mission.</summary>
public static class MissionDestinations
{
    private static KelvarNavigationManager Navigation => ApplicationFacade.GetManager<KelvarNavigationManager>();

    /// <summary>None for a mission that has no place of its own.</summary>
    public static Action? GetGoToFeatureCallback(GameMissionDataBase mission) => mission switch
    {
        GameModeMissionData battles => ByGameModes(battles.BattleTypes, (battles as EarnResourcesBattleMissionData)?.Resource),
        CompleteQuestMissionData => TieredQuestView.TryOpen,
        BattleWinColorMissionData or BattleWinTwoColorsMissionData or BattleWinRainbowMissionData or DragonColorAbilityMissionData
            or DragonDefeatBossMissionData or UseSpecialTilesMissionData or SpendEnergyMissionData { Energy: ResourceType.PuzzleEnergy } => GoToExploration,
        DragonLevelUpMissionData => static () => GoToDragon(WayToGrow.FindNext(FindDragons(static dragon => dragon.IsInTeam && WayToGrow.CanLearn(dragon)))),
        DragonTrainMissionData => static () => GoToDragon(FindDragons(GrowthMeans.HasStarFor).LastOrDefault()),
        DragonPetMissionData => static () => GoToDragon(FindDragons(static _ => true).LastOrDefault()),
        DragonBreedMissionData or DragonBreedTwoMissionData => BreedingView.Visit,
        DragonHatchMissionData or DragonHatchColorMissionData => HatcheryView.Visit,
        EarnResourcesHomeMissionData { Resource: ResourceType.Coin } => GoTo<MeadeHallView>,
        EarnResourcesHomeMissionData { Resource: ResourceType.Fish } => GoTo<FisheryView>,
        JoinGuildMissionData or WorldAlphaDefeatMissionData or WorldAlphaParticipateMissionData or EarnAlphaKeysMissionData => GoToRaid,
        SpendTokenMissionData => ShopGachaView.Open,
        BattleWinPvpMissionData or EarnTrophiesMissionData or PvpWinStreakMissionData or PvpRevengeMissionData => GoTo<ArenaView>,
        PvpDefenseTeamSetupMissionData => static () => ArenaView.OpenDefence(),
        PvpShopBuyItemMissionData => ShopView.OpenArenaShop,
        _ => null,
    };

    /// <summary>
    /// Quests come first, unless eggs are wanted and the map has its nest, or the quests aren't
    /// open for the resource. For Quests and Exploration with eggs and an open nest the answer is
    /// therefore the map. A mission for Quests alone also falls back to the map while quests are
    /// locked, and one for PvP alone gets null.
    /// </summary>
    private static Action? ByGameModes(List<BattleType> modes, ResourceType? resource) =>
        modes.Contains(BattleType.Quests) && !(resource == ResourceType.Egg && IsNestOpen) && AreOpenFor(resource) ? TieredQuestView.TryOpen
        : modes.Exists(static mode => mode is BattleType.Quests or BattleType.Exploration or BattleType.Alpha) ? GoToExploration
        : null;

    /// <summary>Whether the map has a quest for eggs where the player is now. The first region has none.</summary>
    private static bool IsNestOpen =>
        ApplicationFacade.GetModel<ExplorationModelV2>().CanEnterExploration() && ApplicationFacade.GetModel<TieredQuestsModel>().GetCurrentEggQuestEconomy() != null;

    /// <summary>A newcomer's quests bring one resource after the other.</summary>
    private static bool AreOpenFor(ResourceType? resource) => ApplicationFacade.GetModel<PlayerModel>().IsFeatureUnlocked(Feature.Quests)
        && (resource is not { } wanted || ApplicationFacade.GetModel<TieredQuestsModel>().Bring(wanted));

    /// <summary>Between its two modes the map is closed for a while.</summary>
    public static void GoToExploration()
    {
        // The map may have closed since the button was drawn, so this is asked on the tap; if it
        // is closed, a popup is shown instead.
        if (ApplicationFacade.GetModel<ExplorationModelV2>().CanEnterExploration())
        {
            ApplicationFacade.GetEventBus<ExplorationEventBus>().GoToExploration.Invoke();
        }
        else
        {
            VuzezovidTimerOngoingPopupHandler.Show();
        }
    }

    /// <summary>The weakest first. Those on their nests aren't to be disturbed.</summary>
    private static List<PlayerDragonData> FindDragons(Func<PlayerDragonData, bool> isWanted) =>
    [
        .. ApplicationFacade.GetModel<PlayerModel>().Dragons.TrainableDragons
            .Where(dragon => dragon.BusySpot == null && isWanted(dragon)).OrderBy(static dragon => dragon.GetPowerRating()),
    ];

    /// <summary>To all of them when nobody in particular is wanted.</summary>
    private static void GoToDragon(PlayerDragonData? dragon)
    {
        // Null comes from LastOrDefault when no free dragon fits, as when all are busy. As
        // FindDragons sorts by rising power, LastOrDefault otherwise gives the strongest.
        if (dragon == null)
        {
            GoTo<BookOfDragonsView>();
        }
        else
        {
            ApplicationFacade.GetEventBus<NurturingEventBus>().OpenNurturing.Invoke(dragon.Uid, true);
        }
    }

    /// <summary>
    /// The tab is chosen only once loading has succeeded, hence the callback. If no GuildView is
    /// there by then, nothing more happens.
    /// </summary>
    public static void GoToRaid() =>
        Navigation.LoadMenuViewsWith<GuildView>(removeLoadScreen: true).AddFulfilled(static _ => Navigation.Model.GetView<GuildView>()?.GoToAlphaTab());

    /// <summary>
    /// Returns nothing, so that GoTo&lt;ArenaView&gt; and the like fit Action without a lambda.
    /// </summary>
    public static void GoTo<TView>()
        where TView : NavigationView => Navigation.LoadMenuViewsWith<TView>(removeLoadScreen: true);
}
