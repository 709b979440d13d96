/*
 * Plays the arena over a line that breaks: search, duel, revenge, season start and trophy road.
 * The constructor puts a cable between the game and its server and leads the tourist to a first
 * opponent, so each test begins with one on the screen. A test then dams the cable, pulls it at a
 * named command, or cuts the services themselves. Await drives the game on and mends the line
 * until a condition holds, after which the client's models, and in places the server's own player,
 * are compared with what one undisturbed action would have left.
 */
using Kelvar.Battle;
using Kelvar.Data;
using Kelvar.Game.Tests.Battles;
using Kelvar.Game.Tests.Village;
using Kelvar.LocalServices.Features;
using OmbrelNet.Framework;
using OmbrelNet.Matchmaking;
using Zodireru.Mvc;
using static Kelvar.ArenaMatchmakingState;

namespace Kelvar.Game.Tests.Arena;

/// <summary>The search and the duel while connections break.</summary>
public sealed class ArenaConnectionTests : IDisposable
{
    /// <summary>
    /// Starts with 1,845 trophies, the number from which the duel tests count.
    /// </summary>
    private readonly Tourist _tourist = new("veteran");
    private readonly Cable _cable;

    public ArenaConnectionTests()
    {
        _cable = new Cable(_tourist.Game.Services.GameServer.Port);
        // Has to be set before the tourist arrives, or the game would connect straight to the
        // server and nothing done to the cable would reach it.
        ConfigurationOverrides.Set("GameServerPort", _cable.Port);
        _tourist.Arrive();
        _tourist.OpenArena();
        _tourist.Tap("find");
        ArenaWalks.WaitForOpponent(_tourist);
    }

    private static ArenaModel Model => ApplicationFacade.GetModel<ArenaModel>();

    public void Dispose()
    {
        // The game goes first, so that it doesn't lose its line while it is still running.
        _tourist.Dispose();
        _cable.Dispose();
    }

    [Fact]
    public void The_search_ends_with_an_opponent_wherever_a_connection_is_cut()
    {
        Assert.Single(_tourist.World.Online.SidesWith<MatchmakingQueue>());
        // Each of the three states is cut in two ways, first the matchmaking connection alone and
        // then the game's services, which makes six searches.
        foreach (var step in new[] { RerollWaitForMatchmaking, RerollMatchmaking, RequestOpponent })
        {
            RerollAndCutAt(step, ApplicationFacade.GetService<OfflineMatchmaking>()!.Disconnect);
            RerollAndCutAt(step, () => _tourist.Game.KillServices()());
        }
    }

    [Fact]
    public void An_opponent_is_gone_from_sight_as_soon_as_another_is_asked_for_however_long_that_takes()
    {
        var first = ArenaModel.Own.MatchmakingData!.OpponentId;
        // With the answer held back, the old opponent is still the last one known. The screen must
        // hide him all the same and show the search instead.
        _cable.Dam();
        _tourist.Tap("reroll");
        _tourist.Pass(1);
        Assert.Equal((1, 0), (_tourist.FindAll("searching").Count, _tourist.FindAll("opponent").Count));

        _cable.Undam();
        Await(() => _tourist.FindAll("opponent").Count > 0);
        // Without this the test would also pass if the old opponent merely came back into sight.
        Assert.NotEqual(first, ArenaModel.Own.MatchmakingData!.OpponentId);
    }

    [Fact]
    public void The_chances_against_an_opponent_who_came_while_the_player_was_in_the_shop_are_told_when_he_is_back()
    {
        var first = ArenaModel.Own.MatchmakingData!.OpponentId;
        ShopView.OpenRuneShop(scrollToRunesSection: false);
        _tourist.WaitFor<ShopView>();
        // The reroll is raised on the event bus because the shop covers the arena's own button.
        ApplicationFacade.GetEventBus<ArenaEventBus>().OnMatchmakingReroll.Invoke();
        // The state alone proves nothing, since it is already MatchmakingDone from the first
        // search. Only another opponent's id shows that the reroll has ended.
        Await(() => Model.MatchmakingState == MatchmakingDone && ArenaModel.Own.MatchmakingData?.OpponentId != first);

        _tourist.Back();
        _tourist.WaitFor<BattleInfoView>();
        _tourist.Until(() => _tourist.FindAll<ChancesGauge>().Count > 0);
        Assert.Empty(_tourist.Game.TakeErrors());
    }

