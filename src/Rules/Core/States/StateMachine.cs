namespace Kelvar;

/// <summary>Tells which state a <see cref="StateMachine"/> was set to.</summary>
public sealed class StateMachineEventArgs(int id) : EventArgs
{
    public int Id { get; } = id;
}

/// <summary>A table of states of which one is current. There is none until the first <see cref="SetState"/>.</summary>
public sealed class StateMachine(State[] states)
{
    private State[] _states = states;
    private State? _currentState;

    /// <summary>Raised after a change; when entering a state set another one, the inner change comes first.</summary>
    public event EventHandler<StateMachineEventArgs>? OnStateChanged;

    /// <summary>The current identifier, or the length of the table while there is no current state.</summary>
    public int GetCurrentState() => _currentState?.Identifier ?? _states.Length;

    /// <summary>Leaves the current state and enters another. The current one is entered again only by force.</summary>
    public void SetState(int id, bool force)
    {
        if (!force && _currentState?.Identifier == id)
        {
            return;
        }

        _currentState?.OnExit?.Invoke();
        _currentState = _states[id];
        _currentState.OnEnter?.Invoke();
        OnStateChanged?.Invoke(this, new StateMachineEventArgs(id));
    }

    public void Update() => _currentState?.OnUpdate?.Invoke();

    public void Clear()
    {
        _currentState = null;
        _states = [];
    }
}
