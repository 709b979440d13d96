namespace Ombrel.Match3Engine;

/// <summary>Finds runs.</summary>
public interface IGridResolver
{
    /// <summary>Lists every run of three or more, or only the first, and tells whether there was one.</summary>
    bool ResolveGrid(TileGrid tileGrid, IList<TileGroup> groupList, bool breakOnMatchFound);

    bool GridHasOneOrMoreMatches(TileGrid tileGrid);

    /// <summary>Whether exchanging the tiles of the two cells would make a run. The grid stays as it is.</summary>
    bool SwapCreatesMatch(TileGrid tileGrid, TileSwap swap);

    /// <summary>Whether the tile, placed at its coordinates, would be part of a run; backwards means left and below only.</summary>
    bool TileCreatesMatch(TileGrid tileGrid, BaseTile newTile, bool backwardsCheckOnly);

    /// <summary>The summed lengths of the runs through the tile.</summary>
    int GetTileInitialMatchCount(TileGrid tileGrid, BaseTile newTile);
}

/// <summary>Lets tiles fall.</summary>
public interface IGridCollapser
{
    /// <summary>Lists the moves that fill the holes, in the order in which they must be made. The grid stays as it is.</summary>
    void CollapseGrid(TileGrid tileGrid, IList<TileMove> movedTiles);
}

/// <summary>Turns runs into removals and special tiles.</summary>
public interface IMatchProcessor
{
    void ProcessMatches(
        TileGrid tileGrid, List<TileGroup> matchedGroups, ProcessorResults processorResults, TileSwap? swapAction, Random rng);
}

/// <summary>Makes new tiles and shuffles those of a stuck board.</summary>
public interface ITileGenerator
{
    void GenerateFullGrid(IGridResolver resolver, Match3InstanceData instanceData, IList<BaseTile> newTiles);

    void ShuffleGrid(IGridResolver resolver, Match3InstanceData instanceData, IList<BaseTile> newTiles);

    void GenerateNewTiles(IGridResolver resolver, Match3InstanceData instanceData, IList<BaseTile> newTiles);
}

/// <summary>The rules that boards are played by.</summary>
public sealed record GridModules(IGridResolver Resolver, IGridCollapser Collapser, IMatchProcessor Processor, ITileGenerator Generator);
