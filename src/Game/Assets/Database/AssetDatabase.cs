/*
 * Answers lookups of the game's art from two kinds of cache: single assets kept in Holders under
 * the name of the property that asks, and manifests whose entries are found by key. Initialize
 * empties both through Forget, then runs ProcessFactories, which reads each single asset and walks
 * each manifest, pausing when a frame's time is used up. Without that boot, Holder loads a single
 * asset at its first read. The Get methods look into the manifests, and several try other keys
 * before they give null. The popup manifests come from another bundle through
 * LateBindPopupElementManifest.
 */
using System.Collections;
using System.Runtime.CompilerServices;
using System.Text.RegularExpressions;
using Kelvar.Battle;
using Kelvar.Data;
using Kelvar.Engine;
using Zodireru.Toolbox;

namespace Kelvar;

/// <summary>
/// The art and looks of the game that code asks for by kind or name. Its tables are the templates below content/templates/tables.
/// The boot loads them all; where there is no boot, each is loaded when it is first asked for. One that cannot be loaded is empty.
/// </summary>
public static partial class AssetDatabase
{
    public const string BundleName = "assetdatabase";

    private const string PopupBundleName = "ui/views/popup";

    public const string FallbackDragonKey = "_FallbackDragon";
    public const string FallbackInterstitial = "_FallbackTemplate";
    public const DragonBehaviourType FallbackEffectIconKey = DragonBehaviourType.Damage;

    private const string FallbackAbilityVfx = "Fallback";
    /// <summary>
    /// Stem of the names that GetHealthBarVfx tries in turn. Size 3 with alpha tries
    /// healthBarAlpha3, healthBar3, healthBar4, healthBar2 and then healthBar.
    /// </summary>
    private const string HealthBar = "healthBar";

    /// <summary>
    /// About one frame at 30 a second. ProcessFactories works at least this long between two
    /// pauses.
    /// </summary>
    private static readonly TimeSpan TimeForAFrame = TimeSpan.FromMilliseconds(33);
    /// <summary>
    /// Keyed by asset name and not by type, since IconAsset, BattleSpecialtyIcons and
    /// BattleRangeIcons share one type.
    /// </summary>
    private static readonly Dictionary<string, Component> Holders = [];

    private static readonly ManifestAssetFactory<string, AbilityVfxAssets> AbilitiesVfx =
        new("_AbilityVfxsManifest", static it => [it.Id]);

    private static readonly ManifestAssetFactory<string, AnimatedMaterialAssets> AnimatedMaterials =
        new("_AnimatedMaterialsManifest", static it => [it.Id]);

    private static readonly ManifestAssetFactory<DragonBehaviourType, BattleEffectIconAsset> BattleEffectIcons =
        new("_BattleEffectIconsManifest", static it => [it.EffectType]);

    private static readonly ManifestAssetFactory<BuffEffectType, BuffBackgroundVfxAsset> BuffBackgroundVfx =
        new("_BuffBackgroundVfxManifest", static it => [it.BuffEffectType]);

    /// <summary>
    /// One entry can serve several effects, so it is filed under each of its EffectTypes. The other
    /// tables take a single key from an entry.
    /// </summary>
    private static readonly ManifestAssetFactory<DragonBehaviourType, BattleEffectVfxAsset> BattleEffectsVfx =
        new("_BattleEffectsVfxManifest", static it => it.EffectTypes);

    private static readonly ManifestAssetFactory<string, BoardBattleEffectVfxAsset> BoardBattleEffectsVfx =
        new("_BoardBattleEffectsVfxManifest", static it => [it.Id]);

    private static readonly ManifestAssetFactory<string, BattleVfxAssets> BattleVfx =
        new("_BattleVfxsManifest", static it => [it.Id]);

    private static readonly ManifestAssetFactory<Character, CharacterAsset> Characters =
        new("_CharactersManifest", static it => [it.Character]);

    private static readonly ManifestAssetFactory<string, DragonAssets> Dragons =
        new("_DragonsManifest", static it => [it.Id]);

