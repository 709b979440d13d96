namespace Kelvar.Data.OnlineOptions;

/// <summary>Which analytics events are never sent.</summary>
[Record]
public partial class AnalyticsConfig
{
    [Field(1), Refers(To.Nothing)] public partial List<string>? IgnoredEvents { get; set; }
}
