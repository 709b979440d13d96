/*
 * Plays the social side of the game through a Robot: it claims missions, fights in the arena and
 * in raids, and finds or founds a guild. The methods look at the models first where these can
 * tell, then chain taps with &&, so that the first tap that fails ends the attempt. Arena errands
 * go through EnterArena, and fights are handed to BattleHabits.Depart. Whether a fight took place
 * is read from robot.Battles, which grows when a battle is over. Deeds done only once are kept in
 * the robot's memory by IsNew and HasDone.
 */
using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Kelvar.Engine;
using Kelvar.Game.Tests.Guilding;
using Kelvar.Game.Tests.Raid;
using Kelvar.Game.Tests.Village;
using OmbrelNet.WebServices;
using Social;
using Social.GamerId;
using Zodireru.Mvc;

namespace Kelvar.Game.Tests.Journeys;

/// <summary>What the player does among others: missions, arena and guild.</summary>
internal static class TownHabits
{
    private static PlayerModel Player => Robot.Player;

    private static MissionsModel Missions => ApplicationFacade.GetModel<MissionsModel>();

    /// <summary>
    /// The level is checked first, so that without the building the missions are not asked for at
    /// all.
    /// </summary>
    public static bool HasDoneMission =>
        BuildingUtil.GetLevel(BuildingType.Missions) > 0 && Missions.CurrentMissions.Any(static mission => mission is { Completed: true, Claimed: false });

    public static bool ClaimMissions(Robot robot)
    {
        // A full chest is reason enough to go, even when no mission waits to be claimed.
        if (!HasDoneMission && !(BuildingUtil.GetLevel(BuildingType.Missions) > 0 && Missions.IsChestFull))
        {
            return false;
        }

        VillageHabits.Enter(robot, "lodge");
        var hasClaimed = false;
        // Opening or claiming changes the list, so it is searched afresh each round until neither
        // button can be reached.
        while (robot.TryTapInList("notes/open") || robot.TryTapInList("notes/claim"))
        {
            hasClaimed = true;
            robot.Pass(1);
            robot.GetFree();
        }

        return hasClaimed;
    }

    public static bool Duel(Robot robot)
    {
        var battles = robot.Battles;
        // Energy and tiredness are asked anew each round, since a duel costs time and may use up
        // the last energy.
        for (var duels = 0; duels < 5 && !robot.IsTired && Player.IsFeatureOpen(Feature.Arena) && Player.GetResourceAmount(ResourceType.PvPEnergy) > 0; duels++)
        {
            robot.GoHome();
            if (!EnterArena(robot) || !robot.TryTap("find"))
            {
                break;
            }

            robot.GetFree();
            robot.Pass(2);
            if (!BattleHabits.Depart(robot))
            {
                break;
            }
        }

        // With 7 battles before and 9 now, two duels were fought. A break after the first duel
        // still counts as success.
        return robot.Battles > battles;
    }

    /// <summary>Arena and guild want to know who he is.</summary>
    public static bool TakeName(Robot robot)
    {
        // Only a player without a name, and with none pending, goes on to the form.
        if (SocialManager.Instance.GetModel<GamerIdModel>().GamerInfo is not { Alias: "", PendingGamerId: null or "" } || !robot.TryTap("ring") || !robot.TryTap("rename"))
        {
            return false;
        }

        // This question may not come up, so the result is ignored.
        robot.TryTap("yes");
        return robot.EnterName();
    }

    /// <summary>
    /// HasDone only looks, while IsNew at the end records the deed, so a chain that breaks midway
    /// is tried again another time. The sixth icon is taken; with fewer there is null, and TryTap
    /// answers false.
    /// </summary>
    public static bool ChoosePicture(Robot robot) => !robot.HasDone(nameof(ChoosePicture)) && robot.TryTap("ring") && robot.TryTap("changeIcon")
        && robot.TryTap(robot.Tourist.FindAll<SelectableGamerIcon>().ElementAtOrDefault(5)) && robot.TryTap("confirm/button") && robot.IsNew(nameof(ChoosePicture));

