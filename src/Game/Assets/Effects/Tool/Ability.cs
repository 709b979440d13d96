/*
 * Carries one cast from its source to its target and then destroys its own object. LaunchEffect
 * spawns a hidden projectile, whose VfxConfig reports back to OnProjectileEvent: the launch makes
 * it visible, and the arrival spawns the impact and finishes the projectile. Impacts are attached
 * to the target instead of this object, so they outlast it. A target that is a Dragon is also told
 * of hits, shields and lasting effects.
 */
using Kelvar.Engine;

namespace Kelvar.VFXTool;

/// <summary>One launch in the effects' test scene: a projectile, if the ability has one, and then its impact.</summary>
public sealed partial class Ability : Component
{
    private AbilityVfxAssets _effectSet = null!;
    private Transform? _target;
    private bool _playHitAnim;

    public void LaunchEffect(AbilityVfxAssets effectSet, Transform source, Transform? target, bool playHitAnim, bool instant)
    {
        _effectSet = effectSet;
        _target = target;
        _playHitAnim = playHitAnim;
        // Without a flight the impact comes at once. SpawnImpact tests the target again, so a cast
        // without a living target ends with no effect.
        if (instant || !target.IsAlive || effectSet.AbilityVfx.LoadSync() is not { } template)
        {
            SpawnImpact();
            GameObject.Destroy();
            return;
        }

        var projectile = template.Instantiate(Transform);
        // Hidden until ProjectileLaunched arrives, so that its particles don't play too early.
        Show(projectile, false);
        var config = projectile.GetOrAddComponent<VfxConfig>();
        config.Initialize(source, target);
        config.OnVFXEvent += OnProjectileEvent;
    }

    /// <summary>Particles play from the moment they are switched on.</summary>
    private static void Show(GameObject effect, bool isSeen) => effect.GetComponentsInChildren<Graphic>().ForEach(graphic => graphic.Enabled = isSeen);

    private static GameObject PutOn(Transform target, GameObject template)
    {
        var effect = template.Instantiate(target);
        effect.Name += target.GameObject.Name;
        effect.Transform.Position = target.Position;
        effect.GetOrAddComponent<VfxConfig>().Initialize(target);
        return effect;
    }

    private void OnProjectileEvent(GameObject projectile, string eventName)
    {
        if (eventName == VfxConfig.ProjectileLaunched)
        {
            Show(projectile, true);
        }
        else if (eventName == VfxConfig.TargetReached)
        {
            SpawnImpact();
            Finish(projectile);
        }
    }

    private void Finish(GameObject projectile)
    {
        // With an animator the projectile plays its ending first, and leaving that state destroys
        // the whole ability, not just the projectile. Without one there is nothing to wait for.
        if (projectile.GetComponent<Animator>() is { } animator)
        {
            animator.SetBool(VfxConfig.ProjectileImpactParam, true);
            projectile.GetOrAddComponent<StateMachineBehaviourEventListener>().WhenLeft(VfxConfig.ProjectileOutState, GameObject.Destroy);
        }
        else
        {
            GameObject.Destroy();
        }
    }

    private void SpawnImpact()
    {
        // The target was alive at the launch but may have gone during the flight.
        if (!_target.IsAlive || _effectSet.ImpactVfx.LoadSync() is not { } template)
        {
            return;
        }

        var impact = PutOn(_target, template);
        var dragon = _target.GetComponent<Dragon>();
        if (_playHitAnim)
        {
            // This comes before SetShield: a hit that arrives with a new shield falls on the old
            // shield or the bare dragon and doesn't wear down the new one.
            dragon?.PlayHitAnimation();
        }

        if (dragon is not null && _effectSet.Id == Dragon.ShieldVFXId)
        {
            // The dragon decides when its shield ends, so the shield must not remove itself. Other
            // impacts get the component below if they lack it.
            impact.GetComponent<VfxAutoKill>()?.Remove();
            dragon.SetShield(impact);
        }
        else
        {
            impact.GetOrAddComponent<VfxAutoKill>();
        }

        // Handed to the dragon, which keeps it until RemoveAllEffects; a target without a Dragon
        // gets none.
        if (dragon is not null && _effectSet.ImpactOvertimeVfx.LoadSync() is { } lasting)
        {
            dragon.AddEffect(PutOn(_target, lasting));
        }
    }
}
