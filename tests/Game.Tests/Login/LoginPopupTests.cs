/*
 * Follows the login from a start on which the terms aren't accepted yet, through failing and
 * silent services, to a session lost later. Addresses are overridden before the start, because the
 * login begins with it. The tests then run the stage until popups open or close, or until the
 * login events arrive.
 */
using System.Net;
using System.Net.Sockets;
using Kelvar.Data;
using Kelvar.Engine;
using Kelvar.Game.Tests.Core;
using OmbrelNet.Authentication;
using OmbrelNet.Framework;
using OmbrelNet.GameServer;
using OmbrelNet.Localization;
using Zodireru.Mvc;

namespace Kelvar.Game.Tests.Login;

public sealed class LoginPopupTests : IDisposable
{
    private readonly TestGame _game = new();
    private bool _hasLoggedIn;

    public void Dispose() => _game.Dispose();

    [Fact]
    public void The_first_start_waits_for_the_terms_however_long_the_player_reads()
    {
        Start();
        _game.RunUntil(() => CorePopup.OpenCount > 0);
        // The watch is updated in each of the sixty rounds and must not name a step it waits for:
        // a boot that waits for the player to read isn't one that hangs. The login must not have
        // gone ahead either.
        var watch = new BootWatch(ApplicationFacade.GetModel<ApplicationModel>().BootChain!);
        for (var second = 0; second < 60; second++)
        {
            watch.Update();
            _game.Stage.Run();
        }

        Assert.Null(watch.WaitingFor);
        Assert.False(_hasLoggedIn);

        _game.Stage.Run(frames: 60);
        _game.Stage.Tap("accept");
        _game.RunUntil(() => _hasLoggedIn);
        Assert.True(ApplicationFacade.GetService<TermsOfService>()!.Agreed);
    }

    [Fact]
    public void A_login_that_fails_says_so_and_tries_again_when_asked()
    {
        // Nothing is expected to listen on port 1 of the local machine, so connections are refused
        // at once instead of running into a timeout.
        ConfigurationOverrides.Set("RootUrl", "http://127.0.0.1:1/");
        Start();
        _game.RunUntil(() => CorePopup.OpenCount > 0);
        _game.Stage.Run(frames: 60);
        Assert.False(ApplicationFacade.GetService<IGameServer>()!.IsConnected);

        _game.Stage.Find<ErrorPopupHandler>(nameof(ErrorPopupHandler)).ClosePopup();
        // The first popup has to be gone before the next is awaited, or the second wait would be
        // met by the old one. Its return shows that closing it led to another attempt.
        _game.RunUntil(() => CorePopup.OpenCount == 0);
        _game.RunUntil(() => CorePopup.OpenCount > 0);
    }

    [Fact]
    public void A_service_that_never_answers_ends_in_words_about_the_connection()
    {
        // Port 0 lets the system choose a free port. The listener takes connections into its queue
        // but nobody accepts or answers them, so the request hangs until the game gives up.
        using var silent = new TcpListener(IPAddress.Loopback, 0);
        silent.Start();
        ConfigurationOverrides.Set("RootUrl", $"http://{silent.LocalEndpoint}/");
        Start();

        _game.RunUntil(() => CorePopup.OpenCount > 0, pace: 30);

        var texts = ApplicationFacade.GetModel<ErrorModel>().GetErrorDataForError(ErrorType.StatusConnectivity);
        Assert.Contains(
            LocalizationManager.GetLocalizedValue(texts.MessageLocId),
            _game.Stage.Find<ErrorPopupHandler>(nameof(ErrorPopupHandler)).GameObject.GetComponentsInChildren<Label>().Select(static label => label.Text));
    }

    [Fact]
    public void A_lost_session_comes_back_by_itself()
    {
        _game.Start();
        // Counted rather than flagged, so that the login after the lost session can be told from
        // the first.
        var postLogins = 0;
        ApplicationFacade.GetEventBus<LoginEventBus>().PostLoginSuccess.Connect(() => postLogins++);
        _game.RunUntil(() => postLogins == 1);

        ApplicationFacade.GetService<IGameServer>()!.Disconnect(new DisconnectionTimeOutException());

        // No frame runs in between, so the model must know of the loss as soon as Disconnect
        // returns.
        Assert.False(ApplicationFacade.GetModel<LoginModel>().IsConnected());
        _game.RunUntil(() => postLogins == 2);
        Assert.True(ApplicationFacade.GetModel<LoginModel>().IsConnected());
    }

    /// <summary>
    /// Leaves the terms open, unlike a plain start of the game, and notes the first successful
    /// login in _hasLoggedIn.
    /// </summary>
    private void Start()
    {
        _game.Start(acceptTerms: false);
        ApplicationFacade.GetEventBus<LoginEventBus>().LoginSuccess.ConnectOnce(() => _hasLoggedIn = true);
    }
}