    [Fact]
    public void A_duel_survives_a_new_login_and_is_left_when_the_server_has_counted_it_as_lost()
    {
        var fight = BattleWalks.Begin(_tourist);
        fight.Play(moves: 1);
        var logins = 0;
        // Connected after the duel has begun, so that only the login forced by the cut is counted.
        ApplicationFacade.GetEventBus<LoginEventBus>().PostLoginSuccess.Connect(() => logins++);
        _tourist.Game.KillServices()();
        Await(() => logins > 0);
        fight.Rest();
        fight.Play(moves: 1);
        // No rollback means that the move made before the new login was kept and the one after it
        // was accepted.
        Assert.Equal((ArenaBattleState.InBattle, 0), (Model.BattleState, ApplicationFacade.GetManager<AuthorityManager>().RollBacks));

        // Puts the deadline of the duel at the present moment on the server and lets it work off
        // what is due. The duel is then lost there without any action of the client, which has to
        // find out and leave the battle by itself.
        _tourist.World.ChangePlayer(1, player => ArenaClock.SetDeadline(player, player.Now));
        _tourist.World.Due.CatchUp();
        Await(() => Tourist.Screen.CurrentView is ArenaView);
        _tourist.WaitForPopup<ArenaWinStreakUpsellPopupHandler>().OnNoButtonPressed();
        ArenaWalks.Rest(_tourist);
        _tourist.Until(() => Model.MatchmakingState == MatchmakingDone && ArenaModel.Own.MatchmakingData != null);
        Assert.Equal((1845 + ArenaModel.Shared.BattleHistory[0].TrophiesPlayer, 4), (ArenaModel.Trophies, Tourist.Player.GetResourceAmount(ResourceType.PvPEnergy)));
        // The sum above would also hold for a row of 0 trophies, so the loss itself is checked
        // separately.
        Assert.True(ArenaModel.Trophies < 1845);
    }

    [Fact]
    public void The_new_season_is_asked_for_again_soon_when_the_line_goes_dead_at_its_start()
    {
        // Begins with the long delay between two refreshes. A quick second request can then only
        // come from the failure, not from a short delay that was set before.
        ApplicationFacade.GetModel<GameSyncModel>().UpdateSyncRefreshRate(GameSyncType.ArenaLeadeboard, ArenaLeaderboardController.RefreshDelayLong);
        // The request is lost before it reaches the server, so the client learns nothing of the
        // new season from it.
        _cable.PullAt("n.arena.leaderboard_get_season", arrives: false);
        _tourist.Leap(TimeSpan.FromHours(40));
        _tourist.Game.RunUntil(() => _cable.IsPulled);
        _cable.PlugIn();

        Await(() => Model.GetSeasonState() == ArenaSeasonState.Unclaimed);
    }

    [Theory]
    [InlineData("n.loop.join_arena_battle", false)]
    [InlineData("n.loop.join_arena_battle", true)]
    [InlineData("n.battle.validate", true)]
    [InlineData("n.battle.end", false)]
    [InlineData("n.battle.end", true)]
    [InlineData("n.loop.end_arena_battle", false)]
    [InlineData("n.loop.end_arena_battle", true)]
    public void A_duel_costs_and_counts_once_when_the_line_goes_dead_at(string command, bool arrives)
    {
        // With arrives false the command never reaches the server and has to be sent again. With
        // true the server has carried it out and only the answer is lost, so sending it again must
        // not charge or count a second time.
        _cable.PullAt(command, arrives);
        _tourist.Tap("action");
        // The steps to the battle are taken by hand because the cable may be pulled at the joining
        // command, and only Await plugs it in again.
        Await(() => ApplicationFacade.TryGetManager<BattleManager>(out var battle) && battle.Stage is not null);
        var fight = new Fight(_tourist);
        fight.Play(moves: 1);
        // The move has to be answered before the next connection is cut, so that the two breaks
        // don't run into each other.
        Await(() => !_tourist.IsAnswerDue);
        ApplicationFacade.GetService<OfflineMatchmaking>()!.Disconnect();
        ArenaWalks.Flee(_tourist);
        _tourist.WaitForPopup<FleePopupHandler>();
        _tourist.Tap("button");
        Await(() => _tourist.FindAll<BattleArenaEndScreen>().Count > 0);
        _tourist.Tap("continue");
        _tourist.WaitForPopup<ArenaWinStreakUpsellPopupHandler>().OnNoButtonPressed();
        ArenaWalks.Rest(_tourist);

        var row = ArenaModel.Shared.BattleHistory[0];
        Assert.True(row is { PlayerWon: false, TrophiesPlayer: < 0 });
        // A row of -20, for example, demands 1,825 trophies. A loss that counted twice would leave
        // 1,805, and a second charge would leave less than 4 energy.
        Assert.Equal((1845 + row.TrophiesPlayer, 4), (ArenaModel.Trophies, Tourist.Player.GetResourceAmount(ResourceType.PvPEnergy)));
        // A new search succeeds only if the duel has been closed on both sides.
        _tourist.Tap("find");
        ArenaWalks.WaitForOpponent(_tourist);
    }

