/*
 * Runs the arena's rules against a whole server world in memory: seasons, rewards, matchmaking,
 * duels, battle logs, missions, defences and attacks by neighbours. A test changes or reads a
 * player through Do, Ask and Refused, which hand a command to the world for one account, by
 * default that of _wren. Duels build on each other: Match gets an opponent, Join opens the battle,
 * Play plays it, and Fight does the whole and returns the newest log row. Time stands still until
 * a test moves the clock, mostly through Pass, which then lets the world catch up on what has
 * fallen due. The expected numbers rest on what the "veteran" newcomer owns, such as 1845
 * trophies, 5000 runes and a streak of 3.
 */
using System.Globalization;
using Kelvar.Battle;
using Kelvar.Data;
using Kelvar.Game.Tests.Backend;
using Kelvar.Game.Tests.Missions;
using Kelvar.LocalServices.Features;
using Ombrel.Match3Engine;
using static Kelvar.Data.ErrorType;
using KeptPlayer = Kelvar.LocalServices.Features.Player;
using Random = System.Random;

namespace Kelvar.Game.Tests.Arena;

/// <summary>The arena as the server runs it, on a clock that the test moves. It is Saturday noon when each begins.</summary>
public sealed class ArenaRulesTests : IDisposable
{
    /// <summary>
    /// The exact counts below belong to this kind of newcomer: with another one the 1845 trophies
    /// or the 5000 runes would no longer hold.
    /// </summary>
    private readonly TestWorld _world = new(newcomer: "veteran");
    /// <summary>
    /// The account that Do, Ask and Refused fall back on when a call names no id.
    /// </summary>
    private readonly long _wren;

    /// <summary>
    /// xUnit constructs the class anew for each test case, so no trophies, log rows or clock time
    /// carry over from one test to the next.
    /// </summary>
    public ArenaRulesTests() => _wren = AddPlayer();

    public void Dispose() => _world.Dispose();

    [Fact]
    public void Three_seasons_pay_once_each_and_begin_anew()
    {
        for (var season = 0; season < 3; season++)
        {
            // Read before the fight, because the test compares what the log row promises with what
            // the player's trophies and wallet really gained.
            var (trophies, medals) = Ask(player => (player.Arena.Trophies, player.Wallet[ResourceType.Medal]));
            var row = Fight(_wren, wins: true);
            Assert.Equal((trophies + row.TrophiesPlayer, medals + row.MedalsPlayer), Ask(player => (player.Arena.Trophies, player.Wallet[ResourceType.Medal])));
            // Claiming a step also settles those below it: after 1800 the step of 100 counts as
            // claimed. The later seasons begin with fewer trophies, so they claim 100 itself,
            // which also shows that the claims of the season before are forgotten.
            Ask(player => player.Arena.ClaimStep(season == 0 ? 1800 : 100));
            Refused(ArenaCollectAlreadyClaimed, player => player.Arena.ClaimStep(100));
            Refused(ArenaCollectNotEnoughTrophies, player => player.Arena.ClaimStep(4000));
            Refused(ArenaEndSeasonNotOver, player => player.Arena.EndSeason());

            // The second season is claimed three weeks late.
            var played = Ask(player => player.Arena.Season);
            // One millisecond before the down time no search is possible any more. The season can
            // be ended from the down time on, as the next step does.
            PassUntil(played.DownTime - 1);
            Refused(ArenaJoinBattleSeasonOver, player => player.Arena.Matchmaker.Search());
            // The first and third season are ended the moment the down time begins, the second one
            // 21 days after its very end, when the clock already stands in a later season.
            PassUntil(season == 1 ? played.End + (21 * TimeSpan.MillisecondsPerDay) : played.DownTime);
            var end = Ask(player => player.Arena.EndSeason());
            // The rank is worked out a second time from a ladder of the season that was played,
            // not of the one that runs when the reward is fetched.
            Assert.Equal(new Ladder(_world.World, played).GetTop().Single(entry => entry.Id == _wren).Rank, end.Rank);
            Assert.True(end.Rewards.RawResourcesGiven[(int)ResourceType.Medal] >= 700);
            // A quarter of the trophies above 300 is taken away, in whole numbers. From 1901
            // trophies (1901 - 300) / 4 = 400 go, and the new season begins with 1501.
            Assert.Equal(end.FinalTrophyCount - ((end.FinalTrophyCount - 300) / 4), end.Remote.HighScoreSeason);
            Assert.Equal((0, 0, 0), (end.Remote.BattleHistory.Count, end.Private.ClaimedSeasonRewards.Count, end.Private.CurrentWinStreak));
            // The reason tells where the player stands now: after a late claim he is in a running
            // season that is not over, after a claim in the down time there is none left to end.
            Refused(season == 1 ? ArenaEndSeasonNotOver : ArenaNoSeasonToEnd, player => player.Arena.EndSeason());
            // After the late claim the clock is already past the end of the played season. Without
            // the maximum, PassUntil would ask for a negative span of time.
            PassUntil(Math.Max(played.End, _world.World.Now));
        }
    }

    [Fact]
    public void The_end_of_a_season_brings_what_the_road_still_owes_and_sells_no_streak()
    {
        // A streak of 3 that has just been lost, which is the state in which it could otherwise be
        // bought back.
        Do(player => (player.Arena.Own.CurrentWinStreak, player.Arena.Own.PreviousWinStreak) = (0, 3));
        PassUntil(Ask(player => player.Arena.Season).DownTime);
        Refused(ArenaJoinBattleSeasonOver, player => player.Arena.RestoreStreak());
        // No step was claimed in this season, so the eggs of the road can come from nowhere but
        // the end of the season.
        Assert.Equal(3, Ask(player => player.Arena.EndSeason()).Rewards.RawResourcesGiven[(int)ResourceType.Egg]);
    }

