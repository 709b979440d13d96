namespace Kelvar.Data.OnlineOptions;

/// <summary>All slots in one record.</summary>
[Record]
public partial class OrvaneSlots
{
    [Field(1)] public partial OrderedDictionary<string, SlotData>? Slots { get; set; }
}