    private static readonly ManifestAssetFactory<TileColor, DragonsCardAssets> DragonsCard =
        new("_DragonsCardManifest", static it => [it.TileColor]);

    private static readonly ManifestAssetFactory<string, TileColorsAssets> TileColors =
        new("_TileColorsManifest", static it => [it.Id]);

    private static readonly ManifestAssetFactory<string, InterstitialTemplateAsset> InterstitialTemplates =
        new("_InterstitialTemplatesManifest", static it => [it.Id]);

    /// <summary>
    /// Loaded at the first read and kept in the property's own field, outside Holders, so Forget
    /// leaves it in place.
    /// </summary>
    public static PaletteAsset PaletteAsset { get => field ??= PaletteAsset.Load(); set; } = null!;

    /// <summary>
    /// Reading it loads nothing: it holds a new, unfilled asset until another is assigned.
    /// </summary>
    public static AudioEventAsset AudioEventAsset { get; set; } = new();

    public static IconAsset IconAsset => Holder<IconAsset>();

    public static TemplateAsset TemplateAsset => Holder<TemplateAsset>();

    public static DragonClassIcons DragonClassIcons => Holder<DragonClassIcons>();

    /// <summary>
    /// The asset's name lacks the ending of the property's name, so it is passed outright instead
    /// of being taken from the caller.
    /// </summary>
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

    /// <summary>
    /// Reading the property is what loads the asset, so each entry is a call and not a value. A
    /// Holder property left out of this list would load at its first use, in the middle of play,
    /// and not during the boot.
    /// </summary>
    private static Func<object>[] AssetFactories =>
    [
        () => IconAsset, () => TemplateAsset, () => DragonClassIcons, () => DragonShakeSettingsAsset, () => BattleConfig,
        () => PaletteAsset, () => ResourceIcons, () => ShopImages, () => TileSet, () => AudioEventAsset, () => RegionAssets,
        () => GamerIcons, () => GuildBanners, () => ResourceInspectable, () => NurturingStates, () => ArenaStarMaterial,
        () => ChestTemplateAsset, () => ShopItemTemplateAsset, () => BattleSpecialtyIcons, () => BattleRangeIcons,
    ];

    /// <summary>
    /// The compiler fills assetName with the name of the calling property, which thus serves as
    /// cache key and as asset name: TileSet asks the bundle for "TileSet". Renaming such a property
    /// therefore asks for a different asset. When the load gives null, the empty T is stored as
    /// well, so it is not tried again until Forget.
    /// </summary>
    private static T Holder<T>([CallerMemberName] string assetName = "") where T : Component, new() =>
        (T)(Holders.GetValueOrDefault(assetName) ?? (Holders[assetName] = AssetManager.GetAssetSync<T>(assetName, BundleName) ?? new T()));

    /// <summary>None until <see cref="LateBindPopupElementManifest"/> has loaded it.</summary>
    public static DragonCardElementManifest? DragonCardElementManifest { get; private set; }

    /// <summary>None until <see cref="LateBindPopupElementManifest"/> has loaded it.</summary>
    public static PopupElementManifest? PopupElementManifest { get; private set; }

    /// <summary>None until <see cref="LateBindPopupElementManifest"/> has loaded it.</summary>
    public static InterstitialPopupElementManifest? InterstitialPopupElementManifest { get; private set; }

    /// <summary>
    /// Forget and ProcessFactories both go by this list. A table missing here would be neither
    /// emptied nor loaded by Initialize.
    /// </summary>
    private static ManifestAssetFactory[] ManifestFactories =>
    [
        AbilitiesVfx, AnimatedMaterials, BattleEffectIcons, BuffBackgroundVfx, BattleEffectsVfx, BoardBattleEffectsVfx, BattleVfx,
        Characters, Dragons, DragonsCard, TileColors, InterstitialTemplates,
    ];

