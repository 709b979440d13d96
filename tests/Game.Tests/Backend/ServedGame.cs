using Kelvar.Game.Tests.Core;
using Kelvar.Navigation;
using Zodireru.Mvc;
using Zodireru.Toolbox;
using KeptPlayer = Kelvar.LocalServices.Features.Player;

namespace Kelvar.Game.Tests.Backend;

/// <summary>The game and its services after the boot, with a player who has logged in. Both can start again from what they have kept.</summary>
internal sealed class ServedGame : IDisposable
{
    private readonly string _disk = Directory.CreateTempSubdirectory("served").FullName;
    private readonly Traffic _traffic = new();

    /// <param name="wire">What the first start leads its session through.</param>
    /// <param name="now">When it is played, for what depends on the calendar.</param>
    public ServedGame(TamperingWire? wire = null, DateTimeOffset? now = null) => Game = Start(wire, now);

    public TestGame Game { get; private set; }

    public static IBackend Backend => ApplicationFacade.GetManager<IBackend>();

    public static KelvarNavigationManager Navigation => ApplicationFacade.GetManager<KelvarNavigationManager>();

    /// <summary>Asks for the player's whole state and takes it, as every login does.</summary>
    public static Promise<GetPlayerGameResponse, BackendError> FetchPlayer() =>
        Backend.GetPlayerGame(new GetPlayerGameRequest()).AddFulfilled(answer => PlayerController.UpdatePlayerGame(answer.Data));

    /// <summary>Changes what the server keeps of the player. The game isn't told.</summary>
    public void ChangeOnServer(Action<KeptPlayer> change) => Game.Services.GameServer.World.ChangePlayer(1, change);

    /// <summary>Waits until everything that was sent so far is answered.</summary>
    public void CatchUp()
    {
        Ask(Backend.GetDatabaseManifest(new GetDatabaseManifestRequest()));
        Game.Stage.Run(frames: 2);
    }

    /// <summary>Lets much time pass at once. What was still on its way would be given up as too late.</summary>
    public void Leap(TimeSpan time)
    {
        Game.RunUntil(() => !_traffic.IsAnswerDue);
        Game.Stage.Clock.Advance(time);
    }

    public void Restart()
    {
        Game.Dispose();
        Game = Start();
    }

    public TResponse Ask<TResponse>(Promise<TResponse, BackendError> promise)
    {
        Game.RunUntil(() => promise.IsDone);
        Assert.True(promise.CurrentState == PromiseBase.State.Fulfilled, promise.FailReason?.Message);
        return promise.Payload!;
    }

    public BackendError AskInVain<TResponse>(Promise<TResponse, BackendError> promise)
    {
        Game.RunUntil(() => promise.IsDone);
        Assert.Equal(PromiseBase.State.Failed, promise.CurrentState);
        return promise.FailReason!;
    }

    public THandler WaitForPopup<THandler>(THandler? otherThan = null) where THandler : class
    {
        THandler? popup = null;
        Game.RunUntil(() => (popup = Navigation.Model.CurrentPopup?.CurrentHandler as THandler) != null && popup != otherThan);
        return popup!;
    }

    public void Dispose()
    {
        Game.Dispose();
        Directory.Delete(_disk, recursive: true);
    }

    private TestGame Start(TamperingWire? wire = null, DateTimeOffset? now = null)
    {
        var game = new TestGame(_disk);
        game.Stage.Clock.SetUtcNow(now ?? game.Stage.Clock.GetUtcNow());
        wire?.Attach(game);
        game.Start();
        var isReady = false;
        TestGame.Application.AppInitDone.ConnectOnce(() => isReady = true);
        game.RunUntil(() => isReady);
        return game;
    }
}
