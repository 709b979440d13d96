/*
 * Breaks battles off in unusual ways, such as navigation, a closed window, a restart, a timeout or
 * a late or refused answer, and checks what is kept and where the player ends up. Tests arrive,
 * open a team screen, and mostly begin a battle through the walks helpers and drive it as a Fight.
 * The server is steered through the Doorkeeper callback, which gets the name of a command and
 * either throws to refuse it or blocks to delay it. Outcomes are read from the screen and the
 * client's models, and through Ask from the player that the server keeps.
 */
using Kelvar.Battle;
using Kelvar.Data;
using Kelvar.Game.Tests.Arena;
using Kelvar.Game.Tests.Exploration;
using Kelvar.Game.Tests.Quests;
using Kelvar.Game.Tests.Raid;
using Kelvar.Game.Tests.Roster;
using Kelvar.LocalServices.Features;
using Kelvar.LocalServices.GameServer;
using Kelvar.Navigation;
using OmbrelNet.Framework;
using OmbrelNet.GameServer;
using Zodireru.Mvc;
using KeptPlayer = Kelvar.LocalServices.Features.Player;

namespace Kelvar.Game.Tests.Battles;

/// <summary>The player goes elsewhere in the middle of a battle, past its own ways out.</summary>
public sealed class LeftBattleTests : IDisposable
{
    /// <summary>
    /// xUnit makes a new instance for each case, so no game is shared between tests. Each test has
    /// to call Arrive itself before it does anything else.
    /// </summary>
    private readonly Tourist _tourist = new("veteran");

    [Fact]
    public void A_lost_battle_ends_with_its_screen_and_the_next_one_can_begin()
    {
        _tourist.Arrive();
        // Brings the team down to level 1 and at most tier 1, so that the battle is lost. Tier 3
        // becomes 1, while tier 0 stays 0.
        BattleWalks.OpenTeamScreen(_tourist, 5, 1, 3, player => player.Game.Dragons.ForEach(dragon => (dragon.Level, dragon.Tier) = (1, Math.Min(dragon.Tier, 1))));
        BattleWalks.Begin(_tourist).Play();
        BattleWalks.WaitForResult<BattleDefeatScreen>(_tourist);

        GoHome();
        _tourist.Tap("play");
        // After a defeat, this popup comes up before the map can be used, and has to be closed
        // before a node is tapped.
        _tourist.WaitForPopup<DefeatRedirectionRosterPopupHandler>();
        _tourist.ClosePopups();
        _tourist.Tap("node3");
        _tourist.WaitFor<BattleInfoView>();
        // Read after the defeat, so that the price of the first battle does not enter the sum: 30
        // with a cost of 6 must leave 24.
        var energy = Tourist.Player.GetResourceAmount(ResourceType.PuzzleEnergy);
        var next = BattleWalks.Begin(_tourist);
        Assert.Equal(energy - next.Battle.Model.SetupInfo.EnergyCost.Cost, Tourist.Player.GetResourceAmount(ResourceType.PuzzleEnergy));
    }

    [Fact]
    public void A_duel_that_is_left_is_lost_and_the_arena_lets_the_player_into_the_next()
    {
        _tourist.Arrive();
        _tourist.OpenArena();
        Fight();
        GoHome();
        // The loss is noted a while after the screen has changed, so the last battle is looked up
        // only once the arena is out of its battle state.
        _tourist.Until(() => ApplicationFacade.GetModel<ArenaModel>().BattleState == ArenaBattleState.NotInBattle);
        Assert.False(ArenaModel.Shared.LastOffensiveBattle()!.PlayerWon);

        _tourist.Tap("arena");
        // The lost duel brings up this offer on the way back into the arena. It is declined, so
        // that the next duel starts without it.
        _tourist.WaitForPopup<ArenaWinStreakUpsellPopupHandler>().OnNoButtonPressed();
        ArenaWalks.Rest(_tourist);
        Fight();
        Assert.Equal(ArenaBattleState.InBattle, ApplicationFacade.GetModel<ArenaModel>().BattleState);

        void Fight()
        {
            _tourist.Tap("find");
            ArenaWalks.WaitForOpponent(_tourist);
            BattleWalks.Begin(_tourist);
        }
    }