    /// <summary>Loads every table anew from the bundle, which has to be there.</summary>
    public static EnumeratorPromise Initialize()
    {
        // Has to come before the loading, because Holder returns whatever is cached and would keep
        // the old assets.
        Forget();
        var loading = new EnumeratorPromise(ProcessFactories(), autoMoveNext: true);
        loading.AddFailed(static reason => Log.Error($"The asset database cannot be loaded: {reason}"));
        return loading;
    }

    /// <summary>Loads the lists of the blocks that popups are made of. One that fails stays absent.</summary>
    public static IEnumerator LateBindPopupElementManifest()
    {
        yield return Bind<PopupElementManifest>(nameof(PopupElementManifest), static manifest => PopupElementManifest = manifest);
        yield return Bind<DragonCardElementManifest>(nameof(DragonCardElementManifest), static manifest => DragonCardElementManifest = manifest);
        // The asset is not named like the property here, so nameof would ask for the wrong one.
        yield return Bind<InterstitialPopupElementManifest>("_InterstitialElementManifest", static manifest => InterstitialPopupElementManifest = manifest);
    }

    /// <summary>Loads the templates of all effects of the battle ahead of it.</summary>
    public static IEnumerator LoadAllBattleVfx()
    {
        foreach (var effect in BattleVfx.Entries.Values)
        {
            // The effects load one after another, so the progress is that of the current effect
            // alone and starts over with the next.
            for (var loading = effect.LoadAll(); !loading.IsDone;)
            {
                yield return loading.Progress;
            }
        }
    }

    /// <summary>
    /// Covers Holders and the tables of ManifestFactories. PaletteAsset, AudioEventAsset and the
    /// three popup manifests keep their values.
    /// </summary>
    internal static void Forget()
    {
        Holders.Clear();
        Array.ForEach(ManifestFactories, static factory => factory.Forget());
    }

    /// <summary>
    /// An iterator cannot have ref or out parameters, so the result leaves through the keep
    /// callback.
    /// </summary>
    private static IEnumerator Bind<T>(string assetName, Action<T?> keep) where T : Component
    {
        var loading = AssetManager.GetAsset<T>(assetName, PopupBundleName);
        while (!loading.IsDone)
        {
            yield return 0f;
        }

        // Runs once the loading is done, whatever came of it: a missing payload replaces an
        // earlier manifest with null.
        keep(loading.Payload);
    }

    private static IEnumerator ProcessFactories()
    {
        var clock = FrameTime.Provider;
        var start = clock.GetTimestamp();
        // Select is lazy, so the single assets load one by one while the loop below walks them,
        // which leaves room for pauses. Together they count as one table, which with the twelve
        // manifests makes 13.
        List<IEnumerable> tables = [AssetFactories.Select(static load => load()), .. ManifestFactories.Select(static factory => factory.GetAsset())];
        foreach (var (done, table) in tables.Index())
        {
            foreach (var _ in table)
            {
                // The clock is read only after an item has been handed over, so one slow item can
                // overrun the frame.
                if (clock.GetElapsedTime(start) >= TimeForAFrame)
                {
                    // The share counts finished tables: 0 during the single assets, 1/13 in the
                    // first manifest and 12/13 in the last. It does not reach 1 here.
                    yield return (float)done / tables.Count;
                    // Taken anew after resuming, so that the time spent outside this iterator does
                    // not count against the next slice.
                    start = clock.GetTimestamp();
                }
            }
        }
    }

    /// <summary>The ids of all dragons that have art of their own.</summary>
    public static IEnumerable<string> DragonIds => Dragons.Entries.Keys;

    /// <summary>
    /// Tries the dragon's own art, then that of its look, then the fallback dragon; null only when
    /// all three are absent.
    /// </summary>
    public static DragonAssets? GetDragon(string? dragonId) => Dragons[dragonId] ?? Dragons[WorldAlphaUtil.GetLookId(dragonId)] ?? Dragons[FallbackDragonKey];

