/*
 * Holds the running counts for one dragon in one wave, which BattleSummaryLog raises as events
 * arrive. Only sums and counts are stored. Averages and rates are worked out on each read, so they
 * cannot fall behind the counters.
 */
namespace Kelvar.Battle;

/// <summary>What one dragon has done in one wave.</summary>
public sealed class BattleDragonLogs
{
    /// <summary>
    /// Misses are included, so they lower the average damage and the five rates share one
    /// denominator.
    /// </summary>
    public int NbBasicAttacks => NbMissedAttacks + NbWeakAttacks + NbNeutralAttacks + NbStrongAttacks + NbCriticalAttacks;

    public int TotalBasicDamage { get; set; }

    public int NbMissedAttacks { get; set; }

    public int NbWeakAttacks { get; set; }

    public int NbNeutralAttacks { get; set; }

    public int NbStrongAttacks { get; set; }

    public int NbCriticalAttacks { get; set; }

    public int NbAbilitiesLaunched { get; set; }

    public int TotalAbilityDamage { get; set; }

    public int TotalHealingDone { get; set; }

    public int NbHeals { get; set; }

    public int TotalShieldGiven { get; set; }

    public int NbDragonsRevitalized { get; set; }

    public int NbTimesDefeated { get; set; }

    public int AverageDamagePerBasicAttack => Average(TotalBasicDamage, NbBasicAttacks);

    /// <summary>
    /// Divides by launches and not by hits: one launch that deals 50 to each of three targets
    /// averages 150.
    /// </summary>
    public int AverageDamagePerAbility => Average(TotalAbilityDamage, NbAbilitiesLaunched);

    public int AverageHealingDone => Average(TotalHealingDone, NbHeals);

    public float MissedAttacksRate => Rate(NbMissedAttacks);

    public float WeakAttacksRate => Rate(NbWeakAttacks);

    public float NeutralAttacksRate => Rate(NbNeutralAttacks);

    public float StrongAttacksRate => Rate(NbStrongAttacks);

    public float CriticalAttacksRate => Rate(NbCriticalAttacks);

    /// <summary>
    /// Whole-number division drops the fraction, so 100 over 3 gives 33. A count of zero gives 0
    /// instead of an exception.
    /// </summary>
    private static int Average(int total, int count) => count == 0 ? 0 : total / count;

    /// <summary>
    /// The cast comes before the division, or 1 of 8 would give 0 and not 0.125. Without any attack
    /// the rate is 0, where the division would give NaN.
    /// </summary>
    private float Rate(int attacks) => NbBasicAttacks == 0 ? 0 : (float)attacks / NbBasicAttacks;
}
