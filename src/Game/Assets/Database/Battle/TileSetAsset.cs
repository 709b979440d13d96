/*
 * Keeps the tile art as five sets, one for each kind of tile, with five colours in each. GetTile
 * first picks the set by type, where an unlisted type falls to the normal set, and then uses the
 * number of the colour as an index into Tiles. The order of that array must therefore match the
 * values of TileColor; a colour outside 0 to 4 finds no entry. LoadAll gathers the promises of the
 * sets, each of which gathers those of its tiles.
 */
using Kelvar.Battle;
using Kelvar.Data;
using Kelvar.Engine;
using Zodireru.Toolbox;

namespace Kelvar;

/// <summary>The looks of all tiles.</summary>
public sealed partial class TileSetAsset : Component
{
    [Authored] private TileSet _normalTileSet = new();
    [Authored] private TileSet _columnTileSet = new();
    [Authored] private TileSet _rowTileSet = new();
    [Authored] private TileSet _bombTileSet = new();
    [Authored] private TileSet _colorMatchTileSet = new();

    public AggregatePromise LoadAll() => new(
        [_normalTileSet.LoadAll(), _columnTileSet.LoadAll(), _rowTileSet.LoadAll(), _bombTileSet.LoadAll(), _colorMatchTileSet.LoadAll()], canFail: false);

    /// <summary>None for a tile without a colour.</summary>
    public TileAsset? GetTile(TileType type, TileColor color) => (type switch
    {
        TileType.Row => _rowTileSet,
        TileType.Column => _columnTileSet,
        TileType.Bomb => _bombTileSet,
        TileType.Color => _colorMatchTileSet,
        _ => _normalTileSet,
    }).Tiles.ElementAtOrDefault((int)color);

    /// <summary>One kind of tile in all colours.</summary>
    public sealed partial class TileSet
    {
        [Authored]
        public TileAssetBundledRef BlueTile { get; set; } = new();

        [Authored]
        public TileAssetBundledRef GreenTile { get; set; } = new();

        [Authored]
        public TileAssetBundledRef PurpleTile { get; set; } = new();

        [Authored]
        public TileAssetBundledRef RedTile { get; set; } = new();

        [Authored]
        public TileAssetBundledRef YellowTile { get; set; } = new();

        /// <summary>In the order of the colours.</summary>
        internal TileAssetBundledRef[] Tiles => [BlueTile, GreenTile, PurpleTile, RedTile, YellowTile];

        /// <summary>
        /// Goes through Tiles, so a colour added there is loaded as well.
        /// </summary>
        public AggregatePromise LoadAll() => new([.. Tiles.Select(static tile => tile.Load())], canFail: false);
    }
}
