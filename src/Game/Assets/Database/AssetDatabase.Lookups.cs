/*
 * Answers look-ups by key from the manifest tables, which ProcessFactories fills and Forget
 * empties. Each factory field joins the name of a manifest to a function that gives the keys of
 * one entry. A missing key gives null, and the getters build on that with chains of alternatives.
 * Dragons, ability effects, effect icons and interstitial templates end at a fixed fallback entry,
 * health bars try other sizes, and the remaining getters pass the null on to their caller.
 */
using System.Text.RegularExpressions;
using Kelvar.Battle;
using Kelvar.Data;

namespace Kelvar;

/// <content>What is found by a key. A look-up that has a fallback gives none only when the fallback itself is lost.</content>
public static partial class AssetDatabase
{
    /// <summary>
    /// Has to equal the id of an entry in the dragons manifest, or GetDragon gives null for unknown
    /// dragons.
    /// </summary>
    public const string FallbackDragonKey = "_FallbackDragon";
    public const string FallbackInterstitial = "_FallbackTemplate";
    /// <summary>
    /// The fallback is the ordinary damage icon, not an entry of its own, so it is lost if that
    /// icon is.
    /// </summary>
    public const DragonBehaviourType FallbackEffectIconKey = DragonBehaviourType.Damage;

    private const string FallbackAbilityVfx = "Fallback";
    /// <summary>
    /// Start of the ids that GetHealthBarVfx builds. For size 3 with alpha it tries
    /// healthBarAlpha3, healthBar3, healthBar4, healthBar2 and healthBar, so the right size without
    /// alpha wins over a neighbour, and the larger neighbour over the smaller.
    /// </summary>
    private const string HealthBar = "healthBar";

    private static readonly ManifestAssetFactory<string, AbilityVfxAssets> AbilitiesVfx =
        new("_AbilityVfxsManifest", static it => [it.Id]);

    private static readonly ManifestAssetFactory<string, AnimatedMaterialAssets> AnimatedMaterials =
        new("_AnimatedMaterialsManifest", static it => [it.Id]);

    private static readonly ManifestAssetFactory<DragonBehaviourType, BattleEffectIconAsset> BattleEffectIcons =
        new("_BattleEffectIconsManifest", static it => [it.EffectType]);

    private static readonly ManifestAssetFactory<BuffEffectType, BuffBackgroundVfxAsset> BuffBackgroundVfx =
        new("_BuffBackgroundVfxManifest", static it => [it.BuffEffectType]);

    /// <summary>
    /// The only table here whose entries bring their own list of keys, so one effect can serve
    /// several behaviour types.
    /// </summary>
    private static readonly ManifestAssetFactory<DragonBehaviourType, BattleEffectVfxAsset> BattleEffectsVfx =
        new("_BattleEffectsVfxManifest", static it => it.EffectTypes);

    private static readonly ManifestAssetFactory<string, BoardBattleEffectVfxAsset> BoardBattleEffectsVfx =
        new("_BoardBattleEffectsVfxManifest", static it => [it.Id]);

    /// <summary>
    /// Holds the health bars as well as the other battle effects, so LoadAllBattleVfx loads both.
    /// </summary>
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

    /// <summary>The ids of all dragons that have art of their own.</summary>
    public static IEnumerable<string> DragonIds => Dragons.Entries.Keys;

    public static DragonAssets? GetDragon(string? dragonId) => Dragons[dragonId] ?? Dragons[FallbackDragonKey];

    /// <summary>A single hit of an ability with several looks like the whole ability, unless it has a look of its own.</summary>
    public static AbilityVfxAssets? GetAbilityVfx(string? id) => AbilitiesVfx[id]
        ?? (id?.Contains("_MH", StringComparison.Ordinal) == true && SingleHit().Match(id) is { Success: true } hit
            ? GetAbilityVfx(hit.Groups[1].Value)
            : AbilitiesVfx[FallbackAbilityVfx]);

    public static BattleEffectIconAsset? GetBattleEffectIcon(DragonBehaviourType type) => BattleEffectIcons[type] ?? BattleEffectIcons[FallbackEffectIconKey];

    public static BattleEffectVfxAsset? GetBattleEffectVfx(DragonBehaviourType type) => BattleEffectsVfx[type];

    /// <summary>
    /// Despite the shared method name, a string key searches the board effects, a table separate
    /// from the one for behaviour types.
    /// </summary>
    public static BoardBattleEffectVfxAsset? GetBattleEffectVfx(string boardEffectId) => BoardBattleEffectsVfx[boardEffectId];

    public static BattleVfxAssets? GetBattleVfx(string id) => BattleVfx[id];

    public static BuffBackgroundVfxAsset? GetBuffBackgroundVfx(BuffEffectType type) => BuffBackgroundVfx[type];

    /// <summary>
    /// The first test that holds decides, so their order matters for a type that would pass
    /// several. One that passes none asks for Invalid, which gives null unless the manifest has an
    /// entry for it.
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
    /// Card art is stored by tile colour, so the class is translated first: Savage, for example,
    /// gets the red card. Any class not listed, including one added later, gets the blue one.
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

    /// <summary>
    /// A null id is allowed and leads to the fallback template, just as an unknown one does.
    /// </summary>
    public static InterstitialTemplateAsset? GetInterstitialTemplate(string? id) => InterstitialTemplates[id] ?? InterstitialTemplates[FallbackInterstitial];

    /// <summary>
    /// The list is new on each call, so a caller may sort or shorten it without touching the table;
    /// the templates in it are shared.
    /// </summary>
    public static List<InterstitialTemplateAsset> GetInterstitialTemplates() => [.. InterstitialTemplates.Entries.Values];

    /// <summary>
    /// Group 1 is the id of the whole ability: AB_MH12_3 gives AB_MH12. The pattern is not
    /// anchored, so text around the match is dropped. Group 1 lacks the second number and cannot
    /// match again, which ends the recursion in GetAbilityVfx after one step.
    /// </summary>
    [GeneratedRegex(@"(AB_MH\d+)(_\d+)", RegexOptions.IgnoreCase)]
    private static partial Regex SingleHit();
}