    [Fact]
    public void A_window_that_is_closed_on_a_victory_waits_until_the_server_has_it()
    {
        _tourist.Arrive();
        BattleWalks.OpenTeamScreen(_tourist, 1, 2, 2);
        // Stops at the deciding blow, before the result has been shown, so that the window is
        // closed while the victory is still on its way.
        BattleWalks.Begin(_tourist).Play(seesEnd: false);
        Close();
        // Asking a second time must not force the game to quit either.
        Close();
        Assert.False(_tourist.Stage.Stage.HasQuit);

        // Nobody asks again: the earlier request is carried out by itself once the victory has
        // arrived.
        _tourist.Until(() => _tourist.Stage.Stage.HasQuit);

        Assert.Null(Tourist.Screen.CurrentPopup);
        // Asked of the kept player, since the client's own state would not prove that the server
        // has the victory.
        Assert.Equal(NodeState.BattleWon, Ask(player => player.State.Exploration.CurrentNodeState));
    }

    [Theory]
    [InlineData(BattleType.Exploration, false)]
    [InlineData(BattleType.Exploration, true)]
    [InlineData(BattleType.PvP, false)]
    public void A_victory_counts_also_when_the_game_breaks_off_at_the_last_blow_or_at_its_result(BattleType type, bool seesResult)
    {
        _tourist.Arrive();
        _tourist.Change(static player =>
        {
            // One point short of the next level, so that the victory's experience lifts the
            // player: if that level needs 500, the wallet holds 499.
            player.Wallet[ResourceType.Xp] = player.Content.Curves.GetXpForPlayerLevel(player.PlayerLevel + 1) - 1;
            // Fills the coins to the brim, so that a reward in coins finds no room and has to go
            // to the mail, as the text checked below says.
            player.Wallet[ResourceType.Coin] += player.Wallet.RoomFor(ResourceType.Coin);
            // Names an opponent who can be attacked, and does so before the team is weakened on
            // the next line, so that the duel on offer is one that can be won.
            player.Arena.Matchmaker.Set(player.World.Neighbours.All.Select(other => Rival.Find(other.Id, player.World)!).First(static rival => !rival.IsProtected));
            player.Arena.Own.MatchmakingData!.OpponentTeam.ForEach(static dragon => (dragon.Level, dragon.Tier) = (1, 1));
        });
        OpenTeamScreen(type);
        // Both are read before the battle, as the victory changes them.
        var (level, trophies) = (Tourist.Player.GetCurrentLevel(), ArenaModel.Trophies);
        var fight = BattleWalks.Begin(_tourist);
        // Careful play is needed because only a victory is of use here. It stops at the last blow,
        // so that the result screen is still to come.
        fight.Play(seesEnd: false, isCareful: true);
        Assert.Equal(BattleGameState.Won, fight.Battle.InstanceData.CurrentState);
        // The server must have answered before the restart, or the test would ask about a victory
        // that was never reported.
        _tourist.Until(() => !_tourist.IsAnswerDue);
        if (seesResult)
        {
            BattleWalks.WaitForResult<BattleVictoryScreen>(_tourist);
        }

        // A duel needs no more than the usual arrival. The map case starts the game by hand below,
        // so that the level popup can be caught on the way in.
        _tourist.Restart(arrives: type == BattleType.PvP);

        if (type == BattleType.PvP)
        {
            Assert.True(ArenaModel.Trophies > trophies);
            return;
        }

        _tourist.Game.Start();
        Assert.Equal(level + 1, _tourist.WaitForPopup<PlayerLevelUpPopupHandler>().LevelUpPayload.Level);
        Assert.Contains("it waits in your mail", _tourist.Read(), StringComparison.Ordinal);
        _tourist.Settle();
        _tourist.ClosePopups();

        // The level must have risen by exactly one. A victory that was counted again after the
        // restart could push it further.
        Assert.Equal((NodeState.BattleWon, level + 1), (MapWalks.Map.ExplorationState!.CurrentNodeState, Tourist.Player.GetCurrentLevel()));
        _tourist.Tap("play");
        MapWalks.WaitForBattle(_tourist);
        Assert.Equal(2, MapWalks.Map.ExplorationState.CurrentNodeIndex);
    }

