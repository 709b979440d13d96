using Ombrel.Match3Engine.Utilities;

namespace Ombrel.Match3Engine;

/// <summary>A run of tiles, or several merged ones; a tile shared by two runs then stands in it twice. Disposed after use.</summary>
public sealed class TileGroup : List<BaseTile>, IDisposable
{
    public TileGroup()
    {
    }

    public TileGroup(IEnumerable<BaseTile> tiles)
        : base(tiles)
    {
    }

    public static TileGroup Take() => ListPool.Free<TileGroup>.Take() ?? [];

    public void Dispose()
    {
        Clear();
        ListPool.Free<TileGroup>.Give(this);
    }
}
