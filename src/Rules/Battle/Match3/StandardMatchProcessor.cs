namespace Ombrel.Match3Engine;

/// <summary>Makes a bomb of four tiles and a colour match of five, whatever their shape.</summary>
public sealed class StandardMatchProcessor : MatchProcessor
{
    public const int CrossCreationCount = 4;
    public const int ColorMatchCreationCount = 5;

    protected override Func<BaseTile, BaseTile>? GetSpecialTileMaker(TileGrid tileGrid, TileGroup group) => group.Count switch
    {
        >= ColorMatchCreationCount => static tile => new ColorMatchTile(tile.Uid, tile),
        >= CrossCreationCount => static tile => new BombTile(tile.Uid, tile),
        _ => null,
    };
}
