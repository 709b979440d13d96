using SkiaSharp;
using Hook = Kelvar.Engine.Component.Hook;

namespace Kelvar.Engine;

/// <summary>
/// The running engine: the tree of objects and the frame that moves it. A host opens it, feeds its input,
/// calls <see cref="RunFrame"/> and draws when asked to.
/// </summary>
public sealed class Stage
{
    /// <summary>The name of the scene without objects, which is always there to be loaded.</summary>
    public const string EmptyScene = "Empty";

    private static Stage? _current;

    private readonly List<Component> _toStart = [];
    private readonly HookList _frame = new(FrameHooks.Frame, Hook.Frame);
    private readonly HookList _animate = new(FrameHooks.Animate, Hook.Animate);
    private readonly HookList _lateFrame = new(FrameHooks.LateFrame, Hook.LateFrame);
    private readonly HookList _laidOut = new(FrameHooks.LaidOut, Hook.LaidOut);
    private readonly Action _runPosted;
    private readonly List<Scene> _scenes;
    private readonly List<Camera> _cameras = [];

    /// <summary>
    /// Loads a scene: the template of that name, whose children become the scene's roots. Their created hooks run inside this call.
    /// None when there is no such template.
    /// </summary>
    public SceneOperation? LoadScene(string name, SceneMode mode = SceneMode.Single)
    {
        var template = name == EmptyScene ? null : Templates.Find(name);
        if (template is null && name != EmptyScene)
        {
            return null;
        }

        var loaded = new Scene(name);
        _scenes.Add(loaded);
        if (mode == SceneMode.Single)
        {
            ActiveScene = loaded;
            foreach (var old in _scenes.Where(scene => scene != loaded && scene != PermanentScene).ToList())
            {
                UnloadScene(old);
            }
        }

        if (template is not null)
        {
            foreach (var root in Copier.Copy(template).Transform.Children)
            {
                root.MoveTo(loaded);
            }
        }

        return new SceneOperation(loaded);
    }

    private Stage()
    {
        PermanentScene = new Scene("Permanent");
        _scenes = [new Scene(EmptyScene), PermanentScene];
        ActiveScene = _scenes[0];
        Pointer = new Pointer(this);
        _runPosted = Context.RunPosted;
    }

    public static Stage Current =>
        _current ?? throw new InvalidOperationException("No stage is open. The program opens one before its first frame; a test makes a TestStage.");

    /// <summary>Work from other threads and from awaits runs here, at the start of each frame.</summary>
    public MainThreadContext Context { get; } = MainThreadContext.Install();

    /// <summary>Where the host puts what the player does.</summary>
    public InputQueue Input { get; } = new();

    public Pointer Pointer { get; }

    public Touches Touches { get; } = new();

    public Keyboard Keyboard { get; } = new();

    public RoutineRunner Routines { get; } = new();

    public LayoutQueue Layout { get; } = new();

    /// <summary>The handlers of <see cref="CanvasUpdateRegistry"/>, which end with their stage.</summary>
    internal event Action? BeforeLayout;

    /// <summary>Runs when all sizes and places are final: what follows others catches up here.</summary>
    public event Action? AfterLayout;

    /// <summary>The host draws the finished frame here.</summary>
    public event Action? Drawing;

    /// <summary>The host's picture of the screens as they stand now, without popups. None where nobody looks.</summary>
    public Func<SKImage?>? TakeStill { get; set; }

    /// <summary>Moves the screens while one takes the place of another.</summary>
    internal ScreenFade? Arrival { get; set; }

    /// <summary>Takes mistakes of hooks, routines and listeners, which never end a frame. By default they go to the log.</summary>
    public Action<string, Exception> Report { get; set; } = Log.Error;

    internal Destruction Destruction { get; } = new();

    /// <summary>Starts the engine on the calling thread, which is the main thread from now on.</summary>
    /// <param name="dice">For chances that come again; none for any.</param>
    public static Stage Open(TimeProvider clock, Random? dice = null)
    {
        FrameTime.Start(clock);
        Chance.Start(dice);
        Sound.Open();
        return _current = new Stage();
    }

    public void RunFrame()
    {
        FrameTime.BeginFrame(isInSight: !IsPaused);
        Input.Dispatch(Pointer, Touches, Keyboard);
        Try(_runPosted, "Posted work");
        StartNew();
        _frame.Run();
        Routines.Step();
        _animate.Run();
        StartNew();
        _lateFrame.Run();
        Try(BeforeLayout, "A listener before layout");
        Layout.Settle();
        _laidOut.Run();
        Try(AfterLayout, "A listener after layout");
        Layout.Settle();
        Try(Drawing, "Drawing");
        Sound.Update();
        Routines.StepEndOfFrame();
        Destruction.Finish();
    }

    internal void Enter(Component component)
    {
        var hooks = FrameHookTable.Of(component);
        _frame.Add(component, hooks);
        _animate.Add(component, hooks);
        _lateFrame.Add(component, hooks);
        _laidOut.Add(component, hooks);
        if (!component.Started)
        {
            _toStart.Add(component);
        }
    }

    internal void Leave(Component component)
    {
        var hooks = FrameHookTable.Of(component);
        _frame.Remove(component, hooks);
        _animate.Remove(component, hooks);
        _lateFrame.Remove(component, hooks);
        _laidOut.Remove(component, hooks);
    }

