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

/// <summary>Something that plays a single clip, and may look different while it rests.</summary>
public sealed partial class AnimationComponentBlock : ComponentBlockBase
{
    [Authored] private AnimationPlayer? _animation;
    [Authored] private Picture? _picture;
    [Authored] private Material? _restingMaterial;

    public void Play()
    {
        _picture?.Material = null;
        _animation?.Play();
    }

    public void Stop()
    {
        _picture?.Material = _restingMaterial;
        _animation?.Stop();
    }

    public override void ResetState()
    {
        if (_animation is { PlayAutomatically: false })
        {
            _animation.Stop();
        }
    }
}
