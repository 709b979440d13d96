namespace Ombrel.Match3Engine;

/// <summary>What a match processor made of the groups it was given.</summary>
public sealed class ProcessorResults
{
    public List<BaseTile> MatchedTiles { get; } = [];

    public List<BaseTile> RemovedTiles { get; } = [];

    /// <summary>The new special tiles.</summary>
    public List<BaseTile> ModifedTiles { get; } = [];

    public TileMatchWaves TileMatchWaves { get; } = new();

    public void Clear()
    {
        MatchedTiles.Clear();
        RemovedTiles.Clear();
        ModifedTiles.Clear();
        TileMatchWaves.Clear();
    }
}

/// <summary>For each tile reached, in order of the first time, the smallest wave that reached it: 0 is the runs themselves.</summary>
public sealed class TileMatchWaves
{
    private readonly List<(BaseTile Tile, int Wave)> _waves = [];

    public int Count => _waves.Count;

    public (BaseTile Tile, int Wave) this[int index] => _waves[index];

    public void Clear() => _waves.Clear();

    /// <summary>Notes the wave and returns true, unless the tile was reached as early before.</summary>
    public bool TryReach(BaseTile tile, int wave)
    {
        for (var i = 0; i < _waves.Count; i++)
        {
            if (ReferenceEquals(_waves[i].Tile, tile))
            {
                if (_waves[i].Wave <= wave)
                {
                    return false;
                }

                _waves[i] = (tile, wave);
                return true;
            }
        }

        _waves.Add((tile, wave));
        return true;
    }
}
