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
}
