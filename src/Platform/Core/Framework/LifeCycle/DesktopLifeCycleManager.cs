/*
 * Translates the stage's pause and quit events into the transitions of LifeCycleManager, which
 * supplies any step left out between them.
 */
using Kelvar.Engine;
using Ombrel.Support;

namespace OmbrelNet.Framework.Implementation;

/// <summary>Follows the program's window. Leaving the program counts as a stop.</summary>
[Service(typeof(ILifeCycleManager))]
public sealed class DesktopLifeCycleManager : LifeCycleManager, IDisposable
{
    /// <summary>
    /// Kept so that Dispose unsubscribes from the very object subscribed to, even if Stage.Current
    /// has changed since.
    /// </summary>
    private readonly Stage _stage = Stage.Current;

    public DesktopLifeCycleManager()
    {
        _stage.PauseChanged += OnPauseChanged;
        _stage.Quitting += OnStop;
    }

    public void Dispose()
    {
        _stage.PauseChanged -= OnPauseChanged;
        _stage.Quitting -= OnStop;
    }

    private void OnPauseChanged(bool paused)
    {
        if (paused)
        {
            OnPause();
        }
        else
        {
            OnResume();
        }
    }
}
