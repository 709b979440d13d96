namespace Kelvar.Data.OnlineOptions;

/// <summary>Size and refill of each energy.</summary>
[Record]
public partial class EnergyConfig
{
    [Field(1)] public partial OrderedDictionary<ResourceType, EnergyConfigData>? EnergyConfigForType { get; set; }
}
