/*
 * Defines the kinds of tile by what they override: whether they move, match or have an effect, and
 * which other tiles they reach. The four kinds with an effect can only be built from an existing
 * tile, as StandardMatchProcessor does when it turns a matched tile into a bomb or colour match
 * under the same uid. Each kind clones itself through its constructor that takes a tile, passing
 * on its own uid.
 */
namespace Ombrel.Match3Engine;

/// <summary>A plain tile.</summary>
public sealed class DefaultTile : BaseTile<DefaultTile>
{
    public DefaultTile(int uid, int typeIndex)
        : base(uid, typeIndex, 0)
    {
    }

    public DefaultTile(int uid, BaseTile fromTile)
        : base(uid, fromTile)
    {
    }

    protected override DefaultTile CloneInternal() => new(Uid, this);
}

/// <summary>A part of the board that never moves and never matches.</summary>
public sealed class NotATile : BaseTile<NotATile>
{
    public NotATile(int uid, int typeIndex)
        : base(uid, typeIndex, 0)
    {
    }

    public NotATile(int uid, BaseTile fromTile)
        : base(uid, fromTile)
    {
    }

    /// <summary>
    /// StandardGridCollapser leaves such a tile in its cell and lets others fall past it, and a
    /// shuffle keeps it where it stands.
    /// </summary>
    public override bool CanMove => false;

    /// <summary>
    /// Ends a run in StandardGridResolver even between tiles with the same TypeIndex.
    /// </summary>
    public override bool CanBeMatched => false;

    protected override NotATile CloneInternal() => new(Uid, this);
}

/// <summary>Reaches the eight tiles around it.</summary>
public sealed class BombTile(int uid, BaseTile fromTile) : BaseTile<BombTile>(uid, fromTile)
{
    public override bool HasEffect => true;

    public override bool TapToTrigger => true;

    /// <summary>
    /// TileReach empties the list first, so earlier contents are lost. In a corner only three cells
    /// remain.
    /// </summary>
    public override void GetAdditonalMatchedTiles(TileGrid tileGrid, List<BaseTile> tiles) =>
        TileReach.Around(tileGrid, Coordinates, tiles);

    protected override BombTile CloneInternal() => new(Uid, this);
}

/// <summary>Reaches every tile of its colour.</summary>
public sealed class ColorMatchTile(int uid, BaseTile fromTile) : BaseTile<ColorMatchTile>(uid, fromTile)
{
    public override bool HasEffect => true;

    public override bool TapToTrigger => true;

    /// <summary>
    /// Goes by TypeIndex and not by position, so this tile is in the list as well if it stands in
    /// the grid and isn't being removed.
    /// </summary>
    public override void GetAdditonalMatchedTiles(TileGrid tileGrid, List<BaseTile> tiles) =>
        TileReach.Colour(tileGrid, TypeIndex, tiles);

    protected override ColorMatchTile CloneInternal() => new(Uid, this);
}

/// <summary>Reaches its column.</summary>
public sealed class ColumnTile(int uid, BaseTile fromTile) : BaseTile<ColumnTile>(uid, fromTile)
{
    public override bool HasEffect => true;

    public override bool TapToTrigger => true;

    public override void GetAdditonalMatchedTiles(TileGrid tileGrid, List<BaseTile> tiles) =>
        TileReach.Column(tileGrid, Coordinates, tiles);

    protected override ColumnTile CloneInternal() => new(Uid, this);
}

/// <summary>Reaches its row.</summary>
public sealed class RowTile(int uid, BaseTile fromTile) : BaseTile<RowTile>(uid, fromTile)
{
    public override bool HasEffect => true;

    public override bool TapToTrigger => true;

    /// <summary>
    /// In a row of five, from x = 2, the order is 3, 4, 1, 0; this tile itself is left out.
    /// </summary>
    public override void GetAdditonalMatchedTiles(TileGrid tileGrid, List<BaseTile> tiles) =>
        TileReach.Row(tileGrid, Coordinates, tiles);

    protected override RowTile CloneInternal() => new(Uid, this);
}
