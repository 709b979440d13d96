/*
 * Takes a client that has logged in through shorter ways to a session: reopening a lost one,
 * following a loop token, and joining other players. The SessionCount of the account tells whether
 * a new session was opened. For the last way, CallHandler and AnswerHandler act as the server
 * side. LoginTest hands this assembly to the service host and the test holds no handler itself, so
 * it shares data with AnswerHandler through static properties.
 */
using Kelvar.LocalServices.GameServer;
using OmbrelNet.Authentication;
using OmbrelNet.Authentication.Implementation;
using OmbrelNet.Framework;
using OmbrelNet.GameServer;

namespace Kelvar.Platform.Tests.Auth;

/// <summary>The ways in which a session is opened again, or elsewhere, without the whole login.</summary>
public sealed class RoutingTests : IDisposable
{
    private readonly LoginTest _test = new(withDetour: true);

    private long Sessions => _test.Accounts.Find(_test.AccountId)!.SessionCount;

    public void Dispose() => _test.Dispose();

    [Theory]
    [InlineData("", "c.lv")]
    [InlineData("ana", "c.lg")]
    public void A_lost_session_is_opened_again_with_the_login_that_is_connected(string googleUser, string command)
    {
        // The device has been configured already, with no Google user, so the name comes in as an
        // override.
        ConfigurationOverrides.Set(TestUserProof.GoogleUserKey, googleUser);
        var service = new SfcConnectionService(
            _test.Client.Get<ConnectedLogin>(),
            _test.Client.Get<INetworkInformation>(),
            _test.Client.Get<ISessionOpenerFactory>(),
            _test.Client.Get<ISfcConnectionController>(),
            _test.Client.Get<ISfcCriticalRetry>());
        // Before a login there is no connected one to repeat, and the service says so instead of
        // choosing one.
        Assert.Equal("No login service were used", Assert.Throws<InvalidOperationException>(() => _test.Client.Wait(service.ConnectAsync())).Message);
        _test.LogIn();
        _test.Client.Get<IGameServer>().Disconnect();
        // Watches only from here, so the command of the first login is not among those sent.
        var sent = _test.Client.WatchCommands();

        _test.Client.Wait(service.ConnectAsync());

        Assert.Contains(command, sent);
        Assert.Equal((true, 2), (_test.Client.Get<IGameServer>().IsConnected, Sessions));
    }

    [Theory]
    [InlineData("", null, CongregateErrorReason.InvalidLoopToken, 1)]
    [InlineData("loop", null, CongregateErrorReason.Request, 1)]
    [InlineData("loop", "127.0.0.1", null, 1)]
    [InlineData("loop", "localhost", null, 2)]
    [InlineData("loop", "127.0.0.2", CongregateErrorReason.Unknown, 1)]
    public void The_player_moves_only_when_the_loop_runs_elsewhere(string loopToken, string? host, CongregateErrorReason? expected, int sessions)
    {
        _test.LogIn();
        if (host != null)
        {
            _test.Detour.AnswerWithData("loopTokenRedirect", $$"""{"token":"there","gameserverFqdn":"{{host}}"}""");
        }

        // Read before the move, because a new session may bring another token.
        var token = _test.Client.Get<ISfcToken>().Token;
        var error = _test.Client.Wait(_test.Client.Get<ILoopCongregateController>().GoToServerAsync(loopToken));

        Assert.Equal((expected, sessions), (error?.Reason, Sessions));
        Assert.Equal(expected != CongregateErrorReason.Unknown, _test.Client.Get<IGameServer>().IsConnected);
        Assert.All(_test.Detour.RequestsFor("loopTokenRedirect"), request => Assert.Equal(
            ("/command/status/loopTokenRedirect", """{"loopToken":"loop"}""", $"token {token}"),
            (request.Address, request.Body, request.Headers["Authorization"])));
    }

    /// <summary>
    /// Without a token the call succeeds where the player is; with one he moves, which makes the
    /// second session. One N from player 6 ends the call, and chess is not among ValidStates, so
    /// there the player himself says N.
    /// </summary>
    [Theory]
    [InlineData("raid", "Y", "", "5 6 9", 1)]
    [InlineData("raid", "Y", "there", "5 6 9", 2)]
    [InlineData("raid", "N", "there", "Decline 6", 1)]
    [InlineData("chess", "Y", "there", "", 1)]
    public void The_player_follows_a_call_that_he_wants_when_all_agree(string state, string otherAnswer, string token, string expected, int sessions)
    {
        _test.LogIn();
        var routing = _test.Client.Get<GoToSameServer>();
        var outcome = "";
        routing.OnSuccessEvent += args => outcome = string.Join(' ', args.Participants);
        routing.OnErrorEvent += args => outcome = $"{args.Error} {string.Join(' ', args.DeclineIds)}";
        routing.ValidStates.Add("raid");
        AnswerHandler.Outcome = new GtssResponseForward
        {
            Uuid = "call",
            Token = token,
            Answers = [new() { AccountId = 5, Answer = "Y", State = state }, new() { AccountId = 6, Answer = otherAnswer, State = state }],
        };
        // Static, so it may still hold the answer of the case before.
        AnswerHandler.Heard = null;

        _test.Run(new GtssRequestOut { AccountIds = [5, 6], State = state }.Send());
        _test.WaitUntil(() => AnswerHandler.Heard != null);
        if (expected == "")
        {
            // Its reply comes after the outcome.
            _test.Run(new TimeRequest().Send());
        }

        // Holds at once when nothing is expected; the request above has then given an unwanted
        // outcome the time to arrive.
        _test.WaitUntil(() => outcome == expected);
        // A call that was accepted empties ValidStates, a refused one leaves raid in it.
        Assert.Equal((expected == "" ? "N" : "Y", expected == "", sessions), (AnswerHandler.Heard, routing.ValidStates.Count > 0, Sessions));
    }

    /// <summary>Plays the request of another player, by sending this one's own back to him.</summary>
    public sealed class CallHandler : CommandHandler<GtssRequestOut, GtssRequestIn>
    {
        protected override GtssRequestIn Handle(GtssRequestOut request, Session session)
        {
            // Player 9 makes the call and so becomes the third participant, beside 5 and 6.
            session.Push(new GtssRequestForward { RequestMaker = 9, DestinationIds = request.AccountIds, State = request.State, Uuid = "call", TimeOut = 5000 });
            return new GtssRequestIn { Uuid = "call", PendingRequest = [[5L, "x"]] };
        }
    }

    public sealed class AnswerHandler : CommandHandler<GtssResponseOut, GtssResponseIn>
    {
        public static GtssResponseForward Outcome { get; set; } = new();

        public static string? Heard { get; set; }

        protected override GtssResponseIn Handle(GtssResponseOut request, Session session)
        {
            Heard = request.Answer;
            // Pushes the verdict that the test has prepared, whatever the player answered.
            session.Push(Outcome);
            return new GtssResponseIn();
        }
    }
}
