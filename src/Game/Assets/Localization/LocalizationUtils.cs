using Kelvar.Data;
using OmbrelNet.Localization;

namespace Kelvar;

/// <summary>The names and descriptions of content, found by keys that are made from its identifiers.</summary>
public static partial class LocalizationUtils
{
    public const string DragonNamePrefix = "dragon_name_";
    public const string DragonSpeciesPrefix = "dragon_species_";
    public const string AbilityTitleSuffix = "_title";
    public const string AlphaAbilityContentFormat = "_content";
    public const string DragonBioRegionFormat = "dragon_habitat_{0}";
    public const string DragonBioFireFormat = "dragon_fire_{0}";

    private const int LegalParagraphs = 10;

    private static readonly Dictionary<CardState, string> CardStateLoc = new()
    {
        [CardState.Owned] = "nur_bod_owned_tag",
        [CardState.ParentsKnown] = "nur_bod_seen_tag",
    };

    private static readonly Dictionary<DragonBehaviourType, string> DragonBehaviourLoc = new()
    {
        [DragonBehaviourType.Immunity] = "ab_alpha_immune",
        [DragonBehaviourType.Stun] = "ab_alpha_stun",
        [DragonBehaviourType.SpiritBlock] = "ab_alpha_spiritblock",
    };

    public static string GetDragonName(string id) => Localize(DragonNamePrefix + id.ToLowerInvariant());

    public static string GetDragonSpecies(DragonSpecies species) => Localize(DragonSpeciesPrefix + species.GetCode().ToLowerInvariant());

    public static string GetAbilityTitle(string abilityId) => Localize(abilityId.ToLowerInvariant() + AbilityTitleSuffix);

    /// <summary>None for a behaviour that needs no words.</summary>
    public static string? GetDragonBehaviourTypeInfo(DragonBehaviourType type) =>
        DragonBehaviourLoc.TryGetValue(type, out var key) ? Localize(key) : null;

    public static string GetAlphaEffectInfo(AbilityEffectInfo effectInfo)
    {
        var guid = effectInfo.Guid ?? "";
        var end = guid.LastIndexOf('_');
        return Localize(((end < 0 ? guid : guid[..end]) + AlphaAbilityContentFormat).ToLowerInvariant());
    }

    public static string GetCharacterName(Character character) => Localize($"global_character_name_{character}".ToLowerInvariant());

    /// <param name="spiritTag">How fast a dragon's spirit grows, in words; none is average.</param>
    public static string GetSpiritSpeed(string? spiritTag) => Localize("nur_train_spirit_speed_" + spiritTag?.ToLowerInvariant() switch
    {
        "fast" => "fast",
        "very fast" => "very_fast",
        "very slow" => "very_slow",
        "slow" => "slow",
        _ => "moderate",
    });

    public static string GetDragonBioRegion(DragonData dragonData)
    {
        var id = dragonData.Id ?? "";
        var end = id.IndexOf('_');
        return Localize(string.Format(DragonBioRegionFormat, end < 2 ? id : id[(end - 2)..end]).ToLowerInvariant());
    }

    public static string GetDragonBioFireType(DragonData dragonData) => GetDragonBioFireType(dragonData.Species.GetCode());

    public static string GetDragonBioFireType(string speciesCode) => Localize(string.Format(DragonBioFireFormat, speciesCode));

    public static string GetResourceName(ResourceType resource) => Localize($"global_{resource}".ToLowerInvariant());

    public static string GetSortStrategyName(SortDragons.SortStrategy strategy) =>
        Localize("nur_ros_sort_by_" + SortDragons.StrategyName.GetValueOrDefault(strategy));

    /// <summary>A state that cards have no words for gives its name in the code.</summary>
    public static string GetCardState(CardState state) => CardStateLoc.TryGetValue(state, out var key) ? Localize(key) : state.ToString();

    /// <summary>The terms of the subscription, a paragraph a line.</summary>
    public static string GetLegalsText() =>
        string.Concat(Enumerable.Range(1, LegalParagraphs).Select(static number => Localize($"global_vip_subscription_info_desc_android{number}") + "\n"));

    /// <summary>Whether content has given a key at all.</summary>
    public static bool CheckLocIsValid(string? key) => !string.IsNullOrEmpty(key);

    private static string Localize(string key) => LocalizationManager.GetLocalizedValue(key);
}
