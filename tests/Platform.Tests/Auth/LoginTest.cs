using System.Collections;
using System.Text.Json.Nodes;
using Kelvar.Engine;
using Kelvar.LocalServices;
using Kelvar.LocalServices.Accounts;
using Kelvar.Platform.Tests.Core;
using Kelvar.Platform.Tests.Http;
using OmbrelNet.Authentication;
using OmbrelNet.Framework;
using OmbrelNet.GameServer;
using OmbrelNet.WebServices;

namespace Kelvar.Platform.Tests.Auth;

/// <summary>A device with the client framework, and the services for it on loopback. The device can be started again.</summary>
internal sealed class LoginTest : IDisposable
{
    public const string Secret = "abcde";

    private readonly string _folder = Directory.CreateTempSubdirectory("login").FullName;
    private readonly Detour? _detour;

    /// <param name="withDetour">Whether the test wants to see or disturb the web requests.</param>
    public LoginTest(bool withDetour = false)
    {
        Services = ServiceHost.StartAsync(
            Path.Combine(_folder, "services"), TimeProvider.System, new Random(1), Secret, port: 0, webPort: 0, typeof(LoginTest).Assembly).Result;
        _detour = withDetour ? new Detour(Services.Web.RootUrl) : null;
        Client = StartDevice();
        Player.AcceptTerms = () => Client.Get<TermsOfService>().Agree();
    }

    public Detour Detour => _detour ?? throw new InvalidOperationException("This test talks to the services directly.");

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

    /// <summary>Has the status service ask for credentials to travel over the web services.</summary>
    public void UseSecureCredentials() => Detour.Rewrite("v3", static status => status["disableServices"]!.AsArray().Add("FORCEFBUNSAFELOGIN"));

    public void Link<TService>()
        where TService : LoginService => Run(Client.Get<TService>().AddCredentialTask.AddCredential(Player));

    public TRequest Send<TRequest>(TRequest request)
        where TRequest : Request
    {
        Run(request.Send());
        return request;
    }

    public void Run(IEnumerator routine) => WaitUntil(Start(routine));

    /// <summary>Gives what tells whether the routine has ended.</summary>
    public Func<bool> Start(IEnumerator routine)
    {
        var isDone = false;
        Client.Stage.Stage.Routines.Start(Follow());
        return () => isDone;

        IEnumerator Follow()
        {
            yield return routine;
            isDone = true;
        }
    }

    public void WaitUntil(Func<bool> condition) => Client.WaitUntil(condition);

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
        _detour?.Dispose();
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
        var root = _detour?.RootUrl ?? Services.Web.RootUrl;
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
            ["RootUrl"] = root,
            ["ManifestUrl"] = $"{root}manifest",
            [TestUserProof.GoogleUserKey] = GoogleUser,
        });
        return client;
    }
}
