using Hook = Kelvar.Engine.Component.Hook;

namespace Kelvar.Engine;

/// <summary>
/// The running engine: the tree of objects and the frame that moves it. A host opens it, feeds its input,
/// calls <see cref="RunFrame"/> and draws when asked to.
/// </summary>
public sealed partial class Stage
{
    private static Stage? _current;

    private readonly List<Component> _toStart = [];
    private readonly HookList _frame = new(FrameHooks.Frame, Hook.Frame);
    private readonly HookList _animate = new(FrameHooks.Animate, Hook.Animate);
    private readonly HookList _lateFrame = new(FrameHooks.LateFrame, Hook.LateFrame);
    private readonly HookList _laidOut = new(FrameHooks.LaidOut, Hook.LaidOut);
    private readonly Action _runPosted;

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

    /// <summary>Takes mistakes of hooks, routines and listeners, which never end a frame. By default they go to the log.</summary>
    public Action<string, Exception> Report { get; set; } = Log.Error;

    internal Destruction Destruction { get; } = new();

    /// <summary>Starts the engine on the calling thread, which is the main thread from now on.</summary>
    public static Stage Open(TimeProvider clock)
    {
        FrameTime.Start(clock);
        Sound.Open(silent: true);
        return _current = new Stage();
    }

    public void RunFrame()
    {
        FrameTime.BeginFrame();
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
}
