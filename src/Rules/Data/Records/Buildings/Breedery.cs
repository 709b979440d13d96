namespace Kelvar.Data;

/// <summary>What the breeding house can do at one level.</summary>
[Record]
public partial class Breedery
{
    [Field(1)] public partial DragonRarity BestBreedLevel { get; set; }

    /// <summary>The factor on the time of a parent of each rarity.</summary>
    [Field(2), Positive(AtMost = 1)] public partial OrderedDictionary<DragonRarity, double>? BreedTimes { get; set; }
    [Field(3)] public partial int BreedSpots { get; set; }
    [Field(4)] public partial double CrossbreedChance { get; set; }
}
