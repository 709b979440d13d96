/*
 * Plays the way into a guild raid through a running client while messages are dropped, answers
 * altered, services stopped or the player kicked, then checks which screen he ends on and what his
 * energy is. The constructor brings the player to the team screen, where a tap on "action" starts
 * the way in. From there a test arms hooks on _wire or _web, waits on Raids.LoopState, and ends
 * with TurnBack or CloseError after a failure, or with Join once the battle opens. A hook stays
 * armed until it is replaced or cleared, so its order relative to the taps matters.
 */
using Kelvar.Battle;
using Kelvar.Data;
using Kelvar.Game.Tests.Backend;
using Kelvar.Game.Tests.Battles;
using OmbrelNet.Framework;
using OmbrelNet.GameServer;
using Social;
using Zodireru.Mvc;
using static Kelvar.Game.Tests.Raid.RaidWalks;

namespace Kelvar.Game.Tests.Raid;

public sealed class RaidLoopTests : IDisposable
{
    /// <summary>
    /// Loses is asked about each message id and drops those it accepts; OnReply is handed an answer
    /// that it may change in place.
    /// </summary>
    private readonly TamperingWire _wire = new();
    /// <summary>
    /// A null from Answer lets the request take its normal course: the token test fails two
    /// requests, returns null for the third and gets its battle.
    /// </summary>
    private readonly TamperingWeb _web = new();
    private readonly Tourist _tourist = new("veteran");

    /// <summary>
    /// xUnit builds a new instance for each test, so no hook outlives its test. Both hooks are
    /// attached before Arrive, so they are in place when the player comes into the game.
    /// </summary>
    public RaidLoopTests()
    {
        _wire.Attach(_tourist.Game);
        _web.Attach(_tourist.Game);
        _tourist.Arrive();
        OpenTab(_tourist);
        OpenTeamScreen(_tourist);
    }

    private static bool IsInTheGame => ApplicationFacade.GetModel<LoginModel>().IsConnected();

    public void Dispose()
    {
        // The game goes first, while the wire and the web that it talks through still exist.
        _tourist.Dispose();
        _wire.Dispose();
        _web.Dispose();
    }

    /// <summary>
    /// Loses one message of the way in per round, each belonging to a later step, and expects the
    /// timeout error of just that step.
    /// </summary>
    [Fact]
    public void Cut_at_any_step_the_way_in_ends_in_its_popup_and_can_be_gone_again()
    {
        (string Lost, ErrorType Error)[] cuts =
        [
            ("n.guild.alpha_battle_validated", ErrorType.GuildAlphaEventValidationTimeout),
            ("n.session.ready", ErrorType.GuildAlphaEventInitSessionTimeout),
            ("n.guild.alpha_loop_joined", ErrorType.GuildAlphaEventLoopJoinTimeout),
        ];
        foreach (var (lost, error) in cuts)
        {
            _wire.Loses = id => id == lost;
            _tourist.Tap("action");
            _tourist.Until(() => Raids.LoopState == WorldAlphaLoopState.ErrorState);
            // Cleared before the next attempt, which has to get past this step to reach the one
            // that its own round cuts.
            _wire.Loses = null;
            TurnBack(error);
            // TurnBack looks only at the client. The server must have given up the place of
            // account 1 too, or the next round would start with a loop left over from this one.
            _tourist.Until(() => _tourist.World.RaidLoops.FindLoop(1) == null, "the player to give up his place");
        }

        _tourist.Tap("action");
        Join(_tourist);
        // Three failed attempts have cost nothing; only this battle takes the energy from 5 to 4.
        Assert.Equal(4, Energy);
    }

