using Kelvar.Engine;

namespace Kelvar;

/// <summary>Sets a number of the animator when a state begins.</summary>
public sealed partial class SetFloatOnEnter : StateHook
{
    [Authored] private float _value;
    [Authored] private string _floatParam = "";

    protected override void OnStateEntered(Animator animator, StateInfo state) => animator.SetFloat(_floatParam, _value);
}
