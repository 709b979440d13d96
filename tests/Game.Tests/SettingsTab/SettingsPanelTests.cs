/*
 * Tests the settings page: its switches, the subscription's mark, and the linking of a village to
 * a sign-in. A Tourist works the page while the tests look at the game's managers and at the
 * accounts of the server in his World. Sign-ins and the server's port are set as overrides while
 * the game is closed, so that the next arrival uses them. For lost or late answers,
 * ReturnOverCable puts a Cable between game and server, which a test can break, pull or dam.
 */
using AudioSystem;
using Kelvar.Engine;
using Kelvar.Game.Tests.Analytics;
using Kelvar.Game.Tests.Village;
using Kelvar.LocalServices.GameServer;
using OmbrelNet.Authentication;
using OmbrelNet.Framework;
using Zodireru.Mvc;

namespace Kelvar.Game.Tests.SettingsTab;

public sealed class SettingsPanelTests : IDisposable
{
    private readonly Tourist _tourist = new("beginner");
    /// <summary>
    /// Field initialisers run in order, so the path is read once the Tourist is made. It is kept
    /// for ForgetTheDevice, which runs while the game is closed.
    /// </summary>
    private readonly string _disk = Device.PersistentDataPath;

    /// <summary>
    /// Looks the service up at each call, so it gives the current account also after a restart or a
    /// switch.
    /// </summary>
    private static long AccountId => ApplicationFacade.GetService<IAccountInformation>()!.AccountId();

    public void Dispose() => _tourist.Dispose();

    [Fact]
    public void Every_switch_acts_at_once_and_is_remembered()
    {
        // The expected lists below follow this order. The power saver has to stay last: its tap
        // opens a confirmation, which would be in the way of further taps.
        string[] switches = ["music", "sounds", "runeConfirmation", "general", "offers", "progress", "supportPrivacy", "powerSaver"];
        _tourist.Arrive();
        _tourist.OpenSettings();
        Assert.Equal([true, true, true, true, true, true, false, false], switches.Select(IsOn));

        // Going back from the confirmation must leave the switch off and the frame rate at 60.
        _tourist.Tap("powerSaver");
        _tourist.WaitForPopup<ConfirmationPopupHandler>();
        _tourist.Back();
        Assert.Equal((false, 60), (IsOn("powerSaver"), Stage.Current.TargetFrameRate));

        Array.ForEach(switches, name => _tourist.Tap($"settingsPage/{name}"));
        _tourist.WaitForPopup<ConfirmationPopupHandler>();
        _tourist.Tap("button");
        _tourist.Settle();
        AssertAllAct();
        // This wish has to reach the server as well, not just the settings on the device.
        Assert.False(_tourist.World.Accounts.Find(1)!.Player!.WantsProgressNotifications);
        _tourist.Back();
        Assert.True((bool)Reports.UserProperty("is_powersave")!);

        _tourist.Restart();
        _tourist.OpenSettings();
        AssertAllAct();
        // Each value is the opposite of the one at the start, now read after a restart.
        Assert.Equal([false, false, false, false, false, false, true, true], switches.Select(IsOn));
        // Of all the switches only the three for notifications report a click, in the order in
        // which they were tapped.
        Assert.Equal(
            ["notifications_off_general", "notifications_off_promotional", "notifications_off_progress"],
            Reports.Events("Hud").Where(hud => $"{hud["Funnel"]}" == "Clicks").Select(hud => $"{hud["target"]}"));

        bool IsOn(string name) => _tourist.FindAll($"settingsPage/{name}").Single().GetComponent<Toggle>()!.IsOn;

        // Checks the effect and not the switch: music and sounds are off, and the power saver has
        // brought 60 frames down to 30.
        static void AssertAllAct() => Assert.Equal(
            (false, false, 30),
            (ApplicationFacade.GetManager<GlobalMusicManager>().MusicEnabled, ApplicationFacade.GetManager<AudioManager>().SfxEnabled, Stage.Current.TargetFrameRate));
    }

