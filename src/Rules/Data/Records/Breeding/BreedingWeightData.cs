namespace Kelvar.Data;

/// <summary>The odds, times and costs for a pair of parents.</summary>
[Record]
public partial class BreedingWeightData : IComponent
{
    [Field(1)] public partial string? Guid { get; set; }
    [Field(2)] public partial BreedType BreedType { get; set; }

    /// <summary>The highest tier of the dominant parent's kind.</summary>
    [Field(3)] public partial int DragonATier { get; set; }

    /// <summary>The highest tier of the recessive parent's kind.</summary>
    [Field(4)] public partial int DragonBTier { get; set; }
    [Field(7)] public partial BreedingOdds? DominantOdds { get; set; }
    [Field(8)] public partial BreedingOdds? RecessiveOdds { get; set; }
    [Field(9)] public partial BreedingOdds? CrossOdds { get; set; }

    /// <summary>In minutes, like the next.</summary>
    [Field(10), Positive] public partial int DragonATime { get; set; }
    [Field(11), Positive] public partial int DragonBTime { get; set; }

    /// <summary>In fish, like the next.</summary>
    [Field(12), Positive] public partial int DragonACost { get; set; }
    [Field(13), Positive] public partial int DragonBCost { get; set; }
}
