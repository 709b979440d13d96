namespace Kelvar.Data;

/// <summary>Boosts the stats of a boss or an arena opponent, in percent.</summary>
[Record]
public partial class BossAdjustmentData : IComponent
{
    [Field(1)] public partial string? Guid { get; set; }
    [Field(2)] public partial int StaminaIncrease { get; set; }
    [Field(3)] public partial int AttackIncrease { get; set; }
    [Field(4)] public partial int DefenseIncrease { get; set; }
    [Field(5)] public partial double ScaleIncrease { get; set; }

    /// <summary>Added to the size; no percentage.</summary>
    [Field(6)] public partial int SizeIncrease { get; set; }
    [Field(7)] public partial int SpiritGenerationIncrease { get; set; }
}
