using System.Collections;
using Kelvar.Engine;

namespace Zodireru.Toolbox;

/// <summary>
/// One object that outlives every scene and relays the engine's callbacks to plain objects as class-wide events, in order of
/// addition. It runs their routines too, and defers actions to the next frame.
/// </summary>
public sealed class RuntimeHook : Component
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

    /// <summary>Stops all of them. None may go on when what it works with has been torn down.</summary>
    public static void StopRoutines() => _instance?.StopAllRoutines();

    /// <summary>Runs the action in the next frame, after the listeners of <see cref="OnUpdate"/>.</summary>
    public static void ExecuteNextFrame(Action? action) => _nextFrame += action;

    protected override void OnCreated()
    {
        Stage.Current.FocusChanged += RelayFocus;
        Stage.Current.PauseChanged += RelayPause;
        Stage.Current.Quitting += RelayQuit;
    }

    protected override void OnFrame()
    {
        if (!_enabled)
        {
            return;
        }

        OnUpdate?.Invoke();
        if (_enabled)
        {
            _lastNextFrame?.Invoke();
            _lastNextFrame = null;
        }
    }

    protected override void OnLateFrame()
    {
        if (_enabled)
        {
            OnLateUpdate?.Invoke();
            _lastNextFrame = _nextFrame;
            _nextFrame = null;
        }
    }

    protected override void OnDestroyed()
    {
        Stage.Current.FocusChanged -= RelayFocus;
        Stage.Current.PauseChanged -= RelayPause;
        Stage.Current.Quitting -= RelayQuit;
        OnDispose?.Invoke();
        OnApplicationFocused = OnApplicationPaused = null;
        OnApplicationQuits = OnUpdate = OnLateUpdate = OnDispose = _nextFrame = _lastNextFrame = null;
    }

    private void RelayFocus(bool focused)
    {
        if (_enabled)
        {
            OnApplicationFocused?.Invoke(focused);
        }
    }

    private void RelayPause(bool paused)
    {
        if (_enabled)
        {
            OnApplicationPaused?.Invoke(paused);
        }
    }

    private void RelayQuit()
    {
        if (_enabled)
        {
            OnApplicationQuits?.Invoke();
        }
    }

    /// <summary>Repeats an action after every so many seconds of game time, until it is disposed.</summary>
    public sealed class TimedEvent : IDisposable
    {
        private readonly Routine? _routine;

        /// <param name="action">What to repeat.</param>
        /// <param name="delay">Seconds of game time between two runs.</param>
        /// <param name="firstInvoke">Whether the first run happens now.</param>
        public TimedEvent(Action action, float delay, bool firstInvoke)
        {
            _routine = StartRoutine(Repeat(action, delay, firstInvoke));
        }

        public void Dispose() => StopRoutine(_routine);

        private static IEnumerator Repeat(Action action, float delay, bool firstInvoke)
        {
            if (firstInvoke)
            {
                action();
            }

            var wait = new WaitForSeconds(delay);
            while (true)
            {
                yield return wait;
                action();
            }
        }
    }
}