    [Fact]
    public void Two_players_attack_each_other_and_their_logs_agree()
    {
        // He must exist before the duel is sought, since the matchmaker is expected to pick him
        // for _wren.
        var other = AddPlayer();
        var attack = Fight(_wren, wins: true);
        Assert.Equal(other, attack.OpponentId);
        AssertMirrored(attack, other, ArenaBattleType.Defensive);
        Assert.True(attack is { TrophiesOpponent: < 0 } && attack.DamageDealtPerPlayerDragon.Values.Sum() > 0);

        // The opponent is now set for the other player, and Match leaves a set opponent alone, so
        // the following Fight is the return match and not a new search.
        Do(player => player.Arena.Matchmaker.SeekRevenge(_wren), other);
        // The return match is lost on purpose: a retry is refused to somebody who has won, as the
        // check for _wren shows two lines on.
        AssertMirrored(Fight(other, wins: false), _wren, ArenaBattleType.DefensiveRevenge);
        Refused(ArenaMatchmakingRevengeAlreadyTaken, player => player.Arena.Matchmaker.SeekRevenge(_wren), other);
        Refused(ArenaMatchmakingRetryWonAgainstOpponent, player => player.Arena.Matchmaker.SeekRetry(other, ""));

        // The limit of one retry refuses only when it is exceeded.
        for (var retry = 0; retry < 2; retry++)
        {
            Do(player => player.Arena.Matchmaker.SeekRetry(_wren, ""), other);
            AssertMirrored(Fight(other, wins: false), _wren, ArenaBattleType.DefensiveRetry);
        }

        Refused(ArenaMatchmakingRetryMaxAttempts, player => player.Arena.Matchmaker.SeekRetry(_wren, ""), other);

        // Compares the attacker's row with the newest one in the defender's log, in which the two
        // sides have changed places: the attacker's victory is a defeat there, and the damage done
        // by the attacker's dragons is that of the enemy's.
        void AssertMirrored(ArenaBattleData row, long defender, ArenaBattleType type)
        {
            var (mirror, trophies) = Ask(player => (player.Arena.Shared.BattleHistory[0], player.Arena.Trophies), defender);
            Assert.Equal((type, row.LoopUuid, !row.PlayerWon), (mirror.GetBattleType(), mirror.LoopUuid, mirror.PlayerWon));
            Assert.Equal((row.TrophiesOpponent, row.TrophiesPlayer, row.MedalsPlayer), (mirror.TrophiesPlayer, mirror.TrophiesOpponent, mirror.MedalsOpponent));
            Assert.Equal(row.DamageDealtPerPlayerDragon, mirror.DamageDealtPerEnemyDragon);
            // The row holds the defender's trophies from before the duel and the change apart. If
            // he had 1900 and the row says -20, he must now have 1880.
            Assert.Equal(row.TotalOpponentTrophies + row.TrophiesOpponent, trophies);
        }
    }

    [Theory]
    [InlineData(true, 1)]
    [InlineData(false, 0)]
    public void A_return_match_counts_for_its_mission_when_it_is_won(bool wins, int count)
    {
        var other = AddPlayer();
        Fight(_wren, wins: true);
        // Pinned after the first duel and for the other player, so nothing but his return match
        // can move the count.
        Do(player => MissionWalks.Pin(player, 0, MissionType.PvpRevenge, 0, "1000"), other);
        Do(player => player.Arena.Matchmaker.SeekRevenge(_wren), other);
        Fight(other, wins);
        Assert.Equal(count, Ask(player => player.Missions.Slots.All[0].CurrentCount, other));
    }

    [Fact]
    public void Duels_and_defences_count_for_their_missions()
    {
        // The opponents are brought down to level 1, because the moves that Play makes follow no
        // plan and still have to win.
        var loop = Join(_wren, againstWeaklings: true);
        Pin(MissionType.BattleWinPvp, MissionType.EarnTrophies, MissionType.PvpWinStreak, MissionType.PvpDefenseSetup);
        Do(Play);
        // The battle is reported as won first, and then the duel is ended. The moves were checked
        // in Play, so the report is accepted here, unlike that of a victory nobody has played.
        Do(player => player.Battles.End(new BattleEndData { BattleType = BattleType.PvP, IsPlayerVictory = true }));
        var row = Ask(player => player.Arena.Duels.End(loop)).Remote!.BattleHistory[0];
        var defenders = Ask(player => player.Arena.Strongest.Take(2).ToList());
        Defend(new() { Uid = defenders[0].Uid, Position = 1 }, new() { Uid = defenders[1].Uid, Position = 0 });
        Defend(new PlayerTeamData.Member { Uid = defenders[0].Uid, Position = 1 });
        // The counts stand in the order in which the kinds were pinned. The trophy mission grows
        // by the trophies of the row, the others by one, and the two changes of the defence
        // together count as 1 too.
        Assert.Equal([1, row.TrophiesPlayer, 1, 1], Ask(player => player.Missions.Slots.All.ConvertAll(mission => mission.CurrentCount)));

        void Defend(params List<PlayerTeamData.Member> team) => Do(player => player.Arena.SetDefence(team));

        void Pin(params MissionType[] kinds) => Do(player =>
        {
            // The building is raised before the missions are pinned, as four slots are filled at
            // once.
            player.Village.SetLevel(BuildingType.Missions, 4);
            // Index gives each kind its place in the argument list, and that place is the slot:
            // the first kind goes to slot 0.
            foreach (var (slot, kind) in kinds.Index())
            {
                MissionWalks.Pin(player, slot, kind, 0, "1000");
            }
        });
    }

