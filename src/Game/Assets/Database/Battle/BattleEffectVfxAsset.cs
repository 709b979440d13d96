using Kelvar.Battle;
using Kelvar.Data;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>What is seen on a dragon when one of some effects acts.</summary>
public sealed partial class BattleEffectVfxAsset : Component
{
    [Authored]
    public DragonBehaviourType[] EffectTypes { get; set; }

    [Authored]
    public List<SceneObjectBundledRef> VfxTemplates { get; set; } = [];

    /// <summary>Its picture says all, and the background of its kind is left out.</summary>
    [Authored] public bool HidesBackground { get; set; }
}
