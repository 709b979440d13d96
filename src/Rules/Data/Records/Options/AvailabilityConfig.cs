namespace Kelvar.Data.OnlineOptions;

/// <summary>Switches single features off.</summary>
[Record]
public partial class AvailabilityConfig
{
    [Field(1)] public partial OrderedDictionary<Feature, bool>? FeatureAvailability { get; set; }
}
