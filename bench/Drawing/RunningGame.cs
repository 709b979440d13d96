using System.Diagnostics;
using System.Numerics;
using Kelvar.Desktop.Commands;
using Kelvar.Desktop.Services;
using Kelvar.Engine;
using Kelvar.Navigation;
using Zodireru.Mvc;

namespace Kelvar.Benchmarks.Drawing;

/// <summary>The real game in a window, as the veteran, with services of its own, on the data folder that is set.</summary>
internal sealed class RunningGame : IDisposable
{
    public const int Width = 720;
    public const int Height = 1280;

    private static readonly TimeSpan FrameLength = TimeSpan.FromSeconds(1.0 / 60);
    private static readonly TimeSpan Patience = TimeSpan.FromSeconds(15);

    private readonly OwnServices _services;
    private readonly List<GameObject> _under = [];
    private readonly GameWindow _window;
    private readonly StageHost _host;

    /// <summary>Returns when the player stands in the village.</summary>
    public RunningGame(TimeProvider clock, DrawnBy drawnBy)
    {
        StartProfile.Begin("game");
        _services = OwnServices.Start("--player", "veteran");
        PlayCommand.Automate();
        Stage = Stage.Open(clock);
        _window = new GameWindow("Benchmark", Width, Height, drawnBy);
        _host = new StageHost(_window, Stage) { Hurries = true };
        _services.WaitForAddresses().Apply();
        Startup.BootstrapBeforeLoad();
        Stage.LoadScene(Startup.FirstScene);
        var start = Startup.BootstrapGame();
        while (!start.IsFaulted && (!start.IsCompleted || SplashScreenView.IsShown))
        {
            _host.RunFrame();
        }

        start.GetAwaiter().GetResult();
        _host.Hurries = false;
        using var process = Process.GetCurrentProcess();
        StartedIn = TimeProvider.System.GetUtcNow() - process.StartTime;
        GoHome();
    }

    public static KelvarNavigationModel Screen => ApplicationFacade.GetModel<KelvarNavigationModel>();

    public Stage Stage { get; }

    /// <summary>From the start of the process until the splash screen had gone.</summary>
    public TimeSpan StartedIn { get; }

    /// <summary>Milliseconds that each frame took, without the wait for the next.</summary>
    public List<double> Frames { get; } = [];

    /// <summary>While false, the window is left to someone else's renderer.</summary>
    public bool DrawsFrames
    {
        set => _host.DrawsFrames = value;
    }

    public void RunFrame()
    {
        var start = Stopwatch.GetTimestamp();
        Stage.RunFrame();
        var taken = Stopwatch.GetElapsedTime(start);
        Frames.Add(taken.TotalMilliseconds);
        if (taken < FrameLength)
        {
            Task.Delay(FrameLength - taken, TimeProvider.System).Wait();
        }
    }

    public void RunUntil(Func<bool> condition, string what)
    {
        for (var watch = Stopwatch.StartNew(); !condition(); RunFrame())
        {
            if (watch.Elapsed > Patience)
            {
                throw new TimeoutException($"Waited in vain for {what}; the game shows {Screen.CurrentView?.GetType().Name}.");
            }
        }
    }

    public void Pass(double seconds)
    {
        var watch = Stopwatch.StartNew();
        RunUntil(() => watch.Elapsed.TotalSeconds >= seconds, "time to pass");
    }

    /// <summary>Presses the first object that has that name, or a component of that name, and can be reached. The next frame sees the finger go up.</summary>
    public void Tap(string name)
    {
        Vector2? place = null;
        RunUntil(() => (place = FindPlace(name)) != null, $"\"{name}\"");
        Stage.Input.MovePointer(place!.Value);
        Stage.Input.PressPointer();
        RunFrame();
        Stage.Input.ReleasePointer();
    }

    /// <summary>Backs out of everything.</summary>
    public void GoHome()
    {
        for (Pass(0.5); Screen is not { CurrentView: HomeView, CurrentPopup: null }; Pass(0.5))
        {
            if (Screen.CurrentPopup == null)
            {
                ApplicationFacade.GetManager<KelvarNavigationManager>().LoadMenuViewsWith<HomeView>(removeLoadScreen: true);
            }
            else
            {
                Stage.Input.PressKey(Key.Back);
            }
        }
    }

    public void Dispose()
    {
        Startup.ShutDown();
        _host.Dispose();
        _window.Dispose();
        _services.Dispose();
    }

    private Vector2? FindPlace(string name)
    {
        var all = Stage.Scenes.SelectMany(scene => scene.Roots).SelectMany(root => root.GetComponentsInChildren<Component>());
        foreach (var box in all.Where(part => part.GameObject.Name == name || part.GetType().Name == name).Select(part => part.GameObject.Transform))
        {
            var middle = StageSpace.ToStage(box.TransformPoint(new Vector3(box.Rect.Center, 0)));
            _under.Clear();
            Stage.Pointer.FindAt(middle, _under);
            if (_under is [var hit, ..] && hit.Transform.IsChildOf(box) && box.GetComponent<Widget>() is not { Interactable: false })
            {
                return middle;
            }
        }

        return null;
    }
}
