/*
 * Plays the arena tap by tap on a running game and compares the screens and the client's model
 * with what the rules of trophies, streaks, leagues and seasons should give. Each walk names the
 * player it starts with and the stops it makes, and Stop is called with those same names. Change
 * hands over the player kept on the server's side, so a walk sets its scene there and mostly
 * checks the outcome through ArenaModel and Tourist.Player. Taps only start things, so each is
 * followed by a wait; Rest, WaitForOpponent and ReadOutlook hold the waits that the walks share.
 */
using AudioSystem;
using Kelvar.Battle;
using Kelvar.Data;
using Kelvar.Game.Tests.Battles;
using Kelvar.Game.Tests.Missions;
using Kelvar.Game.Tests.Roster;
using Kelvar.LocalServices.Features;
using OmbrelNet.Localization;
using Zodireru.Mvc;
using KeptPlayer = Kelvar.LocalServices.Features.Player;

namespace Kelvar.Game.Tests.Arena;

/// <summary>The arena by taps, with the server and the neighbours behind it.</summary>
internal static class ArenaWalks
{
    /// <summary>
    /// Looked up at each use and not held, because SeasonEnd restarts the game in the middle of its
    /// walk.
    /// </summary>
    private static ArenaModel Model => ApplicationFacade.GetModel<ArenaModel>();

    [Walk("veteran", "arena-arena", "arena-protection", "arena-leaderboard", "arena-season_rewards", "arena-trophy_road", "arena-trophy_road_top")]
    public static void Grounds(Tourist tourist)
    {
        // The first battle of the history becomes a loss before the arena is opened, and the offer
        // of protection is then expected to come up without another tap.
        tourist.Change(player => player.Arena.Shared.BattleHistory[0].PlayerWon = false);
        tourist.Tap("arena");
        tourist.WaitForPopup<ArenaProtectionUpsellPopupHandler>();
        tourist.Stop("arena-protection");
        tourist.TapAndAgree("button");
        Rest(tourist);
        Assert.Equal(1, ArenaModel.Own.ProtectionPurchaseCount);

        // Beside the reward's picture, a bare number would be how much of that is won.
        const string Trophy = "<sprite=41>";
        // The two labels must add up to 2000. The picture's tag has to go before the digits are
        // gathered, since it holds digits itself: with 1845 trophies the label should give 155,
        // but with the tag left in it would read as 41155. Taking digits alone also drops any
        // separators and words.
        var missing = tourist.Read("missing");
        Assert.Contains(Trophy, missing);
        Assert.Equal(2000, new[] { tourist.Read("trophyCount"), missing.Replace(Trophy, "") }.Sum(static text => int.Parse([.. text.Where(char.IsDigit)])));
        tourist.Stop("arena-arena");

        tourist.Tap("ranking");
        tourist.WaitFor<ArenaLeaderboardView>();
        Assert.Contains(tourist.FindAll<ArenaLeaderboardPlayerEntryPanel>(), static row => AccountUtil.GetIsPlayer(row.Data.PlayerInfo.AccountId));
        tourist.Stop("arena-leaderboard");
        tourist.Tap("rewards");
        tourist.WaitForPopup<ArenaLeaderboardRewardsPopupHandler>();
        tourist.Stop("arena-season_rewards");
        // The first step back closes the rewards, the second leaves the leaderboard, and Rest then
        // finds the arena again.
        tourist.Back();
        tourist.Back();
        Rest(tourist);

        tourist.Tap("road");
        tourist.WaitFor<PathOfGloryView>();
        tourist.Stop("arena-trophy_road");
        var eggs = Tourist.Player.GetResourceAmount(ResourceType.Egg);
        // The step is found by its 1800 trophies and not by its place in the list. The last button
        // inside the panel is the one tapped, so a button added behind it would change what this
        // does.
        tourist.Tap(tourist.FindAll<PathOfGloryRewardPanel>().Single(step => step.Step.TrophyCount == 1800).GetComponentsInChildren<Engine.Button>()[^1]);
        tourist.Settle();
        Assert.True(Tourist.Player.IsPathOfGloryRewardClaimed(1800) && Tourist.Player.GetResourceAmount(ResourceType.Egg) > eggs);
        tourist.Tap("toLeaderboard");
        tourist.Pass(1.2f);
        tourist.Stop("arena-trophy_road_top");
    }

