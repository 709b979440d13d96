namespace Kelvar.Data.OnlineOptions;

/// <summary>What releasing dragons gives to the dragon in care.</summary>
[Record]
public partial class NurturingConfig
{
    [Field(1), Usual(1.5)] public partial double SameColorXpCoefficient { get; set; }
    [Field(2), Usual(1.5)] public partial double SameColorAbilityCoefficient { get; set; }

    /// <summary>Names a curve of at least nine chances: five rarities, the same kind, and three for sheep.</summary>
    [Field(3), Refers(To.FractionCurve)] public partial string? AbilityChanceCurve { get; set; }
    [Field(4), Usual(10)] public partial int ReleasingDragonsMaxCount { get; set; }
    [Field(5), Usual(10)] public partial int AbilityRankMax { get; set; }
}
