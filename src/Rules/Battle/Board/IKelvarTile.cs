using Kelvar.Battle;
using Ombrel.Match3Engine;

namespace Kelvar.Match3;

/// <summary>A tile of a battle: it can carry effects.</summary>
public interface IKelvarTile
{
    CellCoord Coordinates { get; set; }

    IReadOnlyList<EffectLogic> ActiveEffects { get; }

    /// <summary>What the effects on the tile forbid.</summary>
    TileLocks Locks { get; }

    bool IsForceFired { get; set; }

    bool IsBeingRemoved { get; set; }

    BattleAction? GainEffect(EffectLogic effectData, out bool isEffectGainedSuccessfully);

    /// <summary>Takes an effect back whose own tile is gone.</summary>
    void AdoptEffect(EffectLogic effect);

    /// <summary>The tile was matched, by the player's move or in a cascade. Its effects may act on it.</summary>
    BattleAction? Matched(IKelvarTile tileMatched, bool isCascade, out bool haveEffectsActed);

    BattleAction? AdjacentTileMatched(IKelvarTile tileMatched, bool isCascade, out bool haveEffectsActed);
}

/// <summary>What cannot be done with a tile.</summary>
[Flags]
public enum TileLocks : byte
{
    None = 0,
    Move = 1,
    Match = 2,
    Removal = 4,
    Tap = 8,
}
