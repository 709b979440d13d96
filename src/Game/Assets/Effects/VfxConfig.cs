using Kelvar.Engine;

namespace Kelvar;

/// <summary>
/// Where an effect comes from and where it goes. Its animation reports how far it has come with events named
/// "DispatchVFXEvent", whose text says what happened.
/// </summary>
public sealed partial class VfxConfig : Component, IAnimationListener
{
    public const string ProjectileImpactParam = "impact";
    public const string ProjectileOutState = "projectile_out";
    public const string ProjectileLaunched = "VfxConfig.ProjectileLaunched";
    public const string TargetReached = "VfxConfig.TargetReached";

    /// <summary>The object that reports, and what happened.</summary>
    public event Action<GameObject, string>? OnVFXEvent;

    public Transform? Origin { get; set; }

    public Transform? Target { get; set; }

    /// <summary>For an effect that stays where it is.</summary>
    public void Initialize(Transform transform) => Initialize(transform, transform);

    public void Initialize(Transform origin, Transform target) => (Origin, Target) = (origin, target);

    public void DispatchVFXEvent(GameObject sender, string eventName) => OnVFXEvent?.Invoke(sender, eventName);

    public void OnAnimationEvent(AnimationEvent reached)
    {
        if (reached.Name == nameof(DispatchVFXEvent))
        {
            DispatchVFXEvent(GameObject, reached.Text);
        }
    }
}
