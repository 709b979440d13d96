namespace Kelvar.Data;

/// <summary>An ability that plays several ability pools one after the other.</summary>
[Record]
public partial class MultiAbilityData : IComponent
{
    [Field(1)] public partial string? Guid { get; set; }
    [Field(2)] public partial string? MultihitID { get; set; }
    [Field(3)] public partial string? Testname { get; set; }
    [Field(4)] public partial MultihitType MultihitType { get; set; }
    [Field(5)] public partial int SpiritCost { get; set; }
    [Field(6)] public partial string? SpiritTag { get; set; }

    /// <summary>The names of the pools, in order.</summary>
    [Field(7)] public partial List<string>? ContainedPoolIDs { get; set; }
}