    /// <summary>The game broke off at the last blow, and the player takes his time to come back.</summary>
    [Fact]
    public void A_victory_that_the_game_never_reports_counts_for_its_mission_too()
    {
        Join(_wren, againstWeaklings: true);
        Do(player => MissionWalks.Pin(player, 0, MissionType.BattleWinPvp, 0, "1000"));
        // The server has checked the winning moves here, but Battles.End is left out, as when the
        // game breaks off.
        Do(Play);
        // Well beyond the minute and a half of silence after which a duel is over, so the victory
        // has to be taken from the moves already checked.
        Pass(TimeSpan.FromMinutes(5));

        Do(player => player.Battles.Conclude());
        Assert.Equal((true, 1), Ask(player => (player.Arena.Shared.BattleHistory[0].PlayerWon, player.Missions.Slots.All[0].CurrentCount)));
    }

    /// <summary>
    /// With 500 he comes before the equal entry of player 2. With 299 he is below the last entry
    /// and is not added at all, so the list keeps its two rows.
    /// </summary>
    [Theory]
    [InlineData(900, "1:900 2:500 3:300")]
    [InlineData(500, "1:500 2:500 3:300")]
    [InlineData(299, "2:500 3:300")]
    public void The_leaderboard_has_the_player_before_his_equals(int trophies, string rows)
    {
        List<ArenaLeaderboardEntryData> top = [new() { Id = 2, Score = 500, Rank = 1 }, new() { Id = 3, Score = 300, Rank = 2 }];
        var shown = ArenaUtil.InsertPlayerIntoLeaderboard(top, playerId: 1, trophies);
        Assert.Equal(rows, string.Join(' ', shown.Select(row => $"{row.Id}:{row.Score}")));
        // The ranks are numbered anew from 1 without a gap, also for those who have slipped down
        // behind the player.
        Assert.Equal(Enumerable.Range(1, shown.Count), shown.Select(row => (int)row.Rank));
    }

    [Fact]
    public void A_victory_that_was_not_played_brings_no_trophy_and_an_end_counts_once()
    {
        var loop = Join(_wren);
        // The loop belongs to the duel of _wren, so a fresh player who knows its id still cannot
        // end it.
        Refused(ArenaEndBattleNoOffensiveBattle, player => player.Arena.Duels.End(loop), AddPlayer());
        Assert.ThrowsAny<BackendException>(() => Do(player => player.Battles.End(new BattleEndData { BattleType = BattleType.PvP, IsPlayerVictory = true })));
        var row = Ask(player => player.Arena.Duels.End(loop)).Remote!.BattleHistory[0];
        // Ending again is not refused but must change nothing. The trophies below would be too low
        // if the defeat were taken off twice.
        Do(player => player.Arena.Duels.End(loop));
        Assert.True(row is { PlayerWon: false, TrophiesPlayer: < 0 });
        // The defeat moves the streak of 3 into the previous one, from where it can be restored.
        Assert.Equal((1845 + row.TrophiesPlayer, 0, 3), Ask(player => (player.Arena.Trophies, player.Arena.Own.CurrentWinStreak, player.Arena.Own.PreviousWinStreak)));
        Refused(ArenaJoinBattleOver, player => player.Battles.Continue(""));

        Do(player => player.Arena.RestoreStreak());
        // The streak costs 5 of the 5000 runes.
        Assert.Equal((3, 4995), Ask(player => (player.Arena.Own.CurrentWinStreak, player.Wallet[ResourceType.Rune])));
        // Once the streak is back there is no lost one left to restore, and the refusal has the
        // same reason as an end without a duel.
        Refused(ArenaEndBattleNoOffensiveBattle, player => player.Arena.RestoreStreak());
    }

    [Fact]
    public void A_battle_is_paid_once_and_lost_once_when_it_goes_silent()
    {
        var loop = Join(_wren);
        // Joining again while the duel runs returns the same loop instead of opening a second one.
        // The energy of 4 further down shows that the entry was not paid again.
        Assert.Equal(loop, Ask(player => player.Arena.Duels.Join(0, ArenaBattleType.Offensive)).Remote.BattleHistory[0].LoopUuid);
        Pass(TimeSpan.FromSeconds(80));
        // The rejoin starts the silence anew: 160 seconds have passed in all when the trophies are
        // read, but just 80 since the last sign of life.
        Do(player => player.Arena.Duels.Rejoin(loop, ArenaBattleType.Offensive));
        Pass(TimeSpan.FromSeconds(80));
        Assert.Equal((1845, 4), Ask(player => (player.Arena.Trophies, player.Wallet[ResourceType.PvPEnergy])));

        // Now 90 seconds have passed since the rejoin, and the duel is over for good: a sign of
        // life comes too late.
        Pass(TimeSpan.FromSeconds(10));
        Refused(ArenaJoinBattleOver, player => player.Arena.Duels.KeepAlive(loop));
        Pass(TimeSpan.FromMinutes(5));
        // The end arrives minutes after the duel was lost by silence. It still returns the row,
        // and the trophies have gone down by that one defeat.
        var row = Ask(player => player.Arena.Duels.End(loop)).Remote!.BattleHistory[0];
        Assert.True(row.TrophiesPlayer < 0);
        Assert.Equal(1845 + row.TrophiesPlayer, Ask(player => player.Arena.Trophies));
    }