    [Fact]
    public void A_window_that_is_closed_on_a_message_asks_nothing_behind_it()
    {
        _tourist.Arrive();
        BattleWalks.OpenTeamScreen(_tourist, 1, 2, 2);
        BattleWalks.Begin(_tourist);
        // Puts a message without a retry over the battle, so that closing the window meets an open
        // popup first.
        NetworkUtil.ShowError(new(ErrorType.Mail, ""), retryAction: null);
        Close();
        _tourist.WaitForPopup<FleePopupHandler>();
        // The message has to be gone when the flee question appears, not merely covered by it.
        Assert.Equal(0, CorePopup.OpenCount);
        _tourist.Back();

        ApplicationFacade.GetService<IGameServer>()!.Disconnect(new DisconnectionBumpException());
        _tourist.Game.RunUntil(static () => CorePopup.Topmost is ErrorPopupHandler);

        // With the connection lost there is nothing to wait for: the game has quit by the very
        // next check, without a frame in between.
        Close();

        Assert.True(_tourist.Stage.Stage.HasQuit);
    }

    [Fact]
    public void A_window_that_is_closed_on_the_team_screen_keeps_the_new_team()
    {
        _tourist.Arrive();
        BattleWalks.OpenTeamScreen(_tourist, 1, 2, 2);
        var members = Ask(player => player.Game.TeamState.Teams[0].Dragons.Count);
        // A tap on a member's card takes it out of the team. Inactive cards are passed over, as
        // they cannot be tapped.
        _tourist.Tap(_tourist.FindAll<TeamPanel>().Single().GetComponentsInChildren<DragonCardUI>().First(card => card.GameObject.ActiveInHierarchy));
        _tourist.Settle();

        Close();
        _tourist.Until(() => _tourist.Stage.Stage.HasQuit);

        // One member fewer than before must have reached the server: from 3 to 2, for example.
        // Quitting may not outrun the saving of the team.
        Assert.Equal(members - 1, Ask(player => player.Game.TeamState.Teams[0].Dragons.Count));
    }

    [Fact]
    public void A_team_that_the_server_refuses_is_kept_and_sent_again()
    {
        _tourist.Arrive();
        var team = Tourist.Player.GetTeams()[0].Dragons;
        // Two refusals, then consent: the count goes from 2 to 1 and to 0 with a refusal each, and
        // the third attempt takes it to -1 and passes.
        var refusals = 2;
        _tourist.World.Doorkeeper = command =>
        {
            if (command == "n.nurturing.save_teams" && refusals-- > 0)
            {
                throw new CommandException("The player could not be saved.", CommandException.ServerError);
            }
        };

        team.RemoveAt(0);
        var members = team.Select(member => member.Uid).ToList();
        ApplicationFacade.GetEventBus<ZazAvadadEventBus>().SaveTeams.Invoke();
        // Changes something else about the player while the team is still unsaved. The news of it
        // must not bring the old team back on the client.
        _tourist.Change(player => player.Wallet[ResourceType.Rune]++);

        // Below zero means that an attempt has got past the doorkeeper, so the wait ends with the
        // third one.
        _tourist.Until(() => refusals < 0);
        _tourist.Settle();
        Assert.Equal(members, Ask(player => player.Game.TeamState.Teams[0].Dragons.ConvertAll(member => member.Uid)));
        Assert.Equal(members, Tourist.Player.GetTeams()[0].Dragons.Select(member => member.Uid));
    }

    /// <summary>
    /// One refusal must be overcome by reporting again. A refusal without end must lead out of the
    /// battle and back to the map.
    /// </summary>
    [Theory]
    [InlineData("n.battle.end", 1)]
    [InlineData("n.battle.end", int.MaxValue)]
    [InlineData("validate", int.MaxValue)]
    public void A_victory_that_the_server_refuses_is_reported_again_and_then_left(string refused, int refusals)
    {
        _tourist.Arrive();
        BattleWalks.OpenTeamScreen(_tourist, 1, 2, 2);
        var fight = BattleWalks.Begin(_tourist);
        var left = refusals;
        _tourist.World.Doorkeeper = command =>
        {
            // The ending is compared because "validate" is only the last part of a command's name.
            // The count goes down for matching commands alone, since && stops at the first false.
            if (command.EndsWith(refused, StringComparison.Ordinal) && left-- > 0)
            {
                throw new CommandException("The player could not be saved.", CommandException.ServerError);
            }
        };
        fight.Play();
        if (refusals == 1)
        {
            BattleWalks.WaitForResult<BattleVictoryScreen>(_tourist);
            return;
        }

        _tourist.WaitForPopup<ConfirmationPopupHandler>();
        Assert.Contains("did not accept", _tourist.Read());
        _tourist.Tap("button");
        // Lifted only after the message has been answered, so that no late report of the old
        // victory slips through, and the next battle can begin.
        _tourist.World.Doorkeeper = null;
        _tourist.WaitFor<RootExplorationView>();
        // The node stands where it stood before the battle: the refused victory was not counted,
        // and the same node can be fought again.
        Assert.Equal(NodeState.PreBattleDialogueSeen, MapWalks.Map.ExplorationState!.CurrentNodeState);
        _tourist.Tap("node2");
        _tourist.WaitFor<BattleInfoView>();
        BattleWalks.Begin(_tourist);
    }

