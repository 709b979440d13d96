namespace Kelvar.Data;

/// <summary>How likely one group of offspring is, and each rarity within it.</summary>
[Record]
public partial class BreedingOdds
{
    [Field(1)] public partial int Weight { get; set; }

    /// <summary>One weight for each rarity, from common to legendary.</summary>
    [Field(2)] public partial List<int>? TierWeights { get; set; }
}