    [Fact]
    public void A_duel_whose_opponents_the_content_has_lost_meanwhile_is_over_and_the_arena_stays_open()
    {
        Join(_wren);
        Do(static player =>
        {
            // The enemies are kept packed in the state. Changing the unpacked copy alone would not
            // reach the battle, so it is packed again and put back.
            var enemies = CheckedBattle.Unpack<BattleData>(player.State.Battle!.Enemies);
            enemies.PvpEnemies![0].DragonId = "dodo";
            player.State.Battle = player.State.Battle with { Enemies = CheckedBattle.Pack(enemies) };
        });

        Do(static player => player.Battles.Conclude());

        // Had the broken duel stayed open, Join would lead back to it and the next Fight could not
        // begin.
        Assert.Null(Ask(static player => player.Arena.Duels.Running));
        Fight(_wren, wins: true);
    }

    [Fact]
    public void A_lost_dragon_of_the_opponents_or_the_players_own_leaves_the_arena_open()
    {
        Do(player =>
        {
            // One dragon is spoilt on each side, in the offered team and in the player's own, and
            // KeepUp has to drop the offer without failing on either.
            Match(player).OpponentTeam[0].Id = "dodo";
            player.Arena.Strongest.First().Id = "dodo";
            player.Arena.KeepUp();
            Assert.Null(player.Arena.Own.MatchmakingData);
        });

        Assert.DoesNotContain(Ask(Match).OpponentTeam, static dragon => dragon.Id == "dodo");
    }

    [Fact]
    public void A_duel_ends_also_when_its_opponent_is_no_longer_there()
    {
        // Match hands out the stored offer itself and not a copy, so the change is still there
        // when Fight joins the duel.
        Do(player => Match(player).OpponentId = 77);
        Assert.Equal(77, Fight(_wren, wins: false).OpponentId);
    }

    [Fact]
    public void Rerolls_are_free_then_paid_then_refused_and_never_bring_anybody_back()
    {
        Do(player => Match(player));
        Refused(ArenaMatchmakingOpponentAlreadySet, player => player.Arena.Matchmaker.Search());
        List<long> seen = [];
        for (var reroll = 0; reroll < 10; reroll++)
        {
            seen.Add(Ask(player => player.Arena.Own.MatchmakingData!.OpponentId));
            Do(player => player.Arena.Matchmaker.Reroll());
            // Whoever was turned down cannot be accepted by his id either. This also runs when a
            // bot was turned down, whose id is 0.
            Refused(ArenaMatchmakingOpponentAlreadyRejected, player => player.Arena.Matchmaker.Accept(seen[^1]));
            Do(player => Match(player));
        }

        // Bots share the id 0, so they are taken out before the riders are compared. Up to half of
        // the ten offers may be bots.
        var (riders, bots) = (seen.FindAll(static id => id != 0), seen.Count(static id => id == 0));
        Assert.Distinct(riders);
        Assert.InRange(bots, 0, 5);
        // Of the ten rerolls three are free and seven cost 2 runes each, which leaves 4986 of
        // 5000.
        Assert.Equal(5000 - (7 * 2), Ask(player => player.Wallet[ResourceType.Rune]));
        Refused(ArenaMatchmakingRerollTooMany, player => player.Arena.Matchmaker.Reroll());
        // An offer can be expired only when its time is up, which it is after the eight hours that
        // follow. Then the place is free, and the refusals below are about whom he accepts.
        Refused(ArenaMatchmakingOpponentExpiredNotExpired, player => player.Arena.Matchmaker.Expire());
        Pass(TimeSpan.FromHours(8));
        Do(player => player.Arena.Matchmaker.Expire());
        Refused(ArenaMatchmakingOpponentIsSelf, player => player.Arena.Matchmaker.Accept(_wren));
        // Somebody without protection is chosen, so that it is the distance in trophies that rules
        // him out.
        Refused(ArenaMatchmakingOpponentInvalidTrophies, player => player.Arena.Matchmaker.Accept(
            _world.World.Neighbours.All.First(far => !Rival.Find(far.Id, _world.World)!.IsProtected).Id));
    }

    [Fact]
    public void Where_nobody_is_near_a_bot_stands_in_and_the_lesson_has_two_of_its_own()
    {
        Do(player => player.Arena.SetTrophies(4600));
        // A bot cannot be asked for at once. Match searches first and takes one when the attempt
        // has come to that.
        Refused(ArenaRequestBotMatchmakingIncorrectAttempt, player => player.Arena.Matchmaker.TakeBot());
        var bot = Ask(Match);
        Assert.NotNull(bot.BotId);
        Assert.InRange(Rival.PowerOf(bot.OpponentTeam, _world.World.Content.Game) / PowerOfWren(), 0.85, 1.15);

        Do(player =>
        {
            (player.Arena.Own.MatchmakingData, player.Arena.Shared.BattleHistory) = (null, []);
            player.State.Tutorials = [new() { TutorialId = "Arena", OverallState = TutorialOverallState.Started }];
            player.Arena.Matchmaker.TakeBot();
            Assert.Equal("bot_old_guard", player.Arena.Own.MatchmakingData?.BotId);
            player.Arena.Matchmaker.Reroll();
            Assert.Equal("bot_apprentice", player.Arena.Own.MatchmakingData?.BotId);
        });
    }

    [Fact]
    public void The_same_bot_never_comes_twice_in_a_row()
    {
        List<string?> met = [];
        for (var duel = 0; duel < 5; duel++)
        {
            Do(player => player.Arena.SetTrophies(4600));
            // The second round also turns a bot down, so the list holds six: a refused bot must
            // not follow itself any more than one that was fought.
            if (duel == 1)
            {
                met.Add(Ask(Match).BotId);
                Do(player => player.Arena.Matchmaker.Reroll());
            }

            met.Add(Fight(_wren, wins: false).BotId);
            Pass(TimeSpan.FromMinutes(1));
        }

        Assert.DoesNotContain(met, string.IsNullOrEmpty);
        // The list is laid beside itself, moved on by one, which compares each bot with the next.
        // The same bot may return later.
        Assert.DoesNotContain(met.Zip(met.Skip(1)), static pair => pair.First == pair.Second);
    }

