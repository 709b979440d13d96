using Kelvar.Engine;

namespace Kelvar;

/// <summary>A material and what moves its values, such as the flash of a hit.</summary>
public sealed partial class AnimatedMaterialAssets : Component
{
    [Authored]
    public string Id { get; set; }

    [Authored]
    public MaterialBundledRef Material { get; set; }

    [Authored]
    public RuntimeAnimatorControllerBundledRef AnimatorController { get; set; } = new();
}
