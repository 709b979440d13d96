using Kelvar.Game.Tests.Core;
using Kelvar.LocalServices;
using Kelvar.LocalServices.Accounts;
using Kelvar.LocalServices.GameServer;
using OmbrelNet.Authentication;
using OmbrelNet.Framework;
using OmbrelNet.GameServer;
using Zodireru.Mvc;
using Zodireru.Toolbox;

namespace Kelvar.Game.Tests.Backend;

/// <summary>The game with a game server beside it, and a player who has logged in.</summary>
internal sealed class ServedGame : IDisposable
{
    private const string Secret = "abcde";

    /// <param name="accounts">The folder of the accounts, which outlives the server.</param>
    public ServedGame(string accounts)
    {
        ConfigurationOverrides.Set("GameServerIntegrityText", Secret);
        Game.Start();
        World = new ServiceWorld(new AccountStore(accounts), Game.Stage.Clock, new Random(1), Secret);
        Server = new GameServerHost(World, port: 0, typeof(ServedGame).Assembly);
        LogIn();
    }

    public TestGame Game { get; } = new();

    public ServiceWorld World { get; }

    public GameServerHost Server { get; }

    public static IBackend Backend => ApplicationFacade.GetManager<IBackend>();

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

    public void Dispose()
    {
        Game.Dispose();
        Server.DisposeAsync().AsTask().Wait(TimeSpan.FromSeconds(30));
    }

    private void LogIn()
    {
        var login = new LoginVisitorRequest { Name = "Ana", SecretKey = "secret" };
        ApplicationFacade.GetService<ILoginRequestHelper>()!.Fill(login);
        var session = ApplicationFacade.GetService<IGameServer>()!.ConnectAsync(login, "127.0.0.1", Server.Port, secure: false);
        Game.RunUntil(() => session.IsCompleted);
        session.GetAwaiter().GetResult();
    }
}
