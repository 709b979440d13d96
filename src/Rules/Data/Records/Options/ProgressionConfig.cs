namespace Kelvar.Data.OnlineOptions;

/// <summary>The player level that unlocks each feature.</summary>
[Record]
public partial class ProgressionConfig
{
    /// <summary>A feature without an entry never unlocks.</summary>
    [Field(1), Refers(To.PlayerLevel), Positive(AtMost = 20)] public partial OrderedDictionary<Feature, int>? FeaturesUnlockLevel { get; set; }
}
