using Kelvar.Engine;

namespace Kelvar;

/// <summary>What the tooltip of a resource tells: what it is good for and where to get it.</summary>
public sealed partial class ResourceInspectable
{
    [Authored]
    public SpriteBundledRef ResourceIcon { get; set; } = new();

    /// <summary>Localization keys, one for each use.</summary>
    [Authored]
    public List<string> UsagelLocList { get; set; } = [];

    /// <summary>Templates of the places that have it.</summary>
    [Authored]
    public List<SceneObjectBundledRef> GetThemBundledRefs { get; set; } = [];
}
