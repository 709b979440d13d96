namespace Ombrel.Match3Engine;

/// <summary>One tile of a board. What its kind can do is told by the virtual members.</summary>
public abstract class BaseTile
{
    protected BaseTile(int uid, int typeIndex, int specialTypeIndex)
    {
        Uid = uid;
        TypeIndex = typeIndex;
        SpecialTypeIndex = specialTypeIndex;
    }

    protected BaseTile(int uid, BaseTile fromTile)
        : this(uid, fromTile, fromTile.SpecialTypeIndex)
    {
    }

    protected BaseTile(int uid, BaseTile fromTile, int specialTypeIndex)
        : this(uid, fromTile.TypeIndex, specialTypeIndex)
    {
        IsBeingRemoved = fromTile.IsBeingRemoved;
        Coordinates = fromTile.Coordinates;
    }

    protected BaseTile(BaseTile fromTile)
        : this(-1, fromTile)
    {
    }

    public int Uid { get; private set; }

    /// <summary>The colour: runs are made of tiles with the same one.</summary>
    public int TypeIndex { get; private set; }

    /// <summary>The kind of special tile; 0 is a plain one. The game gives the numbers their meaning.</summary>
    public int SpecialTypeIndex { get; private set; }

    public virtual CellCoord Coordinates { get; set; }

    /// <summary>Set by the game to have the tile removed at the start of the next cascade step.</summary>
    public bool IsManuallyRemoved { get; set; }

    /// <summary>Set by the game to have the tile fire at the start of the next cascade step.</summary>
    public bool IsForceFired { get; set; }

    /// <summary>Removed by the current step, but still in its cell until the tiles fall.</summary>
    public bool IsBeingRemoved { get; set; }

    public virtual bool HasEffect => false;

    public virtual bool TapToTrigger => false;

    public virtual bool CanMove => true;

    public virtual bool CanBeMatched => true;

    public virtual bool RemovedWhenMatched => true;

    /// <summary>Fills the list with the tiles that this tile's effect reaches when it is matched.</summary>
    public virtual void GetAdditonalMatchedTiles(TileGrid tileGrid, List<BaseTile> tiles)
    {
    }

    /// <summary>A copy for looking ahead, which can be moved and removed without consequence for this tile.</summary>
    public abstract BaseTile Clone();

    /// <summary>Turns this earlier copy into one of the given tile, if both are of the same kind.</summary>
    internal bool TryBecomeCloneOf(BaseTile tile)
    {
        if (tile.GetType() != GetType())
        {
            return false;
        }

        TakeOver(tile);
        return true;
    }

    /// <summary>Makes this a copy of a tile of the same kind, for looking ahead.</summary>
    protected virtual void TakeOver(BaseTile tile)
    {
        Uid = tile.Uid;
        TypeIndex = tile.TypeIndex;
        SpecialTypeIndex = tile.SpecialTypeIndex;
        IsBeingRemoved = tile.IsBeingRemoved;
        IsManuallyRemoved = false;
        IsForceFired = false;
        Coordinates = tile.Coordinates;
    }

    public override string ToString() =>
        $"{GetType().Name}: Uid:{Uid} [{Coordinates.x}, {Coordinates.y}] -> t:{TypeIndex} | st: {SpecialTypeIndex}";
}

/// <summary>A tile that knows how to copy itself as its own kind.</summary>
public abstract class BaseTile<TTile> : BaseTile
    where TTile : BaseTile<TTile>
{
    protected BaseTile(int uid, int typeIndex, int specialTypeIndex)
        : base(uid, typeIndex, specialTypeIndex)
    {
    }

    protected BaseTile(int uid, BaseTile fromTile)
        : base(uid, fromTile)
    {
    }

    protected BaseTile(int uid, BaseTile fromTile, int specialTypeIndex)
        : base(uid, fromTile, specialTypeIndex)
    {
    }

    protected BaseTile(BaseTile fromTile)
        : base(fromTile)
    {
    }

    public sealed override BaseTile Clone() => CloneInternal();

    protected abstract TTile CloneInternal();
}
