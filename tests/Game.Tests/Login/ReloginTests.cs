/*
 * Breaks the connection of a player who is already in his village and checks how the game logs in
 * again, restarts or asks him. The constructor lays a Cable between game and server before the
 * tourist arrives, and the tests use it to cut, mute or hang up on the traffic. Changes to the
 * server's World stand for what happened elsewhere meanwhile. Most waits poll Startup, LoginModel
 * and the open popups, and Logins tells how often the server has seen account 1.
 */
using System.Text;
using Kelvar.Data;
using Kelvar.Engine;
using Kelvar.Game.Tests.Village;
using OmbrelNet.Framework;
using Zodireru.Mvc;

namespace Kelvar.Game.Tests.Login;

public sealed class ReloginTests : IDisposable
{
    private readonly Tourist _tourist = new("beginner");
    private readonly Cable _cable;

    /// <summary>
    /// The port must be overridden before Arrive, which makes the connection; later the cable would
    /// be bypassed.
    /// </summary>
    public ReloginTests()
    {
        _cable = new Cable(_tourist.Game.Services.GameServer.Port);
        ConfigurationOverrides.Set("GameServerPort", _cable.Port);
        _tourist.Arrive();
    }

    private bool IsErrorShown => _tourist.FindAll<ErrorPopupHandler>().Exists(popup => popup.IsOpen);

    private long Logins => _tourist.World.Accounts.Find(1)!.SessionCount;

    public void Dispose()
    {
        _cable.Dispose();
        _tourist.Dispose();
    }

    [Fact]
    public void A_server_that_keeps_hanging_up_gets_a_few_logins_with_pauses_and_then_the_player_is_asked()
    {
        var (start, before) = (_tourist.Stage.Clock.GetUtcNow(), Logins);
        // The server hangs up only when this command comes, after the login proper. Each attempt
        // therefore counts as a session and still fails.
        _cable.HangsUpAt = "n.player.get"u8.ToArray();
        _cable.Break();

        _tourist.Game.RunUntil(() => IsErrorShown, pace: 8);
        // The question may come only after at least 15 seconds on the stage's clock, which proves
        // that there are pauses between the attempts.
        Assert.InRange(_tourist.Stage.Clock.GetUtcNow() - start, TimeSpan.FromSeconds(15), TimeSpan.MaxValue);
        _tourist.Pass(20);
        // Twenty more seconds have passed with the question open. The upper bound of 5 would be
        // broken if the game kept logging in behind it.
        Assert.InRange(Logins - before, 2, 5);

        _cable.HangsUpAt = null;
        _tourist.Tap("button");
        _tourist.Until(() => CorePopup.OpenCount == 0 && ApplicationFacade.GetModel<LoginModel>().IsConnected());
    }

    [Fact]
    public void Services_that_are_back_in_a_moment_are_waited_for_without_a_question()
    {
        var revive = _tourist.Game.KillServices();
        _tourist.Game.RunUntil(() => CorePopup.OpenCount > 0);
        _tourist.Pass(0.5f);
        revive();

        // Ends on either outcome, so that an error popup fails the assertion below at once instead
        // of letting the wait run out.
        _tourist.Game.RunUntil(() => CorePopup.OpenCount == 0 || IsErrorShown);
        Assert.False(IsErrorShown);
    }

    [Fact]
    public void A_restart_in_the_middle_of_a_login_logs_in_anew()
    {
        _cable.PullAt("", arrives: false);
        _cable.Break();
        // Both conditions are needed to catch a login under way: the cable is dead and the
        // bootstrap hasn't given up yet.
        _tourist.Game.RunUntil(() => _cable.IsPulled && ApplicationFacade.GetService<OmbrelNet.Authentication.Bootstrap>()!.IsRunning);

        Startup.DoRebootstrap();
        _cable.PlugIn();

        _tourist.Until(() => !Startup.IsRestarting && Startup.AppIsBound && ApplicationFacade.GetModel<LoginModel>().IsConnected());
    }

