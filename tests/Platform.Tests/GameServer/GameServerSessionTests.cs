/*
 * Tests a client's session with the game server through the whole framework: login, clock and
 * token, commands, cancellation, keep-alive and loss. Each test has its own GameServerTest, whose
 * client and server share one clock. Time moves as frames are run by Wait, WaitUntil and Pass, so
 * code between two such calls sees the session before any further frame. Several tests rely on
 * that to act before something is sent or answered.
 */
using System.Net;
using System.Net.Sockets;
using OmbrelNet.Authentication;
using OmbrelNet.Framework;
using OmbrelNet.GameServer;

namespace Kelvar.Platform.Tests.GameServer;

public sealed class GameServerSessionTests : IDisposable
{
    private readonly GameServerTest _test = new();

    public void Dispose() => _test.Dispose();

    [Fact]
    public void A_login_gives_account_clock_and_token()
    {
        _test.LogIn();

        Assert.True(_test.Session.IsConnected);
        Assert.True(_test.Wait(_test.Client.Get<ISfcTokenController>().WaitForTokenAsync()).TokenUpdated);
        Assert.True(_test.Client.Get<ISfcToken>().IsValid());
        Assert.Equal(1, _test.Client.Get<IAccountInformation>().Identifier);
        Assert.Equal(_test.World.Now, _test.Client.Get<INetworkTimeProvider>().GetNetworkTime<Backend.Pirro1>().CurrentUnixTimestamp());
    }

    [Fact]
    public void The_token_stays_good_when_somebody_sets_the_clock_of_the_machine_forward()
    {
        _test.LogIn();

        _test.Client.Stage.Clock.Set(TimeSpan.FromHours(1));
        _test.Pass(TimeSpan.FromSeconds(40));

        // The two clocks may differ by 1,000 ms either way, while the jump was 3,600,000 ms, so a
        // jump counted on one side only would show.
        Assert.InRange(_test.World.Now - _test.Client.Get<INetworkTimeProvider>().GetNetworkTime<Backend.Pirro1>().CurrentUnixTimestamp(), -1000, 1000);
        Assert.True(_test.Client.Get<ISfcToken>().IsValid());
    }

    [Fact]
    public void A_machine_that_wakes_up_has_a_good_token_within_a_minute()
    {
        _test.LogIn();

        _test.Client.Stage.Clock.Sleep(TimeSpan.FromHours(8));
        // Pass takes its end from the clock after the sleep, so the client gets 40 seconds awake
        // to renew its token.
        _test.Pass(TimeSpan.FromSeconds(40));

        Assert.True(_test.Session.IsConnected);
        Assert.True(_test.Client.Get<ISfcToken>().IsValid());
    }

    [Fact]
    public void A_wrong_secret_is_refused_and_says_so()
    {
        // The first login creates the account with the default secret. Without it there would be
        // nothing for the guessed one to contradict.
        _test.LogIn();
        _test.Session.Disconnect();

        var login = _test.NewLogin(secret: "guessed");
        var error = Assert.Throws<LoginInternalException>(
            () => _test.Wait(_test.Session.ConnectAsync(login, "127.0.0.1", _test.Server.Port, secure: false)));

        // The thrown exception carries the server's reason, while the request's own error only
        // says that connecting failed.
        Assert.Equal("The user credentials are invalid.", error.Message);
        Assert.Equal("Connection task failed.", login.Error!.Message);
        Assert.False(_test.Session.IsConnected);
    }

    [Fact]
    public void A_login_given_up_before_it_is_sent_lets_nobody_in()
    {
        var login = _test.NewLogin();
        var connecting = _test.Session.ConnectAsync(login, "127.0.0.1", _test.Server.Port, secure: false);

        // No frame has run since ConnectAsync, so the login is given up before it goes out, and
        // its response must stay null.
        _test.Session.Abort(login);

        Assert.ThrowsAny<OperationCanceledException>(() => _test.Wait(connecting));
        Assert.False(_test.Session.IsConnected);
        Assert.Null(login.Response);
    }

    [Fact]
    public void Every_command_gets_an_answer()
    {
        _test.LogIn();

        var unknown = new UnknownRequest();
        // A command the server does not know still gets a reply, with Ok false, so the wait ends
        // without an exception and the cause is found in the request's Error.
        Assert.False(_test.Wait(_test.Session.SendAsync(unknown))!.Ok);
        Assert.IsType<RequestInvalidResponseException>(unknown.Error);

        // The same request again, and several of one command at once, which the limiter sends one after another.
        var requests = Enumerable.Range(0, 5).Select(number => new NumberRequest { Number = number }).ToArray();
        for (var round = 0; round < 2; round++)
        {
            // WhenAll returns the replies in the order of the requests, not of arrival, so the
            // echoes show that each reply reached its own request. The second round sends the same
            // objects again.
            var replies = _test.Wait(Task.WhenAll(requests.Select(request => _test.Session.SendAsync(request))));
            Assert.Equal(["0", "1", "2", "3", "4"], replies.Select(reply => reply!.Echo));
        }
    }

    [Fact]
    public void A_reply_that_lacks_something_fails_its_command_at_once_and_only_that()
    {
        _test.LogIn();
        // Watching starts after the login, so that the login's own commands are not counted.
        var sent = _test.Client.WatchCommands();

        var error = Assert.Throws<DisconnectionException>(() => _test.Wait(_test.Session.SendAsync(new IncompleteRequest())));

        Assert.Contains("'needed'", Assert.IsType<MissingNonOptionalParameterException>(error.InnerException).Message);
        Assert.Equal("4", _test.Wait(_test.Session.SendAsync(new NumberRequest { Number = 4 }))!.Echo);
        // The command was sent exactly once: a broken reply must not set off the retries, of which
        // the settings allow two.
        Assert.Single(sent, "test.incomplete");
    }