    [Walk("veteran", "arena-opponent_found", "arena-duel_won", "arena-arena_league_up", "arena-road_step_reached")]
    public static void Victory(Tourist tourist)
    {
        // From 2245 trophies a single win has to lead into the next league and reach a step of the
        // road. The two screens awaited after the battle depend on this number.
        tourist.Change(player => player.Arena.SetTrophies(2245));
        tourist.Change(player => player.Wallet[ResourceType.ArenaReroll] = 1);
        // The place in this array is also the place where the mission is pinned, so the counts at
        // the end of the walk come in the same order.
        MissionType[] missions = [MissionType.BattleWinPvp, MissionType.EarnTrophies, MissionType.PvpWinStreak];
        tourist.Change(player => Array.ForEach(missions, type => MissionWalks.Pin(player, Array.IndexOf(missions, type), type, 0, "1000")));
        tourist.EnterLodge();
        tourist.Tap("notes/go");
        tourist.WaitFor<ArenaView>();
        tourist.ClosePopups();
        Rest(tourist);
        tourist.Tap("find");
        // Kept for comparison: the reroll, paid for with the one put in the wallet above, must
        // bring an opponent with another id.
        var first = WaitForOpponent(tourist);
        tourist.Tap("reroll");
        Assert.NotEqual(first.OpponentId, WaitForOpponent(tourist).OpponentId);
        ReadOutlook(tourist);
        tourist.Stop("arena-opponent_found");

        tourist.Back();
        // With the whole opposing team at level 1 and tier 1, the outlook has to be at least 0.85
        // and the battle can be won. This is done on the arena screen, so that the next tap on
        // find opens the weakened team.
        tourist.Change(player => player.Arena.Own.MatchmakingData!.OpponentTeam.ForEach(dragon => (dragon.Level, dragon.Tier) = (1, 1)));
        Rest(tourist);
        tourist.Tap("find");
        // The stake depends on the trophies held now, so it is worked out before the battle
        // changes them.
        var (win, _) = ArenaModel.Rules.GetTrophiesAtStake(WaitForOpponent(tourist), ArenaModel.Trophies);
        Assert.InRange(ReadOutlook(tourist), 0.85, 1);
        BattleWalks.Begin(tourist).Play();
        BattleWalks.WaitForResult<BattleArenaEndScreen>(tourist);
        Assert.Equal(0, ApplicationFacade.GetManager<AuthorityManager>().RollBacks);
        tourist.Stop("arena-duel_won", "hud", "team");
        tourist.Tap("continue");
        tourist.Until(() => tourist.FindAll("fanfare").Count > 0);
        tourist.Pass(1.2f);
        Assert.Equal(global::Social.Localization.Format("arena_new_league", ArenaModel.GetStandingLoc(ArenaModel.Standing)), tourist.Read("nextLeague"));
        tourist.Stop("arena-arena_league_up", "ArenaView");
        tourist.WaitFor<PathOfGloryView>();
        tourist.Until(() => Tourist.Screen.BottomBarInteractable);
        tourist.Stop("arena-road_step_reached");
        // One win turns a streak of 3 into 4.
        Assert.Equal((2245 + win, 4, 10), (ArenaModel.Trophies, ArenaModel.Own.CurrentWinStreak, Model.TotalTeamSlots));
        // One battle won, the trophies of that win, and a streak of 1: the mission counts from its
        // own start at 0, whatever streak the player already had.
        Assert.Equal([1, win, 1], ApplicationFacade.GetModel<MissionsModel>().CurrentMissions.Select(mission => mission!.CurrentCount));
    }

