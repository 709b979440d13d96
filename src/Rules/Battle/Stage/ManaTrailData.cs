using Ombrel.Match3Engine;

namespace Kelvar.Battle;

/// <summary>Spirit on its way to a dragon, visible when it comes from a tile.</summary>
/// <param name="Caster">Whoever gives or takes it by an ability.</param>
public readonly record struct ManaTrailData(BattleDragonModel Dragon, BaseTile? Tile = null, BattleDragonModel? Caster = null)
{
    public bool HasTrail => Tile is not null;
}
