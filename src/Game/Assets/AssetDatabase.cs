using Kelvar.Engine;

namespace Kelvar;

/// <summary>The art and looks of the game that code asks for by kind or name.</summary>
public static partial class AssetDatabase
{
    public static PaletteAsset PaletteAsset { get => field ??= PaletteAsset.Load(); set; } = null!;

    public static AudioEventAsset AudioEventAsset { get; set; } = new();

    public static ResourceIcons ResourceIcons { get => field ??= Templates.Get<ResourceIcons>("ResourceIcons"); set; } = null!;

    public static ResourceInspectableAsset ResourceInspectable
    {
        get => field ??= Templates.Get<ResourceInspectableAsset>("ResourceInspectable");
        set;
    } = null!;

    public static TemplateAsset TemplateAsset { get => field ??= Templates.Get<TemplateAsset>("TemplateAsset"); set; } = null!;
}
