/*
 * Passes the stage's and the frame's callbacks on to the static events while the hook is enabled.
 * Deferred actions go through two lists: the late frame moves those collected in _nextFrame to
 * _lastNextFrame, and the next frame runs them after OnUpdate. Destruction detaches the relays and
 * empties the events.
 */
using Kelvar.Engine;

namespace Zodireru.Toolbox;

public sealed partial class RuntimeHook
{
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
        // Asked again because a listener of OnUpdate may have disabled the hook.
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
            // Moved after OnLateUpdate, so what its listeners defer also runs in the next frame.
            // An action deferred while this list runs lands in _nextFrame and waits one frame
            // more.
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
        // Static fields outlive the object, so its listeners are dropped here, after OnDispose has
        // reached its own.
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
}
