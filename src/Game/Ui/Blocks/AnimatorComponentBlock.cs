using System.Collections;
using Kelvar.Engine;
using Zodireru.Toolbox;

namespace Kelvar;

/// <summary>Something that moves by an animation with triggers.</summary>
public sealed partial class AnimatorComponentBlock : ComponentBlockBase
{
    [Authored] private Animator _animator;

    public void ShowWithTrigger(string trigger)
    {
        RuntimeHook.StartRoutine(PlayAnimation(trigger));
        Show();
    }

    public override void ResetState() => _animator.Timeline.Rebind();

    /// <summary>Whoever shows the block may hide it again in the same frame, while filling the view around it.</summary>
    private IEnumerator PlayAnimation(string trigger)
    {
        yield return null;
        if (!this.IsAlive)
        {
            yield break;
        }

        Show();
        if (GameObject.ActiveInHierarchy)
        {
            _animator.SetTrigger(trigger);
        }
    }
}

/// <summary>Something that plays a single clip.</summary>
public sealed partial class AnimationComponentBlock : ComponentBlockBase
{
    [Authored] private AnimationPlayer? _animation;

    public void Play() => _animation?.Play();

    public void Stop() => _animation?.Stop();

    public override void ResetState()
    {
        if (_animation is { PlayAutomatically: false })
        {
            _animation.Stop();
        }
    }
}
