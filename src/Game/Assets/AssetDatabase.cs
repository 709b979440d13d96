namespace Kelvar;

/// <summary>The art and looks of the game that code asks for by kind or name.</summary>
public static partial class AssetDatabase
{
    public static PaletteAsset PaletteAsset { get => field ??= PaletteAsset.Load(); set; } = null!;

    public static AudioEventAsset AudioEventAsset { get; set; } = new();
}
