using Kelvar.Data;

namespace Kelvar;

/// <summary>A kind of dragon, and the player's own one of it if there is any.</summary>
public sealed record GameDragonData(PlayerDragonData? PlayerDragon, DragonData? Dragon)
{
    public bool IsOwned => PlayerDragon != null;

    public static implicit operator GameDragonData(PlayerDragonData? dragon) => new(dragon, dragon?.Data);

    public static implicit operator GameDragonData(DragonData? kind) => new(null, kind);
}