    /// <summary>A single hit of an ability with several looks like the whole ability, unless it has a look of its own.</summary>
    public static AbilityVfxAssets? GetAbilityVfx(string? id) => AbilitiesVfx[id]
        ?? (id?.Contains("_MH", StringComparison.Ordinal) == true && SingleHit().Match(id) is { Success: true } hit
            ? GetAbilityVfx(hit.Groups[1].Value)
            : AbilitiesVfx[FallbackAbilityVfx]);

    public static BattleEffectIconAsset? GetBattleEffectIcon(DragonBehaviourType type) => BattleEffectIcons[type] ?? BattleEffectIcons[FallbackEffectIconKey];

    public static BattleEffectVfxAsset? GetBattleEffectVfx(DragonBehaviourType type) => BattleEffectsVfx[type];

    public static BoardBattleEffectVfxAsset? GetBattleEffectVfx(string boardEffectId) => BoardBattleEffectsVfx[boardEffectId];

    public static BattleVfxAssets? GetBattleVfx(string id) => BattleVfx[id];

    public static BuffBackgroundVfxAsset? GetBuffBackgroundVfx(BuffEffectType type) => BuffBackgroundVfx[type];

    /// <summary>
    /// The first test that holds decides, so the order matters for a type that passes more than
    /// one. A type that passes none is looked up as Invalid.
    /// </summary>
    public static BuffBackgroundVfxAsset? GetBuffBackgroundVfx(DragonBehaviourType type) => GetBuffBackgroundVfx(
        type.IsPositive() ? BuffEffectType.Positive
        : type.IsNegative() ? BuffEffectType.Negative
        : type.IsHeal() ? BuffEffectType.Heal
        : type.IsClear() ? BuffEffectType.Clear
        : BuffEffectType.Invalid);

    /// <summary>The bar of that size, else of a neighbouring one, else the plain one.</summary>
    public static BattleVfxAssets? GetHealthBarVfx(int size, bool isAlpha) => (isAlpha ? BattleVfx[$"{HealthBar}Alpha{size}"] : null)
        ?? BattleVfx[$"{HealthBar}{size}"] ?? BattleVfx[$"{HealthBar}{size + 1}"] ?? BattleVfx[$"{HealthBar}{size - 1}"] ?? BattleVfx[HealthBar];

    public static AnimatedMaterialAssets? GetAnimatedMaterial(string id) => AnimatedMaterials[id];

    public static DragonsCardAssets? GetDragonsCardAssets(TileColor color) => DragonsCard[color];

    /// <summary>
    /// A class not listed here gets the blue card.
    /// </summary>
    public static DragonsCardAssets? GetDragonsCardAssets(DragonClass dragonClass) => GetDragonsCardAssets(dragonClass switch
    {
        DragonClass.Tactical => TileColor.Green,
        DragonClass.Savage => TileColor.Red,
        DragonClass.Cunning => TileColor.Purple,
        DragonClass.Valorous => TileColor.Yellow,
        _ => TileColor.Blue,
    });

    public static int GetDragonsCardAssetsCount() => DragonsCard.Entries.Count;

    public static TileColorsAssets? GetTileColorsAssets(string id) => TileColors[id];

    public static CharacterAsset? GetCharacterAsset(Character character) => Characters[character];

    public static InterstitialTemplateAsset? GetInterstitialTemplate(string? id) => InterstitialTemplates[id] ?? InterstitialTemplates[FallbackInterstitial];

    /// <summary>
    /// Builds a new list at each call, so a caller can reorder or trim it without touching the
    /// table.
    /// </summary>
    public static List<InterstitialTemplateAsset> GetInterstitialTemplates() => [.. InterstitialTemplates.Entries.Values];

    /// <summary>
    /// In "AB_MH12_3" the first group is "AB_MH12", which GetAbilityVfx looks up next. That shorter
    /// id lacks the second number and cannot match again, so the recursion goes one level deep and
    /// then ends at the fallback.
    /// </summary>
    [GeneratedRegex(@"(AB_MH\d+)(_\d+)", RegexOptions.IgnoreCase)]
    private static partial Regex SingleHit();
}
