/*
 * Holds the rewards in one table and the details of single reward kinds in further tables, all
 * with string keys.
 */
namespace Kelvar.Data.OnlineOptions;

/// <summary>All rewards in one record.</summary>
[Record]
public partial class OrvaneRewards
{
    [Field(1)] public partial OrderedDictionary<string, RewardTypeData>? Rewards { get; set; }
    [Field(2)] public partial OrderedDictionary<string, DragonRewardData>? DragonRewards { get; set; }
    [Field(3)] public partial OrderedDictionary<string, ListRewardData>? ListRewards { get; set; }
    [Field(4)] public partial OrderedDictionary<string, ResourceRewardData>? ResourceRewards { get; set; }
    /// <summary>
    /// The numbers jump from 4 to 6 here, so a member's number can't be worked out from its
    /// position.
    /// </summary>
    [Field(6)] public partial OrderedDictionary<string, WeightedRewardData>? WeightedRewards { get; set; }
    [Field(7)] public partial OrderedDictionary<string, TrustRewardData>? TrustRewards { get; set; }
}
