using System.Text.Json.Nodes;
using Kelvar.Engine;
using Kelvar.LocalServices;
using Kelvar.LocalServices.Accounts;
using Kelvar.Platform.Tests.Core;
using OmbrelNet.Authentication;
using OmbrelNet.Framework;
using OmbrelNet.GameServer;

namespace Kelvar.Platform.Tests.Auth;

/// <summary>A device with the client framework, and the services for it on loopback. The device can be started again.</summary>
internal sealed class LoginTest : IDisposable
{
    private const string Secret = "abcde";

    private readonly string _folder = Directory.CreateTempSubdirectory("login").FullName;

    public LoginTest()
    {
        Services = ServiceHost.StartAsync(Path.Combine(_folder, "services"), TimeProvider.System, new Random(1), Secret, port: 0, webPort: 0).Result;
        Client = StartDevice();
    }

    public ServiceHost Services { get; }

    public AccountStore Accounts => Services.GameServer.World.Accounts;

    public TestFramework Client { get; private set; }

    public Bootstrap Bootstrap => Client.Get<Bootstrap>();

    public long AccountId => Client.Get<IAccountInformation>().AccountId();

    public Player Player { get; } = new();

    /// <summary>Who is signed in with Google on the device; it counts from the next start.</summary>
    public string GoogleUser { get; set; } = "";

    /// <summary>Runs the whole login to its end, whatever that is.</summary>
    public void LogIn()
    {
        Run(Bootstrap.Run(new Bootstrap.Args { Listener = Player }));
        Assert.Null(Bootstrap.Error);
        Assert.True(Bootstrap.Continue);
    }

    public void Run(System.Collections.IEnumerator routine)
    {
        var isDone = false;
        Client.Stage.Stage.Routines.Start(Follow());
        WaitUntil(() => isDone);

        System.Collections.IEnumerator Follow()
        {
            yield return routine;
            isDone = true;
        }
    }

    public void WaitUntil(Func<bool> condition) => Assert.True(
        SpinWait.SpinUntil(
            () =>
            {
                Client.Stage.Run(seconds: 0);
                return condition();
            },
            TimeSpan.FromSeconds(30)),
        "It took too long.");

    /// <summary>Copies everything that the device has on disk at this moment.</summary>
    public string TakeDisk()
    {
        var copy = Path.Combine(_folder, Guid.NewGuid().ToString());
        Copy(Device.PersistentDataPath, copy);
        return copy;
    }

    /// <summary>Starts the device again: with what is on its disk, with an earlier state of it, or with an empty one.</summary>
    public void Restart(string? disk)
    {
        Client.Dispose();
        Client = StartDevice();
        if (disk != null)
        {
            Copy(disk, Device.PersistentDataPath);
        }
    }

    public void Dispose()
    {
        Client.Dispose();
        ConfigurationOverrides.Clear();
        Services.DisposeAsync().AsTask().Wait(TimeSpan.FromSeconds(30));
        Directory.Delete(_folder, recursive: true);
    }

    private static void Copy(string from, string to)
    {
        foreach (var file in Directory.Exists(from) ? Directory.GetFiles(from, "*", SearchOption.AllDirectories) : [])
        {
            var target = Path.Combine(to, Path.GetRelativePath(from, file));
            Directory.CreateDirectory(Path.GetDirectoryName(target)!);
            File.Copy(file, target, overwrite: true);
        }
    }

    private TestFramework StartDevice()
    {
        var client = new TestFramework();
        client.Configure(new JsonObject
        {
            ["Environment"] = "Local",
            ["GamePrefix"] = "kelvar",
            ["GameKey"] = "KELVAR",
            ["GameVersion"] = "2.0.0",
            ["Timeout"] = 15000,
            ["KeepAliveTimeout"] = 20000,
            ["SfcNbRetries"] = 2,
            ["SfcErrorHandling"] = (int)SfcErrorHandlingBehavior.AttemptToRecover,
            ["SfcOfflineQueueing"] = (int)SfcOfflineQueueingBehavior.CriticalOnly,
            ["GameServerIntegrityText"] = Secret,
            ["RootUrl"] = Services.Web.RootUrl,
            ["ManifestUrl"] = $"{Services.Web.RootUrl}manifest",
            [TestUserProof.GoogleUserKey] = GoogleUser,
        });
        return client;
    }
}