    /// <summary>
    /// The server holds back the creation of the loop until the client has timed out and gone home,
    /// and lets it through only then. The client has to answer the late admission by leaving.
    /// </summary>
    [Fact]
    public void Who_is_let_in_after_he_has_turned_back_keeps_nobody_waiting()
    {
        using var hasTurnedBack = new ManualResetEventSlim();
        var hasLeft = false;
        _tourist.World.Doorkeeper = command =>
        {
            if (command == "n.loop.create_alpha")
            {
                hasTurnedBack.Wait();
            }

            hasLeft |= command == "n.loop.leave_alpha";
        };
        _tourist.Tap("action");
        _tourist.Until(() => Raids.LoopState == WorldAlphaLoopState.ErrorState);
        TurnBack(ErrorType.GuildAlphaEventLoopJoinTimeout);
        hasTurnedBack.Set();
        // A missing loop alone proves nothing, as there is none before the held command goes
        // through either. The leave command must have been seen as well.
        _tourist.Until(() => Volatile.Read(ref hasLeft) && _tourist.World.RaidLoops.FindLoop(1) == null, "the player to give up his place");
    }

    /// <summary>
    /// Two faults in the same answer lead to different ends: without a status the player is back at
    /// the team screen, with another version the client asks for a restart and lands on the home
    /// view.
    /// </summary>
    [Fact]
    public void A_session_that_does_not_open_turns_the_team_back_and_one_with_other_options_restarts_the_game()
    {
        Spoil("n.session.init", answer => answer.Remove("status"));
        _tourist.Tap("action");
        _tourist.Until(() => Raids.LoopState == WorldAlphaLoopState.ErrorState);
        _wire.OnReply = null;
        TurnBack(ErrorType.GuildAlphaEventInitSessionFailed);

        Spoil("n.session.init", answer => answer["version"] = 2);
        _tourist.Tap("action");
        _tourist.Until(() => _tourist.FindAll<ErrorPopupHandler>().Exists(popup => popup.IsOpen));
        Assert.Contains(Localization.Get("global_error_rebootstrap"), _tourist.Read());
        _tourist.Tap("button");
        // Waits for the whole restart: it has finished, the app is bound, the player is logged in
        // and the home view is showing.
        _tourist.Until(() => !Startup.IsRestarting && Startup.AppIsBound && IsInTheGame && Tourist.Screen.CurrentView is HomeView);
        Assert.Equal(5, Energy);
    }

    [Fact]
    public void Services_that_go_away_between_the_two_sessions_are_found_again()
    {
        // With a fresh token in hand, the first thing asked of the web is the status.
        ApplicationFacade.GetEventBus<WorldAlphaEventBus>().RetryLoopSequence.Invoke(null);
        _tourist.Until(() => Raids.LoopState == WorldAlphaLoopState.InLoop);
        ApplicationFacade.GetEventBus<WorldAlphaEventBus>().LeaveAlphaBattle.Invoke();
        // Runs as a task so that the test can go on waiting through Until while the web service
        // shuts down.
        var stopping = Task.Run(() => _tourist.Game.Services.Web.DisposeAsync().AsTask(), TestContext.Current.CancellationToken);
        _tourist.Until(() => stopping.IsCompleted);
        _tourist.Tap("action");
        _tourist.Until(() => Raids.LoopState == WorldAlphaLoopState.ErrorState);
        // KillServices returns a delegate, which the second pair of parentheses invokes at once.
        // This comes before TurnBack, which waits until the player is connected again.
        _tourist.Game.KillServices()();
        TurnBack(ErrorType.GuildAlphaEventGoToServerFailed);

        // The token that the game still has is unknown now, and it fetches another.
        _tourist.Tap("action");
        Join(_tourist);
        Assert.Equal(4, Energy);
    }

    [Fact]
    public void The_last_energy_buys_its_battle_though_the_answer_is_lost_with_the_connection()
    {
        _tourist.Change(player => player.Wallet[ResourceType.GuildEnergy] = 1);
        var isLost = false;
        // The assignment inside the condition makes this true for the first start message only, so
        // the one sent after the reconnection gets through.
        _wire.Loses = id => id == "n.battle.start" && !isLost && (isLost = true);
        _tourist.Tap("action");
        _tourist.Until(() => isLost);
        ApplicationFacade.GetService<IGameServer>()!.Disconnect(new DisconnectionException());
        Join(_tourist);
        // Energy went from 1 to 0 once. Were the repeated start charged anew, nothing would be
        // left to pay for it.
        Assert.Equal((0, WorldAlphaLoopState.InLoop), (Energy, Raids.LoopState));
    }

