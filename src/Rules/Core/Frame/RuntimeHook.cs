namespace Zodireru.Toolbox;

/// <summary>
/// Relays the frame loop's callbacks to plain objects as class-wide events, in order of addition, and defers actions to
/// the next frame.
/// </summary>
public sealed class RuntimeHook
{
    public static HookEvent<bool>? OnApplicationFocused;
    public static HookEvent<bool>? OnApplicationPaused;
    public static HookEvent? OnApplicationQuits;
    public static HookEvent? OnUpdate;
    public static HookEvent? OnLateUpdate;
    public static HookEvent? OnFixedUpdate;
    public static HookEvent? OnDispose;

    private static RuntimeHook? _instance;
    private static HookEvent? _nextFrame;
    private static HookEvent? _lastNextFrame;

    private bool _enabled = true;

    public static void Initialize() => _instance = new RuntimeHook();

    public static void Deinitialize()
    {
        _instance?.OnDestroyed();
        _instance = null;
    }

    public static void Enable() => _instance!._enabled = true;

    public static void Disable() => _instance!._enabled = false;

    /// <summary>Runs the action in the next frame, after the listeners of <see cref="OnUpdate"/>.</summary>
    public static void ExecuteNextFrame(Action action) => _nextFrame += action;

    /// <summary>Relays one whole frame.</summary>
    public static void RunFrame()
    {
        _instance?.Update();
        _instance?.LateUpdate();
    }

    private void Update()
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

    private void LateUpdate()
    {
        if (_enabled)
        {
            OnLateUpdate?.Invoke();
            _lastNextFrame = _nextFrame;
            _nextFrame = null;
        }
    }

    private void OnDestroyed()
    {
        OnDispose?.Invoke();
        OnApplicationFocused = OnApplicationPaused = null;
        OnApplicationQuits = OnUpdate = OnLateUpdate = OnFixedUpdate = OnDispose = _nextFrame = _lastNextFrame = null;
    }
}