    private void StartNew()
    {
        for (var i = 0; i < _toStart.Count; i++)
        {
            var component = _toStart[i];
            if (component is { Running: true, Started: false, Exists: true })
            {
                component.Started = true;
                Hook.Run(component, Hook.Start);
            }
        }

        _toStart.Clear();
    }

    private void Try(Action? step, string name)
    {
        try
        {
            step?.Invoke();
        }
        catch (Exception error)
        {
            Report($"{name} failed", error);
        }
    }

    /// <summary>Whether the player is in the program's window.</summary>
    public bool HasFocus { get; private set; } = true;

    /// <summary>Whether the program's window is out of sight.</summary>
    public bool IsPaused { get; private set; }

    /// <summary>The program's window gained (true) or lost (false) the input focus.</summary>
    public event Action<bool>? FocusChanged;

    /// <summary>The program went out of sight (true) or came back (false).</summary>
    public event Action<bool>? PauseChanged;

    public event Action? Quitting;

    /// <summary>Frames a second that the host aims at; 0 for as many as the screen shows.</summary>
    public int TargetFrameRate { get; set; }

    /// <summary>The most pixels across that the host draws before it stretches the picture to the window; none for no limit.</summary>
    public int? MaxRenderWidth { get; set; }

    /// <summary>Whether a frame may pause for drawings that appear for the first time. Behind something that covers the stage it needn't.</summary>
    public bool WaitsForDrawings { get; set; } = true;

    /// <summary>The host ends the program after the running frame.</summary>
    public bool HasQuit { get; private set; }

    /// <summary>What happens instead of the program's end when its window is closed, or the system wants it to end.</summary>
    public Action? CloseAsked { get; set; }

    /// <summary>Called by the host.</summary>
    public void AskToClose()
    {
        if (CloseAsked is { } ask)
        {
            Try(ask, "The answer to the closing of the window");
        }
        else
        {
            Quit();
        }
    }

    /// <summary>Called by the host.</summary>
    public void ChangeFocus(bool focused)
    {
        HasFocus = focused;
        Try(() => FocusChanged?.Invoke(focused), "A listener of the focus");
    }

    /// <summary>
    /// Called by the host, also where nothing has changed: a window that is no longer maximised counts as restored too. Nobody wants to search
    /// for the window that plays, so a paused stage falls silent.
    /// </summary>
    public void ChangePause(bool paused)
    {
        if (IsPaused == paused)
        {
            return;
        }

        IsPaused = Sound.Mixer.IsHushed = paused;
        Try(() => PauseChanged?.Invoke(paused), "A listener of the pause");
    }

    /// <summary>Ends the program, whatever is under way.</summary>
    public void Quit()
    {
        if (!HasQuit)
        {
            HasQuit = true;
            Try(Quitting, "A listener of the end");
        }
    }

    /// <summary>New objects without a parent stand here.</summary>
    public Scene ActiveScene
    {
        get;
        set => field = _scenes.Contains(value) ? value : throw new InvalidOperationException($"The scene {value.Name} is not loaded.");
    }

    /// <summary>Its objects stay when scenes are exchanged.</summary>
    public Scene PermanentScene { get; }

    public IReadOnlyList<Scene> Scenes => _scenes;

    /// <summary>All active cameras, in the order in which they draw.</summary>
    public IReadOnlyList<Camera> Cameras => _cameras;

    public AmbientLight Ambient { get; } = new();

    public Scene? FindScene(string name) => _scenes.Find(scene => scene.Name == name);

    /// <summary>The first active component of a class in all scenes, for the few things that there is only one of.</summary>
    public T? FindComponent<T>() where T : class
    {
        foreach (var root in _scenes.SelectMany(scene => scene.Roots))
        {
            if (root.GetComponentInChildren<T>() is { } found)
            {
                return found;
            }
        }

        return null;
    }

    /// <summary>Destroys all objects of a scene and forgets it.</summary>
    public SceneOperation UnloadScene(Scene scene)
    {
        foreach (var root in scene.Roots.ToList())
        {
            root.Destroy();
        }

        if (scene != PermanentScene)
        {
            _scenes.Remove(scene);
        }

        if (scene == ActiveScene)
        {
            ActiveScene = _scenes.Find(other => other != PermanentScene) ?? LoadScene(EmptyScene, SceneMode.Additive)!.Scene;
        }

        return new SceneOperation(scene);
    }

    internal void AddCamera(Camera camera)
    {
        var at = _cameras.FindIndex(other => other.Depth > camera.Depth);
        _cameras.Insert(at < 0 ? _cameras.Count : at, camera);
    }

    internal void RemoveCamera(Camera camera) => _cameras.Remove(camera);
}

public enum SceneMode
{
    /// <summary>Takes the place of all loaded scenes. What stands in the permanent scene stays.</summary>
    Single,

    /// <summary>Joins the loaded scenes.</summary>
    Additive,
}

/// <summary>The loading or unloading of a scene. Content is local, so it is done when the call returns.</summary>
public sealed class SceneOperation(Scene scene) : AsyncOperation
{
    public Scene Scene { get; } = scene;

    public override bool IsDone => true;

    public override float Progress => 1;
}
