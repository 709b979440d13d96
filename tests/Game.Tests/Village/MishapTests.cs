/*
 * Breaks the connection, the server or the disk at a chosen command and checks that the player is
 * told and can carry on. Connect puts a Cable between game and server, PullAt arms it, and the
 * game's next matching command springs the trap. GetOver then waits for the message, mends the
 * damage and presses whatever is offered until the test's goal is reached. The balance shows
 * whether the command took effect exactly once: 500 coins, 560 after collecting, 410 after the
 * upgrade.
 */
using Kelvar.Data;
using Kelvar.Engine;
using OmbrelNet.Framework;

namespace Kelvar.Game.Tests.Village;

/// <summary>Whatever breaks, and whenever: the player is told, gets on by tapping what is offered, and loses nothing.</summary>
public sealed class MishapTests : IDisposable
{
    private readonly VillageGame _game = new();
    private Cable? _cable;

    public enum Mishap
    {
        CablePulled,
        AnswerLost,
        ServerKilled,
    }

    private static PlayerModel Player => VillageGame.Player;

    public void Dispose()
    {
        _cable?.Dispose();
        _game.Dispose();
    }

    [Theory]
    [InlineData("c.lv", Mishap.AnswerLost)]
    [InlineData("c.lv", Mishap.ServerKilled)]
    [InlineData("n.session.init", Mishap.ServerKilled)]
    [InlineData("c.pb", Mishap.CablePulled)]
    [InlineData("pleck.database.get", Mishap.CablePulled)]
    [InlineData("pleck.database.get", Mishap.ServerKilled)]
    [InlineData("n.player.get", Mishap.AnswerLost)]
    [InlineData("n.exploration.get", Mishap.ServerKilled)]
    [InlineData("n.tutorial.get", Mishap.ServerKilled)]
    public void The_start_goes_on_after_a_mishap_at(string command, Mishap mishap)
    {
        Connect();
        // Only with AnswerLost does the command still reach the server. In the other two cases it
        // is dropped, so the server never acts on it.
        _cable!.PullAt(command, arrives: mishap == Mishap.AnswerLost);
        _game.Game.Start();

        GetOver(mishap, until: () => VillageGame.Navigation.Model.CurrentView is HomeView);
        _game.LetPass(frames: 60);
        _game.Stage.Tap("coinHall");
        _game.RunUntil(() => Player.GetResourceAmount(ResourceType.Coin) >= 560);
    }

    [Theory]
    [InlineData(Mishap.CablePulled)]
    [InlineData(Mishap.AnswerLost)]
    [InlineData(Mishap.ServerKilled)]
    public void An_upgrade_is_paid_once_whatever_happens_to_its_command(Mishap mishap)
    {
        ArriveAndCollect();
        _game.RunUntil(() => Player.GetResourceAmount(ResourceType.Coin) == 560);
        _game.LetPass(frames: 90);
        _game.Enter<MeadeHallView>("coinHall");
        // Armed only after the earlier commands are through and the balance has settled, so that
        // the trap meets this upgrade alone.
        _cable!.PullAt("n.meadhall.upgrade.start", arrives: mishap == Mishap.AnswerLost);
        _game.Stage.Tap("action");
        _game.WaitForPopup<BuildingUpgradePopupHandler>();
        _game.Stage.Tap("button");

        GetOver(mishap, until: () => BuildingUtil.GetLevel(BuildingType.Meadery) == 2);
        _game.Confirm<BuildingUpgradeSummaryPopupHandler>();
        _game.Enter<HomeView>("leave");
        // 560 - 150 = 410. Had the command been paid again after its answer was lost, 260 would be
        // left.
        Assert.Equal(410, Player.GetResourceAmount(ResourceType.Coin));
        Assert.False(BuildingUtil.IsBuildingUpgrading(BuildingType.Meadery));

        // The screens still follow the answers of the new session.
        _game.Enter<MeadeHallView>("coinHall");
        _game.Stage.Tap("action");
        _game.Confirm<BuildingUpgradePopupHandler>();
        _game.RunUntil(() => BuildingUtil.IsBuildingUpgrading(BuildingType.Meadery));
        Assert.True(_game.Stage.Find<GameObject>("site").Active);
    }

    [Theory]
    [InlineData(Mishap.CablePulled)]
    [InlineData(Mishap.ServerKilled)]
    public void A_collection_that_was_lost_is_made_after_all(Mishap mishap)
    {
        ArriveAndCollect(pullingAt: ".collect");
        GetOver(mishap, until: () => Player.GetResourceAmount(ResourceType.Coin) >= 560);
    }

