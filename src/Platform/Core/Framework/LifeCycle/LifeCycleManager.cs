/*
 * The state moves one step at a time between Stopped, Visible and Active, and each step raises one
 * event. It begins as Active, so the first event is a Pause.
 */
namespace OmbrelNet.Framework.Implementation;

/// <summary>Keeps the events in order, even when the host leaves one out.</summary>
public abstract class LifeCycleManager : ILifeCycleManager
{
    public event Action? Start;

    public event Action? Resume;

    public event Action? Pause;

    public event Action? Stop;

    public ApplicationState State { get; private set; } = ApplicationState.Active;

    protected void OnStart() => Move(ApplicationState.Stopped, ApplicationState.Visible, Start);

    protected void OnResume()
    {
        // From Stopped this raises Start and then Resume; from Visible it does nothing.
        OnStart();
        Move(ApplicationState.Visible, ApplicationState.Active, Resume);
    }

    protected void OnPause() => Move(ApplicationState.Active, ApplicationState.Visible, Pause);

    protected void OnStop()
    {
        OnPause();
        Move(ApplicationState.Visible, ApplicationState.Stopped, Stop);
    }

    private void Move(ApplicationState from, ApplicationState to, Action? listeners)
    {
        if (State == from)
        {
            // Set before the listeners run, so they read the new state.
            State = to;
            listeners?.Invoke();
        }
    }
}
