/*
 * Sets up what the game server tests share: a configured client, a service world that keeps its
 * accounts in a temporary folder, and a server on a free loopback port. The client comes first,
 * because its stage supplies the clock for the world, and the server is built on that world. All
 * waiting goes through the client, which has to run frames for its work to go on.
 */
using System.Text.Json.Nodes;
using Kelvar.LocalServices;
using Kelvar.LocalServices.Accounts;
using Kelvar.LocalServices.GameServer;
using Kelvar.Platform.Tests.Core;
using OmbrelNet.Authentication;
using OmbrelNet.Framework;
using OmbrelNet.GameServer;

namespace Kelvar.Platform.Tests.GameServer;

/// <summary>The whole client framework, and a game server on loopback for it to play with. One clock serves both.</summary>
internal sealed class GameServerTest : IDisposable
{
    /// <summary>
    /// Given to both the client's settings and the world, because it goes into the hash that signs
    /// requests and the two sides must agree.
    /// </summary>
    private const string IntegrityText = "abcde";

    private readonly string _folder = Directory.CreateTempSubdirectory("accounts").FullName;

    public GameServerTest(SfcErrorHandlingBehavior errorHandling = SfcErrorHandlingBehavior.AttemptToRecover)
    {
        Client.Configure(new JsonObject
        {
            ["Environment"] = "Local",
            ["GamePrefix"] = "kelvar",
            ["GameKey"] = "KELVAR",
            ["GameVersion"] = "2.0.0",
            ["Timeout"] = 15000,
            ["KeepAliveTimeout"] = 20000,
            ["SfcNbRetries"] = 2,
            ["SfcErrorHandling"] = (int)errorHandling,
            ["SfcOfflineQueueing"] = (int)SfcOfflineQueueingBehavior.CriticalOnly,
            ["GameServerIntegrityText"] = IntegrityText,
        });
        World = new ServiceWorld(_folder, Client.Stage.Clock, new Random(1), IntegrityText);
        Server = new GameServerHost(World, port: 0, typeof(GameServerTest).Assembly);
    }

    public TestFramework Client { get; } = new();

    public ServiceWorld World { get; }

    public GameServerHost Server { get; private set; }

    public IGameServer Session => Client.Get<IGameServer>();

    public LoginVisitorRequest NewLogin(string name = "Ana", string secret = "secret")
    {
        var request = new LoginVisitorRequest { Name = name, SecretKey = secret };
        // Fills in what a login needs beyond name and secret, so each attempt should start from a
        // new request.
        Client.Get<ILoginRequestHelper>().Fill(request);
        return request;
    }

    public void LogIn(string name = "Ana") => Wait(Session.ConnectAsync(NewLogin(name), "127.0.0.1", Server.Port, secure: false));

    public T Wait<T>(Task<T> work) => Client.Wait(work);

    /// <summary>
    /// A failed task throws its own exception here, not an AggregateException; tests rely on that
    /// when they assert the exact type.
    /// </summary>
    public void Wait(Task work) => Client.Wait(work);

    public void WaitUntil(Func<bool> condition) => Client.WaitUntil(condition);

    /// <summary>Lets time pass, but none while an answer is due: a server that the machine has no time for would be too late.</summary>
    public void Pass(TimeSpan time)
    {
        var (end, unanswered) = (Client.Stage.Clock.GetUtcNow() + time, Client.Get<ISfcPendingList>());
        while (Client.Stage.Clock.GetUtcNow() < end)
        {
            WaitUntil(() => unanswered.IsEmpty);
            // Steps of 0.1 seconds keep time from leaping past an answer, as the pending list is
            // checked before each one.
            Client.Stage.Run(seconds: 0.1f);
        }
    }

    public void Dispose()
    {
        // The client goes first, then the server, and the folder last, since the server stores its
        // accounts in it.
        Client.Dispose();
        Server.DisposeAsync().AsTask().Wait(Transport.Limit);
        Directory.Delete(_folder, recursive: true);
    }
}
