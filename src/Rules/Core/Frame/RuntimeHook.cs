using System.Collections;
using Kelvar.Engine;

namespace Zodireru.Toolbox;

/// <summary>
/// One object that outlives every scene and relays the engine's callbacks to plain objects as class-wide events, in order of
/// addition. It runs their routines too, and defers actions to the next frame.
/// </summary>
public sealed partial class RuntimeHook : Component
{
    public static HookEvent<bool>? OnApplicationFocused;
    public static HookEvent<bool>? OnApplicationPaused;
    public static HookEvent? OnApplicationQuits;
    public static HookEvent? OnUpdate;
    public static HookEvent? OnLateUpdate;
    public static HookEvent? OnDispose;

    private static RuntimeHook? _instance;
    private static HookEvent? _nextFrame;
    private static HookEvent? _lastNextFrame;

    private bool _enabled = true;

    private static RuntimeHook Instance =>
        _instance ?? throw new InvalidOperationException("The frame hook doesn't run: RuntimeHook.Initialize comes first.");

    public static void Initialize()
    {
        var hook = new GameObject(nameof(RuntimeHook));
        hook.SurviveSceneLoads();
        _instance = null;
        _instance = hook.AddComponent<RuntimeHook>();
    }

    /// <summary>Ends the hook at the end of the frame: its routines stop and every event loses its listeners.</summary>
    public static void Deinitialize()
    {
        _instance?.GameObject.Destroy();
        _instance = null;
    }

    public static void Enable() => Instance._enabled = true;

    /// <summary>Relays nothing from now on. The routines run on.</summary>
    public static void Disable() => Instance._enabled = false;

    /// <summary>Runs a routine on behalf of a plain object; its first step runs inside this call.</summary>
    public static new Routine? StartRoutine(IEnumerator? routine) =>
        routine == null ? null : ((Component)Instance).StartRoutine(routine);

    public static void StopRoutine(Routine? routine) => routine?.Stop();

    /// <summary>Runs the action in the next frame, after the listeners of <see cref="OnUpdate"/>.</summary>
    public static void ExecuteNextFrame(Action? action) => _nextFrame += action;
}
