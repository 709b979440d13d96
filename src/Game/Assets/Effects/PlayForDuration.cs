using Kelvar.Engine;

namespace Kelvar;

/// <summary>
/// Sets a trigger when a state has lasted long enough. The stopwatch is a number of the animator, which somebody else sets
/// back, such as a <see cref="SetFloatOnEnter"/>: so the time goes on across an interruption.
/// </summary>
public sealed partial class PlayForDuration : StateHook
{
    [Authored] private float _duration;
    [Authored] private string _elapsedTimeParam = "";
    [Authored] private string _exitTrigger = "";

    private Animator? _inState;

    protected override void OnStateEntered(Animator animator, StateInfo state)
    {
        _inState = animator;
        animator.ResetTrigger(_exitTrigger);
    }

    protected override void OnStateLeft(Animator animator, StateInfo state) => _inState = null;

    protected override void OnFrame()
    {
        if (_inState is not { IsActiveAndEnabled: true } animator)
        {
            return;
        }

        var elapsed = animator.Timeline.GetParameter(_elapsedTimeParam) + FrameTime.DeltaTime;
        animator.SetFloat(_elapsedTimeParam, elapsed);
        if (elapsed >= _duration)
        {
            animator.SetTrigger(_exitTrigger);
        }
    }
}
