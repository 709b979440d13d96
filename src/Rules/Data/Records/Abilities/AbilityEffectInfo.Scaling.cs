/*
 * Works out an effect's multipliers for an ability rank. Each public getter pairs a base value
 * with its growth kind, and Scale adds the curve's value for that rank to the base. Content must
 * be set first, because the curves are read from it.
 */
namespace Kelvar.Data;

/// <content>The multipliers of an effect, which grow with the rank of the caster's ability.</content>
public partial class AbilityEffectInfo
{
    internal GameContent? Content { get; set; }

    public float GetPowerMultiplier(int abilityRank) => Scale(PowerMulti, PowerLevelUp, abilityRank);

    public float GetEffectMultiplier(int abilityRank) => Scale(EffectMulti, EffectLevelUp, abilityRank);

    public float GetDrainMultiplier(int abilityRank) => Scale(DrainMulti, DrainLevelUp, abilityRank);

    public float GetRevitalizeChance(int abilityRank) => Scale(ChanceRev, RevChancesLevelUp, abilityRank);

    public float GetRevitalizedHealthRatio(int abilityRank) => Scale(HealthOnRev, HealthOnRevLevelUp, abilityRank);

    /// <summary>What the rank alone adds to the power.</summary>
    public float GetPowerModifierValue(int abilityRank) => GetLevelPowerModifierValue(PowerLevelUp, abilityRank);

    /// <summary>
    /// Ranks count from 1 and curve positions from 0, so rank 1 reads position 0. A rank below 1 or
    /// a growth of None adds nothing, which leaves the base value alone.
    /// </summary>
    public float GetLevelPowerModifierValue(LevelPowerMultiplier modifier, int abilityRank)
    {
        if (abilityRank < 1 || modifier == LevelPowerMultiplier.None)
        {
            return 0;
        }

        var curveId = $"c_{modifier.ToString().ToLowerInvariant()}";
        return (float)(Content?.Curves.GetDoubleCurveById(curveId)).Nearest(abilityRank - 1);
    }

    /// <summary>
    /// Growth is added, not multiplied: a base of 1.5 and a curve value of 0.25 give 1.75.
    /// </summary>
    private float Scale(double value, LevelPowerMultiplier modifier, int abilityRank) =>
        GetLevelPowerModifierValue(modifier, abilityRank) + (float)value;
}