    [Walk("veteran", "arena-battle_log", "arena-log_details", "arena-revenge", "arena-duel_lost", "arena-keep_streak")]
    public static void Revenge(Tourist tourist)
    {
        // An attack on the player gives the log a defensive battle to avenge. The fixed seed makes
        // it come out the same on each run.
        tourist.Change(player => NeighbourAttacks.Attack(Unprotected(player), player, ArenaBattleType.Offensive, player.Now, new Random(1)));
        tourist.OpenArena();
        tourist.Tap("log");
        tourist.WaitFor<ArenaLogsView>();
        tourist.Stop("arena-battle_log");
        tourist.Tap("details");
        tourist.WaitForPopup<ArenaLogInfoPopupHandler>();
        tourist.Stop("arena-log_details");
        tourist.Tap("again");
        var opponent = WaitForOpponent(tourist);
        // Revenge has its own matchmaking data. Being the same object shows that the active
        // opponent is the one from the log and not one newly searched for.
        Assert.Same(ArenaModel.Own.RevengeData, opponent);
        Assert.InRange(ReadOutlook(tourist), 0, 0.45);
        tourist.Stop("arena-revenge");

        // Taken before the battle, as the defeat and the offer after it change both.
        var (trophies, runes) = (ArenaModel.Trophies, Tourist.Player.GetResourceAmount(ResourceType.Rune));
        BattleWalks.Begin(tourist);
        Flee(tourist);
        tourist.WaitForPopup<FleePopupHandler>();
        Assert.Contains(LocalizationManager.GetLocalizedValue("battle_menu_flee_prompt_duel"), tourist.Read());
        tourist.Tap("button");
        BattleWalks.WaitForResult<BattleArenaEndScreen>(tourist);
        tourist.Stop("arena-duel_lost", "hud", "team");
        Assert.DoesNotContain("music/battle", ApplicationFacade.GetManager<AudioManager>().ListActiveSources());
        tourist.Tap("continue");
        var offer = tourist.WaitForPopup<ArenaWinStreakUpsellPopupHandler>();
        tourist.Stop("arena-keep_streak");
        // The purchase is made through the popup's handler and not by a tap.
        offer.OnBuyWinStreakUpsell();
        Rest(tourist);
        // The offer saves the streak of 3 for 5 runes but does not give back the trophies.
        // TrophiesLost is added, so it carries its own sign.
        Assert.Equal((trophies + opponent.TrophiesLost, 3, runes - 5), (ArenaModel.Trophies, ArenaModel.Own.CurrentWinStreak, Tourist.Player.GetResourceAmount(ResourceType.Rune)));
        // An attack can be avenged once: the same defensive battle is now refused.
        Assert.Equal(ErrorType.ArenaMatchmakingRevengeAlreadyTaken, ArenaModel.RefuseSecondChance(ArenaModel.Shared.BattleHistory.Find(battle => battle.IsDefensiveBattle())!));

        // Another try that the player walks away from is given up.
        tourist.Tap("log");
        tourist.WaitFor<ArenaLogsView>();
        tourist.Tap("details");
        tourist.WaitForPopup<ArenaLogInfoPopupHandler>();
        tourist.Tap("again");
        // The same button now leads to RetryData where it led to RevengeData before, and that data
        // must be the active one.
        Assert.Same(WaitForOpponent(tourist), ArenaModel.Own.RetryData);
        tourist.Back();
        tourist.Back();
        Rest(tourist);
        Assert.Null(ArenaModel.Own.RetryData);

        // Passes over the first five neighbours and takes the next one without protection. First
        // throws if there is none.
        static Neighbour Unprotected(KeptPlayer player) => player.World.Neighbours.All.Skip(5).First(strong => !Rival.Find(strong.Id, player.World)!.IsProtected);
    }

    [Walk("veteran", "roster-defence", "arena-defence_test")]
    public static void Defence(Tourist tourist)
    {
        tourist.OpenArena();
        tourist.Tap("defense");
        tourist.WaitFor<EditDefenseTeamView>();
        tourist.Pass(1.5f);
        tourist.Stop("roster-defence");
        tourist.Tap("place1");
        tourist.Tap("test");
        tourist.WaitFor<BattleInfoView>();
        tourist.Pass(0.8f);
        tourist.Stop("arena-defence_test");
        // Change is used here only to look: the assertion runs on the kept player and shows that
        // the edited team has arrived there before the test battle begins.
        tourist.Change(player => Assert.Equal(6, player.Arena.Defence.Count));

        Assert.Equal(6, BattleWalks.Begin(tourist).Battle.Model.GetWaveData(0).Dragons.Count);
        Flee(tourist);
        // A defence test ends on the plain defeat screen, not on the arena's end screen as a duel
        // does.
        BattleWalks.WaitForResult<BattleDefeatScreen>(tourist);
        tourist.Back();
        tourist.WaitFor<EditDefenseTeamView>();
        // Any card not yet in the team will do; it brings the defence from 6 dragons to 7.
        tourist.Tap(tourist.FindAll<DragonSelection>().Single().GetComponentsInChildren<DragonCardUI>().First(card => !card.IsSelected));
        tourist.Tap("action");
        tourist.WaitForPopup<ConfirmationPopupHandler>();
        tourist.Tap("button");
        Rest(tourist);
        // The abandoned test battle must leave nothing open in Battles.Current, and the trophies
        // must stand at 1845.
        tourist.Change(player => Assert.Equal((7, 1845, null), (player.Arena.Defence.Count, player.Arena.Trophies, player.Battles.Current)));
    }

