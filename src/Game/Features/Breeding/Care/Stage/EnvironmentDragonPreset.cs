using Kelvar.Engine;

namespace Kelvar;

/// <summary>How the place of care is seen with a dragon of one size in it.</summary>
public sealed partial class EnvironmentDragonPreset : Component
{
    /// <summary>How near the scenery comes.</summary>
    [Authored]
    public float Zoom { get; set; } = 1;

    /// <summary>The dragon fills it.</summary>
    public RectTransform DragonAnchor => Transform;
}
