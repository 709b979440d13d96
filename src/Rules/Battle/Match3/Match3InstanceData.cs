namespace Ombrel.Match3Engine;

/// <summary>One board with its rules, its generator and the id of its next tile.</summary>
public sealed class Match3InstanceData : IDisposable
{
    private readonly Match3InstanceData? _original;
    private Match3InstanceData? _restingClone;

    public Match3InstanceData(TileGrid tileGrid, GridModules modules, Random random)
    {
        TileGrid = tileGrid;
        Modules = modules;
        Random = random;
        ProcessorResults = new ProcessorResults();
    }

    /// <summary>A board for looking ahead: nothing done to it reaches the cloned one.</summary>
    public Match3InstanceData(Match3InstanceData toClone)
    {
        _original = toClone;
        TileGrid = toClone.TileGrid.GetTempClone();
        Modules = toClone.Modules;
        Random = toClone.Random.Clone();
        ProcessorResults = toClone.ProcessorResults;
        NextTileUid = toClone.NextTileUid;
    }

    public TileGrid TileGrid { get; }

    public GridModules Modules { get; }

    public Random Random { get; }

    public int NextTileUid { get; set; }

    /// <summary>Scratch of the match processor. Each board has its own, so that boards can be played side by side.</summary>
    internal ProcessorResults ProcessorResults { get; }

    /// <summary>A record for steps that nobody keeps.</summary>
    internal MatchData ScratchMatchData { get; } = new(null);

    /// <summary>A clone of the present state, to be disposed after use. Autoplay asks for a dozen a turn, so they are used again.</summary>
    public Match3InstanceData TakeClone()
    {
        if (_restingClone is not { } clone)
        {
            return new Match3InstanceData(this);
        }

        _restingClone = null;
        TileGrid.ResetTempClone(clone.TileGrid);
        clone.Random.CopyStateOf(Random);
        clone.NextTileUid = NextTileUid;
        return clone;
    }

    public void Dispose()
    {
        if (_original is not null)
        {
            _original._restingClone = this;
        }
    }
}
