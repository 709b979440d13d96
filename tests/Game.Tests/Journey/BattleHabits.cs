/*
 * Spends the robot player's puzzle energy on the next nodes of the map, on tiered quests and on
 * the egg quest. Explore and Quest both open a battle's info view and leave the rest to Depart,
 * which puts the team together and starts the fight. Whether a fight took place is read from the
 * robot's battle counter before and after, not from the taps. HuntEggs sends dragons out without
 * Depart and reports whether any went.
 */
using Kelvar.Data;
using Kelvar.Engine;
using Zodireru.Mvc;

namespace Kelvar.Game.Tests.Journeys;

/// <summary>Where the player's energy goes: along the map, and into the quests.</summary>
internal static class BattleHabits
{
    private const int MostDefeatsAtOnce = 2;
    private const int MostScaleBattlesAtOnce = 3;

    private static PlayerModel Player => Robot.Player;

    private static ExplorationModelV2 Map => ApplicationFacade.GetModel<ExplorationModelV2>();

    private static TieredQuestsModel Quests => ApplicationFacade.GetModel<TieredQuestsModel>();

    private static int Energy => Player.GetResourceAmount(ResourceType.PuzzleEnergy);

    /// <summary>Goes on along the map until the energy is spent, or somebody there is too strong.</summary>
    public static bool Explore(Robot robot)
    {
        // Losses are battles less wins, and the loop compares them with those at entry. With 10
        // battles and 7 wins it starts from 3 and stops at 5, whatever is won in between.
        var (battles, defeats) = (robot.Battles, robot.Battles - robot.Won);
        robot.TryTap("play");
        // IsNextNodeReady stands last because it clears the screen, waits and may throw, so it
        // runs only when nothing else speaks against another battle.
        while (!robot.IsTired && robot.Battles - robot.Won < defeats + MostDefeatsAtOnce && !IsCalledHome(robot) && IsNextNodeReady(robot))
        {
            // Nodes are named from one and the index counts from zero: at index 4 the button is
            // node5.
            robot.TryTap($"node{Map.ExplorationState!.CurrentNodeIndex + 1}");
            if (!Depart(robot))
            {
                break;
            }
        }

        return robot.Battles > battles;
    }

    /// <summary>Sends the dragons out for eggs with the energy that the map has left over.</summary>
    public static bool HuntEggs(Robot robot)
    {
        var hasHunted = false;
        // The pattern shuts out region 1 of the normal mode only. A missing exploration state
        // passes it.
        if (IsWorthwhile() && Map.ExplorationState is not { CurrentExplorationMode: ExplorationMode.Normal, CurrentRegionNumber: 1 } && robot.TryTap("play"))
        {
            robot.GetFree();
            while (IsWorthwhile() && robot.TryTap(robot.Tourist.FindAll<InfiniteQuestNodeUI>().FirstOrDefault()) && robot.Agree())
            {
                hasHunted = true;
                robot.GetFree();
            }
        }

        return hasHunted;

        // The half is a whole number: with room for 25 eggs he still goes at 12, but not at 13. It
        // is asked again before each departure, as both amounts change.
        static bool IsWorthwhile() => Energy >= 15 && Player.GetResourceAmount(ResourceType.Egg) <= Player.GetEggCapacity() / 2;
    }

    /// <summary>One battle is enough, unless a training waits for scales.</summary>
    public static bool FollowScales(Robot robot)
    {
        var battles = robot.Battles;
        // Quest stands first, so one battle is tried before the other conditions count. A
        // favourite that is ready to train keeps him going, up to three battles. He goes home in
        // between because Quest starts from a button of the home view.
        while (Quest(robot, TieredQuestType.Scales) && robot.Battles < battles + MostScaleBattlesAtOnce && Flock.Favourites.Exists(static dragon => dragon.IsReadyToTrain))
        {
            robot.GoHome();
        }

        return robot.Battles > battles;
    }

    public static bool FollowEvent(Robot robot) => Quest(robot, TieredQuestType.Event);

    public static bool FollowResources(Robot robot) => Quest(robot, TieredQuestType.Resources);