    [Fact]
    public void An_error_in_the_middle_of_a_restart_stands_in_nobodys_way()
    {
        Startup.DoRebootstrap();
        // One frame is enough for the restart to be under way, which the next line makes sure of.
        // The error shown then must leave neither a popup nor a logged error.
        _tourist.Stage.Run(frames: 1);
        Assert.True(Startup.IsRestarting);
        NetworkUtil.ShowError(new(ErrorType.DisconnectionBump, ""), retryAction: null);
        _tourist.Until(() => !Startup.IsRestarting && Startup.AppIsBound);

        Assert.Equal(0, CorePopup.OpenCount);
        Assert.Empty(_tourist.Game.TakeErrors());
        _tourist.WaitFor<HomeView>();
    }

    [Theory]
    [InlineData("PreLogin")]
    [InlineData("GetCredentials")]
    [InlineData("PostLogin")]
    public void So_does_one_in_any_step_of_it(string step)
    {
        var login = ApplicationFacade.GetService<OmbrelNet.Authentication.Bootstrap>()!;
        _cable.Break();
        // Restarts exactly while the login is in the given step, so each case interrupts it at
        // another point.
        _tourist.Game.RunUntil(() => login.IsRunning && login.CurrentProcess == step);

        Startup.DoRebootstrap();

        _tourist.Until(() => !Startup.IsRestarting && Startup.AppIsBound && ApplicationFacade.GetModel<LoginModel>().IsConnected());
    }

    [Fact]
    public void New_content_on_the_server_starts_the_game_anew_when_the_player_comes_home()
    {
        _tourist.Tap("play");
        _tourist.WaitFor<RootExplorationView>();
        _tourist.World.Online.Push(1, new DatabasesUpdated());
        _tourist.Until(() => ApplicationFacade.GetModel<LoginModel>().DatabaseRequireUpdate);
        // During exploration the news is only noted in DatabaseRequireUpdate. The question waits
        // until the player is back home.
        Assert.False(IsErrorShown);

        _tourist.Back();
        _tourist.Until(() => IsErrorShown);
        _tourist.Tap("button");
        _tourist.Until(() => Startup.IsRestarting);
        _tourist.Until(() => !Startup.IsRestarting && Startup.AppIsBound);
        _tourist.WaitFor<HomeView>();
        // Two logins are the arrival and the one after the restart. The flag must be cleared, or
        // the game would ask for a restart again.
        Assert.Equal((2, 0, false), (Logins, CorePopup.OpenCount, ApplicationFacade.GetModel<LoginModel>().DatabaseRequireUpdate));
    }

    [Fact]
    public void So_do_new_online_options_that_a_relogin_tells_of()
    {
        _tourist.Tap("play");
        _tourist.WaitFor<RootExplorationView>();
        var login = ApplicationFacade.GetModel<LoginModel>();
        // Makes the client's number differ from the server's, so that the answer to the relogin
        // looks like news.
        login.OnlineOptionsVersion++;
        _cable.Break();
        _tourist.Until(() => login.DatabaseRequireUpdate);
    }

