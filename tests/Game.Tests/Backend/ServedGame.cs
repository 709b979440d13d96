using Kelvar.Game.Tests.Core;
using Kelvar.Navigation;
using Zodireru.Mvc;
using Zodireru.Toolbox;

namespace Kelvar.Game.Tests.Backend;

/// <summary>The game and its services after the boot, with a player who has logged in. Both can start again from what they have kept.</summary>
internal sealed class ServedGame : IDisposable
{
    private readonly string _disk = Directory.CreateTempSubdirectory("served").FullName;

    public ServedGame() => Game = Start();

    public TestGame Game { get; private set; }

    public static IBackend Backend => ApplicationFacade.GetManager<IBackend>();

    public static KelvarNavigationManager Navigation => ApplicationFacade.GetManager<KelvarNavigationManager>();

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

    private TestGame Start()
    {
        var game = new TestGame(_disk);
        game.Start();
        var isReady = false;
        TestGame.Application.AppInitDone.ConnectOnce(() => isReady = true);
        game.RunUntil(() => isReady);
        return game;
    }
}