    [Theory]
    [InlineData("n.arena.matchmaking_revenge", false)]
    [InlineData("n.arena.matchmaking_revenge", true)]
    [InlineData("n.arena.matchmaking_cancel_revenge", false)]
    [InlineData("n.arena.matchmaking_cancel_revenge", true)]
    public void A_revenge_is_arranged_and_given_up_though_the_line_goes_dead_at(string command, bool arrives)
    {
        _tourist.Back();
        ArenaWalks.Rest(_tourist);
        // Puts a battle with a neighbour into the log, so that there is somebody to take revenge
        // on. The fixed seed gives the same battle on each run.
        _tourist.Change(player => NeighbourAttacks.Attack(player.World.Neighbours.All[5], player, ArenaBattleType.Offensive, player.Now, new Random(1)));
        _cable.PullAt(command, arrives);
        _tourist.Tap("log");
        _tourist.WaitFor<ArenaLogsView>();
        _tourist.Tap("details");
        _tourist.WaitForPopup<ArenaLogInfoPopupHandler>();
        _tourist.Tap("again");
        Await(() => Tourist.Screen.CurrentView is BattleInfoView && Model.MatchmakingState == MatchmakingDone);
        Assert.NotNull(ArenaModel.Own.RevengeData);

        _tourist.Settle();
        _tourist.Back();
        _tourist.Stage.Press(Engine.Key.Back);
        // Giving up is finished only when an ordinary opponent has taken the place of the revenge.
        Await(() => ArenaModel.Own is { RevengeData: null, MatchmakingData: not null } && Model.MatchmakingState == MatchmakingDone);
        // The client could drop the revenge on its own although the cancelling was lost, so the
        // server's player is asked as well.
        _tourist.World.ChangePlayer(1, player => Assert.Null(player.Arena.Own.RevengeData));
    }

    [Fact]
    public void A_reward_of_the_road_is_seen_to_be_taken_though_the_answer_is_lost()
    {
        var collect = FindRewardOfRoad();
        _cable.PullAt("n.arena.claim_reward", arrives: true);
        _tourist.Tap(collect);

        // The server has taken the claim, but its answer never comes. The client has to learn of
        // it in another way, and then hide the button.
        Await(() => Tourist.Player.IsPathOfGloryRewardClaimed(1800));
        _tourist.Settle();
        Assert.False(collect.GameObject.ActiveInHierarchy);
    }

    [Fact]
    public void The_game_says_that_it_waits_when_a_reward_of_the_road_is_late()
    {
        var collect = FindRewardOfRoad();
        _cable.Dam();
        _tourist.Tap(collect);
        // Long enough for the unanswered claim to count as late.
        _tourist.Pass(1.5f);
        Assert.True(NetworkUtil.Reconnect is { IsOpen: true });

        _cable.Undam();
        Await(() => Tourist.Player.IsPathOfGloryRewardClaimed(1800) && !NetworkUtil.Reconnect!.IsOpen);
    }

    /// <summary>
    /// Leaves the opponent for the road and picks the reward at 1,800 trophies, which a player with
    /// 1,845 has reached. Single fails if there is no such step or more than one, and the last
    /// button of its panel is the one that collects.
    /// </summary>
    private Engine.Button FindRewardOfRoad()
    {
        _tourist.Back();
        ArenaWalks.Rest(_tourist);
        _tourist.Tap("road");
        _tourist.WaitFor<PathOfGloryView>();
        return _tourist.FindAll<PathOfGloryRewardPanel>().Single(step => step.Step.TrophyCount == 1800).GetComponentsInChildren<Engine.Button>()[^1];
    }

    /// <summary>Not every opponent is asked for by name: bots aren't.</summary>
    private void RerollAndCutAt(ArenaMatchmakingState step, Action cut)
    {
        // Watches the state machine and cuts when the wanted state is first entered. A search may
        // end without passing through that state, so it is repeated until the cut has happened.
        var (events, isCut) = (ApplicationFacade.GetEventBus<ArenaEventBus>(), false);
        // Begins without a connection, so that the next search has to go through the connecting
        // states too.
        events.DisconnectMatchmaking.Invoke();
        Model.MatchmakingStateMachine.OnStateChanged += Watch;
        while (!isCut)
        {
            var refused = ArenaModel.Own.MatchmakingData;
            events.OnMatchmakingReroll.Invoke();
            Await(() => Model.MatchmakingState == MatchmakingDone && ArenaModel.Own.MatchmakingData is { } opponent && opponent != refused);
        }

        Model.MatchmakingStateMachine.OnStateChanged -= Watch;
        // After the cut, client and server must mean the same opponent.
        _tourist.World.ChangePlayer(1, player => Assert.Equal(player.Arena.Own.MatchmakingData?.OpponentId, ArenaModel.Own.MatchmakingData!.OpponentId));

        void Watch(object? sender, StateMachineEventArgs change)
        {
            // The search may enter the same state again after the break. Without isCut it would be
            // cut each time and never end.
            if (change.Id == (int)step && !isCut)
            {
                isCut = true;
                cut();
            }
        }
    }

    /// <summary>The player confirms whatever he is told meanwhile, and a cable that was pulled is plugged in again.</summary>
    private void Await(Func<bool> condition) => _tourist.Game.RunUntil(() =>
    {
        // Runs before each check of the condition, so a pulled cable stays out only until the next
        // one.
        if (_cable.IsPulled)
        {
            _cable.PlugIn();
        }

        Tourist.Screen.ContextRoot!.GetComponentsInChildren<ErrorPopupHandler>().Find(popup => popup.IsOpen)?.ClosePopup();
        return condition();
    }, pace: 10);
}
