namespace Kelvar.Data.OnlineOptions;

public partial class AvailabilityConfig
{
    /// <summary>Every feature is on that is not switched off.</summary>
    public bool IsAvailable(Feature feature) =>
        FeatureAvailability is null || !FeatureAvailability.TryGetValue(feature, out var isOn) || isOn;
}
