using System.Numerics;
using Kelvar.Data;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>What an ability looks like, from its charging to its impact.</summary>
public partial class AbilityVfxAssets : Component
{
    [Authored] private List<TriggerVfx> _triggerVfxs = [];

    [Authored]
    public string Id { get; set; }

    [Authored]
    public SceneObjectBundledRef ChargingVfx { get; set; } = new();

    [Authored]
    public SceneObjectBundledRef AbilityVfx { get; set; } = new();

    [Authored]
    public SceneObjectBundledRef ImpactVfx { get; set; } = new();

    [Authored]
    public SceneObjectBundledRef ImpactOvertimeVfx { get; set; } = new();

    [Authored]
    public SceneObjectBundledRef SpecialAttackVfx { get; set; } = new();

    [Authored]
    public AbilityAnimationType AnimationType { get; set; }

    [Authored]
    public AbilityAnimationLocation Origin { get; set; }

    [Authored]
    public AbilityAnimationLocation Destination { get; set; }

    public bool TryGetTriggerVfx(TriggerType triggerType, out List<TriggerVfx> vfxList)
    {
        vfxList = _triggerVfxs.FindAll(vfx => vfx.TriggerType == triggerType);
        return vfxList.Count > 0;
    }

    /// <summary>What is seen, and where, when something sets the ability off.</summary>
    public sealed partial class TriggerVfx
    {
        [Authored]
        public TriggerType TriggerType { get; set; }

        [Authored]
        public SceneObjectBundledRef Vfx { get; set; } = new();

        [Authored]
        public Vector2 NormalizedPosition { get; set; }
    }
}

/// <summary>The look of an ability that sets off another.</summary>
public sealed partial class AbilityWithSubAbilityVfxAssets : AbilityVfxAssets
{
    [Authored]
    public AbilityVfxAssets? SubAbility { get; set; }
}

/// <summary>The look of an ability that hits several times.</summary>
public sealed partial class MultiAbilityVfxAssets : AbilityVfxAssets
{
    /// <summary>In seconds.</summary>
    [Authored]
    public float DelayBetweenSubAbilities { get; set; }
}