    [Fact]
    public void A_bot_that_was_turned_down_does_not_come_back_when_a_stronger_one_is_sought()
    {
        // For this team only one of them is a match.
        Do(static player =>
        {
            // Takes 44 levels off in steps of 4. The dragons are sorted anew at each turn, so a
            // dragon that has been lowered may lose its place to another before the next step.
            for (var turn = 0; turn < 11; turn++)
            {
                player.Game.Dragons.OrderByDescending(static dragon => dragon.Level).ElementAt(turn % PlayerTeamData.TeamSize).Level -= 4;
            }

            player.Arena.SetTrophies(4600);
        });
        var first = Ask(SeekStronger);
        // Enters the refusal by hand, with the current time, instead of a reroll, because
        // SeekStronger sets up the next search itself.
        Do(player => player.Arena.Own.RefusedMatchMakingData.Add(new() { Timestamp = player.Now, BotId = first }));
        Assert.NotEqual(first, Ask(SeekStronger));

        static string? SeekStronger(KeptPlayer player)
        {
            (player.Arena.Own.MatchmakingData, player.State.Arena.SeeksStronger) = (null, true);
            return Match(player).BotId;
        }
    }

    /// <summary>A strong player who has fallen down the ladder would only find victims there.</summary>
    [Fact]
    public void Nobody_is_offered_neighbours_whom_he_has_outgrown()
    {
        foreach (var trophies in (int[])[0, 600, 1845])
        {
            Do(player =>
            {
                player.Arena.SetTrophies(trophies);
                // Without this, Match would return the opponent found for the trophies of the
                // round before.
                player.Arena.Own.MatchmakingData = null;
            });
            Assert.True(Rival.PowerOf(Ask(Match).OpponentTeam, _world.World.Content.Game) >= 0.85 * PowerOfWren(), $"With {trophies} trophies.");
        }
    }

    [Theory]
    [InlineData(1845)]
    [InlineData(4600)]
    public void Whoever_turns_down_an_opponent_may_risk_a_stronger_one_for_more_trophies_and_then_has_a_usual_one_again(int trophies)
    {
        Do(player => player.Arena.SetTrophies(trophies));
        List<(bool IsStronger, double Victories, int Prize)> met = [];
        for (var duel = 0; duel < 4; duel++)
        {
            met.Add(Ask(player =>
            {
                // The opponent has to be found first, since his team and his prize go into the
                // forecast for the player's first team of attackers.
                var (opponent, team) = (Match(player), player.Arena.Attackers[0]);
                var defence = ArenaRules.CreateBattle(player.Content.Options, opponent.OpponentTeam, opponent.BotId);
                return (opponent.IsFarAbove(trophies), BattleForecast.Foresee(CheckedBattle.ContentOf(player.Content), team, defence, duels: 100), opponent.TrophiesWin);
            }));
            Do(player => player.Arena.Matchmaker.Reroll());
        }

        Assert.Equal([false, true, false, true], met.Select(static opponent => opponent.IsStronger));
        // The stronger one is a real risk but no hopeless one: 35 to 80 of 100 forecast duels are
        // won, for more than 30 trophies. The usual one is beaten more often than not. The whole
        // list is printed when it fails.
        Assert.True(met.TrueForAll(static opponent => opponent.IsStronger ? opponent is { Victories: > 0.35 and < 0.8, Prize: > 30 } : opponent.Victories > 0.5), string.Join(", ", met));
    }

    /// <summary>His strongest five are all purple, and would lose to many whom a team of all colours beats.</summary>
    [Fact]
    public void Whoever_brings_all_colours_still_loses_some_of_his_duels()
    {
        Do(player =>
        {
            player.Arena.SetTrophies(1845);
            // Ends the gentle start, in which the opponents are weaker, so that the forecasts show
            // the usual ones.
            player.State.Arena.HadWonOften = true;
            foreach (var dragon in player.Game.Dragons.Where(dragon => player.KindOf(dragon).ClassType != DragonClass.Cunning))
            {
                // Six levels at most, and never below level 1: a dragon of level 20 goes down to
                // 14, one of level 4 to 1.
                dragon.Level -= Math.Min(dragon.Level - 1, 6);
            }
        });
        var victories = Enumerable.Range(0, 8).Average(_ => Ask(player =>
        {
            player.Arena.Own.MatchmakingData = null;
            // Strongest is sorted, and DistinctBy keeps the first it meets, so this is the best
            // dragon of each colour.
            var team = player.Arena.Strongest.DistinctBy(dragon => player.KindOf(dragon).ClassType).ToList<PlayerDragonData?>();
            return BattleForecast.Foresee(CheckedBattle.ContentOf(player.Content), team, ArenaRules.CreateBattle(player.Content.Options, Match(player).OpponentTeam), duels: 50);
        }));

        Assert.InRange(victories, 0.6, 0.92);
    }

