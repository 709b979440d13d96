using System.Collections.Concurrent;
using System.Runtime.CompilerServices;
using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Kelvar.Engine;
using Kelvar.LocalServices;
using Kelvar.Navigation;
using OmbrelNet.Authentication;
using OmbrelNet.Framework;
using Zodireru.Mvc;

namespace Kelvar.Game.Tests.Core;

/// <summary>
/// The game as the program starts it, on a stage without a window, with a data folder and services of its own. An error in
/// its log fails the test.
/// </summary>
public sealed class TestGame : IDisposable
{
    private const string Secret = "abcde";
    private const float LongestFrame = 0.25f;

    private static readonly TimeSpan Patience = TimeSpan.FromSeconds(60);

    private readonly string _oldData = Device.PersistentDataPath;
    private readonly Action<LogLevel, string> _oldSink = Log.Sink;
    private readonly ConcurrentQueue<string> _errors = [];
    private readonly bool _keepsDisk;
    private readonly int _seed;

    /// <summary>Those of the game server and of the web. The services come back to them after they were killed.</summary>
    private readonly (ReservedPort Game, ReservedPort Web) _ports = (new(), new());
    private ServiceHost? _services;
    private bool _areServicesDown;

    /// <param name="disk">The folder of the game and its services when it is to outlive this game.</param>
    /// <param name="seed">Decides the chances of the services.</param>
    /// <param name="invitation">To play in another game's world, instead of one of its own.</param>
    public TestGame(string? disk = null, int seed = 1, Invitation? invitation = null)
    {
        // A test that fails in its constructor can't end its game, which would then spoil the next.
        if (Startup.AppIsBound)
        {
            Startup.ShutDown();
        }

        (_keepsDisk, _seed) = (disk != null, seed);
        Device.PersistentDataPath = disk ?? Directory.CreateTempSubdirectory("game").FullName;
        Log.Sink = (level, message) =>
        {
            if (level == LogLevel.Error)
            {
                _errors.Enqueue(message);
            }
            else if (level == LogLevel.Warning && !message.StartsWith("Work in the background", StringComparison.Ordinal))
            {
                Warnings.Enqueue(message);
            }
        };
        (_services, _areServicesDown) = invitation == null ? (StartServices(), false) : (null, true);
        var (port, webRoot, _) = invitation ?? Invite();
        ConfigurationOverrides.Set("GameServerPort", port);
        ConfigurationOverrides.Set("RootUrl", webRoot);
        ConfigurationOverrides.Set("ManifestUrl", $"{webRoot}manifest");
        ConfigurationOverrides.Set("GameServerIntegrityText", Secret);
    }

    public TestStage Stage { get; } = new();

    public ServiceHost Services => _services ?? throw new InvalidOperationException("This game is a guest in another's world.");

    /// <summary>Without the failures that nobody waited for: the garbage collector tells those, also of earlier games.</summary>
    public ConcurrentQueue<string> Warnings { get; } = [];

    public static ApplicationEventBus Application => ApplicationFacade.GetEventBus<ApplicationEventBus>();

    /// <summary>Calls the two entry points around the loading of the first scene and waits for the end of the binding.</summary>
    public void Start(bool acceptTerms = true)
    {
        Startup.BootstrapBeforeLoad();
        if (acceptTerms)
        {
            // Before the boot begins, which comes to the question within a frame or two.
            Application.BindingDone.ConnectOnce(static () => ApplicationFacade.GetService<TermsOfService>()!.Agree());
        }

        Stage.Stage.LoadScene(Startup.FirstScene);
        var start = Startup.BootstrapGame();
        RunUntil(() => start.IsCompleted);
        start.GetAwaiter().GetResult();
    }

    /// <summary>The same up to the moment from which popups can be shown.</summary>
    public void StartWithViews()
    {
        Start();
        var isReady = false;
        Application.NavigationReady.ConnectOnce(() => isReady = true);
        RunUntil(() => isReady);
    }

