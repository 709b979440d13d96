namespace Kelvar.Engine;

/// <summary>Does something when its object's animator enters or leaves a state. It stands beside the animator, once for each state.</summary>
public abstract partial class StateHook : Component
{
    /// <summary>Name of the state.</summary>
    [Authored]
    public string State { get; set; } = "";

    protected virtual void OnStateEntered(Animator animator, StateInfo state)
    {
    }

    protected virtual void OnStateLeft(Animator animator, StateInfo state)
    {
    }

    internal static void Enter(Animator animator, StateInfo state)
    {
        var components = animator.GameObject.Components;
        for (var i = 0; i < components.Count; i++)
        {
            if (components[i] is StateHook hook && hook.State == state.Name)
            {
                hook.OnStateEntered(animator, state);
            }
        }
    }

    internal static void Leave(Animator animator, StateInfo state)
    {
        var components = animator.GameObject.Components;
        for (var i = 0; i < components.Count; i++)
        {
            if (components[i] is StateHook hook && hook.State == state.Name)
            {
                hook.OnStateLeft(animator, state);
            }
        }
    }
}