    /// <summary>Attacks the last one who has beaten his guards. He tries it once.</summary>
    public static bool TakeRevenge(Robot robot)
    {
        if (robot.IsTired || Player.GetResourceAmount(ResourceType.PvPEnergy) == 0 || FindUnavenged() < 0 || !EnterArena(robot) || !robot.TryTap("log"))
        {
            return false;
        }

        var battles = robot.Battles;
        // The history is searched again because time has passed in the arena and the index may
        // have moved. The index also picks the "details" button, so the rows must stand in the
        // order of BattleHistory. IsNew comes before the taps, so even a failed attempt is the
        // only one for this battle.
        if (FindUnavenged() is >= 0 and var line && robot.IsNew(ArenaModel.Shared.BattleHistory[line].StartTimestamp) && robot.TryTap(robot.Tourist.FindAll("details").ElementAtOrDefault(line)?.Transform) && robot.TryTap("again"))
        {
            robot.GetFree();
            robot.Pass(2);
            BattleHabits.Depart(robot);
        }

        return robot.Battles > battles;

        // Gives -1 when there is nothing to avenge, and also while the arena is closed to the
        // player or no season is active.
        int FindUnavenged() => Player.IsFeatureOpen(Feature.Arena) && ApplicationFacade.GetModel<ArenaModel>().GetSeasonState() == ArenaSeasonState.Active
            ? ArenaModel.Shared.BattleHistory.FindIndex(battle =>
                battle.IsDefensiveBattle() && !battle.PlayerWon && !battle.OpponentProtected && ArenaModel.RefuseSecondChance(battle) == null && !robot.HasDone(battle.StartTimestamp)) : -1;
    }

    public static bool LookAtRanking(Robot robot) =>
        !robot.HasDone(nameof(LookAtRanking)) && EnterArena(robot) && robot.TryTap("ranking") && Robot.View is ArenaLeaderboardView && robot.IsNew(nameof(LookAtRanking));

    /// <summary>The strongest guard the arena while the player is away.</summary>
    public static bool Defend(Robot robot)
    {
        if (!EnterArena(robot) || !robot.TryTap("defense"))
        {
            return false;
        }

        var guards = robot.Tourist.FindAll<DefenseTeamPanel>()[0].Team.OfType<PlayerDragonData>().Select(static guard => guard.Uid).ToList();
        // Dragons with a breed spot are left out, so a guard who has one since is taken off the
        // team below.
        var fighters = Flock.Fighters.Where(static dragon => string.IsNullOrEmpty(dragon.BreedSpot)).Select(static dragon => dragon.Uid).ToList();
        // An empty defence is worth confirming even if no pick succeeds.
        var isNew = ArenaModel.Own.DefensiveTeam.Count == 0;
        // Picks only the difference. With guards A, B, C and fighters A, C, D, it taps B and then
        // D; A and C stay untouched. Those who leave come first, so that their places are free for
        // the new ones.
        foreach (var changed in guards.Except(fighters).Concat(fighters.Except(guards)).ToList())
        {
            isNew |= robot.Pick(changed);
        }

        // A popup may or may not follow; either way the team counts as set once "action" was
        // tapped.
        return isNew && robot.TryTap("action") && (robot.Agree() || true);
    }

    /// <summary>Collects what the trophies have earned.</summary>
    public static bool WalkTheRoad(Robot robot) =>
        Player.GetClaimablePathOfGloryRewardsCount() > 0 && EnterArena(robot) && robot.TryTap("road") && robot.TryTapInList("road/collect");

    public static bool SpendMedals(Robot robot)
    {
        if (!EnterArena(robot) || !robot.TryTap("arenaShop"))
        {
            return false;
        }

        var medals = Player.GetResourceAmount(ResourceType.Medal);
        // Takes the first card he can pay for, not the cheapest. Cards without an offer are passed
        // over, and ReadPrice gives the highest number where no price can be read, which keeps
        // those out too.
        return robot.Tourist.FindAll<ShopItemArenaUI>().Find(card => card.GetOfferId() != "" && ReadPrice(card) <= medals) is { } affordable
            && robot.TryTapInList(affordable, "buy") && robot.Agree();
    }

