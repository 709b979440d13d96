using System.Globalization;
using Kelvar.Data;

namespace Kelvar;

/// <summary>
/// The numbers in the description of an effect, in the order of its placeholders: a phrase names an effect's shares one
/// after the other.
/// </summary>
public sealed class EffectNumbers(AbilityEffectInfo effect, DragonBehaviourType type, int rank, string? styleFormat)
{
    /// <summary>Content writes shares from this one down for "no number".</summary>
    private const float None = -10;

    private int _sharesUsed;

    /// <summary>The number that belongs to a placeholder, or nothing.</summary>
    public string Next(string key)
    {
        var number = ChooseNumber(key);
        if (number is null or <= None)
        {
            return "";
        }

        var text = number.Value.ToString(CultureInfo.InvariantCulture);
        return string.IsNullOrEmpty(styleFormat) ? text : Numbers.Fill(styleFormat, text);
    }

    private float? ChooseNumber(string key)
    {
        if (type.IsDurationRelevant() && LocalizationUtils.DurationRelevantSuffixes.Any(key.Contains))
        {
            return effect.Duration;
        }

        if (key.Contains(LocalizationUtils.AbilityBarrageTargetSuffix, StringComparison.Ordinal))
        {
            return effect.BarrageTargetCount;
        }

        var share = ChooseShare(isFirst: _sharesUsed == 0);
        if (share is null or <= None)
        {
            return share;
        }

        _sharesUsed++;
        return MathF.Abs(MathF.Round(share.Value * 100, MidpointRounding.ToEven));
    }

    private float? ChooseShare(bool isFirst) => type switch
    {
        _ when type.IsDrainMultiplierRelevant() => isFirst ? effect.GetPowerMultiplier(rank) : effect.GetDrainMultiplier(rank),
        _ when type.IsReviveRelevant() => isFirst ? effect.GetRevitalizeChance(rank) : effect.GetRevitalizedHealthRatio(rank),
        DragonBehaviourType.Weakening when !isFirst => effect.GetEffectMultiplier(rank),
        DragonBehaviourType.Curse when !isFirst => effect.GetRevitalizedHealthRatio(rank),
        _ when type.IsPowerMultiplierRelevant() => effect.GetPowerMultiplier(rank),
        _ when type.IsEffectMultiplierRelevant() => effect.GetEffectMultiplier(rank),
        _ => null,
    };
}