    [Theory]
    [InlineData(BattleType.Exploration, "n.battle.end")]
    [InlineData(BattleType.Exploration, "validate")]
    [InlineData(BattleType.PvP, "n.loop.end_arena_battle")]
    [InlineData(BattleType.WorldAlpha, "n.loop.end_alpha_battle")]
    public void A_battle_that_there_is_no_room_to_keep_waits_until_the_player_has_made_some(BattleType type, string refused)
    {
        _tourist.Arrive();
        OpenTeamScreen(type);
        var fight = type == BattleType.WorldAlpha ? JoinRaid() : BattleWalks.Begin(_tourist);
        // Shared with the doorkeeper, which may run on another thread, hence the volatile reads
        // and writes.
        var isFull = true;
        _tourist.World.Doorkeeper = command =>
        {
            if (Volatile.Read(ref isFull) && command.EndsWith(refused, StringComparison.Ordinal))
            {
                throw new CommandException("No space left on device", ErrorType.PreferencesInsufficientSpace);
            }
        };
        fight.Play();
        _tourist.Game.RunUntil(static () => CorePopup.Topmost is ErrorPopupHandler);

        // Room is made before the message is closed, because closing it is what lets the game try
        // again. The other way round, the new attempt could be refused too.
        Volatile.Write(ref isFull, false);
        ((ErrorPopupHandler)CorePopup.Topmost!).ClosePopup();

        // Each type shows its end in its own way. For a duel the model's unseen result is the
        // sign, for the others a result screen.
        switch (type)
        {
            case BattleType.PvP:
                _tourist.Until(static () => ApplicationFacade.GetModel<ArenaModel>().HasUnseenResult);
                break;
            case BattleType.WorldAlpha:
                BattleWalks.WaitForResult<BattleGuildAlphaEndScreen>(_tourist);
                break;
            default:
                BattleWalks.WaitForResult<BattleVictoryScreen>(_tourist);
                break;
        }
    }

    [Fact]
    public void A_player_who_turns_back_while_his_battle_is_being_prepared_gets_what_he_has_paid_for()
    {
        // Starts unset, so the held command blocks until Set is called. From then on it stays open
        // for later commands too.
        using var answer = new ManualResetEventSlim();
        _tourist.Arrive();
        BattleWalks.OpenTeamScreen(_tourist, 1, 2, 2);
        // Has to be in place before the button is tapped, or the answer could come at once.
        HoldBack("n.battle.start", answer);
        _tourist.Tap("action");
        // The request must be under way before the player turns back; otherwise nothing would have
        // been paid for yet.
        _tourist.Until(() => _tourist.IsAnswerDue);
        _tourist.Stage.Press(Engine.Key.Back);
        _tourist.Stage.Run(frames: 10);
        // Going back has no effect while the battle is being prepared.
        Assert.IsType<BattleInfoView>(Tourist.Screen.CurrentView);
        ShopView.OpenRuneShop(scrollToRunesSection: false);
        // An empty queue shows that no other navigation is pending, so that what happens after the
        // release comes from the answer alone.
        _tourist.Until(() => Tourist.Screen is { CurrentView: ShopView, NavigationQueue.Count: 0 });

        answer.Set();

        // Joins the battle that the game begins by itself once the answer is in, although the
        // player is in the shop. Its constructor waits for the battle screen.
        var fight = new Fight(_tourist);
        fight.Play(moves: 1);
        Assert.IsType<BattleView>(Tourist.Screen.CurrentView);
    }

