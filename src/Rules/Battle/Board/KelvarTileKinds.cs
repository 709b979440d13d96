/*
 * Defines the tiles that lie on a battle board: a plain one and four special ones, which differ in
 * the further tiles they add to a match. Each special kind can be built from another tile, whose
 * effects it takes copies of, or from a bare colour without effects. CloneInternal uses the bare
 * way and lets CopyTo fill in the rest, so a copy for looking ahead gets the locks but no live
 * effects.
 */
using Kelvar.Battle;
using Ombrel.Match3Engine;

namespace Kelvar.Match3;

/// <summary>A plain tile.</summary>
public sealed class KelvarDefaultTile(int uid, int typeIndex) : KelvarTile<KelvarDefaultTile>(uid, typeIndex, TileType.Base)
{
    protected override KelvarDefaultTile CloneInternal() => CopyTo(new KelvarDefaultTile(Uid, TypeIndex));
}

/// <summary>Reaches its row.</summary>
public sealed class KelvarRowTile : KelvarTile<KelvarRowTile>
{
    /// <summary>
    /// KelvarMatchProcessor builds this from four in a column, so the tile reaches across the line
    /// that earned it.
    /// </summary>
    public KelvarRowTile(int uid, BaseTile fromTile)
        : base(uid, fromTile, TileType.Row)
    {
    }

    public KelvarRowTile(int uid, int tileColorIndex)
        : base(uid, tileColorIndex, TileType.Row)
    {
    }

    /// <summary>
    /// Lets TapToTrigger be true, as long as no effect sets the Tap lock.
    /// </summary>
    public override bool HasEffect => true;

    public override void GetAdditonalMatchedTiles(TileGrid tileGrid, List<BaseTile> tiles) =>
        TileReach.Row(tileGrid, Coordinates, tiles);

    protected override KelvarRowTile CloneInternal() => CopyTo(new KelvarRowTile(Uid, TypeIndex));
}

/// <summary>Reaches its column.</summary>
public sealed class KelvarColumnTile : KelvarTile<KelvarColumnTile>
{
    public KelvarColumnTile(int uid, BaseTile fromTile)
        : base(uid, fromTile, TileType.Column)
    {
    }

    /// <summary>
    /// SpecialPair also uses this to turn the second of two row tiles in the same row, which would
    /// otherwise reach the same cells.
    /// </summary>
    public KelvarColumnTile(int uid, int tileColorIndex)
        : base(uid, tileColorIndex, TileType.Column)
    {
    }

    public override bool HasEffect => true;

    public override void GetAdditonalMatchedTiles(TileGrid tileGrid, List<BaseTile> tiles) =>
        TileReach.Column(tileGrid, Coordinates, tiles);

    protected override KelvarColumnTile CloneInternal() => CopyTo(new KelvarColumnTile(Uid, TypeIndex));
}

/// <summary>Reaches the four tiles beside it.</summary>
public sealed class KelvarBombTile : KelvarTile<KelvarBombTile>
{
    /// <summary>
    /// Earned by two crossing lines of three: an L, a T or a plus.
    /// </summary>
    public KelvarBombTile(int uid, BaseTile fromTile)
        : base(uid, fromTile, TileType.Bomb)
    {
    }

    public KelvarBombTile(int uid, int tileColorIndex)
        : base(uid, tileColorIndex, TileType.Bomb)
    {
    }

    public override bool HasEffect => true;

    public override void GetAdditonalMatchedTiles(TileGrid tileGrid, List<BaseTile> tiles) =>
        TileReach.Beside(tileGrid, Coordinates, tiles);

    protected override KelvarBombTile CloneInternal() => CopyTo(new KelvarBombTile(Uid, TypeIndex));
}

/// <summary>Reaches every tile of its colour.</summary>
public sealed class KelvarColorMatchTile : KelvarTile<KelvarColorMatchTile>
{
    public KelvarColorMatchTile(int uid, BaseTile fromTile)
        : base(uid, fromTile, TileType.Color)
    {
    }

    public KelvarColorMatchTile(int uid, int tileColorIndex)
        : base(uid, tileColorIndex, TileType.Color)
    {
    }

    public override bool HasEffect => true;

    /// <summary>
    /// Goes by colour and not by position, so the tile reaches the same colour wherever it lies.
    /// SpecialPair therefore recolours one of two colour tiles that match.
    /// </summary>
    public override void GetAdditonalMatchedTiles(TileGrid tileGrid, List<BaseTile> tiles) =>
        TileReach.Colour(tileGrid, TypeIndex, tiles);

    protected override KelvarColorMatchTile CloneInternal() => CopyTo(new KelvarColorMatchTile(Uid, TypeIndex));
}