    /// <summary>The screen before the duel tells the player these very chances. Up there are only bots.</summary>
    [Theory]
    [InlineData(30, 100, "vansw_nightvane 58")]
    [InlineData(30, 100, "vansw_nightvane 58", "skytu_bobbin 54", "saivo_cinderjib 50")]
    [InlineData(45, 92, "foafo_kelpkin 50", "tilvo_brickbelly 48", "kitsw_violetwhirl 46", "saiwi_goldstay 44", "twitu_coldspark 42")]
    [InlineData(45, 92, "vansw_nightvane 45", "saivo_cinderjib 45", "kitsw_violetwhirl 45", "tilvo_brickbelly 45", "vanvo_rustcrest 30", "skytu_bobbin 1", "belfo_mosschime 1", "ramwi_butterhoof 1")]
    public void Whatever_dragons_somebody_has_he_may_win_or_lose_against_whom_he_is_offered(int least, int most, params string[] dragons)
    {
        var levels = dragons.ToDictionary(static dragon => dragon.Split(' ')[0], static dragon => int.Parse(dragon.Split(' ')[1], CultureInfo.InvariantCulture));
        Do(player =>
        {
            // Dragons are just removed and never added, so the listed ones must be among those the
            // veteran has.
            player.Game.Dragons.RemoveAll(dragon => !levels.ContainsKey(dragon.Id));
            foreach (var dragon in player.Game.Dragons)
            {
                (dragon.Level, dragon.Tier) = (levels[dragon.Id], player.Content.GetTierForLevel(player.KindOf(dragon), levels[dragon.Id]));
            }

            player.Arena.SetTrophies(5200);
        });
        var victories = Enumerable.Range(0, 4).Select(_ => Ask(player =>
        {
            player.Arena.Own.MatchmakingData = null;
            List<PlayerDragonData?> team = [.. player.Arena.Strongest.Take(PlayerTeamData.TeamSize)];
            return 100 * BattleForecast.Foresee(CheckedBattle.ContentOf(player.Content), team, ArenaRules.CreateBattle(player.Content.Options, Match(player).OpponentTeam), duels: 100);
        }));

        Assert.All(victories, share => Assert.InRange(share, least, most));
    }

    [Fact]
    public void The_first_duels_are_with_weaker_neighbours_than_the_later_ones()
    {
        // The call with no victories is evaluated first. The one with three therefore leaves its
        // log behind, and with it the season is ended below.
        Assert.InRange(AverageOpponent(victories: 0), 1, AverageOpponent(victories: 3) - 1);

        // They are over for good.
        PassUntil(Ask(player => player.Arena.Season.End));
        Do(player => player.Arena.EndSeason());
        // The end of the season has emptied the log, so this must be remembered apart from it.
        Assert.True(Ask(player => player.Arena.Matchmaker.HasWonOften));

        double AverageOpponent(int victories) => Enumerable.Range(0, 12).Average(_ => Ask(player =>
        {
            // The offer is cleared for each of the twelve searches, and the log is replaced by
            // exactly the wanted number of won attacks.
            player.Arena.Own.MatchmakingData = null;
            player.Arena.Shared.BattleHistory = [.. Enumerable.Repeat(new ArenaBattleData { BattleTypeIndex = (int)ArenaBattleType.Offensive, PlayerWon = true }, victories)];
            return Rival.PowerOf(Match(player).OpponentTeam, player.Content);
        }));
    }

    [Fact]
    public void Neighbours_attack_a_few_times_a_day_but_nobody_who_is_protected()
    {
        // A new season begins with an empty log, so what is found in it later comes from the
        // neighbours alone.
        PassUntil(Ask(player => player.Arena.Season.End));
        Do(player => player.Arena.EndSeason());
        Do(player => player.Arena.BuyProtection());
        // Just short of eight hours, in which the bought protection still holds.
        Pass(TimeSpan.FromHours(7.9));
        Assert.Empty(Ask(player => player.Arena.Shared.BattleHistory));

        var trophies = Ask(player => player.Arena.Trophies);
        PlayDaily(days: 5);
        var log = Ask(player => player.Arena.Shared.BattleHistory);
        // Two to five attacks a day over five days.
        Assert.InRange(log.Count, 10, 25);
        Assert.Equal(log.OrderByDescending(row => row.StartTimestamp), log);
        // He fights no duel himself in these days, so the rows of the log must account for every
        // trophy won or lost.
        Assert.Equal(trophies + log.Sum(row => row.TrophiesPlayer), Ask(player => player.Arena.Trophies));
        Assert.Equal(2, log.DistinctBy(row => row.PlayerWon).Count());
        Assert.Contains(log, row => row.DamageDealtPerPlayerDragon.Values.Sum() > 0 && row.DamageDealtPerEnemyDragon.Values.Sum() > 0);
    }

    /// <summary>The services were off until he came, or others have played on them all the time.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Whoever_stays_away_for_days_is_left_alone_by_neighbours_on_whom_he_could_take_no_revenge(bool isWorldAwake)
    {
        PassUntil(Ask(player => player.Arena.Season.End));
        Do(player => player.Arena.EndSeason());
        LogIn();
        var left = _world.World.Now;
        for (var day = 0; isWorldAwake && day < 5; day++)
        {
            // Day by day, with the world catching up each time, but without a login of the player.
            Pass(TimeSpan.FromDays(1));
        }

        // Moves the clock alone. The world learns of the five days when Pass calls CatchUp below,
        // after the player has logged in.
        _world.Clock.Advance(isWorldAwake ? TimeSpan.Zero : TimeSpan.FromDays(5));
        LogIn();
        Pass(TimeSpan.Zero);
        // In a world that ran on, the attacks fall into the day after he left. In one that slept,
        // they fall into the last day before he came back.
        var attacked = isWorldAwake ? left : _world.World.Now - TimeSpan.MillisecondsPerDay;
        var log = Ask(player => player.Arena.Shared.BattleHistory);
        Assert.InRange(log.Count, 1, 5);
        Assert.All(log, row => Assert.InRange(row.StartTimestamp, attacked, attacked + TimeSpan.MillisecondsPerDay));
    }

