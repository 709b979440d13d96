/*
 * Ties an Upgrade, which holds the level and the cost of reaching it, to the items listed for that
 * level.
 */
namespace Kelvar.Data;

/// <summary>One level of the barge.</summary>
[Record]
public partial class BargeBuildingData : IBuildingComponent
{
    [Field(1)] public partial string? Guid { get; set; }
    [Field(2), Refers(To.Nothing)] public partial string? Id { get; set; }
    [Field(3)] public partial Upgrade? Upgrade { get; set; }
    [Field(4), Refers(To.Nothing)] public partial List<string>? AvailableItems { get; set; }
}
