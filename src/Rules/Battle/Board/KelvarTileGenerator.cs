using Ombrel.Match3Engine;

namespace Kelvar.Match3;

/// <summary>Makes the tiles of battles.</summary>
public sealed class KelvarTileGenerator(List<int> validTiles) : RandomTileGenerator(validTiles)
{
    protected override BaseTile CreateTile(int uid, int typeIndex) => new KelvarDefaultTile(uid, typeIndex);

    /// <summary>Ends the effects that hold tiles in place, so that a board they have frozen goes on.</summary>
    protected override bool FreeStuckTiles(TileGrid tileGrid)
    {
        var effects = tileGrid.OfType<IKelvarTile>().Where(tile => tile.Locks != TileLocks.None).SelectMany(tile => tile.ActiveEffects).ToList();
        effects.ForEach(static effect => effect.DeleteEffect());
        return effects.Count > 0;
    }
}