    [Walk("veteran", "arena-season_over", "arena-season_claim", "arena-new_season")]
    public static void SeasonEnd(Tourist tourist)
    {
        // Sixteen days later the season has ended, and the find button brings up the claim in
        // place of an opponent.
        tourist.Restart(TimeSpan.FromDays(16));
        tourist.OpenArena();
        tourist.Stop("arena-season_over");
        var medals = Tourist.Player.GetResourceAmount(ResourceType.Medal);
        tourist.Tap("find");
        tourist.WaitForPopup<ArenaSeasonClaimPopupHandler>();
        tourist.Pass(1.2f);
        Assert.Contains(Numbers.Write(ArenaModel.Trophies), tourist.Read("restart"));
        tourist.Stop("arena-season_claim");
        tourist.Tap("claim");
        tourist.SeeRewards();
        tourist.Pass(0.5f);
        Rest(tourist);
        tourist.Stop("arena-new_season");
        // Claiming starts the new season and pays 1600 medals on top of those counted before the
        // claim.
        Assert.Equal((ArenaSeasonState.Active, medals + 1600), (Model.GetSeasonState(), Tourist.Player.GetResourceAmount(ResourceType.Medal)));
        Assert.Equal(Numbers.Write(ArenaModel.Trophies), tourist.Read("trophyCount"));
    }

    [Walk("beginner", "arena-arena_locked", "arena-first_visit")]
    public static void Gate(Tourist tourist)
    {
        tourist.Tap("arena");
        tourist.WaitFor<ArenaView>();
        tourist.Stop("arena-arena_locked");
        tourist.Back();
        // The experience for level 6 is what opens the gate; before it, the same tap shows the
        // locked arena.
        tourist.Change(player => player.Wallet[ResourceType.Xp] = player.Content.Curves.GetXpForPlayerLevel(6));
        tourist.ClosePopups();
        tourist.Tap("arena");
        tourist.WaitFor<ArenaView>();
        tourist.Film("arena-gate", 2.2f);
        // The button alone is not enough, as the search for an opponent may still be running when
        // it appears.
        tourist.Until(() => tourist.FindAll("find").Count > 0 && Model.MatchmakingState == ArenaMatchmakingState.MatchmakingDone);
        tourist.Stop("arena-first_visit");
    }

    /// <summary>From any screen with the tabs, past the offer of protection.</summary>
    public static void OpenArena(this Tourist tourist)
    {
        // Grounds takes these steps by itself, because ClosePopups would shut the offer that it
        // wants to see.
        tourist.Tap("arena");
        tourist.WaitFor<ArenaView>();
        tourist.ClosePopups();
        Rest(tourist);
    }

    /// <summary>
    /// Call it after a tap that leads to an opponent. It serves a search, a reroll, a revenge and a
    /// retry alike, since it returns whichever matchmaking data is active.
    /// </summary>
    public static ArenaMatchmakingData WaitForOpponent(Tourist tourist)
    {
        tourist.WaitFor<BattleInfoView>();
        tourist.Until(() => Model.MatchmakingState == ArenaMatchmakingState.MatchmakingDone);
        tourist.Pass(0.7f);
        return ArenaModel.Own.GetActiveMatchmakingData()!;
    }

    /// <summary>It is worked out beside the game, and so takes its time on a busy machine.</summary>
    private static float ReadOutlook(Tourist tourist)
    {
        // Single fails if more than one gauge is on the screen, so the value cannot come from a
        // gauge of another view.
        tourist.Until(() => tourist.FindAll<ChancesGauge>().Count > 0);
        return tourist.FindAll<ChancesGauge>().Single().Level;
    }

    /// <summary>Waits until the main screen has shown all that has changed.</summary>
    public static void Rest(Tourist tourist)
    {
        // Call it only where the arena is the current screen or the next to come, as it waits for
        // that view first.
        var view = tourist.WaitFor<ArenaView>();
        tourist.Until(() => !view.IsLockedForAnimations);
    }

    /// <summary>
    /// Confirming the settings popup means leaving the battle. What follows is left to the caller:
    /// a duel asks once more through FleePopupHandler, while a defence test goes straight to its
    /// result.
    /// </summary>
    public static void Flee(Tourist tourist)
    {
        tourist.Tap("pause");
        tourist.WaitForPopup<SettingsPopupHandler>().OnConfirm();
    }
}
