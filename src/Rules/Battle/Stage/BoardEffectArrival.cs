using Ombrel.Match3Engine;

namespace Kelvar.Battle;

/// <summary>An effect that comes to the board, with its cell and the tile in it at that moment.</summary>
public sealed record BoardEffectArrival(EffectLogic Effect)
{
    public CellCoord Cell { get; } = Effect.BoardRecipientCoordinates;

    /// <summary>The tile that it goes along with; none when it stays in its cell.</summary>
    public int? TileUid { get; } = Effect.TracksTile ? Effect.Model.Caster.Battle.Board.TileGrid[Effect.BoardRecipientCoordinates]?.Uid : null;
}
