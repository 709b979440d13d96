using System.Runtime.CompilerServices;
using Kelvar.Data;
using Kelvar.Engine;
using Kelvar.Game.Tests.Core;
using Kelvar.LocalServices.Accounts;
using Kelvar.Navigation;
using Zodireru.Mvc;

namespace Kelvar.Game.Tests.Village;

/// <summary>A player who visits the village now and then. The clock runs on while the game is closed.</summary>
internal sealed class VillageGame : IDisposable
{
    /// <summary>Of the game's time, while an answer is on its way.</summary>
    private const float PaceOfWaiting = 0.25f;

    private const float Hurry = 50;

    private readonly Traffic _traffic = new();
    private readonly string _disk = Directory.CreateTempSubdirectory("village").FullName;
    private DateTimeOffset _now = new(2030, 5, 4, 12, 0, 0, TimeSpan.Zero);
    private TestGame? _game;

    public static PlayerModel Player => ApplicationFacade.GetModel<PlayerModel>();

    public static KelvarNavigationManager Navigation => ApplicationFacade.GetManager<KelvarNavigationManager>();

    public string Disk => _disk;

    public TestGame Game => _game!;

    public TestStage Stage => Game.Stage;

    public static void Give(SavedPlayer player, ResourceType type, int amount)
    {
        player.Game.Resources.RemoveAll(resource => resource.Type == type);
        player.Game.Resources.Add(new ResourceData { Type = type, Amount = amount });
    }

    /// <summary>Gets everything ready but doesn't start the game yet.</summary>
    public void Prepare()
    {
        _game = new TestGame(_disk);
        Stage.Clock.SetUtcNow(_now);
    }

    /// <summary>Starts the game and waits for the home screen.</summary>
    /// <param name="change">What has happened to the player meanwhile.</param>
    public void Visit(Action<SavedPlayer>? change = null)
    {
        Prepare();
        if (Game.Services.GameServer.World.Accounts is var accounts && accounts.Find(1)?.Player != null)
        {
            accounts.Change(1, account =>
            {
                // As on the first day, no interstitial covers the village.
                account.Player!.Mail.Since = 0;
                change?.Invoke(account.Player);
            });
        }

        Game.Start();
        WaitFor<HomeView>();
        LetPass(frames: 60);
    }

    /// <summary>The second visit of a player to whom something has happened since the first.</summary>
    public void VisitAs(Action<SavedPlayer> change)
    {
        Visit();
        Leave();
        Visit(change);
    }

    public void Leave(TimeSpan absence = default)
    {
        _now = Stage.Clock.GetUtcNow() + absence;
        _game!.Dispose();
        _game = null;
    }

    /// <summary>A busy machine must not be taken for a slow server, nor let the village produce more than the test reckons with.</summary>
    public void RunUntil(Func<bool> condition, [CallerArgumentExpression(nameof(condition))] string what = "") => Game.RunUntil(condition, () => _traffic.IsAnswerDue ? PaceOfWaiting : 1, what);

    /// <summary>The same where much time has to pass.</summary>
    public void HurryUntil(Func<bool> condition, [CallerArgumentExpression(nameof(condition))] string what = "") => Game.RunUntil(condition, () => _traffic.IsAnswerDue ? PaceOfWaiting : Hurry, what);

    /// <summary>The same where answers have to be given up that never come.</summary>
    public void OutlastAnswersUntil(Func<bool> condition, [CallerArgumentExpression(nameof(condition))] string what = "") => Game.RunUntil(condition, Hurry, what);

    /// <summary>
    /// Skips some time. Everything that was sent is answered first, or the game would take a busy machine for a slow server and cover
    /// the screen.
    /// </summary>
    public void LetPass(int frames)
    {
        var roundTrip = ApplicationFacade.GetManager<IBackend>().GetDatabaseManifest(new GetDatabaseManifestRequest());
        RunUntil(() => roundTrip.IsDone && CorePopup.OpenCount == 0);
        Stage.Run(frames);
    }

    public void WaitFor<TView>()
    {
        RunUntil(() => Navigation.Model.CurrentView is TView, typeof(TView).Name);
        LetPass(frames: 30);
    }

    /// <summary>Waits until a popup has come in.</summary>
    public void WaitForPopup<THandler>()
    {
        RunUntil(() => Navigation.Model.CurrentPopup?.CurrentHandler is THandler, typeof(THandler).Name);
        LetPass(frames: 40);
    }

    public void WaitForNoPopup()
    {
        RunUntil(() => Navigation.Model.CurrentPopup == null);
        LetPass(frames: 30);
    }

    /// <summary>Taps a building and waits for its screen. One in which something waits to be collected gives that first, and opens with the next tap.</summary>
    public void Enter<TView>(string button)
    {
        Stage.Tap(button);
        WaitFor<TView>();
    }

    public void Confirm<THandler>() => Answer<THandler>("button");

    public void Dismiss<THandler>() => Answer<THandler>("CloseBlock");

    /// <summary>Everything that can be read below an object.</summary>
    public string Read(string name) => Read(Stage.Find<GameObject>(name));

    /// <summary>The same for waits: a screen that reloads is away for a moment.</summary>
    public bool Shows(string name, Func<string, bool> isWanted) => Stage.FindAll(name) is [var shown] && isWanted(Read(shown));

    public string ReadPopup<THandler>()
    {
        WaitForPopup<THandler>();
        return Read(Navigation.Model.CurrentPopup!.GameObject);
    }

    public static string Read(GameObject shown) =>
        string.Join(" | ", shown.GetComponentsInChildren<Label>().Where(label => label.GameObject.ActiveInHierarchy && label.Text != "").Select(label => label.Text));

    public void Dispose()
    {
        _game?.Dispose();
        Directory.Delete(_disk, recursive: true);
    }

    private void Answer<THandler>(string button)
    {
        Assert.DoesNotContain("[", ReadPopup<THandler>());
        Stage.Press(Navigation.Model.CurrentPopup!.GameObject.GetComponentsInChildren<Transform>().Single(node => node.GameObject.Name == button && node.GameObject.ActiveInHierarchy));
        RunUntil(() => Navigation.Model.CurrentPopup?.CurrentHandler is not THandler, $"the end of {typeof(THandler).Name}");
        LetPass(frames: 20);
    }
}