    [Fact]
    public void A_raid_that_ends_while_the_last_battle_is_being_prepared_takes_nobody_out_of_its_loop()
    {
        using var answer = new ManualResetEventSlim();
        _tourist.Arrive();
        OpenTeamScreen(BattleType.WorldAlpha);
        HoldBack("n.battle.start", answer);
        _tourist.Tap("action");
        // The order for the battle must be held already when the raid ends, as that is the overlap
        // to be tested.
        _tourist.Until(() => ApplicationFacade.GetModel<BattleModel>().Ordered.IsHeld);
        var raids = ApplicationFacade.GetModel<WorldAlphaModel>();

        // Puts the end just behind the current time. The frames that follow let the game notice it
        // while the answer is still held back.
        raids.CurrentBattle!.EndTimestamp = WorldAlphaModel.Now - 1;
        _tourist.Stage.Run(frames: 60);
        answer.Set();

        // Made only for its constructor, which waits until the battle screen is there.
        _ = new Fight(_tourist);
        Assert.Equal(WorldAlphaLoopState.InLoop, raids.LoopState);
    }

    [Fact]
    public void A_raid_that_runs_out_of_time_before_its_last_battle_is_noted_leaves_the_player_in_peace()
    {
        using var answer = new ManualResetEventSlim();
        _tourist.Arrive();
        OpenTeamScreen(BattleType.WorldAlpha);
        var fight = JoinRaid();
        // Set after joining, so that only the report of the end is delayed and not the start of
        // the battle.
        HoldBack("n.battle.end", answer);
        fight.Play(seesEnd: false);
        // Both conditions are needed: the end data must be that of the raid, and its report must
        // be waiting for an answer when time runs out.
        _tourist.Until(() => ApplicationFacade.GetModel<BattleModel>().BattleEndData.BattleType == BattleType.WorldAlpha && _tourist.IsAnswerDue);
        BattleTimeoutCommand.AlphaBattleTimeout.Invoke();
        _tourist.Stage.Run(seconds: 1);
        // Closes whatever messages the timeout has raised. It does nothing if there are none.
        _tourist.FindAll<ErrorPopupHandler>().ForEach(popup => popup.ClosePopup());
        _tourist.Until(() => Tourist.Screen is { CurrentView: GuildView, NavigationQueue.Count: 0 });

        _tourist.Release(answer);

        Assert.Null(Tourist.Screen.CurrentPopup);
        // The late answer may neither open a popup nor put the player back into the raid's loop.
        Assert.Equal(WorldAlphaLoopState.Inactive, ApplicationFacade.GetModel<WorldAlphaModel>().LoopState);
    }

    [Theory]
    [InlineData(BattleType.Exploration)]
    [InlineData(BattleType.PvP)]
    public void Energy_that_comes_late_begins_no_battle_that_the_player_has_left(BattleType type)
    {
        using var answer = new ManualResetEventSlim();
        _tourist.Arrive();
        // Takes away both kinds of energy, so that either type of battle must buy some, and gives
        // runes to pay with.
        _tourist.Change(player => (player.Wallet[ResourceType.PuzzleEnergy], player.Wallet[ResourceType.PvPEnergy], player.Wallet[ResourceType.Rune]) = (0, 0, 500));
        OpenTeamScreen(type);
        BuyEnergy("action", answer);
        // Leaves the team screen while the purchase is unanswered. Its arrival would otherwise go
        // on to begin the battle.
        ApplicationFacade.GetManager<KelvarNavigationManager>().LoadMenuViewsWith<HomeView>(removeLoadScreen: true);
        _tourist.Until(() => Tourist.Screen is { CurrentView: HomeView, NavigationQueue.Count: 0 });

        _tourist.Release(answer);

        Assert.IsType<HomeView>(Tourist.Screen.CurrentView);
        // The purchase itself still counts: the energy is there, even though no battle came of it.
        Assert.True(Tourist.Player.GetResourceAmount(type == BattleType.PvP ? ResourceType.PvPEnergy : ResourceType.PuzzleEnergy) > 0);
    }

    [Fact]
    public void Energy_that_comes_late_opens_no_team_screen_for_a_battle_that_the_player_has_given_up()
    {
        using var answer = new ManualResetEventSlim();
        _tourist.Arrive();
        BattleWalks.OpenTeamScreen(_tourist, 3, 3, 6, BattleWalks.Weaken);
        var fight = BattleWalks.Begin(_tourist);
        // The rules of the alpha battle cover the board at first and have to be put away before
        // play.
        _tourist.WaitForPopup<AlphaRulePopupHandler>();
        _tourist.Back();
        fight.Play();
        BattleWalks.WaitForResult<BattleAlphaDefeatScreen>(_tourist);
        // Only now is the energy taken away. Done earlier, it would have kept the first battle
        // from beginning.
        _tourist.Change(player => (player.Wallet[ResourceType.PuzzleEnergy], player.Wallet[ResourceType.Rune]) = (0, 500));
        BuyEnergy("continue", answer);
        // Giving up while the purchase is open leaves the late energy without a battle to go on
        // with.
        BattleDetails.GiveUp();
        _tourist.Until(() => Tourist.Screen is { CurrentView: RootExplorationView, NavigationQueue.Count: 0 });

        _tourist.Release(answer);

        Assert.IsType<RootExplorationView>(Tourist.Screen.CurrentView);
    }

