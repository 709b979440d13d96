using System.Text.RegularExpressions;
using Kelvar.Battle;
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

    public const string AbilityInfoSuffix = "_mstr";
    public const string AbilityAmountSuffix = "_num";
    public const string AbilityBarrageTargetSuffix = "_times_num";
    public const string AbilitySpecificColorSuffix = "_color";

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

    private static readonly Dictionary<DragonBehaviourType, string> BearerLoc = new()
    {
        [DragonBehaviourType.AccuracyDown] = "ab_statusfx_decreased_accuracy",
        [DragonBehaviourType.CriticalDown] = "ab_statusfx_decreased_critical",
        [DragonBehaviourType.CriticalUp] = "ab_statusfx_increased_critical",
        [DragonBehaviourType.DrainOverTime] = "ab_statusfx_drain_overtime",
        [DragonBehaviourType.HealOverTime] = "ab_statusfx_heal_overtime",
        [DragonBehaviourType.SpiritDownOverTime] = "ab_statusfx_spirit_overtime",
        [DragonBehaviourType.SpiritUpOverTime] = "ab_statusfx_charge_overtime",
        [DragonBehaviourType.SpiritSpeedUp] = "ab_statusfx_increased_spirit_speed",
        [DragonBehaviourType.CounterSpirit] = "ab_statusfx_counter_charge",
        [DragonBehaviourType.CounterAttack] = "ab_statusfx_strikes_back",
        [DragonBehaviourType.Retaliation] = "ab_statusfx_throws_back",
        [DragonBehaviourType.Invisibility] = "ab_statusfx_hidden",
        [DragonBehaviourType.IgnoreColors] = "ab_statusfx_strong",
        [DragonBehaviourType.Taunt] = "ab_statusfx_decoy",
        [DragonBehaviourType.Nurture] = "ab_statusfx_protected",
        [DragonBehaviourType.Curse] = "ab_statusfx_cursed",
    };

    internal static readonly string[] DurationRelevantSuffixes = ["_turn_num", "_hits_num"];

    private static readonly Dictionary<DragonClass, string> ClassColorLoc = new()
    {
        [DragonClass.Defender] = "ab_class_blue",
        [DragonClass.Tactical] = "ab_class_green",
        [DragonClass.Savage] = "ab_class_red",
        [DragonClass.Cunning] = "ab_class_purple",
        [DragonClass.Valorous] = "ab_class_yellow",
    };

    /// <summary>The description of an effect that lasts on a dragon. None when it comes from no ability.</summary>
    public static string? GetLingeringStatusEffectInfo(EffectModel effectModel, string? numberStyleFormat = null)
    {
        var abilityId = effectModel.OriginalAbilityId;
        var effects = DatabaseManager.Content.Abilities.GetAbilityData(abilityId)?.Effects ?? [];
        var effectNum = effects.FindIndex(effect => effect.Guid == effectModel.Data.Guid);
        return effectNum < 0 ? null : GetAbilityEffectInfo(
            effectModel.Data, abilityId, effectNum, effectModel.DescribedRank, numberStyleFormat, GetPhraseOfBearer(effectModel));
    }

    /// <summary>
    /// An ability tells what its caster does. On the card of a dragon that has it on itself, the same words would say that this dragon does it.
    /// </summary>
    private static string? GetPhraseOfBearer(EffectModel effectModel)
    {
        var key = effectModel.BehaviourModels.OfType<DragonBehaviourModel>().FirstOrDefault()?.LogicType switch
        {
            { } type when BearerLoc.TryGetValue(type, out var own) => own,
            { } type when type.TryGetStatusEffectFromDragonBehaviourType(out var status) => status,
            { } type => type.FindBoostText(),
            _ => null,
        };
        return key is null ? null : Localize(key);
    }

    /// <summary>The alphas of the raids share their names, by how hard they are.</summary>
    public static string GetDragonName(string id) => Localize(DragonNamePrefix
        + (WorldAlphaUtil.GetLookId(id) != null && DragonDatabase.Get().GetDragonById(id) is { } alpha ? WorldAlphaUtil.GetAlphaNameLocKey(alpha) : id).ToLowerInvariant());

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

    /// <summary>How many gems charge a dragon.</summary>
    /// <param name="spiritTag">How fast its spirit grows; none is average.</param>
    public static string GetSpiritSpeed(string? spiritTag) => Localize("nur_train_spirit_speed_" + spiritTag?.ToLowerInvariant() switch
    {
        "fast" => "fast",
        "very fast" => "very_fast",
        "very slow" => "very_slow",
        "slow" => "slow",
        _ => "moderate",
    });

    /// <summary>Where its facts stand, such as its species.</summary>
    public static string GetDragonFactsFormat(string dragonId) => GetDragonBio(dragonId, 0);

    /// <summary>What it likes to say.</summary>
    public static string GetDragonSaying(string dragonId) => GetDragonBio(dragonId, 1);

    /// <summary>What others like to tell about it.</summary>
    public static string GetDragonAnecdote(string dragonId) => GetDragonBio(dragonId, 2);

    public static string GetDragonBioRegion(DragonData dragonData) =>
        Localize(string.Format(DragonBioRegionFormat, DragonUtils.GetHabitat(dragonData.Id ?? "")).ToLowerInvariant());

    public static string GetDragonBioFireType(DragonData dragonData) => GetDragonBioFireType(dragonData.Species.GetCode());

    public static string GetDragonBioFireType(string speciesCode) => Localize(string.Format(DragonBioFireFormat, speciesCode));

    public static string GetResourceName(ResourceType resource) => Localize($"global_{resource}".ToLowerInvariant());

    /// <summary>The same for an amount that stands beside it: many have another name when there is only one.</summary>
    public static string GetNameOfAmount(ResourceType resource, int amount) =>
        $"global_{resource}_one".ToLowerInvariant() is var one && amount == 1 && LocalizationManager.ContainsKey(one) ? Localize(one) : GetResourceName(resource);

    /// <summary>The same without what the picture above it tells: the colour and the grade of scales.</summary>
    public static string GetShortNameOfAmount(ResourceType resource, int amount) =>
        !resource.IsScale() ? GetNameOfAmount(resource, amount) : Localize(amount == 1 ? "reward_scale_one" : "reward_scale");

    public static string GetSortStrategyName(SortDragons.SortStrategy strategy) =>
        Localize("nur_ros_sort_by_" + SortDragons.StrategyName.GetValueOrDefault(strategy));

    /// <summary>A state that cards have no words for gives its name in the code.</summary>
    public static string GetCardState(CardState state) => CardStateLoc.TryGetValue(state, out var key) ? Localize(key) : state.ToString();

    /// <summary>The terms of the subscription, a paragraph a line.</summary>
    public static string GetLegalsText() =>
        string.Concat(Enumerable.Range(1, LegalParagraphs).Select(static number => Localize($"global_vip_subscription_info_desc_android{number}") + "\n"));

    /// <summary>Whether content has given a key at all.</summary>
    public static bool CheckLocIsValid(string? key) => !string.IsNullOrEmpty(key);

    private static string GetDragonBio(string dragonId, int part) => Localize($"dragon_bio_{dragonId}_{part}".ToLowerInvariant());

    private static string Localize(string key) => LocalizationManager.GetLocalizedValue(key);

    /// <summary>The description of one effect of an ability. None when the effect does nothing to dragons.</summary>
    /// <param name="effectInfo">The effect.</param>
    /// <param name="abilityId">The ability that it belongs to.</param>
    /// <param name="effectNum">Its place in the ability.</param>
    /// <param name="abilityRank">The rank that the dragon has in the ability.</param>
    /// <param name="numberStyleFormat">Markup around each number, such as a colour; may be empty.</param>
    /// <param name="fullEffectPhrase">The phrase to fill; empty takes the ability's own.</param>
    /// <param name="formerRank">For an ability that has just risen: numbers that have changed since stand beside what they were, and only they have the markup.</param>
    public static string? GetAbilityEffectInfo(
        AbilityEffectInfo effectInfo, string abilityId, int effectNum, int abilityRank, string? numberStyleFormat = null, string? fullEffectPhrase = null,
        int? formerRank = null)
    {
        var behaviour = DatabaseManager.Content.Abilities.GetDragonAbilityFromEffectInfo(effectInfo);
        return behaviour is null
            ? null
            : DescribeEffect(effectInfo, behaviour.Type, abilityId, effectNum, abilityRank, numberStyleFormat, fullEffectPhrase, formerRank);
    }

    /// <summary>The enemies of an enemy are the player's own dragons, and its allies are not his. Each pair of words puts it right in one case.</summary>
    public static string SayFromPlayersSide(string effect) =>
        Localize("ab_enemy_words").Split('|').Select(static pair => pair.Split('=')).Aggregate(effect, static (text, pair) => text.Replace(pair[0], pair[^1], StringComparison.Ordinal));

    /// <summary>Texts of abilities say in brackets how strong they are.</summary>
    public static string LeaveOutAmounts(string effect) => Brackets().Replace(effect, "");

    internal static string DescribeEffect(
        AbilityEffectInfo effect, DragonBehaviourType type, string abilityId, int effectNum, int rank, string? numberStyleFormat, string? fullPhrase, int? formerRank = null)
    {
        var phrase = string.IsNullOrEmpty(fullPhrase)
            ? Localize($"{abilityId.ToLowerInvariant()}{AbilityInfoSuffix}_{effectNum}")
            : fullPhrase;
        var numbers = new EffectNumbers(effect, type, rank, numberStyleFormat);
        var plainNumbers = new EffectNumbers(effect, type, rank, styleFormat: null);
        var formerNumbers = new EffectNumbers(effect, type, formerRank ?? rank, styleFormat: null);
        return Placeholder().Replace(phrase, match =>
        {
            var key = match.Groups[1].Value;
            if (DescribeStrike(key, rank, numberStyleFormat, formerRank) is { } strike)
            {
                return strike;
            }

            var (now, plain, before) = (Fill(key, numbers, type), Fill(key, plainNumbers, type), Fill(key, formerNumbers, type));
            return formerRank == null ? now : plain == before ? plain : Numbers.Fill(Localize("ab_changed_num"), now, before);
        });
    }

    /// <summary>An ability that casts others names their effects by the keys of their texts.</summary>
    private static string? DescribeStrike(string key, int rank, string? numberStyleFormat, int? formerRank) =>
        LocalizationManager.ContainsKey(key) && key.Split($"{AbilityInfoSuffix}_") is [var ability, var place] && int.TryParse(place, out var at)
        && DatabaseManager.Content.Abilities.GetAbilityData(ability)?.Effects?.ElementAtOrDefault(at) is { } effect
            ? GetAbilityEffectInfo(effect, ability, at, rank, numberStyleFormat, formerRank: formerRank)
            : null;

    private static string Fill(string key, EffectNumbers numbers, DragonBehaviourType type)
    {
        if (key.Contains(AbilityAmountSuffix, StringComparison.Ordinal))
        {
            return Format(Localize(key), numbers.Next(key));
        }

        if (!key.Contains(AbilitySpecificColorSuffix, StringComparison.Ordinal))
        {
            return Localize(key);
        }

        return GetColorName(type.GetTargetedClass()) is { } color ? Format(Localize(key), color) : "";
    }

    /// <summary>As it stands before dragons or gems: "with red gems".</summary>
    public static string? GetColorName(DragonClass dragonClass) => ClassColorLoc.TryGetValue(dragonClass, out var color) ? Localize(color) : null;

    /// <summary>As it stands alone: "weak to red". In German it is a noun then.</summary>
    public static string? GetColorNameOfRivals(DragonClass dragonClass) => ClassColorLoc.TryGetValue(dragonClass, out var color) ? Localize($"{color}_against") : null;

    /// <summary>Other braces in a text are a translator's, and stay.</summary>
    private static string Format(string text, string argument) => argument == "" ? text : text.Replace("{0}", argument, StringComparison.Ordinal);

    [GeneratedRegex(@" \([^()]*\)")]
    private static partial Regex Brackets();

    [GeneratedRegex(@"\[([^\[\]]*)\]")]
    private static partial Regex Placeholder();
}
