using Kelvar.Engine;

namespace Kelvar;

public enum StateMachineBehaviourEvent
{
    Enter = 0,
    Exit = 1,
}

/// <summary>Lets code hear when the animator on its object enters or leaves a state that tells of it.</summary>
public sealed partial class StateMachineBehaviourEventListener : Component
{
    /// <summary>The listener, what happened, and the name of the state.</summary>
    public event Action<StateMachineBehaviourEventListener, StateMachineBehaviourEvent, string>? OnStateMachineBehaviourEvent;

    public void OnStateMachineBehaviourEventEnter(string stateName) => OnStateMachineBehaviourEvent?.Invoke(this, StateMachineBehaviourEvent.Enter, stateName);

    public void OnStateMachineBehaviourEventExit(string stateName) => OnStateMachineBehaviourEvent?.Invoke(this, StateMachineBehaviourEvent.Exit, stateName);
}