    [Theory]
    [InlineData(BattleType.Exploration)]
    [InlineData(BattleType.PvP)]
    [InlineData(BattleType.WorldAlpha)]
    public void A_battle_that_the_server_ends_while_it_loads_is_left(BattleType type)
    {
        _tourist.Arrive();
        OpenTeamScreen(type);
        _tourist.Tap("action");
        // Catches the moment between the manager's registration and the arrival of its screen. The
        // battle exists then, but has no stage yet.
        _tourist.Until(() => ApplicationFacade.TryGetManager<BattleManager>(out var battle) && battle.Stage is null);
        // Raises by hand the event with which each type is ended from outside, so no server answer
        // has to be arranged.
        switch (type)
        {
            case BattleType.PvP:
                LoseArenaBattleCommmand.LoseArenaBattleEvent.Invoke(ArenaModel.Own, ArenaModel.Shared, [], true);
                break;
            case BattleType.WorldAlpha:
                BattleTimeoutCommand.AlphaBattleTimeout.Invoke();
                break;
            default:
                ApplicationFacade.GetEventBus<AuthorityEventBus>().ServerRevalidateNoBattle.Invoke();
                break;
        }

        _tourist.FindAll<ErrorPopupHandler>().ForEach(popup => popup.ClosePopup());
        _tourist.Until(() => Tourist.Screen.CurrentView is ArenaView or GuildView or RootExplorationView);
        _tourist.Settle();
        // The manager must be gone as well, as a half-loaded battle could otherwise still come up
        // over the view that was returned to.
        Assert.False(ApplicationFacade.HasManager<BattleManager>());
    }

    [Fact]
    public void A_quest_line_that_ends_takes_the_player_from_its_team_screen_but_not_out_of_the_shop()
    {
        _tourist.Arrive();
        _tourist.Restart(TimeSpan.FromDays(4));
        _tourist.OpenQuests();
        _tourist.Choose("quest_xp", 0);
        ShopView.OpenRuneShop(scrollToRunesSection: false);
        _tourist.WaitFor<ShopView>();
        var quests = ApplicationFacade.GetModel<TieredQuestsModel>();
        // Remembers the end of the current run, because a new run may carry the same id.
        var end = quests.GetTieredQuestStateById("quest_xp")!.EndTimestamp;

        // Leaps over just the time that is left, so that the quest line runs out while the shop is
        // open.
        _tourist.Leap(TimeSpan.FromMilliseconds(quests.GetTimeLeft(quests.GetTieredQuestStateById("quest_xp")!)));
        // True both when the quest line has gone, as null differs from a number, and when it has
        // come back with another end.
        _tourist.Until(() => quests.GetTieredQuestStateById("quest_xp")?.EndTimestamp != end);
        _tourist.Settle();

        Assert.IsType<ShopView>(Tourist.Screen.CurrentView);
        _tourist.Back();
        // Going back leads to the overview of the quests, since the team screen that lay behind
        // the shop belongs to a run that is over.
        _tourist.WaitFor<TieredQuestView>();
    }

    [Fact]
    public void A_late_answer_of_the_map_calls_nobody_back_from_the_shop()
    {
        using var answer = new ManualResetEventSlim();
        _tourist.Arrive();
        MapWalks.GoTo(_tourist, 6, 3, 6, MapWalks.Win);
        HoldBack("n.exploration.next", answer);
        _tourist.Tap("play");
        _tourist.WaitFor<DialogueView>();
        _tourist.Stage.Press(Engine.Key.Back);
        // Back on the map with the answer still due, so the shop is opened before the map learns
        // what comes next.
        _tourist.Until(() => Tourist.Screen.CurrentView is RootExplorationView && _tourist.IsAnswerDue);
        ShopView.OpenRuneShop(scrollToRunesSection: false);
        _tourist.Until(() => Tourist.Screen is { CurrentView: ShopView, NavigationQueue.Count: 0 });

        _tourist.Release(answer);

        Assert.IsType<ShopView>(Tourist.Screen.CurrentView);
        _tourist.Back();
        // The answer was not lost: the dialogue is taken up once the player is back on the map.
        _tourist.Until(() => MapWalks.Map.CurrentDialogueData?.Id == "FTUEA");
    }

