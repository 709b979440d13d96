/*
 * Collects the matches, removals, changes, moves and additions of a board operation, while
 * GridController carries them out on the grid. The recording methods also guard the order of
 * events: a removed tile can no longer be moved or modified, and a modified one cannot be removed.
 * Tiles are compared by reference, not by value. One record can serve many steps if Clear is
 * called in between, so the Get methods hand out copies that outlast it.
 */
namespace Ombrel.Match3Engine;

/// <summary>
/// What one board operation did. Everything is kept in the order in which it happened, and the battle fires tiles in that order.
/// </summary>
public sealed class MatchData(BaseTile? originTile)
{
    /// <summary>
    /// A tile may be both matched and removed, or matched and modified, but never removed and
    /// modified.
    /// </summary>
    private readonly TileSet _matchedTiles = new();
    private readonly TileSet _removedTiles = new();
    private readonly TileSet _modifiedTiles = new();
    private readonly List<TileMove> _movedTiles = [];
    private readonly List<TileMove> _addedTiles = [];
    /// <summary>
    /// Kept flat in order of arrival and grouped only when TileWaves is read.
    /// </summary>
    private readonly List<(int Uid, int Wave)> _waves = [];

    /// <summary>The dragged or tapped tile; none for the steps that follow a move.</summary>
    public BaseTile? OriginTile { get; } = originTile;

    /// <summary>The board has no move left after this step.</summary>
    public bool NoMoreMatches { get; set; }

    /// <summary>How much harder than usual the matched tiles strike.</summary>
    public float Force { get; set; } = 1;

    public int MatchedCount => _matchedTiles.Count;

    public int RemovedCount => _removedTiles.Count;

    public int ModifiedCount => _modifiedTiles.Count;

    public int MovedCount => _movedTiles.Count;

    public int AddedCount => _addedTiles.Count;

    /// <summary>The ids of the tiles reached by each wave.</summary>
    public OrderedDictionary<int, List<int>> TileWaves => GroupByWave();

    /// <summary>
    /// Matches alone count as a change; NoMoreMatches and Force do not.
    /// </summary>
    public bool ModifiesGrid => MatchedCount + RemovedCount + ModifiedCount + MovedCount + AddedCount > 0;

    /// <summary>The matched tiles without copying them, for as long as this record is not changed.</summary>
    internal IReadOnlyList<BaseTile> MatchedTiles => _matchedTiles;

    /// <summary>
    /// A live view that empties with Clear; GetMovedTiles gives a copy.
    /// </summary>
    internal IReadOnlyList<TileMove> MovedTiles => _movedTiles;

    public List<BaseTile> GetMatchedTiles() => [.. _matchedTiles];

    public List<BaseTile> GetRemovedTiles() => [.. _removedTiles];

    public List<BaseTile> GetModifiedTiles() => [.. _modifiedTiles];

    public List<TileMove> GetMovedTiles() => [.. _movedTiles];

    public List<TileMove> GetAddedTiles() => [.. _addedTiles];

    /// <summary>
    /// OriginTile stays, as it is fixed for the life of the record.
    /// </summary>
    public void Clear()
    {
        _matchedTiles.Clear();
        _removedTiles.Clear();
        _modifiedTiles.Clear();
        _movedTiles.Clear();
        _addedTiles.Clear();
        _waves.Clear();
        NoMoreMatches = false;
        Force = 1;
    }

    public void MatchTile(BaseTile tile)
    {
        // Tiles that cannot be matched are passed over silently, so a tile can be listed as
        // removed without being listed as matched.
        if (tile.CanBeMatched)
        {
            _matchedTiles.Include(tile);
        }
    }

    public void RemoveTile(BaseTile tile)
    {
        Refuse(_modifiedTiles.Holds(tile), "Cannot delete modified tile");
        // A removed tile must not also appear to move, so its earlier moves are dropped. Going
        // backwards keeps RemoveAt from shifting entries not yet looked at.
        for (var i = _movedTiles.Count - 1; i >= 0; i--)
        {
            if (ReferenceEquals(_movedTiles[i].Tile, tile))
            {
                _movedTiles.RemoveAt(i);
            }
        }

        _removedTiles.Include(tile);
    }

    public void ModifyTile(BaseTile tile)
    {
        Refuse(_removedTiles.Holds(tile), "Cannot modify removed tile");
        _modifiedTiles.Include(tile);
    }

    public void MoveTile(BaseTile tile, CellCoord newCoords) => MoveTile(new TileMove(tile, newCoords));

    public void MoveTile(TileMove move)
    {
        // Tested before CanMove, so moving a removed tile throws even if the tile could not move
        // anyway.
        Refuse(_removedTiles.Holds(move.Tile), "Cannot move removed tile");
        // Only a move equal to an earlier one is dropped; a tile can have several entries.
        if (move.Tile.CanMove && !_movedTiles.Contains(move))
        {
            _movedTiles.Add(move);
        }
    }

    public void AddTile(BaseTile tile, CellCoord newCoords)
    {
        var isKnown = _matchedTiles.Holds(tile) || _removedTiles.Holds(tile) || _modifiedTiles.Holds(tile) || ContainsMovedTile(tile);
        Refuse(isKnown, "Cannot add a pre-existing tile");
        _addedTiles.Add(new TileMove(tile, newCoords));
    }

    public bool ContainsMovedTile(BaseTile tile)
    {
        foreach (var move in _movedTiles)
        {
            if (ReferenceEquals(move.Tile, tile))
            {
                return true;
            }
        }

        return false;
    }

    /// <summary>
    /// Appends to the pairs already held. Ids and waves are copied because the processor reuses its
    /// wave list.
    /// </summary>
    public void SetTileWaves(TileMatchWaves waves)
    {
        for (var i = 0; i < waves.Count; i++)
        {
            _waves.Add((waves[i].Tile.Uid, waves[i].Wave));
        }
    }

    public void SetNoMoreMatches() => NoMoreMatches = true;

    /// <summary>
    /// Builds new groups on each call, with waves in order of first appearance: the pairs (7,0),
    /// (9,1), (8,0) give wave 0 with 7 and 8, then wave 1 with 9.
    /// </summary>
    private OrderedDictionary<int, List<int>> GroupByWave()
    {
        var groups = new OrderedDictionary<int, List<int>>();
        foreach (var (uid, wave) in _waves)
        {
            if (!groups.TryGetValue(wave, out var uids))
            {
                groups.Add(wave, uids = []);
            }

            uids.Add(uid);
        }

        return groups;
    }

    /// <summary>
    /// Callers ask this before they touch the lists, so a refused call leaves the record as it was.
    /// </summary>
    private static void Refuse(bool breaksTheRules, string message)
    {
        if (breaksTheRules)
        {
            throw new InvalidOperationException(message);
        }
    }

    /// <summary>A set that keeps its order. Boards are small, so looking through it beats hashing.</summary>
    private sealed class TileSet : List<BaseTile>
    {
        public bool Holds(BaseTile tile)
        {
            foreach (var member in this)
            {
                if (ReferenceEquals(member, tile))
                {
                    return true;
                }
            }

            return false;
        }

        public void Include(BaseTile tile)
        {
            if (!Holds(tile))
            {
                Add(tile);
            }
        }
    }
}
