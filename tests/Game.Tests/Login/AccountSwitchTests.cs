/*
 * Plays a change of devices with two games in turn on one directory. AskToSwitch lets the first
 * game create account 1 and link it to a Facebook user, wipes the device's files but keeps those
 * of the services, and starts a second game that becomes account 2 and links the same user. The
 * tests go on from the confirmation popup, disturb the switch in different ways, and wait until
 * the player is signed in as account 1. A Cable between the second game and its server lets them
 * lose or delay traffic.
 */
using Kelvar.Engine;
using Kelvar.Game.Tests.Core;
using Kelvar.Game.Tests.Village;
using OmbrelNet.Authentication;
using OmbrelNet.Framework;
using OmbrelNet.GameServer;
using Social;
using Zodireru.Mvc;
using Zodireru.Toolbox;

namespace Kelvar.Game.Tests.Login;

/// <summary>A player on a new device signs in as the user whom his old village belongs to.</summary>
public sealed class AccountSwitchTests : IDisposable
{
    private readonly string _disk = Directory.CreateTempSubdirectory("switch").FullName;
    /// <summary>
    /// Replaced by AskToSwitch in the middle of a test, so anything taken from the first game is
    /// stale afterwards.
    /// </summary>
    private TestGame _game;
    /// <summary>
    /// Stays null until the second game exists, since it is laid to that game's server port.
    /// </summary>
    private Cable? _cable;

    public AccountSwitchTests() => _game = new TestGame(_disk);

    private static Facebook Facebook => ApplicationFacade.GetService<Facebook>()!;

    private static long? AccountId => ApplicationFacade.GetService<ISessionInformation>()!.AccountId;

    /// <summary>
    /// Polled while the app restarts, so a missing model counts as not playing instead of failing.
    /// </summary>
    private static bool IsPlaying => ApplicationFacade.TryGetModel<LoginModel>(out var login) && login.IsConnected();

    /// <summary>
    /// The directory goes last because the game works in it until it is disposed.
    /// </summary>
    public void Dispose()
    {
        _cable?.Dispose();
        _game.Dispose();
        Directory.Delete(_disk, recursive: true);
    }

    [Fact]
    public void Two_taps_lead_back_to_it_and_leave_behind_what_the_other_account_has_seen()
    {
        AskToSwitch();

        // An earlier version has noted it for whoever plays.
        ApplicationFacade.GetService<OmbrelNet.Utilities.Preferences>()!.SetStructure(ArenaModel.PreviouslyViewedScore, 900);
        Assert.Equal(900, SocialManager.Services.GetPreference<int>(ArenaModel.PreviouslyViewedScore));
        Tap<CoreMultiLoginConfirmationPopupHandler>("confirm");

        _game.RunUntil(() => IsPlaying && AccountId == 1);
        Assert.IsType<GameVisitor>(ApplicationFacade.GetService<Visitor>());
        // AskToSwitch put only account 1 into a guild, so being in one shows that the old
        // village's data has arrived.
        _game.RunUntil(static () => !Startup.IsRestarting && SocialManager.Instance.GetModel<GuildModel>().IsGuilded);
        Assert.Equal(0, SocialManager.Services.GetPreference<int>(ArenaModel.PreviouslyViewedScore));
    }

    [Fact]
    public void When_the_services_end_between_the_two_accounts_he_is_told_and_gets_there_later()
    {
        AskToSwitch();
        Action? revive = null;

        // He wants to fight meanwhile, which nobody will answer.
        using var order = ApplicationFacade.GetModel<Kelvar.Battle.BattleModel>().Ordered.Hold();
        // The switch itself ends the connection, and that moment is used to kill the services. The
        // ??= makes it happen at the first disconnection only and keeps the one action that
        // revives them.
        ApplicationFacade.GetService<IGameServer>()!.Disconnected += (_, _) => revive ??= _game.KillServices();
        Tap<CoreMultiLoginConfirmationPopupHandler>("confirm");

        var error = WaitFor<ErrorPopupHandler>();
        Assert.Equal([error], CorePopup.AllOpen);
        revive!();
        error.ClosePopup();

        _game.RunUntil(() => IsPlaying && AccountId == 1);
    }

    /// <summary>
    /// With arrives set, the command reaches the server and only its answer is lost, so the server
    /// has already acted on it. Otherwise the command itself is lost.
    /// </summary>
    [Theory]
    [InlineData("c.ez", true)]
    [InlineData("c.ez", false)]
    [InlineData("c.lf", true)]
    [InlineData("c.ea", true)]
    [InlineData("c.ef", true)]
    public void Whatever_gets_lost_between_the_two_accounts_he_gets_there_all_the_same(string command, bool arrives)
    {
        AskToSwitch();
        _cable!.PullAt(command, arrives);
        Tap<CoreMultiLoginConfirmationPopupHandler>("confirm");
        // Plugging in before the loss has happened would let the test pass undisturbed, so it
        // waits for the sign that fits the case.
        _game.RunUntil(() => arrives ? _cable.HasLostAnswer : _cable.IsPulled);
        _cable.PlugIn();

        _game.RunUntil(static () => IsPlaying && !Startup.IsRestarting && SocialManager.Instance.GetModel<GuildModel>().IsGuilded);
        Assert.Equal((1, 0), (AccountId, CorePopup.OpenCount));
    }

