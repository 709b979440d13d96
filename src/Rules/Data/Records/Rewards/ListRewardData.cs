/*
 * Bundles other rewards by reference, so each listed reward keeps its own kind and amount.
 */
namespace Kelvar.Data;

/// <summary>Gives all the rewards it lists.</summary>
[Record]
public partial class ListRewardData : IComponent
{
    [Field(1)] public partial string? Guid { get; set; }
    [Field(2), Refers(To.Reward)] public partial List<string>? RewardGuids { get; set; }

    public void SetupFields() => RewardGuids = [];
}
