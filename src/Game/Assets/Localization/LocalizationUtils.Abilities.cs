using System.Globalization;
using System.Text.RegularExpressions;
using Kelvar.Battle;
using Kelvar.Data;

namespace Kelvar;

/// <content>What the effects of abilities do, with their numbers.</content>
public static partial class LocalizationUtils
{
    public const string AbilityInfoSuffix = "_mstr";
    public const string AbilityAmountSuffix = "_num";
    public const string AbilityBarrageTargetSuffix = "_times_num";
    public const string AbilitySpecificColorSuffix = "_color";

    /// <summary>Abilities of multi-hits have no underscore behind this in the identifiers of their effects.</summary>
    private const string MultiHitPrefix = "AB_MH";

    internal static readonly string[] DurationRelevantSuffixes = ["_turn_num", "_hits_num"];

    private static readonly Dictionary<DragonClass, string> ClassColorLoc = new()
    {
        [DragonClass.Defender] = "ab_class_blue",
        [DragonClass.Tactical] = "ab_class_green",
        [DragonClass.Savage] = "ab_class_red",
        [DragonClass.Cunning] = "ab_class_purple",
        [DragonClass.Valorous] = "ab_class_yellow",
    };

    /// <summary>The description of one effect of an ability. None when the effect does nothing to dragons.</summary>
    /// <param name="effectInfo">The effect.</param>
    /// <param name="abilityId">The ability that it belongs to.</param>
    /// <param name="effectNum">Its place in the ability.</param>
    /// <param name="abilityRank">The rank that the dragon has in the ability.</param>
    /// <param name="numberStyleFormat">Markup around each number, such as a colour; may be empty.</param>
    /// <param name="fullEffectPhrase">The phrase to fill; empty takes the ability's own.</param>
    public static string? GetAbilityEffectInfo(
        AbilityEffectInfo effectInfo, string abilityId, int effectNum, int abilityRank, string? numberStyleFormat = null, string? fullEffectPhrase = null)
    {
        var behaviour = DatabaseManager.Content.Abilities.GetDragonAbilityFromEffectInfo(effectInfo);
        return behaviour is null
            ? null
            : DescribeEffect(effectInfo, behaviour.Type, abilityId, effectNum, abilityRank, numberStyleFormat, fullEffectPhrase);
    }

    internal static string DescribeEffect(
        AbilityEffectInfo effect, DragonBehaviourType type, string abilityId, int effectNum, int rank, string? numberStyleFormat, string? fullPhrase)
    {
        var phrase = string.IsNullOrEmpty(fullPhrase)
            ? Localize($"{abilityId.ToLowerInvariant()}{AbilityInfoSuffix}_{effectNum}")
            : fullPhrase;
        var numbers = new EffectNumbers(effect, type, rank, numberStyleFormat);
        return Placeholder().Replace(phrase, match => Fill(match.Groups[1].Value, numbers, type));
    }

    /// <summary>The description of an effect that lasts on a dragon. None when its identifier tells no ability.</summary>
    public static string? GetLingeringStatusEffectInfo(EffectModel effectModel, string? numberStyleFormat = null)
    {
        if (EffectId().Match(effectModel.Data.Guid ?? "") is not { Success: true } id)
        {
            return null;
        }

        var abilityId = id.Groups[1].Value;
        var effectNum = int.Parse(id.Groups[2].Value, CultureInfo.InvariantCulture) - 1;
        var phrase = "";
        if (abilityId.StartsWith(MultiHitPrefix, StringComparison.Ordinal))
        {
            if (effectModel.BehaviourModels.FirstOrDefault() is DragonBehaviourModel model
                && model.LogicType.TryGetStatusEffectFromDragonBehaviourType(out var key))
            {
                phrase = Localize(key);
            }
            else
            {
                abilityId = abilityId.Replace(MultiHitPrefix, MultiHitPrefix + "_", StringComparison.Ordinal);
            }
        }

        return GetAbilityEffectInfo(effectModel.Data, abilityId, effectNum, effectModel.Caster.AbilityRank, numberStyleFormat, phrase);
    }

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

        return ClassColorLoc.TryGetValue(type.GetTargetedClass(), out var color) ? Format(Localize(key), Localize(color)) : "";
    }

    /// <summary>Other braces in a text are a translator's, and stay.</summary>
    private static string Format(string text, string argument) => argument == "" ? text : text.Replace("{0}", argument, StringComparison.Ordinal);

    [GeneratedRegex(@"\[([^\[\]]*)\]")]
    private static partial Regex Placeholder();

    [GeneratedRegex(@"([a-zA-Z0-9]+_[a-zA-Z0-9]+)_(\d)")]
    private static partial Regex EffectId();
}
