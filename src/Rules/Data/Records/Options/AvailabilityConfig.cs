namespace Kelvar.Data.OnlineOptions;

/// <summary>Switches single features off.</summary>
[Record]
public partial class AvailabilityConfig
{
    [Field(1)] public partial OrderedDictionary<Feature, bool>? FeatureAvailability { get; set; }

    /// <summary>Every feature is on that is not switched off.</summary>
    public bool IsAvailable(Feature feature) =>
        FeatureAvailability is null || !FeatureAvailability.TryGetValue(feature, out var isOn) || isOn;
}