    [Fact]
    public void A_second_login_ends_the_first_session_with_its_reason()
    {
        _test.LogIn();
        DisconnectionException? reason = null;
        // Must be in place before the other client logs in, or the event could be missed.
        _test.Session.Disconnected += (_, exception) => reason = exception;

        using var other = new RawClient(_test.Server);
        // This has to be the same account as above, since a login to another one would not end the
        // first session.
        other.LogIn();
        _test.WaitUntil(() => reason != null);

        Assert.IsType<DisconnectionBumpException>(reason);
    }

    [Fact]
    public void A_silent_session_is_kept_alive()
    {
        _test.LogIn();
        var sent = _test.Client.WatchCommands();

        // 25 seconds go past the keep-alive time of 20,000 ms set in GameServerTest, so a
        // keep-alive command falls due.
        _test.Pass(TimeSpan.FromSeconds(25));
        // Small frames let the command be seen without using up much time. The 35 seconds that
        // follow show that the session outlives several such silences.
        _test.Client.WaitUntil(() => sent.Contains("c.gs"), secondsPerFrame: 0.01f);
        _test.Pass(TimeSpan.FromSeconds(35));
        Assert.True(_test.Session.IsConnected);
    }

    [Fact]
    public void A_server_that_accepts_and_says_nothing_does_not_hold_the_login_up()
    {
        using var mute = new TcpListener(IPAddress.Loopback, 0);
        // The system completes connections for a started listener even if nobody accepts them, so
        // the client gets through and then hears nothing.
        mute.Start();
        var connecting = _test.Session.ConnectAsync(_test.NewLogin(), "127.0.0.1", ((IPEndPoint)mute.LocalEndpoint).Port, secure: false);

        // Just past the Timeout of 15,000 ms in the settings.
        _test.Pass(TimeSpan.FromSeconds(16));

        Assert.Throws<TimeoutException>(() => _test.Wait(connecting));
    }

    [Fact]
    public void A_cancelled_command_ends_at_once_and_leaves_the_session_alone()
    {
        _test.LogIn();
        using var cancellation = new CancellationTokenSource();
        var sending = _test.Session.SendAsync(new UnknownRequest(), cancellation.Token);
        cancellation.Cancel();

        Assert.ThrowsAny<OperationCanceledException>(() => _test.Wait(sending));
        // 40 seconds outlast both the 15-second timeout and the 20-second keep-alive, so a timeout
        // still running for the cancelled command would show up as a lost session.
        _test.Pass(TimeSpan.FromSeconds(40));
        Assert.True(_test.Session.IsConnected);
    }

    [Fact]
    public void A_command_cancelled_before_its_turn_ends_at_once_and_holds_nobody_up()
    {
        _test.LogIn();
        using var cancellation = new CancellationTokenSource();
        // Commands of one kind go out one after another, so this one makes the next wait its turn.
        var first = _test.Session.SendAsync(new NumberRequest { Number = 1 });
        var waiting = _test.Session.SendAsync(new NumberRequest { Number = 2 }, cancellation.Token);
        cancellation.Cancel();
        // Checked before any frame runs: cancelling must take effect at once and not when the turn
        // comes.
        Assert.True(waiting.IsCanceled);

        var tooLate = new NumberRequest { Number = 3 };
        Assert.True(_test.Session.SendAsync(tooLate, cancellation.Token).IsCanceled);
        // A token cancelled beforehand must leave the request marked as cancelled and not as
        // running.
        Assert.Equal((false, true), (tooLate.IsRunning, tooLate.IsCancelled));

        Assert.Equal("1", _test.Wait(first)!.Echo);
        // Would never be answered if the cancelled command still held its place in the queue.
        Assert.Equal("4", _test.Wait(_test.Session.SendAsync(new NumberRequest { Number = 4 }))!.Echo);
    }

    [Fact]
    public void A_command_held_back_is_answered_with_what_the_server_has_just_told()
    {
        _test.LogIn();
        var known = _test.Wait(_test.Session.SendAsync(new GetCredentialsRequest()));
        // Stays unanswered while the next one is sent, because no frame runs in between. That is
        // why the next one is held back.
        var asking = _test.Session.SendAsync(new GetCredentialsRequest());

        var held = _test.Session.SendAsync(new GetCredentialsRequest());

        // The held command is complete without a frame, with the very object of the earlier reply,
        // while the one really sent gets a new object from the server.
        Assert.True(held.IsCompleted);
        Assert.Same(known, _test.Wait(held));
        Assert.NotSame(known, _test.Wait(asking));
    }

    [Fact]
    public void A_session_that_is_lost_again_while_it_comes_back_is_reported()
    {
        // Has its own setup, because only RecoverAndReconnect makes the session try to come back.
        using var test = new GameServerTest(SfcErrorHandlingBehavior.RecoverAndReconnect);
        test.LogIn();
        ((TestConnectionService)test.Client.Get<ISfcConnectionService>()).Connect = () => Task.CompletedTask;
        DisconnectionException? reason = null;
        test.Session.Disconnected += (_, exception) => reason = exception;

        // The replaced Connect finishes without opening a session, so coming back cannot succeed
        // and the reason given here has to reach the event.
        test.Session.Disconnect(new DisconnectionKickException());
        test.WaitUntil(() => reason != null);

        Assert.IsType<DisconnectionKickException>(reason);
    }
}