    [Fact]
    public void A_season_that_ends_takes_the_player_from_the_team_screen_also_after_a_visit_to_the_shop()
    {
        _tourist.Arrive();
        _tourist.OpenArena();
        _tourist.Tap("find");
        ArenaWalks.WaitForOpponent(_tourist);
        // The detour matters: the team screen is left and entered again, and must still react to
        // the end of the season afterwards.
        ShopView.OpenRuneShop(scrollToRunesSection: false);
        _tourist.WaitFor<ShopView>();
        _tourist.Back();
        _tourist.WaitFor<BattleInfoView>();

        _tourist.Leap(TimeSpan.FromDays(7));

        _tourist.WaitFor<ArenaView>();
    }

    public void Dispose() => _tourist.Dispose();

    /// <summary>
    /// Replaces any doorkeeper set before, and compares the whole name. Other commands pass at
    /// once; the held one blocks until the event is set.
    /// </summary>
    private void HoldBack(string held, ManualResetEventSlim answer) => _tourist.World.Doorkeeper = command =>
    {
        if (command == held)
        {
            answer.Wait();
        }
    };

    /// <summary>Presses a button that needs more energy than there is, and buys it. The server takes its time.</summary>
    private void BuyEnergy(string button, ManualResetEventSlim answer)
    {
        HoldBack("n.upsell.resource", answer);
        _tourist.Tap(button);
        _tourist.WaitForPopup<UpsellPopupHandler>().OnConfirm();
        _tourist.WaitForPopup<RuneConfirmationPopupHandler>().OnConfirm();
        // Returns with the purchase still unanswered. The caller decides what the player does
        // meanwhile and then releases the event.
        _tourist.Until(() => ApplicationFacade.GetEventBus<UpsellEventBus>().Buying.IsHeld);
    }

    /// <summary>
    /// Ends on the team screen, with nothing begun yet. Tests can therefore still hold back or
    /// alter what the "action" button sets off.
    /// </summary>
    private void OpenTeamScreen(BattleType type)
    {
        switch (type)
        {
            case BattleType.PvP:
                _tourist.OpenArena();
                _tourist.Tap("find");
                ArenaWalks.WaitForOpponent(_tourist);
                break;
            case BattleType.WorldAlpha:
                RaidWalks.OpenTab(_tourist);
                RaidWalks.OpenTeamScreen(_tourist);
                break;
            default:
                BattleWalks.OpenTeamScreen(_tourist, 1, 2, 2);
                break;
        }
    }

    /// <summary>
    /// Needs the raid's team screen to be open. A raid is entered by way of RaidWalks rather than
    /// BattleWalks.Begin.
    /// </summary>
    private Fight JoinRaid()
    {
        _tourist.Tap("action");
        return RaidWalks.Join(_tourist);
    }

    /// <summary>
    /// Only asks, as the window's own button would. The game may put the quitting off, so tests
    /// look at HasQuit separately.
    /// </summary>
    private void Close() => _tourist.Stage.Stage.AskToClose();

    /// <summary>
    /// Reads by way of a change to player 1 that alters nothing, and carries the value out through
    /// the captured variable. Questions should therefore only look.
    /// </summary>
    private T Ask<T>(Func<KeptPlayer, T> question)
    {
        var answer = default(T);
        _tourist.World.ChangePlayer(1, player => answer = question(player));
        return answer!;
    }

    /// <summary>
    /// Navigates past the battle's own buttons, which brings up the flee question, and confirms it.
    /// It then makes sure that the battle manager is gone and that no errors were recorded, so it
    /// can be used only while a battle is there to be left.
    /// </summary>
    private void GoHome()
    {
        ApplicationFacade.GetManager<KelvarNavigationManager>().LoadMenuViewsWith<HomeView>(removeLoadScreen: true);
        _tourist.WaitForPopup<FleePopupHandler>();
        _tourist.Tap("button");
        _tourist.WaitFor<HomeView>();
        Assert.False(ApplicationFacade.HasManager<BattleManager>());
        Assert.Empty(_tourist.Game.TakeErrors());
    }
}
