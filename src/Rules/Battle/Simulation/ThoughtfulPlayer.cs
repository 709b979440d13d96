using Ombrel.Match3Engine;

namespace Kelvar.Battle;

/// <summary>
/// Chooses moves as somebody does who looks up from the board: tiles count when an enemy stands above them, more in a colour that he
/// fears, and most when they fell him. Autoplay only looks at how many there are.
/// </summary>
public static class ThoughtfulPlayer
{
    /// <summary>What a tile is worth that hits nobody: it charges a dragon.</summary>
    private const float WorthOfSpirit = 0.35f;

    /// <summary>Whoever has fallen strikes no more. He is worth up to twice as much when his turn is next.</summary>
    private const float WorthOfAFall = 2;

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
        var spirit = 0f;
        var damage = new Dictionary<BattleDragonModel, float>();
        MatchPredictor.Predict(battle.Board, move, tile =>
        {
            if (FindAttacker(battle.BattleSystem, tile) is { } attacker)
            {
                spirit += attacker.Exhausted || attacker.CanCastAbility() ? 0 : WorthOfSpirit;
                Aim(battle.BattleSystem, attacker, tile, damage);
            }
        });
        var plainHit = battle.BattleSystem.AllPlayerDragons.Average(static dragon => (float)dragon.BaseAttack);
        return spirit + damage.Sum(hit => Judge(hit.Key, hit.Value, plainHit));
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

    private static void Aim(BattleSystem rules, BattleDragonModel attacker, BaseTile tile, Dictionary<BattleDragonModel, float> damage)
    {
        var targets = rules.FindTargets(tile.Coordinates.x, tauntTarget: null);
        foreach (var target in targets)
        {
            damage[target] = damage.GetValueOrDefault(target) + (attacker.GetUsualHit(target) / targets.Length);
        }
    }

    /// <summary>Better one enemy fewer than two with scratches.</summary>
    private static float Judge(BattleDragonModel target, float damage, float plainHit)
    {
        var left = target.Stamina + target.Shield;
        var hits = Math.Min(damage, left) / plainHit * (2 - (target.Stamina / (float)target.StaminaMax));
        return damage < left ? hits : hits + (WorthOfAFall * (1 + (1f / Math.Max(1, target.CurrentAttackCountdown))));
    }
}
