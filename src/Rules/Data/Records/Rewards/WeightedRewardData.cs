namespace Kelvar.Data;

/// <summary>Gives one of its rewards, drawn by weight.</summary>
[Record]
public partial class WeightedRewardData : IComponent
{
    [Field(1)] public partial string? Guid { get; set; }
    [Field(2), Refers(To.Reward)] public partial OrderedDictionary<string, double>? RewardGuids { get; set; }

    public void SetupFields() => RewardGuids = [];
}
