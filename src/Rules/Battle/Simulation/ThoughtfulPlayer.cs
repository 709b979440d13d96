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

    private static float Judge(BattleSystem rules, BaseTile tile)
    {
        var attacker = rules.ActivePlayerDragons.Find(dragon => (int)dragon.ElementColor == tile.TypeIndex);
        if (attacker is null)
        {
            return 0;
        }

        var targets = rules.FindTargets(tile.Coordinates.x, tauntTarget: null);
        return WorthOfSpirit + targets.Sum(target => (attacker.IsStrongAgainstDragon(target) ? 2 : attacker.IsWeakAgainstDragon(target) ? 0.5f : 1) / targets.Length);
    }
}
