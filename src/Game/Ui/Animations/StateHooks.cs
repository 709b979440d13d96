using Kelvar.Engine;

namespace Kelvar;

/// <summary>Sets a trigger of the animator when a state begins or ends.</summary>
public sealed partial class SetTrigger : StateHook
{
    [Authored] private Trigger _triggerOn;
    [Authored] private string _triggerParameter = "";

    public enum Trigger
    {
        OnEnter = 0,
        OnExit = 1,
    }

    protected override void OnStateEntered(Animator animator, StateInfo state) => SetOn(Trigger.OnEnter, animator);

    protected override void OnStateLeft(Animator animator, StateInfo state) => SetOn(Trigger.OnExit, animator);

    private void SetOn(Trigger moment, Animator animator)
    {
        if (_triggerOn == moment)
        {
            animator.SetTrigger(_triggerParameter);
        }
    }
}

/// <summary>Hides the object when a state begins.</summary>
public sealed partial class DeactivateOnEnter : StateHook
{
    protected override void OnStateEntered(Animator animator, StateInfo state) => animator.GameObject.Active = false;
}

/// <summary>Removes the object when a state begins.</summary>
public sealed partial class DestroyOnEnter : StateHook
{
    protected override void OnStateEntered(Animator animator, StateInfo state) => animator.GameObject.Destroy();
}

/// <summary>Removes the object when a state ends.</summary>
public sealed partial class DestroyOnExit : StateHook
{
    protected override void OnStateLeft(Animator animator, StateInfo state) => animator.GameObject.Destroy();
}

/// <summary>Tells the listener on the object when a state begins and ends.</summary>
public sealed partial class DispatchStateEvents : StateHook
{
    protected override void OnStateEntered(Animator animator, StateInfo state) =>
        animator.GetComponent<StateMachineBehaviourEventListener>()?.OnStateMachineBehaviourEventEnter(state.Name);

    protected override void OnStateLeft(Animator animator, StateInfo state) =>
        animator.GetComponent<StateMachineBehaviourEventListener>()?.OnStateMachineBehaviourEventExit(state.Name);
}
