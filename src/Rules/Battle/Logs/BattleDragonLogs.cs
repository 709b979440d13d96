using System.Globalization;

namespace Kelvar.Battle;

/// <summary>What one dragon has done in one wave.</summary>
public sealed class BattleDragonLogs(string dragonId)
{
    /// <summary>What is told of it.</summary>
    public static readonly (string Title, Func<BattleDragonLogs, object?> Value)[] Rows =
    [
        ("ID", static logs => logs.DragonId),
        ("Total Basic Damage", static logs => logs.TotalBasicDamage),
        ("Average Basic Damage", static logs => Average(logs.TotalBasicDamage, logs.NbBasicAttacks)),
        ("Total Ability Damage", static logs => logs.TotalAbilityDamage),
        ("Average Ability Damage", static logs => Average(logs.TotalAbilityDamage, logs.NbAbilitiesLaunched)),
        ("Total Heal", static logs => logs.TotalHealingDone),
        ("Average Heal", static logs => Average(logs.TotalHealingDone, logs.NbHeals)),
        ("Shield Given", static logs => logs.TotalShieldGiven),
        ("Revitalized Total", static logs => logs.NbDragonsRevitalized),
        ("Fainted Total", static logs => logs.NbTimesDefeated),
        ("% miss", static logs => logs.Rate(logs.NbMissedAttacks)),
        ("% weak", static logs => logs.Rate(logs.NbWeakAttacks)),
        ("% neutral", static logs => logs.Rate(logs.NbNeutralAttacks)),
        ("% strong", static logs => logs.Rate(logs.NbStrongAttacks)),
        ("% crit", static logs => logs.Rate(logs.NbCriticalAttacks)),
    ];

    public string DragonId => dragonId;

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

    private static int Average(int total, int count) => count == 0 ? 0 : total / count;

    private string Rate(int attacks) => (NbBasicAttacks == 0 ? 0 : (float)attacks / NbBasicAttacks).ToString("0.00%", CultureInfo.InvariantCulture);
}