    [Fact]
    public void A_mark_that_the_server_refuses_to_hide_is_shown_as_it_stays()
    {
        _tourist.Arrive();
        _tourist.Change(player =>
            player.Game.SubscriptionData = new() { State = SubscriptionData.Active, VipVisible = true, ExpirationTimestamp = long.MaxValue });
        // Refuses this one command and lets the others pass, so only the hiding of the mark fails.
        _tourist.World.Doorkeeper = command =>
        {
            if (command == "n.subscription.visibility")
            {
                throw new CommandException("The player could not be saved.", CommandException.ServerError);
            }
        };
        _tourist.OpenSettings();

        _tourist.Tap("settingsPage/vipBadge");
        _tourist.Tap("ErrorPopupHandler/button");
        _tourist.Settle();

        // The tap had turned the switch off. After the refusal both the switch and the player's
        // data must say visible again.
        Assert.True(_tourist.FindAll("settingsPage/vipBadge").Single().GetComponent<Toggle>()!.IsOn);
        Assert.True(Tourist.Player.SubscriptionData!.VipVisible);
    }

    [Theory]
    [InlineData(TestUserProof.GoogleUserKey, "google")]
    [InlineData(TestUserProof.FacebookUserKey, "facebook")]
    public void A_linked_village_is_found_again_from_another_device_until_it_is_untied(string userKey, string row)
    {
        Link();
        _tourist.Until(() => _tourist.Shows(row, "Disconnect"));

        // A second click that was meant for the first.
        _tourist.Stage.Tap($"{row}/link");
        _tourist.Settle();
        // On a linked row the same button unties, so a tap that comes too soon after the first
        // must be ignored.
        Assert.Contains("Disconnect", _tourist.Read(row));

        // With its files gone the game starts as a new guest, account 2. The sign-in still belongs
        // to account 1, so linking now offers a switch to that village.
        _tourist.Restart(arrives: false, whileClosed: ForgetTheDevice);
        Link();
        Assert.Equal(2, AccountId);
        _tourist.Tap("switch");
        _tourist.Until(() => _tourist.Shows("CoreMultiLoginConfirmationPopupHandler", "no way back"));
        _tourist.Tap("confirm");
        // The switch takes the game through a new start, so the right account, the finished
        // startup and the home view are all awaited before the next tap.
        _tourist.Until(() => AccountId == 1 && Startup.AppIsBound && Tourist.Screen.CurrentView is HomeView);
        _tourist.Settle();
        _tourist.OpenSettings();
        _tourist.Tap($"{row}/link");
        _tourist.Until(static () => CorePopup.AllOpen.OfType<CoreMultiLoginPopupHandler>().Any());

        // Checks that the row is not linked before it taps, so that a later "Disconnect" can only
        // come from this link.
        void Link()
        {
            _tourist.Arrive();
            _tourist.ReturnWithSignIn(userKey);
            _tourist.OpenSettings();
            Assert.DoesNotContain("Disconnect", _tourist.Read(row));
            _tourist.Tap($"{row}/link");
        }
    }

    [Fact]
    public void Whoever_unties_his_village_is_asked_who_he_is_and_led_nowhere_by_another_sign_in()
    {
        _tourist.Arrive();
        _tourist.ReturnWithSignIn(TestUserProof.GoogleUserKey, TestUserProof.FacebookUserKey);
        _tourist.OpenSettings();
        _tourist.Tap("facebook/link");
        _tourist.Until(() => _tourist.Shows("facebook", "Disconnect"));
        // A tap right after linking would be taken for a second click of the first, so some time
        // has to pass before it counts as untying.
        _tourist.Pass(1.5f);

        _tourist.Tap("facebook/link");

        _tourist.Until(static () => CorePopup.AllOpen.OfType<CoreMultiLoginPopupHandler>().Any());
    }

