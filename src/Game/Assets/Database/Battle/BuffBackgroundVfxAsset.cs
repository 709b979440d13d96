using Kelvar.Engine;

namespace Kelvar;

/// <summary>What is seen behind a dragon that gets an effect of a kind.</summary>
public sealed partial class BuffBackgroundVfxAsset : Component
{
    [Authored]
    public BuffEffectType BuffEffectType { get; set; }

    [Authored]
    public List<SceneObjectBundledRef> VfxTemplates { get; set; } = [];
}