    [Fact]
    public void Who_turns_back_or_flees_before_his_first_move_keeps_his_last_energy()
    {
        using var hasTurnedBack = new ManualResetEventSlim();
        var isLost = false;
        var isOnHisWay = false;
        _tourist.Change(player => player.Wallet[ResourceType.GuildEnergy] = 1);
        _wire.Loses = id => id == "n.battle.start" && !isLost && (isLost = true);
        _tourist.Tap("action");
        _tourist.Until(() => isLost);
        _web.Answer = command =>
        {
            isOnHisWay |= command == "guildLoopToken";
            // Holds the request "v3" only once a loop token has been asked for, so that the player
            // can turn back while the client is on its way to the loop server.
            if (isOnHisWay && command == "v3")
            {
                hasTurnedBack.Wait();
            }

            return null;
        };
        ApplicationFacade.GetService<IGameServer>()!.Disconnect(new DisconnectionException());
        _tourist.Until(() => Raids.LoopState == WorldAlphaLoopState.GoToServerLoop);
        _tourist.Pass(1);
        _tourist.Stage.Press(Engine.Key.Back);
        _tourist.Until(() => Tourist.Screen is { CurrentView: GuildView, NavigationQueue.Count: 0 });
        hasTurnedBack.Set();
        _tourist.Until(() => IsInTheGame);
        _tourist.Settle();

        OpenTeamScreen(_tourist);
        _tourist.Tap("action");
        Join(_tourist);
        // The first start, whose message was lost, has not used up the single energy, or this
        // battle could not have been paid for.
        Assert.Equal(0, Energy);
        _tourist.Back();
        _tourist.WaitForPopup<SettingsPopupHandler>().OnConfirm();
        _tourist.WaitForPopup<FleePopupHandler>();
        Assert.Contains("get your energy back", _tourist.Read());
        _tourist.Tap("button");
        _tourist.WaitFor<GuildView>();
        // Fleeing before the first move brings the energy from 0 back to 1.
        _tourist.Until(() => Energy == 1);
    }

    [Fact]
    public void A_token_is_asked_for_three_times_before_the_team_stays_at_home()
    {
        var (failures, asked) = (3, 0);
        // Only token requests reach the increment, so asked counts them all, failed or not. The
        // lambda reads both variables afresh, which lets the second half of the test change them
        // without arming the hook again.
        _web.Answer = command => command == "guildLoopToken" && asked++ < failures ? """{"failureReasonCode":"n"}""" : null;
        _tourist.Tap("action");
        TurnBack(ErrorType.GuildAlphaEventGetLoopTokenFailed);
        Assert.Equal(3, asked);

        (failures, asked) = (2, 0);
        _tourist.Tap("action");
        Join(_tourist);
        // Two failures and one success make three requests, and the battle costs one of the five
        // energy.
        Assert.Equal((3, 4), (asked, Energy));
    }

    [Fact]
    public void Without_a_token_the_team_stays_at_home()
    {
        // The kick falls between the validation and the token request, so the validation still
        // passes and the token is what fails.
        _wire.OnReply = (id, _) =>
        {
            if (id == "n.guild.alpha_battle_validated")
            {
                KickPlayer();
            }
        };
        _tourist.Tap("action");
        CloseError(_tourist, ErrorType.GuildAlphaEventGetLoopTokenFailed);
        // TurnBack would not fit here: it expects the team screen, while a player without a guild
        // ends in the guild view.
        _tourist.WaitFor<GuildView>();
        Assert.Equal(5, Energy);
    }

    [Fact]
    public void A_raid_that_is_over_unheard_refuses_the_team_and_takes_no_energy()
    {
        // Keeps the news of the killing strike below from the client, which therefore still offers
        // the fight.
        _wire.Loses = id => id == "n.guild.post_shared_storage_success";
        OnServer(_tourist, raids => raids.Strike(raids.Current, 1, long.MaxValue));
        _tourist.Tap("action");
        CloseError(_tourist, ErrorType.GuildAlphaEventValidationFailed);
        _tourist.WaitFor<GuildView>();
        Assert.Equal(5, Energy);
        Assert.Single(_tourist.FindAll("latest/claim"));
    }

