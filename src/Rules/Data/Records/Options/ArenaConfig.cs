/*
 * Collects the numbers for arena battles: energy and rune prices, medals, streak bonuses, rerolls
 * and trophy resets. It only holds values; the lists are graded, so their entries depend on
 * position and must keep their order.
 */
namespace Kelvar.Data.OnlineOptions;

/// <summary>What an arena battle costs and earns.</summary>
[Record]
public partial class ArenaConfig
{
    [Field(1), Usual(10)] public partial int EndBattleDelayAtSeasonEnd { get; set; }

    /// <summary>One price after the other; the last one stays.</summary>
    [Field(2), Positive, Graded] public partial List<int>? WinStreakRuneCost { get; set; }
    [Field(3), Positive, Usual(2)] public partial int RerollRunesCost { get; set; }
    [Field(4), Usual(10)] public partial int MaxRerollsPerMinute { get; set; }
    [Field(5), Positive, Usual(1)] public partial int ArenaBattleEnergyCost { get; set; }
    [Field(6), Usual(10)] public partial int MedalsPlayerWin { get; set; }
    [Field(7), Usual(5)] public partial int MedalsOpponentWin { get; set; }
    [Field(8), Usual(1)] public partial int MedalsPlayerDragonDefeated { get; set; }
    [Field(9), Usual(2)] public partial int MedalsOpponentDragonDeafeated { get; set; }
    /// <summary>
    /// Graded by win streak like the medal bonus below, but a separate list, so the two can differ
    /// in length.
    /// </summary>
    [Field(10), Graded] public partial List<int>? WinStreakTrophyBonus { get; set; }
    [Field(11), Graded] public partial List<int>? WinStreakMedalBonus { get; set; }
    /// <summary>
    /// A share and not a number of hundredths, despite the name: the usual 0.25 is a quarter.
    /// </summary>
    [Field(12), Usual(0.25)] public partial double SeasonBeginTrophyLossPercentage { get; set; }
    /// <summary>
    /// Works together with RerollFillRate: with the usual values, three free rerolls take 3 times
    /// 3600, or 10800 seconds, to fill from none.
    /// </summary>
    [Field(13), Positive, Usual(3)] public partial int MaxRerollCapacity { get; set; }

    /// <summary>Seconds for one free reroll.</summary>
    [Field(14), Positive, Usual(3600)] public partial int RerollFillRate { get; set; }

    /// <summary>By the number of dragons above five.</summary>
    [Field(15), Positive, Graded] public partial List<double>? DefensePowerMultiplier { get; set; }
    /// <summary>
    /// Whole runes, as with the other rune prices here, and each entry must be positive.
    /// </summary>
    [Field(16), Positive, Graded] public partial List<int>? FeaturedRefreshRuneCost { get; set; }

    /// <summary>Names the boost for a team of this size.</summary>
    [Field(18), Refers(To.Adjustment)] public partial OrderedDictionary<int, string>? DefenseTeamAdjustment { get; set; }
    [Field(19)] public partial bool AllowEnemyAttackOnFirstTurn { get; set; }
    [Field(20), Usual(2)] public partial int WinStreakUpsellWinRequired { get; set; }
    /// <summary>
    /// This and the amount below are absolute trophy counts, unlike the share lost when a season
    /// begins.
    /// </summary>
    [Field(21), Usual(300)] public partial int ArenaResetMinimumTrophy { get; set; }
    [Field(22), Usual(3100)] public partial int ArenaResetTrophyAmount { get; set; }
}
