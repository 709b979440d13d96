/*
 * Describes a board engine by the names of its parts, which are plain strings, together with typed
 * entries for the starting tiles. It has a Guid but, unlike BattleData, does not implement
 * IComponent.
 */
namespace Kelvar.Data;

/// <summary>Names the parts of a board engine and the tiles that lie on the board at the start.</summary>
[Record]
public partial class BattleM3ConfigData
{
    [Field(1)] public partial string? Guid { get; set; }
    /// <summary>
    /// The names from here to Shuffler, and Battle, are marked as referring to nothing, so a
    /// misspelt one is not caught by the type.
    /// </summary>
    [Field(2), Refers(To.Nothing)] public partial string? Engine { get; set; }
    [Field(3), Refers(To.Nothing)] public partial string? ActionHandler { get; set; }
    [Field(4), Refers(To.Nothing)] public partial string? Adjacency { get; set; }
    [Field(5), Refers(To.Nothing)] public partial string? Aggregator { get; set; }
    [Field(6), Refers(To.Nothing)] public partial string? Collapser { get; set; }
    [Field(7), Refers(To.Nothing)] public partial string? Generator { get; set; }
    [Field(8), Refers(To.Nothing)] public partial string? Hooks { get; set; }
    [Field(9), Refers(To.Nothing)] public partial string? Resolver { get; set; }
    [Field(10), Refers(To.Nothing)] public partial string? Shuffler { get; set; }
    [Field(11)] public partial List<BattleM3InitTile>? InitTiles { get; set; }
    [Field(12), Refers(To.Nothing)] public partial string? Battle { get; set; }
}
