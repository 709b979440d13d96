using Ombrel.Match3Engine;

namespace Kelvar.Battle;

/// <summary>Spirit on its way to a dragon, visible when it comes from a tile.</summary>
public readonly record struct ManaTrailData(BattleDragonModel Dragon, BaseTile? Tile = null)
{
    public bool HasTrail => Tile is not null;
}
