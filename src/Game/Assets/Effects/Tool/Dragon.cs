/*
 * Plays the dragon's part on both sides of a cast. LaunchAbility stores the launch and triggers
 * the animation, whose "spawn_vfx" event then runs it and creates an Ability. That Ability calls
 * PlayHitAnimation, SetShield and AddEffect on the target's Dragon. OnCreated must have run before
 * a cast, as it finds the animator and subscribes to the event.
 */
using Kelvar.Engine;

namespace Kelvar.VFXTool;

/// <summary>A dragon of the effects' test scene. It casts, takes hits, and carries a shield and effects that last.</summary>
public sealed partial class Dragon : Component
{
    public const string AnimationTriggerHit = "hit";
    public const string ShieldVFXId = "shield_vfx";

    /// <summary>
    /// The first hit leaves 1 and makes the shield react; the second leaves 0 and breaks it. The
    /// dragon's own hit animation plays for neither.
    /// </summary>
    private const int ShieldHits = 2;

    /// <summary>
    /// Indexed by the number of the VfxCastAnimation, so the order must match that enum; a number
    /// above 4 throws.
    /// </summary>
    private static readonly string[] CastTriggers = ["attack", "special", "attack_fireball", "attack_cast", "attack_beam"];

    private readonly List<GameObject> _effects = [];
    private Animator _animator = null!;
    /// <summary>
    /// The latest cast. A second one before the animation's event replaces the first.
    /// </summary>
    private Action? _launch;
    private GameObject? _shield;
    private int _shieldHits;

    /// <summary>Begins the cast. The effect follows at the animation's event "spawn_vfx".</summary>
    public void LaunchAbility(AbilityVfxAssets effectSet, Dragon? target, VfxCastAnimation castAnimation, bool playHitAnim, bool instant)
    {
        // The object is placed beside the dragon, not below it. The target's transform is looked
        // up when the event comes, not when the cast begins.
        _launch = () => new GameObject($"{nameof(Dragon)} {GameObject.Name}", Transform.Parent).AddComponent<Ability>()
            .LaunchEffect(effectSet, Transform, target?.Transform, playHitAnim, instant);
        _animator.SetTrigger(CastTriggers[(int)castAnimation]);
    }

    public void PlayHitAnimation()
    {
        if (!_shield.IsAlive)
        {
            _animator.SetTrigger(AnimationTriggerHit);
        }
        else if (--_shieldHits > 0)
        {
            _shield.GetComponent<Animator>()?.SetTrigger("reaction");
        }
        else
        {
            Break(_shield);
            // Forgotten at once, while the breaking still plays, so that the next hit reaches the
            // dragon itself.
            _shield = null;
        }
    }

    /// <summary>A new shield takes the place of the one before.</summary>
    public void SetShield(GameObject shield)
    {
        // The old one goes without its breaking animation, and the count starts again at 2.
        _shield?.Destroy();
        (_shield, _shieldHits) = (shield, ShieldHits);
    }

    public void AddEffect(GameObject effect) => _effects.Add(effect);

    public void RemoveAllEffects()
    {
        // Some may have been destroyed since they were added, and those are passed over.
        foreach (var effect in _effects.Where(static effect => effect.IsAlive))
        {
            if (effect.GetComponent<Animator>() is { } animator)
            {
                // An effect with an animator fades out by itself and is destroyed on leaving
                // "out_end".
                animator.SetTrigger("out");
                effect.GetOrAddComponent<StateMachineBehaviourEventListener>().WhenLeft("out_end", effect.Destroy);
            }
            else
            {
                effect.Destroy();
            }
        }

        // Effects that are still fading are dropped from the list too, so a second call doesn't
        // trigger them again; their listeners still destroy them.
        _effects.Clear();
        _shield?.Destroy();
    }

    protected override void OnCreated()
    {
        _animator = GameObject.GetOrAddComponent<Animator>();
        // Subscribed once for all casts: the lambda reads _launch when the event comes, and does
        // nothing before the first cast.
        OnEvent(GameObject, "spawn_vfx", () => _launch?.Invoke());
    }

    private static void Break(GameObject shield)
    {
        shield.GetComponent<Animator>()?.SetTrigger("break");
        OnEvent(shield, "break_end", shield.Destroy);
    }

    private static void OnEvent(GameObject animated, string name, Action action) =>
        animated.GetOrAddComponent<AnimationEventListener>().OnAnimationEvent += (_, reached) =>
        {
            // The listener reports all events of the animation, so each subscriber picks out its
            // own by the text.
            if (AnimationEventUtil.GetText(reached) == name)
            {
                action();
            }
        };
}
