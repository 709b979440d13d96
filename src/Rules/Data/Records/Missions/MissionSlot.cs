namespace Kelvar.Data;

/// <summary>Who presents the missions of a slot, and how likely each type of mission is there.</summary>
[Record]
public partial class MissionSlot
{
    [Field(1)] public partial Character Character { get; set; }
    [Field(2), Positive] public partial OrderedDictionary<MissionType, double>? MissionTypes { get; set; }
}