    /// <summary>Ends the services in the middle of whatever they do.</summary>
    /// <returns>What starts them again at the same addresses.</returns>
    public Action KillServices()
    {
        StopServices();
        return () => (_services, _areServicesDown) = (StartServices(), false);
    }

    /// <summary>Lets another game into the world of this one.</summary>
    public Invitation Invite() => new(Services.GameServer.Port, Services.Web.RootUrl, Stage.Clock.GetUtcNow());

    /// <summary>The errors logged since the last look, for tests that expect some.</summary>
    public IReadOnlyList<string> TakeErrors()
    {
        var errors = _errors.ToArray();
        _errors.Clear();
        return errors;
    }

    /// <summary>
    /// Runs frames until something holds. The time passes as it does outside, where the services are, but never so much at once that an
    /// answer is late because the machine was busy.
    /// </summary>
    /// <param name="pace">How many times as fast it passes instead.</param>
    /// <param name="what">What is waited for, for the message when it doesn't come.</param>
    public void RunUntil(Func<bool> condition, float pace = 1, [CallerArgumentExpression(nameof(condition))] string what = "") => RunUntil(condition, () => pace, what);

    /// <param name="pace">The same, asked anew for each frame.</param>
    public void RunUntil(Func<bool> condition, Func<float> pace, [CallerArgumentExpression(nameof(condition))] string what = "")
    {
        var (last, endurance, isThere) = (TimeProvider.System.GetTimestamp(), new Endurance(), false);
        SpinWait.SpinUntil(() =>
        {
            var now = TimeProvider.System.GetTimestamp();
            Stage.Run(seconds: Math.Min(LongestFrame, pace() * (float)TimeProvider.System.GetElapsedTime(last, now).TotalSeconds));
            last = now;
            return (isThere = condition()) || endurance.IsOver();
        });
        if (!isThere)
        {
            Assert.Fail($"Waited in vain for {what}. On the screen: {DescribeScreen()}.\n{string.Join('\n', _errors.Concat(Warnings))}");
        }
    }

    /// <summary>The popups, from the topmost on, and the views below them.</summary>
    public static string DescribeScreen() => ApplicationFacade.TryGetModel<KelvarNavigationModel>(out var screen) && screen.CurrentViews.Count + screen.PopupStack.Count > 0
        ? string.Join(", ", screen.PopupStack.Reverse().Select(static popup => popup.CurrentHandler?.GetType().Name).Concat(screen.CurrentViews.Keys.Select(static view => view.Name)))
        : $"the scene \"{Kelvar.Engine.Stage.Current.ActiveScene.Name}\"";

    public void Dispose()
    {
        Startup.ShutDown();
        ForgetContent();
        Stage.Dispose();
        ConfigurationOverrides.Clear();
        StopServices();
        _ports.Game.Dispose();
        _ports.Web.Dispose();
        if (!_keepsDisk)
        {
            Directory.Delete(Device.PersistentDataPath, recursive: true);
        }

        Device.PersistentDataPath = _oldData;
        Log.Sink = _oldSink;
        Assert.True(_errors.IsEmpty, string.Join("\n", _errors));
    }

    /// <summary>Its players are past the tutorials, unless a test says otherwise.</summary>
    private ServiceHost StartServices()
    {
        var services = ServiceHost.StartAsync(
            Path.Combine(Device.PersistentDataPath, "services"), Stage.Clock, new TestDice(_seed), Secret, _ports.Game.Number, _ports.Web.Number, typeof(TestGame).Assembly).Result;
        services.GameServer.World.SkipsTutorials = true;
        return services;
    }

    private void StopServices()
    {
        if (!_areServicesDown)
        {
            _areServicesDown = true;
            Services.DisposeAsync().AsTask().Wait(Patience);
        }
    }

    /// <summary>The content and the options end with the program, which lives on here.</summary>
    private static void ForgetContent()
    {
        DatabaseManager.FlushAll();
        OrvaneConfig.LoadedConfig = null;
        OrvaneConfig.OrvaneEnvConfig = null;
        AvailabilityConfig.Config = null;
    }
}
