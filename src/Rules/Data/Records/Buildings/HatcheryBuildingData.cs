/*
 * Joins the Upgrade that leads to a level with the Hatchery values for it: capacity and the slot
 * opened.
 */
namespace Kelvar.Data;

/// <summary>One level of the hatchery.</summary>
[Record]
public partial class HatcheryBuildingData : IBuildingComponent
{
    [Field(1)] public partial string? Guid { get; set; }
    [Field(2), Refers(To.Nothing)] public partial string? Id { get; set; }
    [Field(3)] public partial Upgrade? Upgrade { get; set; }
    [Field(4)] public partial Hatchery? Hatchery { get; set; }
}
