using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Kelvar.Game.Tests.Core;
using Kelvar.LocalServices;
using Kelvar.LocalServices.Accounts;
using Kelvar.LocalServices.GameServer;
using Kelvar.Navigation;
using Microsoft.Extensions.Time.Testing;
using OmbrelNet.Authentication;
using OmbrelNet.Framework;
using OmbrelNet.GameServer;
using Zodireru.Mvc;

namespace Kelvar.Game.Tests.Village;

/// <summary>A player who visits the village on a real game server. Time passes between the visits, as far as the server is concerned.</summary>
internal sealed class VillageGame : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory("accounts").FullName;
    private readonly GameServerHost _server;
    private TestGame? _game;

    public VillageGame()
    {
        var world = new ServiceWorld(new AccountStore(_folder), Clock, new Random(1), "");
        _server = new GameServerHost(world, port: 0);
    }

    public FakeTimeProvider Clock { get; } = new(new DateTimeOffset(2030, 5, 4, 12, 0, 0, TimeSpan.Zero));

    public TestStage Stage => _game!.Stage;

    public static PlayerModel Player => ApplicationFacade.GetModel<PlayerModel>();

    public static KelvarNavigationManager Navigation => ApplicationFacade.GetManager<KelvarNavigationManager>();

    /// <summary>Starts the game, logs in and opens the home screen.</summary>
    public void Visit()
    {
        _game = new TestGame();
        _game.StartWithViews();
        LoadContent();
        LogIn();
        var answer = ApplicationFacade.GetManager<IBackend>().GetPlayerGame(new GetPlayerGameRequest { FirstGet = true });
        RunUntil(() => answer.IsDone);
        PlayerController.UpdatePlayerGame(answer.Payload!.Data);
        ApplicationFacade.GetEventBus<ApplicationEventBus>().PlayerGameUpdated.Invoke();
        Navigation.LoadMenuViewsWith<HomeView>(true);
        WaitFor<HomeView>();
    }

    public void Leave(TimeSpan absence)
    {
        _game?.Dispose();
        _game = null;
        Clock.Advance(absence);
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
        _server.DisposeAsync().AsTask().GetAwaiter().GetResult();
        Directory.Delete(_folder, recursive: true);
    }

    /// <summary>Each visit needs its own: the game empties its databases when it ends.</summary>
    private static void LoadContent()
    {
        var content = GameContent.Load();
        foreach (var database in content.Databases.ToList())
        {
            DatabaseManager.Content.Add(database);
        }

        OrvaneConfig.LoadedConfig = content.Options;
        ApplicationFacade.GetModel<ApplicationModel>().DatabasesLoaded = true;
    }

    private void LogIn()
    {
        var request = new LoginVisitorRequest { Name = "Ana", SecretKey = "secret" };
        ApplicationFacade.GetService<ILoginRequestHelper>()!.Fill(request);
        var login = ApplicationFacade.GetService<IGameServer>()!.ConnectAsync(request, "127.0.0.1", _server.Port, secure: false);
        RunUntil(() => login.IsCompleted);
        login.GetAwaiter().GetResult();
        var time = ApplicationFacade.GetModel<TimeModel>();
        RunUntil(() => Math.Abs(time.ServerUnixMillisecondTimestamp - Clock.GetUtcNow().ToUnixTimeMilliseconds()) < 60_000);
    }
}
