/*
 * Holds shop settings for OrvaneConfig.ShopConfig, as data only. Both section ids are marked as
 * referring to shop sections and can be null.
 */
namespace Kelvar.Data.OnlineOptions;

/// <summary>The direct chests and runes of the shop.</summary>
[Record]
public partial class ShopConfig
{
    [Field(1), Usual(24)] public partial int DirectChestsRefreshTimeInHours { get; set; }
    [Field(2), Usual(10)] public partial int DirectChestsRefreshCost { get; set; }
    /// <summary>
    /// Keyed by chest type; both the map and a single entry can be missing.
    /// </summary>
    [Field(3)] public partial OrderedDictionary<DirectChestType, int>? DirectChestsThreshold { get; set; }
    [Field(4), Refers(To.ShopSection)] public partial string? DirectChestsSectionId { get; set; }
    [Field(5), Refers(To.ShopSection)] public partial string? RunesSectionId { get; set; }
    [Field(6)] public partial bool PromoteRuneUpsell { get; set; }
}
