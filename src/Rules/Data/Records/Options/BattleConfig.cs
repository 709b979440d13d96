namespace Kelvar.Data.OnlineOptions;

/// <summary>Spirit, combos and the price of going on after a defeat.</summary>
[Record]
public partial class BattleConfig
{
    /// <summary>In runes.</summary>
    [Field(1), Positive, Usual(10)] public partial int ContinueCost { get; set; }
    [Field(2)] public partial double SoftlockTimer { get; set; }
    [Field(3)] public partial int XpPerEnergySpent { get; set; }

    /// <summary>For the dragons of a fired tile's colour.</summary>
    [Field(4), Usual(10)] public partial int SpiritGemIncrement { get; set; }

    /// <summary>For each enemy in each turn.</summary>
    [Field(5), Usual(15)] public partial int SpiritTurnIncrement { get; set; }

    /// <summary>For an enemy that is hit.</summary>
    [Field(6), Usual(1)] public partial int SpiritDamageIncrement { get; set; }
    [Field(7), Refers(To.Curve)] public partial string? InfiniteQuestContinueCostCurveId { get; set; }
    [Field(8), Refers(To.Curve)] public partial string? HourlyQuestContinueCostCurveId { get; set; }
    [Field(9), Refers(To.Curve)] public partial string? DailyQuestContinueCostCurveId { get; set; }

    /// <summary>Extra damage by the number of combos.</summary>
    [Field(10), Graded] public partial List<double>? ComboCurve { get; set; }
    [Field(11)] public partial int RareDropPityTimerMax { get; set; }

    /// <summary>The share of enemies beaten from which a defeat counts as a near win.</summary>
    [Field(12), Usual(0.5)] public partial double AlmostDefeatedAllEnemiesPerc { get; set; }
}
