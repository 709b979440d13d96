using Kelvar.Engine;

namespace Kelvar;

/// <summary>Passes on the events with which an animation asks for an effect in its surroundings, or for that effect's end.</summary>
public sealed partial class VfxEventListener : Component, IAnimationListener
{
    public event Action<VfxEventListener, AnimationEvent>? OnVfxAnimEvent;

    public event Action<VfxEventListener, AnimationEvent>? OnKillVfxAnimEvent;

    public void EnvironmentVfxEvent(AnimationEvent animationEvent) => OnVfxAnimEvent?.Invoke(this, animationEvent);

    public void EnvironmentKillVfxEvent(AnimationEvent animationEvent) => OnKillVfxAnimEvent?.Invoke(this, animationEvent);

    public void OnAnimationEvent(AnimationEvent reached)
    {
        if (reached.Name == nameof(EnvironmentVfxEvent))
        {
            EnvironmentVfxEvent(reached);
        }
        else if (reached.Name == nameof(EnvironmentKillVfxEvent))
        {
            EnvironmentKillVfxEvent(reached);
        }
    }

    protected override void OnDestroyed() => OnVfxAnimEvent = OnKillVfxAnimEvent = null;
}
