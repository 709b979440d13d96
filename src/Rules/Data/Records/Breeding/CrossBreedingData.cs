namespace Kelvar.Data;

/// <summary>Says which species two different species bring forth.</summary>
[Record]
public partial class CrossBreedingData : IComponent
{
    [Field(1)] public partial string? Guid { get; set; }
    [Field(2)] public partial DragonSpecies SourceSpecie { get; set; }
    [Field(3)] public partial DragonSpecies TargetSpecie { get; set; }
    [Field(4)] public partial DragonSpecies OutputSpecie { get; set; }

    /// <summary>Whether the first parent is the dominant one.</summary>
    [Field(5)] public partial bool IsDominant { get; set; }
}
