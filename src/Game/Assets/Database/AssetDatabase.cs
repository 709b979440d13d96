namespace Kelvar;

/// <summary>
/// The art and looks of the game that code asks for by kind or name. Its tables are the templates below content/templates/tables.
/// The boot loads them all; where there is no boot, each is loaded when it is first asked for. One that cannot be loaded is empty.
/// </summary>
public static partial class AssetDatabase
{
    public const string BundleName = "assetdatabase";

    public static PaletteAsset PaletteAsset { get => field ??= PaletteAsset.Load(); set; } = null!;

    public static AudioEventAsset AudioEventAsset { get; set; } = new();

    public static IconAsset IconAsset => Holder<IconAsset>();

    public static TemplateAsset TemplateAsset => Holder<TemplateAsset>();

    public static DragonClassIcons DragonClassIcons => Holder<DragonClassIcons>();

    public static DragonShakeSettingsAsset DragonShakeSettingsAsset => Holder<DragonShakeSettingsAsset>("DragonShakeSettings");

    public static BattleConfig BattleConfig => Holder<BattleConfig>();

    public static ResourceIcons ResourceIcons => Holder<ResourceIcons>();

    public static ShopImages ShopImages => Holder<ShopImages>();

    public static TileSetAsset TileSet => Holder<TileSetAsset>();

    public static RegionAsset RegionAssets => Holder<RegionAsset>();

    public static GamerIcons GamerIcons => Holder<GamerIcons>();

    public static GuildBanners GuildBanners => Holder<GuildBanners>();

    public static ResourceInspectableAsset ResourceInspectable => Holder<ResourceInspectableAsset>();

    public static ArenaStarMaterialAsset ArenaStarMaterial => Holder<ArenaStarMaterialAsset>();

    public static ChestTemplateAsset ChestTemplateAsset => Holder<ChestTemplateAsset>();

    public static ShopItemTemplateAsset ShopItemTemplateAsset => Holder<ShopItemTemplateAsset>();

    public static IconAsset BattleSpecialtyIcons => Holder<IconAsset>();

    public static IconAsset BattleRangeIcons => Holder<IconAsset>();

    /// <summary>What each motion of a dragon at home means, by its name.</summary>
    public static IReadOnlyDictionary<string, NurturingState> NurturingStates => Holder<NurturingStateAsset>().States;

    /// <summary>None until <see cref="LateBindPopupElementManifest"/> has loaded it.</summary>
    public static PopupElementManifest? PopupElementManifest { get; private set; }

    /// <summary>None until <see cref="LateBindPopupElementManifest"/> has loaded it.</summary>
    public static InterstitialPopupElementManifest? InterstitialPopupElementManifest { get; private set; }
}
