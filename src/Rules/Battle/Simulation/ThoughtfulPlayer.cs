using Ombrel.Match3Engine;

namespace Kelvar.Battle;

/// <summary>
/// Chooses moves as somebody does who looks up from the board: tiles count when an enemy stands above them, and more in a colour that he
/// fears. Autoplay only looks at how many there are.
/// </summary>
public static class ThoughtfulPlayer
{
    /// <summary>What a tile is worth that hits nobody: it charges a dragon.</summary>
    private const float WorthOfSpirit = 0.35f;

    /// <summary>The best move, or null when there is none.</summary>
    public static TileSwap? FindMove(BattleManager battle)
    {
        using var moves = GridController.GetAllTileTaps(battle.Board);
        using var swaps = GridController.GetAllTileSwaps(battle.Board);
        moves.AddRange(swaps);
        return moves.Count == 0 ? null : moves.MaxBy(move => Judge(battle, move));
    }

    /// <summary>What a move is worth to him, in hits of a plain tile.</summary>
    public static float Judge(BattleManager battle, TileSwap move)
    {
        var worth = 0f;
        MatchPredictor.Predict(battle.Board, move, tile => worth += Judge(battle.BattleSystem, tile));
        return worth;
    }

    /// <summary>Whether any of the matched tiles has a dragon of its colour and an enemy above it, with nothing between them.</summary>
    public static bool HitsAnybody(BattleManager battle, TileSwap move)
    {
        var hits = false;
        MatchPredictor.Predict(battle.Board, move, tile =>
            hits |= FindAttacker(battle.BattleSystem, tile) is not null && battle.BattleSystem.FindTargets(tile.Coordinates).Count > 0);
        return hits;
    }

    /// <summary>Tiles of a dragon that has fallen hit as before.</summary>
    private static BattleDragonModel? FindAttacker(BattleSystem rules, BaseTile tile) =>
        rules.AllPlayerDragons.Find(dragon => (int)dragon.ElementColor == tile.TypeIndex);

    private static float Judge(BattleSystem rules, BaseTile tile)
    {
        var attacker = FindAttacker(rules, tile);
        if (attacker is null)
        {
            return 0;
        }

        var targets = rules.FindTargets(tile.Coordinates.x, tauntTarget: null);
        return (attacker.Exhausted ? 0 : WorthOfSpirit) + targets.Sum(target => (attacker.IsStrongAgainstDragon(target) ? 2 : attacker.IsWeakAgainstDragon(target) ? 0.5f : 1) / targets.Length);
    }
}
