using Kelvar.Engine;

namespace Kelvar;

/// <summary>
/// Removes an effect when it is over: at its animation's event "vfx_end" if it has an animation, or else when no particle
/// is left.
/// </summary>
public sealed partial class VfxAutoKill : Component, IAnimationListener
{
    private const string AnimationEventVfxEnd = "vfx_end";

    private readonly List<Action> _listeners = [];
    private Particles[] _particles = [];

    /// <summary>Whether the animation says when the effect ends.</summary>
    [Authored]
    public bool EndsByAnimation { get; set; }

    /// <summary>Called when the effect goes.</summary>
    public void AddListener(Action action) => _listeners.Add(action);

    public void OnAnimationEvent(AnimationEvent reached)
    {
        if (EndsByAnimation && reached.Name == AnimationEventVfxEnd)
        {
            End();
        }
    }

    protected override void OnStart() => _particles = [.. GetComponentsInChildren<Particles>(includeInactive: true)];

    protected override void OnFrame()
    {
        if (!EndsByAnimation && !Array.Exists(_particles, static particles => particles.IsPlaying()))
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