    /// <summary>
    /// Without a command the relogin runs undisturbed. Otherwise it is disturbed at that command:
    /// the server hangs up, or, when isHeard is set, it hears the command and its answer is lost.
    /// </summary>
    [Theory]
    [InlineData(null, false)]
    [InlineData("c.ea", false)]
    [InlineData("c.lv", true)]
    public void Whoever_has_played_on_another_device_meanwhile_starts_from_where_he_is_now(string? failsAt, bool isHeard)
    {
        // A leftover that exists on this device only. The end of the test waits for it to vanish,
        // which shows that the local save gave way to the server's state.
        ApplicationFacade.GetResource<LocalSaveFile>().MissionsStorage.AwaitsChoice = true;
        _tourist.World.Accounts.Change(1, static account => account.DeviceUid = "the laptop");
        // Moves the player to region 2 on the server, the mark by which the restarted game is
        // recognised below.
        _tourist.World.ChangePlayer(1, static player =>
        {
            player.Map.MoveTo(ExplorationMode.Normal, 2, 0, 0);
            player.State.Missions.LastChestClaimTime = player.Now;
        });
        var before = Logins;
        if (isHeard)
        {
            _cable.PullAt(failsAt!, arrives: true);
        }
        else
        {
            _cable.HangsUpAt = failsAt == null ? null : Encoding.ASCII.GetBytes(failsAt);
        }

        _cable.Break();
        // The server must have seen the new login first, because before it the bootstrap may not
        // be running yet and the next wait would end too early.
        _tourist.Game.RunUntil(() => Logins > before);
        _tourist.Game.RunUntil(() => failsAt == null || (isHeard ? _cable.HasLostAnswer : !ApplicationFacade.GetService<OmbrelNet.Authentication.Bootstrap>()!.IsRunning));
        _cable.HangsUpAt = null;
        if (isHeard)
        {
            _cable.PlugIn();
        }

        _tourist.Until(() => IsErrorShown);
        _tourist.Tap("button");
        _tourist.Until(() => Startup.IsRestarting);
        _tourist.Until(() => !Startup.IsRestarting && Startup.AppIsBound && ApplicationFacade.GetModel<ExplorationModelV2>().ExplorationState is { CurrentRegionNumber: 2 });
        _tourist.Until(() => !ApplicationFacade.GetResource<LocalSaveFile>().MissionsStorage.AwaitsChoice);
    }

    [Fact]
    public void A_new_session_that_leads_to_another_village_shows_that_one()
    {
        _tourist.Tap("play");
        _tourist.WaitFor<RootExplorationView>();
        // Without credentials the server can't match the device to account 1, so the relogin leads
        // to a different account. The game has to restart by itself, without a question.
        _tourist.World.Accounts.Change(1, static account => account.Credentials.Clear());
        _cable.Break();

        _tourist.Until(static () => Startup.IsRestarting);
        _tourist.Until(static () => !Startup.IsRestarting && Startup.AppIsBound && ApplicationFacade.GetModel<LoginModel>().IsConnected());
        Assert.NotEqual(1, ApplicationFacade.GetService<IAccountInformation>()!.AccountId());
    }

    [Fact]
    public void What_was_reached_on_another_device_was_celebrated_there()
    {
        // While the game is closed, the player gains two levels and a dragon under another
        // device's id. After the next start neither may count as missed, and no level popup may
        // open.
        _tourist.Restart(TimeSpan.FromDays(1), arrives: false, meanwhile: static player =>
        {
            player.Account.DeviceUid = "the laptop";
            player.Wallet[ResourceType.Xp] = player.Content.Curves.GetXpForPlayerLevel(player.PlayerLevel + 2);
            player.Rewards.GiveDragon("kittu_skyribbon");
        });
        _tourist.Game.Start();
        _tourist.Until(static () => Tourist.Screen.CurrentView is HomeView && !SplashScreenView.IsShown);
        _tourist.Settle();

        Assert.Null(LevelUp.FindLevelBeforeMissedOnes());
        Assert.Empty(Introductions.FindMissed());
        Assert.IsNotType<PlayerLevelUpPopupHandler>(Tourist.Screen.CurrentPopup?.CurrentHandler);
    }

    [Fact]
    public void A_silent_server_leaves_a_way_out()
    {
        _cable.PullAt("pleck.database.manifest", arrives: false);
        // The request sets no time limit of its own, so only the waiting display can offer a way
        // out.
        ApplicationFacade.GetManager<IBackend>().SendRequest(new GetDatabaseManifestRequest { TimeOut = null }, showWait: true);
        _tourist.Game.RunUntil(() => _cable.IsPulled);
        // 510 frames of a thirtieth of a second make 17 seconds, after which the "retry" button
        // must be there to be tapped.
        _tourist.Stage.Run(frames: 17 * 30, seconds: 1 / 30f);
        _cable.Resume();

        _tourist.Stage.Tap("retry");
        // A second session shows that the tap led to a new login and didn't merely close the
        // display.
        _tourist.Until(() => Logins > 1 && CorePopup.OpenCount == 0);
    }
}