    /// <param name="earlierLosses">After some the game waits for a while before it logs in again by itself.</param>
    [Theory]
    [InlineData(0)]
    [InlineData(3)]
    public void A_link_of_which_only_the_answer_got_lost_is_no_failure_and_is_remembered(int earlierLosses)
    {
        _tourist.Arrive();
        using (var cable = ReturnOverCable(TestUserProof.FacebookUserKey))
        {
            for (var loss = 0; loss < earlierLosses; loss++)
            {
                cable.Break();
                // The loss must be noticed first. Otherwise the next line would be satisfied by
                // the connection that has just been broken.
                _tourist.Until(() => !ApplicationFacade.GetModel<LoginModel>().IsConnected());
                _tourist.Until(() => ApplicationFacade.GetModel<LoginModel>().IsConnected());
            }

            _tourist.Settle();
            // The command still reaches the server and only its answer is lost, so the account is
            // linked while the game doesn't know it.
            cable.PullAt("c.ef", arrives: true);
            _tourist.Stage.Tap("facebook/link");
            _tourist.Game.RunUntil(() => cable.HasLostAnswer);
            cable.PlugIn();
            _tourist.Until(() => _tourist.Shows("facebook", "Disconnect"));
            _tourist.Until(static () => ApplicationFacade.GetModel<LoginModel>().IsConnected() && CorePopup.OpenCount == 0);
        }

        // A new start shows whether the link was remembered or only drawn on the page.
        _tourist.ReturnWithSignIn(TestUserProof.FacebookUserKey);
        _tourist.OpenSettings();
        Assert.Contains("Disconnect", _tourist.Read("facebook"));
    }

    [Fact]
    public void A_link_that_is_sent_again_for_want_of_an_answer_is_not_taken_for_somebody_elses()
    {
        _tourist.Arrive();
        using var cable = ReturnOverCable(TestUserProof.FacebookUserKey);
        cable.PullAt("c.ef", arrives: true);
        _tourist.Stage.Tap("facebook/link");
        _tourist.Game.RunUntil(() => cable.HasLostAnswer);
        cable.Resume();
        // Waits longer than the game waits for an answer, so the link is sent once more although
        // the server has already carried it out. No popup may come of that.
        _tourist.OutlastAnswers();

        _tourist.Until(() => _tourist.Shows("facebook", "Disconnect"));
        Assert.Empty(CorePopup.AllOpen);
    }

    [Fact]
    public void Two_links_that_are_answered_late_are_both_seen()
    {
        _tourist.Arrive();
        using var cable = ReturnOverCable(TestUserProof.FacebookUserKey, TestUserProof.GoogleUserKey);
        cable.Dam();
        _tourist.Stage.Tap("facebook/link");
        _tourist.Stage.Run(seconds: 0.3f);
        _tourist.Stage.Tap("google/link");
        _tourist.Stage.Run(seconds: 0.3f);
        cable.Undam();
        // The two links come on top of the one credential that the account had before, which makes
        // 3.
        _tourist.Until(() => _tourist.World.Accounts.Find(1)!.Credentials.Count == 3);
        _tourist.Settle();

        Assert.All(["facebook", "google"], row => Assert.Contains("Disconnect", _tourist.Read(row)));
    }

    /// <summary>
    /// The order matters: the cable leads to the server's real port, and the override then sends
    /// the game to the cable's port before it arrives. Leaves the settings open. The caller owns
    /// the cable and has to dispose of it.
    /// </summary>
    private Cable ReturnOverCable(params string[] userKeys)
    {
        _tourist.Restart(arrives: false);
        Array.ForEach(userKeys, static key => ConfigurationOverrides.Set(key, "ana"));
        var cable = new Cable(_tourist.Game.Services.GameServer.Port);
        ConfigurationOverrides.Set("GameServerPort", cable.Port);
        _tourist.Arrive();
        _tourist.OpenSettings();
        return cable;
    }

    private void ForgetTheDevice()
    {
        // What lies under "services" is spared, because the accounts of the local server have to
        // outlive the device. GetFiles returns a finished array, so files can be deleted during
        // the loop.
        foreach (var file in Directory.GetFiles(_disk, "*", SearchOption.AllDirectories).Where(file => !Path.GetRelativePath(_disk, file).StartsWith("services", StringComparison.Ordinal)))
        {
            File.Delete(file);
        }
    }
}
