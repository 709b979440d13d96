/*
 * Stocks a box with a quantity of one reward. DraftBoxData keys its items by reward id, so key and
 * RewardId must agree.
 */
namespace Kelvar.Data;

/// <summary>One item of a box.</summary>
[Record]
public partial class DraftBoxItem
{
    [Field(1), Refers(To.Reward)] public partial string? RewardId { get; set; }
    [Field(2)] public partial bool ContainsFreeDraft { get; set; }
    [Field(3), Positive] public partial int Quantity { get; set; }
    [Field(4)] public partial bool IsTopReward { get; set; }
}
