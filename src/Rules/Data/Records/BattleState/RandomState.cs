namespace Kelvar.Data;

/// <summary>The whole state of a random generator.</summary>
[Record]
public partial class RandomState
{
    [Field(1)] public partial int Inext { get; set; }
    [Field(2)] public partial int Inextp { get; set; }
    [Field(3)] public partial List<int>? SeedArray { get; set; }
    [Field(4)] public partial int InitialSeed { get; set; }
}
