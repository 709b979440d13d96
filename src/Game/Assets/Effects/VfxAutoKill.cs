using Kelvar.Engine;

namespace Kelvar;

/// <summary>
/// Removes an effect when it is over: at its animation's event "vfx_end" if it has an animation, or else when no particle
/// is left.
/// </summary>
public sealed partial class VfxAutoKill : Component, IAnimationListener
{
    public const string AnimationEventVfxEnd = "vfx_end";

    /// <summary>The animation that says when the effect ends.</summary>
    [Authored, AnimationNeeds(Events = [AnimationEventVfxEnd])]
    private AnimationController? _controller;

    private readonly List<Action> _listeners = [];

    /// <summary>Called when the effect goes.</summary>
    public void AddListener(Action action) => _listeners.Add(action);

    public void OnAnimationEvent(AnimationEvent reached)
    {
        if (_controller is not null && AnimationEventUtil.GetText(reached) == AnimationEventVfxEnd)
        {
            End();
        }
    }

    protected override void OnFrame()
    {
        if (_controller is null && !Particles.AnyPlaying(Transform))
        {
            End();
        }
    }

    private void End()
    {
        _listeners.ForEach(static action => action());
        _listeners.Clear();
        GameObject.Destroy();
    }
}