    /// <summary>As when the services' disk is full.</summary>
    [Fact]
    public void A_collection_that_there_was_no_room_to_keep_is_made_once_there_is()
    {
        const int NoSpace = 28;
        _game.Visit();
        // The hook is static and would outlive this test, so it is cleared in the finally block
        // even when no offer appears. It has to be gone before the offer is taken, or the next
        // attempt would fail as well.
        AtomicFile.Changed = static () => throw new IOException("No space left on device", NoSpace);
        try
        {
            _game.Stage.Tap("coinHall");
            _game.RunUntil(() => FindOffer() != null);
        }
        finally
        {
            AtomicFile.Changed = null;
        }

        // The failure has to be reported among the game's errors, and taking them here also
        // accounts for them as expected.
        Assert.NotEmpty(_game.Game.TakeErrors());
        Assert.Contains(FindShown<ErrorPopupHandler>()!.GameObject.GetComponentsInChildren<Label>(), static label => label.Text.Contains("Your device is full"));
        TakeOffer();
        _game.RunUntil(() => Player.GetResourceAmount(ResourceType.Coin) >= 560);
    }

    /// <summary>
    /// Searches all scenes and takes the last match that is active. A popup that is active but not
    /// open doesn't count, so one that is closing is not taken for an offer.
    /// </summary>
    private static T? FindShown<T>() where T : Component => Stage.Current.Scenes.SelectMany(scene => scene.Roots)
        .SelectMany(root => root.GetComponentsInChildren<T>())
        .LastOrDefault(shown => shown.GameObject.ActiveInHierarchy && shown is not CorePopup { IsOpen: false });

    /// <summary>
    /// The services must be prepared first, because the cable needs the server's port. The game
    /// must be started afterwards, because it has to find the cable's port in its configuration.
    /// </summary>
    private void Connect()
    {
        _game.Prepare();
        _cable = new Cable(_game.Game.Services.GameServer.Port);
        ConfigurationOverrides.Set("GameServerPort", _cable.Port);
    }

    private void ArriveAndCollect(string? pullingAt = null)
    {
        Connect();
        _game.Game.Start();
        _game.WaitFor<HomeView>();
        // Arming waits for the home screen, so that no command of the start can spring the trap.
        if (pullingAt != null)
        {
            _cable!.PullAt(pullingAt, arrives: false);
        }

        _game.Stage.Tap("coinHall");
    }

    /// <summary>Nothing is mended before the player has been told. From then on the player takes every way that is offered.</summary>
    private void GetOver(Mishap mishap, Func<bool> until)
    {
        // The trap springs when the command is sent, which may be some frames after the tap.
        // Mending earlier would leave the mishap still to come.
        _game.RunUntil(() => _cable!.IsPulled);
        var mend = _cable!.PlugIn;
        // A killed server needs its own way back, which KillServices returns. The cable is plugged
        // in at once here, so that the dead server is the only thing in the way.
        if (mishap == Mishap.ServerKilled)
        {
            mend = _game.Game.KillServices();
            _cable.PlugIn();
        }

        _game.OutlastAnswersUntil(() => FindOffer() != null);
        var message = VillageGame.Read(FindOffer()!.GameObject);
        // At least 20 characters and no opening bracket, so neither an empty message nor one with
        // a bracketed marker passes.
        Assert.Matches(@"^[^\[]{20,}$", message);
        mend();
        // Each check presses an offer if there is one and counts as not done yet. The goal is
        // asked for only when no offer and no popup is left and the app is bound, so several
        // messages in a row are all worked through.
        _game.HurryUntil(() => !TakeOffer() && CorePopup.OpenCount == 0 && Startup.AppIsBound && until());
    }

    /// <summary>
    /// An error popup goes before the waiting panel of the start when both are shown.
    /// </summary>
    private static Component? FindOffer() => FindShown<ErrorPopupHandler>() ?? (Component?)FindShown<BootWaitPanel>();

    private bool TakeOffer()
    {
        if (FindOffer() is not { } offer)
        {
            return false;
        }

        // The first button that can be pressed is clicked directly; an offer without one makes
        // First throw, and the test fails.
        offer.GetComponentsInChildren<Button>().First(static button => button.Interactable).Click.Invoke();
        return true;
    }
}
