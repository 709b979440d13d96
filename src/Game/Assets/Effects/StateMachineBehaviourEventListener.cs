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

    /// <summary>For those who wait for the end of one state.</summary>
    public void WhenLeft(string stateName, Action action) => OnStateMachineBehaviourEvent += (_, happened, state) =>
    {
        if (happened == StateMachineBehaviourEvent.Exit && state == stateName)
        {
            action();
        }
    };

    public void OnStateMachineBehaviourEventEnter(string stateName) => OnStateMachineBehaviourEvent?.Invoke(this, StateMachineBehaviourEvent.Enter, stateName);

    public void OnStateMachineBehaviourEventExit(string stateName) => OnStateMachineBehaviourEvent?.Invoke(this, StateMachineBehaviourEvent.Exit, stateName);
}