    public static bool SayHello(Robot robot)
    {
        if (!GuildWalks.Model.IsGuilded || !robot.TryTap("ZazAvadadBottomBar/guild") || !robot.TryTap("chatTab"))
        {
            return false;
        }

        robot.TryTap("agree");
        // The field may take a moment to appear, so he looks for it up to eight times, half a
        // second apart.
        if (!robot.TryTapSoon("talk/input"))
        {
            return false;
        }

        robot.Tourist.Type("Good morning!");
        return robot.TryTapSoon("talk/send");
    }

    /// <summary>Joins who invites him or is open to all, and otherwise asks.</summary>
    public static bool JoinGuild(Robot robot)
    {
        // Joining is reported here and only once: the paths below return false even after a
        // successful tap, and a later call finds the membership in the model.
        if (GuildWalks.Model.IsGuilded)
        {
            return robot.IsNew(nameof(JoinGuild));
        }

        if (Player.IsFeatureOpen(Feature.Guild) && robot.TryTap("ZazAvadadBottomBar/guild"))
        {
            robot.GetFree();
            robot.TryTap("hallTab");
            robot.Pass(2);
            if (robot.FoundsGuild)
            {
                FoundGuild(robot);
                return false;
            }

            // False sorts before true, so open guilds come first, and full ones are left out.
            var guild = robot.Tourist.FindAll<GuildEntryPanel>().Where(static entry => !entry.Data.Guild.IsFull).OrderBy(static entry => entry.Data.Guild.Type != GuildType.Open).FirstOrDefault();
            // Where the entry has no join button within reach, he opens the guild's profile and
            // joins or asks from there.
            _ = guild != null && (robot.TryTapInList(guild, "join") || (robot.TryTapInList(guild) && robot.TryTapSoon("profile/join") && robot.TryTapSoon("yes")));
        }

        return false;
    }

    private static void FoundGuild(Robot robot)
    {
        // The cost is checked before the form is opened, so a poor founder stays without a guild
        // and tries again on a later call.
        if (Player.GetResourceAmount(ResourceType.Rune) >= OrvaneConfig.LoadedConfig!.SocialConfig!.CreateGuildCost && robot.TryTap("create"))
        {
            robot.Tourist.Write("EditGuildView/name", "Pilgrims");
            _ = robot.TryTap("EditGuildView/confirm") && robot.TryTap("ConfirmationButtonBlock/button") && robot.TryTapSoon("confirm/button");
        }
    }

    public static bool Raid(Robot robot)
    {
        var battles = robot.Battles;
        if (GuildWalks.Model.IsGuilded && Player.IsFeatureOpen(Feature.Guild_WorldAlpha) && robot.TryTap("HomeView/raidNode"))
        {
            robot.GetFree();
            // Claiming and the chest are extras: these taps may fail without keeping him from the
            // fights.
            robot.TryTap("latest/claim");
            robot.GetFree();
            robot.TryTap("openChest");
            robot.GetFree();
            // The tap stands last because it already opens the fight; it must not happen when he
            // is tired, out of energy or has had five.
            for (var fights = 0; fights < 5 && !robot.IsTired && RaidWalks.Energy > 0 && robot.TryTap("latest/fight"); fights++)
            {
                robot.GetFree();
                BattleHabits.Depart(robot);
            }
        }

        return robot.Battles > battles;
    }

    private static bool EnterArena(Robot robot)
    {
        if (!Player.IsFeatureOpen(Feature.Arena) || !robot.TryTap("ZazAvadadBottomBar/arena"))
        {
            return false;
        }

        robot.GetFree();
        robot.Pass(2);
        // Something may come up during the two seconds, so he frees himself a second time before
        // the view is checked.
        robot.GetFree();
        return Robot.View is ArenaView;
    }

    /// <summary>The number on its button; the highest there is when it can't be had.</summary>
    private static int ReadPrice(ShopItemArenaUI card) =>
        card.GetComponentsInChildren<Button>().Find(static button => button.GameObject.Name == "buy") is { } button
        && int.TryParse(VillageGame.Read(button.GameObject).Split('>')[^1], out var price) ? price : int.MaxValue;
}
