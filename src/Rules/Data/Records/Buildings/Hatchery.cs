namespace Kelvar.Data;

/// <summary>What the hatchery can do at one level.</summary>
[Record]
public partial class Hatchery
{
    [Field(1), Positive] public partial int HatchingCapacity { get; set; }

    /// <summary>Names the slot that this level opens.</summary>
    [Field(2), Refers(To.Slot)] public partial string? SpotUnlocked { get; set; }
}