    /// <summary>Neither in the log that a prepared player begins with, nor among those who attack him, nor among the matchmaker's.</summary>
    [Fact]
    public void Nobody_meets_his_own_guild_in_the_arena_and_each_neighbour_has_one_name_there()
    {
        var (guilds, neighbours) = (_world.World.Guilds, _world.World.Neighbours);
        Assert.DoesNotContain(Ask(player => player.Arena.Shared.BattleHistory), row => guilds.AreTogether(_wren, row.OpponentId));

        var ladder = new Ladder(_world.World, Ask(player => player.Arena.Season));
        var near = neighbours.All.Where(one => Math.Abs(ladder.TrophiesOf(one) - Ask(player => player.Arena.Trophies)) < 600 && guilds.Of(one.Id)?.LeaderId != one.Id);
        // Every second neighbour within reach joins his guild, so that both mates and strangers
        // are left to choose from. The list is complete before the first one joins, because
        // joining changes the guilds by which it is filtered.
        Do(player => near.Where((_, place) => place % 2 == 0).ToList().ForEach(one => guilds.Join(guilds.Of(_wren)!.Id, one.Id)));
        var offered = Enumerable.Range(0, 10).Select(_ => Ask(player =>
        {
            player.Arena.Own.MatchmakingData = null;
            return Match(player).OpponentId;
        })).ToList();
        // At least one offer must be a neighbour. If all ten were bots, the check for guild mates
        // would prove nothing.
        Assert.Contains(offered, Neighbourhood.IsNeighbour);

        PassUntil(Ask(player => player.Arena.Season.End));
        Do(player => player.Arena.EndSeason());
        PlayDaily(days: 5);
        var attackers = Ask(player => player.Arena.Shared.BattleHistory).ConvertAll(static row => row.OpponentId);
        Assert.True(attackers.Count > 4);
        Assert.DoesNotContain(attackers.Concat(offered), id => guilds.AreTogether(_wren, id));
        Assert.All(neighbours.All, one => Assert.Equal((0, 0), Rival.Find(one.Id, _world.World)!.Name));
    }

    /// <summary>
    /// Each text lists dragons as index:place. In turn it is the same dragon twice, two dragons in
    /// one place, a place beyond the last, a place below zero, and two dragons that may not defend.
    /// </summary>
    [Theory]
    [InlineData("0:0 0:1")]
    [InlineData("0:0 1:0")]
    [InlineData("0:9")]
    [InlineData("0:-1")]
    [InlineData("27:0")]
    [InlineData("29:0")]
    public void A_defence_takes_each_grown_dragon_once_in_an_open_place(string dragonsAtPlaces) => Assert.ThrowsAny<BackendException>(() => Do(player =>
        player.Arena.SetDefence(
        [
            .. from member in dragonsAtPlaces.Split(' ')
               let numbers = Array.ConvertAll(member.Split(':'), int.Parse)
               select new PlayerTeamData.Member { Uid = player.Game.Dragons[numbers[0]].Uid, Position = numbers[1] },
        ])));

    [Theory]
    [InlineData(1, 1845)]
    [InlineData(2, 2300)]
    [InlineData(3, 4600)]
    public void Whoever_is_offered_can_be_beaten_more_often_than_not(int seed, int trophies)
    {
        // A world of its own for each seed, beside the one of the class, so that the offers do not
        // depend on a single seed.
        using var world = new TestWorld(seed, newcomer: "veteran");
        world.World.ChangePlayer(world.AddAccount(), player =>
        {
            player.Arena.SetTrophies(trophies);
            var opponent = Match(player);
            var defence = ArenaRules.CreateBattle(player.Content.Options, opponent.OpponentTeam, opponent.BotId);
            var wins = BattleForecast.Foresee(CheckedBattle.ContentOf(player.Content), [.. player.Arena.Strongest.Take(PlayerTeamData.TeamSize)], defence, duels: 100);
            // A share of 1 is refused as well: an opponent who cannot win is no match either.
            Assert.True(wins is >= 0.5 and < 1, $"Against {opponent.OpponentId}{opponent.BotId} he wins {wins:P0}.");
        });
    }

    /// <summary>A team like its neighbours' meets those whom the matchmaker would offer it, and is played by autoplay.</summary>
    [Fact]
    public void Duels_are_fair_in_every_league()
    {
        // The number of duels per league can be raised from outside for a closer measurement. The
        // fixed seed makes a failure repeatable.
        var (duels, seed) = (int.Parse(Environment.GetEnvironmentVariable("ARENA_DUELS") ?? "400"), 7);
        var (world, dice) = (_world.World, new Random(seed));
        var ladder = new Ladder(world, Season.At(world.Now)).Everybody.Where(entry => entry.Id != _wren).ToList();
        var players = ladder.ToDictionary(entry => entry.Id, entry => new KeptPlayer(world.Accounts.Find(entry.Id)!, world));
        var shares = ladder.GroupBy(entry => ArenaDatabase.GetLowestTierForStanding(world.Content.Game.Arena.GetStandingByTrophyCount(entry.Trophies))).Select(league =>
        {
            // Two different players at most 150 trophies apart. The opponent may stand in another
            // league, so the borders between leagues are measured too.
            var pairs = (from own in league from other in ladder where own != other && Math.Abs(own.Trophies - other.Trophies) <= 150 select (own, other)).ToArray();
            // GetItems draws with replacement, so a league with few pairs still gets its full
            // number of duels.
            var won = dice.GetItems(pairs, duels).Count(pair => NeighbourAttacks.Fight(
                players[pair.own.Id], ArenaBattleType.Offensive, Rival.Of(players[pair.other.Id]).OfferTo(pair.own.Trophies, 0), 0, dice).PlayerWon);
            // Whole percent, rounded down: 199 of 400 give 49 and fail, 200 give 50 and pass, and
            // nothing but winning all of them gives 100.
            return (League: league.Key, Percent: won * 100 / duels);
        }).ToList();
        TestContext.Current.TestOutputHelper?.WriteLine(string.Join(", ", shares));
        Assert.True(shares.TrueForAll(share => share.Percent is >= 50 and < 100), $"Seed {seed}: {string.Join(", ", shares)}");
    }

