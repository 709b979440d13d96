using Kelvar.Game.Tests.Core;
using Kelvar.LocalServices.Accounts;
using Kelvar.Navigation;
using Zodireru.Mvc;

namespace Kelvar.Game.Tests.Village;

/// <summary>A player who visits the village now and then. The clock runs on while the game is closed.</summary>
internal sealed class VillageGame : IDisposable
{
    private readonly string _disk = Directory.CreateTempSubdirectory("village").FullName;
    private DateTimeOffset _now = new(2030, 5, 4, 12, 0, 0, TimeSpan.Zero);
    private TestGame? _game;

    public static PlayerModel Player => ApplicationFacade.GetModel<PlayerModel>();

    public static KelvarNavigationManager Navigation => ApplicationFacade.GetManager<KelvarNavigationManager>();

    public TestStage Stage => _game!.Stage;

    /// <summary>Starts the game and waits for the home screen.</summary>
    /// <param name="change">What has happened to the player meanwhile.</param>
    public void Visit(Action<SavedPlayer>? change = null)
    {
        _game = new TestGame(_disk);
        Stage.Clock.SetUtcNow(_now);
        if (change != null)
        {
            _game.Services.GameServer.World.Accounts.Change(1, account => change(account.Player!));
        }

        _game.Start();
        WaitFor<HomeView>();
        Stage.Run(frames: 60);
    }

    public void Leave(TimeSpan absence = default)
    {
        _now = Stage.Clock.GetUtcNow() + absence;
        _game!.Dispose();
        _game = null;
    }

    public void RunUntil(Func<bool> condition) => _game!.RunUntil(condition);

    public void WaitFor<TView>()
    {
        RunUntil(() => Navigation.Model.CurrentView is TView);
        Stage.Run(frames: 30);
    }

    /// <summary>Waits until a popup has come in.</summary>
    public void WaitForPopup<THandler>()
    {
        RunUntil(() => Navigation.Model.CurrentPopup?.CurrentHandler is THandler);
        Stage.Run(frames: 40);
    }

    public void WaitForNoPopup()
    {
        RunUntil(() => Navigation.Model.CurrentPopup == null);
        Stage.Run(frames: 30);
    }

    public void Dispose()
    {
        _game?.Dispose();
        Directory.Delete(_disk, recursive: true);
    }
}