    [Fact]
    public void While_a_slow_server_changes_the_villages_he_sees_that_he_has_to_wait()
    {
        AskToSwitch();
        // The dam holds the traffic back without ending the connection. After 30 frames the player
        // must see the reconnect notice, and it must be gone once the switch is through.
        _cable!.Dam();
        Tap<CoreMultiLoginConfirmationPopupHandler>("confirm");
        _game.Stage.Run(frames: 30);
        Assert.True(NetworkUtil.Reconnect is { IsOpen: true });
        _cable.Undam();

        _game.RunUntil(static () => IsPlaying && AccountId == 1);
        _game.RunUntil(static () => !Startup.IsRestarting && CorePopup.OpenCount == 0);
    }

    [Fact]
    public void Who_leaves_the_game_alone_before_he_agrees_gets_there_too()
    {
        AskToSwitch();
        RuntimeHook.OnApplicationPaused!.Invoke(true);
        _game.Stage.Clock.Advance(TimeSpan.FromMinutes(6));
        RuntimeHook.OnApplicationPaused!.Invoke(false);
        // Right after the return IsPlaying may still hold from before the pause, so some seconds
        // pass before it is polled.
        _game.Stage.Run(seconds: 3);
        _game.RunUntil(static () => IsPlaying);
        _game.Stage.Run(seconds: 5);
        Tap<CoreMultiLoginConfirmationPopupHandler>("confirm");

        _game.RunUntil(static () => IsPlaying && AccountId == 1);
    }

    /// <summary>
    /// Leaves the game with the first question answered by "switch", so that the confirmation popup
    /// comes next. The guild and the gamer id are given to account 1 on the server, where they
    /// outlast the first device and can be recognised later.
    /// </summary>
    private void AskToSwitch()
    {
        StartAndLink();
        _game.RunUntil(() => !Facebook.AddCredentialTask.IsRunning);
        Assert.Null(Facebook.AddCredentialTask.Error);
        var world = _game.Services.GameServer.World;
        world.Accounts.Change(1, static account => account.GamerId = "Marigold#0001");
        world.AsAWhole(() => world.Guilds.Admit(world.Guilds.All.First(static guild => !guild.IsFull).Id, 1));
        _game.Dispose();
        // Has to happen between the two games: the first one must have let go of its files, and
        // the second must not find any login of the first.
        ForgetTheDevice();

        _game = new TestGame(_disk);
        _cable = new Cable(_game.Services.GameServer.Port);
        // Must be set before the start, or the game would connect to the server directly and the
        // cable would have no effect.
        ConfigurationOverrides.Set("GameServerPort", _cable.Port);
        StartAndLink();
        Assert.Equal(2, AccountId);
        Assert.Contains(
            WaitFor<CoreMultiLoginSwitchPopupHandler>().GameObject.GetComponentsInChildren<Label>(), static label => label.Text.Contains("Marigold#0001"));
        Tap<CoreMultiLoginSwitchPopupHandler>("switch");
    }

    /// <summary>
    /// Both devices use the same Facebook user, "ana", which is what makes the second link run into
    /// the account of the first.
    /// </summary>
    private void StartAndLink()
    {
        ConfigurationOverrides.Set(TestUserProof.FacebookUserKey, "ana");
        _game.Start();
        var questions = ApplicationFacade.GetEventBus<BackendEventBus>();
        var (isAsked, isReady) = (false, false);
        questions.LoginMethodRequired.ConnectOnce(_ => isAsked = true);
        TestGame.Application.AppInitDone.ConnectOnce(() => isReady = true);
        // A start may ask for the login method or get ready without asking. The method is set in
        // either case, and then readiness is awaited.
        _game.RunUntil(() => isAsked || isReady);
        ApplicationFacade.GetEventBus<LoginEventBus>().SetLoginMethod.Invoke(LoginType.Visitor);
        _game.RunUntil(() => isReady);
        ApplicationFacade.GetEventBus<LoginEventBus>().AddCredential.Invoke(Facebook);
        // This only sets the linking going. The first caller waits for AddCredentialTask, the
        // second for the popup that offers the switch.
        _game.Stage.Run();
    }

    /// <summary>
    /// Deletes everything on the disk except what lies under "services", where the server side
    /// keeps the accounts that the second device has to find again.
    /// </summary>
    private void ForgetTheDevice()
    {
        var services = Path.Combine(_disk, "services");
        foreach (var file in Directory.GetFiles(_disk, "*", SearchOption.AllDirectories).Where(file => !file.StartsWith(services, StringComparison.Ordinal)))
        {
            File.Delete(file);
        }
    }

    /// <summary>
    /// Polls until a popup of this type is active, then runs 60 more frames so that it can settle
    /// before anyone taps. The root is looked up once before the wait, so the app must be far
    /// enough along to have one.
    /// </summary>
    private TPopup WaitFor<TPopup>() where TPopup : CorePopup
    {
        TPopup? popup = null;
        var root = ApplicationFacade.GetModel<Kelvar.Navigation.KelvarNavigationModel>().ErrorPopupRoot!;
        _game.RunUntil(() => (popup = root.GameObject.GetComponentInChildren<TPopup>()) is { GameObject.ActiveInHierarchy: true });
        _game.Stage.Run(frames: 60);
        return popup!;
    }

    /// <summary>
    /// Waits for the popup first, so that a button of the same name in an earlier one isn't hit.
    /// </summary>
    private void Tap<TPopup>(string button) where TPopup : CorePopup
    {
        WaitFor<TPopup>();
        _game.Stage.Tap(button);
    }
}