    /// <summary>Chooses the strongest that may go, and sends them off.</summary>
    /// <returns>False when there is no team for this battle.</returns>
    public static bool Depart(Robot robot)
    {
        // The caller must have opened the battle's info view. Anywhere else nothing is touched.
        if (Robot.View is not BattleInfoView)
        {
            return false;
        }

        var selection = robot.Tourist.FindAll<BattleTeamSelection>().Single();
        var fighters = Flock.Fighters.Where(static dragon => string.IsNullOrEmpty(dragon.BreedSpot)).Select(static dragon => dragon.Uid).ToHashSet();
        // Picking a dragon that is already in the team takes it out. The list is copied first,
        // because the picks change the selection that is being read. Guests stay, and so do
        // fighters that are not breeding.
        foreach (var weak in selection.Dragons.Where(dragon => dragon is { IsGuest: false } && !fighters.Contains(dragon.Uid)).ToList())
        {
            robot.Pick(weak!.Uid);
        }

        // The limit ends the loop even if picks go through without filling the team.
        for (var tries = 0; tries < 8 && selection.HasRoomForMore; tries++)
        {
            var team = selection.Dragons.OfType<PlayerDragonData>().ToList();
            var offered = robot.Tourist.FindAll<DragonSelection>()[^1].ButtonDatas.Select(static entry => entry.PlayerDragon).OfType<PlayerDragonData>();
            // False sorts before true, so a class that the team lacks comes before one that it
            // has, and power decides only within these two groups. With a dragon of class A
            // chosen, a B of power 300 goes before another A of 900. No two dragons with the same
            // Id are chosen.
            var next = offered.Where(dragon => dragon.Tier > 0 && string.IsNullOrEmpty(dragon.BreedSpot) && !team.Exists(member => member.Id == dragon.Id))
                .OrderBy(dragon => team.Exists(member => member.Data!.ClassType == dragon.Data!.ClassType)).ThenByDescending(static dragon => dragon.GetPowerRating()).FirstOrDefault();
            if (next == null || !robot.Pick(next.Uid))
            {
                break;
            }
        }

        var battles = robot.Battles;
        if (selection.WhyNot == null && robot.TryTap("action") && Tourist.Screen.CurrentPopup?.CurrentHandler is ConfirmationPopupHandler)
        {
            // A place stays empty.
            robot.Agree();
        }

        // This runs even when no battle has started, so that the caller gets a clear screen back.
        robot.GetFree();
        return robot.Battles > battles;
    }

    /// <summary>A new building makes him curious, and so does the first mission that he has done.</summary>
    private static bool IsCalledHome(Robot robot) => Array.Exists(VillageHabits.Buildings, static building => Player.BuildingsState.IsBuildingNewlyUnlocked(building.Type))
        || (TownHabits.HasDoneMission && robot.IsNew(nameof(IsCalledHome)));

    /// <summary>
    /// Looks up to 40 times, clearing the screen before each look. False is an ordinary end: he has
    /// left the map or lacks the energy. Running out of looks throws instead, so that a map that is
    /// stuck fails the test and does not pass for a quiet day.
    /// </summary>
    private static bool IsNextNodeReady(Robot robot)
    {
        for (var waited = 0; waited < 40; waited++)
        {
            robot.GetFree();
            if (Robot.View is not RootExplorationView || Energy < Map.GetCurrentEnergyCost())
            {
                return false;
            }

            if (Map.ExplorationState!.CurrentNodeState == NodeState.PreBattleDialogueSeen && robot.Sees($"node{Map.ExplorationState.CurrentNodeIndex + 1}"))
            {
                return true;
            }
        }

        throw new InvalidOperationException("The next node cannot be reached.");
    }

    /// <summary>Fights once, in a tier that the team is up to. Dragons need what each of them gives.</summary>
    private static bool Quest(Robot robot, TieredQuestType type)
    {
        var battles = robot.Battles;
        if (!robot.IsTired && Player.IsFeatureOpen(Data.OnlineOptions.Feature.Quests) && Energy >= 10 && robot.TryTap("HomeView/quests"))
        {
            robot.GetFree();
            // Only the first panel of the wanted type is played. A panel whose quest has no state
            // compares as null and is passed over.
            foreach (var line in robot.Tourist.FindAll<TieredQuestPanel>().Where(line => (TieredQuestType?)Quests.GetTieredQuestStateById(line.QuestId)?.QuestType == type).Take(1))
            {
                robot.Tourist.ScrollTo(line);
                robot.TryTap(line.GetComponentsInChildren<Button>().Find(static button => button.GameObject is { Name: "start", ActiveInHierarchy: true }));
                var tiers = line.GetComponentsInChildren<TieredQuestTierPanel>().Select(static tier => tier.BattleButton).OfType<Button>().ToList();
                var dared = Player.GetCurrentLevel() < 12 ? 0 : Player.GetCurrentLevel() < 24 ? 1 : 2;
                // The battle count picks the tier in turn, among those that the level allows and
                // the panel offers. At level 15 with three tiers and 7 battles, dared is 1 and 7 %
                // 2 gives index 1, the second tier; after the next battle it is the first.
                if (tiers.Count > 0 && robot.TryTap(tiers[robot.Battles % (Math.Min(dared, tiers.Count - 1) + 1)]))
                {
                    robot.GetFree();
                    Depart(robot);
                }
            }
        }

        return robot.Battles > battles;
    }
}