    [Fact]
    public void A_blow_counts_once_through_a_lost_connection_and_a_lost_loop()
    {
        var before = OwnDamage();
        _tourist.Tap("action");
        var fight = Join(_tourist);
        fight.Play(moves: 3);
        ApplicationFacade.GetService<IGameServer>()!.Disconnect(new DisconnectionException());
        _tourist.Until(() => Raids.LoopState == WorldAlphaLoopState.InLoop && IsInTheGame);
        _tourist.Settle();
        // Removes the player's place in the loop on the server only, so the rest of the battle is
        // played by a client that has not been told.
        _tourist.World.RaidLoops.Leave(1);
        fight.Play();
        BattleWalks.WaitForResult<BattleGuildAlphaEndScreen>(_tourist);

        // One energy for one battle, and the damage on record grows by exactly what the result
        // screen reports, despite both interruptions.
        Assert.Equal((4, before + fight.Battle.Model.GuildAlphaBattleEndData!.DamageDealt), (Energy, OwnDamage()));
        Assert.Equal(3, Raids.CurrentBattle!.Participation.Single(entry => entry.AccountId == 1).Participation);
        _tourist.Tap("collect");
        _tourist.WaitFor<GuildView>();
    }

    [Fact]
    public void A_player_who_is_out_of_the_guild_when_the_connection_returns_leaves_the_battle_and_plays_on()
    {
        _tourist.Tap("action");
        Join(_tourist);
        var logins = 0;
        ApplicationFacade.GetEventBus<LoginEventBus>().PostLoginSuccess.Connect(() => logins++);
        ApplicationFacade.GetService<IGameServer>()!.Disconnect(new DisconnectionException());
        KickPlayer();
        // Exactly one login is expected: the player comes back into the game without being sent
        // through it again.
        _tourist.Until(() => logins == 1 && Tourist.Screen.CurrentView is GuildView);
        _tourist.WaitForPopup<ConfirmationPopupHandler>();
        Assert.Contains("No longer a member", _tourist.Read());
        Assert.Null(Raids.GetLatestBattle());
    }

    /// <summary>None of his blows would count any more.</summary>
    [Fact]
    public void Who_is_removed_from_the_guild_in_the_middle_of_an_attack_hears_so_at_once()
    {
        _tourist.Tap("action");
        Join(_tourist).Play(moves: 1);
        KickPlayer();
        _tourist.WaitForPopup<ConfirmationPopupHandler>();
        Assert.Contains("No longer a member", _tourist.Read());
        Assert.IsType<GuildView>(Tourist.Screen.CurrentView);
        // The battle's energy has been given back although a move was already made.
        Assert.Equal(5, Energy);
    }

    /// <summary>
    /// Replaces an earlier OnReply and stays armed, so a test that needs a clean answer later has
    /// to clear it.
    /// </summary>
    private void Spoil(string command, Action<GameServerMap> fault) => _wire.OnReply = (id, answer) =>
    {
        if (id == command)
        {
            fault(answer);
        }
    };

    /// <summary>
    /// Another member takes over the guild first, and both steps run within one AsAWhole call.
    /// </summary>
    private void KickPlayer() => _tourist.World.AsAWhole(() =>
    {
        _tourist.World.Guilds.HandOver(_tourist.World.Guilds.Of(1)!.MemberIds.First(id => id != 1));
        _tourist.World.Guilds.Kick(1);
    });

    /// <summary>
    /// Fits only failures that leave the player in his guild with all five energy, since it expects
    /// the team screen and that amount.
    /// </summary>
    private void TurnBack(ErrorType error)
    {
        CloseError(_tourist, error);
        _tourist.Until(() => IsInTheGame && Tourist.Screen.CurrentPopup == null);
        _tourist.WaitFor<BattleInfoView>();
        Assert.Equal((WorldAlphaLoopState.Inactive, 5), (Raids.LoopState, Energy));
    }
}