    /// <summary>
    /// His strongest team, described in the same form as an opponent's, so that the two powers can
    /// be divided by each other.
    /// </summary>
    private double PowerOfWren() =>
        Ask(player => Rival.PowerOf(player.Arena.Strongest.Take(PlayerTeamData.TeamSize).Select(ArenaRules.Describe), player.Content));

    /// <summary>
    /// Brings the player to an active opponent, whatever state he is in, and returns the stored
    /// object, so that changes to it count in the duel. An opponent who is already active is
    /// returned as he is. A test that wants a new one clears MatchmakingData first.
    /// </summary>
    private static ArenaMatchmakingData Match(KeptPlayer player)
    {
        var (own, matchmaker) = (player.Arena.Own, player.Arena.Matchmaker);
        while (own.GetActiveMatchmakingData() == null)
        {
            // An offer that is waiting is accepted before anything else. Without one the current
            // attempt decides between a bot and a further search. The state is read again in each
            // round, since each step may change it.
            Action step = player.State.Arena.Offered != 0 ? () => matchmaker.Accept(player.State.Arena.Offered)
                : own.GetAttempt() == ArenaMatchmakingAttempt.Bot ? matchmaker.TakeBot
                : matchmaker.Search;
            step();
        }

        return own.GetActiveMatchmakingData()!;
    }

    /// <summary>Plays the open battle to its end as a game would, and has the server check every move.</summary>
    private static void Play(KeptPlayer player)
    {
        var saved = player.Battles.Current!;
        // The battle is rebuilt with the saved seeds for board and rules. With other seeds its
        // course would differ from the one the server checks the moves against.
        var battle = new BattleManager(new CheckedBattle(saved, player.Content).Model, 0, new(saved.BoardSeed), new(saved.RulesSeed));
        battle.StartBattle();
        List<ClientMove> moves = [];
        while (!battle.InstanceData.IsOver)
        {
            using var swaps = GridController.GetAllTileSwaps(battle.Board);
            using var taps = GridController.GetAllTileTaps(battle.Board);
            // Picks a swap without chance, but spread over the board: move 3 with 10 swaps takes
            // number 111 % 10 = 1. When no swap is possible the first tap is used.
            var swap = swaps.Count > 0 ? swaps[moves.Count * 37 % swaps.Count] : taps[0];
            Assert.True(battle.Execute(new BattleCommand.Move(swap)));
            // Recorded after the move was executed, and numbered by the moves before it, so the
            // first has the number 0.
            moves.Add(BattleSnapshot.CreateClientMove(battle, swap, [], moves.Count));
        }

        Assert.True(player.Battles.Check(moves).Validated);
    }

    private string Join(long id, bool againstWeaklings = false) => Ask(player =>
    {
        // The levels are lowered before the duel is joined, as the battle is made from this team.
        Match(player).OpponentTeam.ForEach(dragon => dragon.Level = againstWeaklings ? 1 : dragon.Level);
        return player.Arena.Duels.Join(0, player.Arena.Own.GetActiveBattleType()).Remote.BattleHistory[0].LoopUuid;
    }, id);

    /// <summary>Who is to lose flees at once.</summary>
    private ArenaBattleData Fight(long id, bool wins)
    {
        // The same flag that asks for a victory makes the opponents weak. A duel that is to be
        // lost keeps them as they are.
        var loop = Join(id, againstWeaklings: wins);
        // A battle without a single move counts as lost when the duel ends, so nothing needs to be
        // played for a defeat.
        Do(wins ? Play : _ => { }, id);
        var row = Ask(player => player.Arena.Duels.End(loop), id).Remote!.BattleHistory[0];
        Assert.Equal(wins, row.PlayerWon);
        return row;
    }

    private long AddPlayer() => _world.AddAccount();

    private void Pass(TimeSpan time)
    {
        _world.Clock.Advance(time);
        // Moving the clock alone starts nothing. Here the world does what has fallen due, which is
        // why a Pass of no time at all can be of use as well.
        _world.World.Due.CatchUp();
    }

    private void PlayDaily(int days)
    {
        for (var day = 0; day < days; day++)
        {
            // The login comes before the day passes, because somebody who stays away is attacked
            // for one day and then left alone.
            LogIn();
            Pass(TimeSpan.FromDays(1));
        }
    }

    private void LogIn() => _world.World.Accounts.Change(_wren, account => account.LastLogin = _world.Clock.GetUtcNow());

    /// <summary>
    /// Takes a moment in milliseconds on the world's own clock. It must not lie in the past.
    /// </summary>
    private void PassUntil(long time) => Pass(TimeSpan.FromMilliseconds(time - _world.World.Now));

    private void Do(Action<KeptPlayer> command, long? id = null) => _world.World.ChangePlayer(id ?? _wren, command);

    private T Ask<T>(Func<KeptPlayer, T> command, long? id = null)
    {
        // The command runs inside the change and leaves its result here. If it throws, the
        // exception passes through and no answer is returned.
        T answer = default!;
        Do(player => answer = command(player), id);
        return answer;
    }

    /// <summary>
    /// The command has to fail with a BackendException of exactly this reason, so a refusal on
    /// other grounds does not pass for the expected one.
    /// </summary>
    private void Refused(ErrorType reason, Action<KeptPlayer> command, long? id = null) =>
        Assert.Equal(reason, Assert.ThrowsAny<BackendException>(() => Do(command, id)).Error.ErrorType);
}
