/*
 * Describes one entry of FtueDragonsConfig.StartingDragons. Id is marked as referring to a dragon,
 * while Uid refers to nothing.
 */
namespace Kelvar.Data.OnlineOptions;

/// <summary>One dragon of a new player.</summary>
[Record]
public partial class FtueDragonData
{
    [Field(1), Refers(To.Dragon)] public partial string? Id { get; set; }
    [Field(2)] public partial int Lvl { get; set; }
    [Field(3)] public partial int Tir { get; set; }
    [Field(4), Refers(To.Nothing)] public partial string? Uid { get; set; }
}
