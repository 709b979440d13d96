namespace Kelvar.Data.OnlineOptions;

/// <summary>All breeding rules in one record.</summary>
[Record]
public partial class OrvaneBreeding
{
    [Field(1)] public partial List<BreedingWeightData>? BreedingWeights { get; set; }
    [Field(2)] public partial List<CrossBreedingData>? CrossBreeds { get; set; }
}
