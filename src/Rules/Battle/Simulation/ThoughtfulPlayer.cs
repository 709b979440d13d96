using Kelvar.Data;
using Kelvar.Match3;
using Ombrel.Match3Engine;

namespace Kelvar.Battle;

/// <summary>
/// Plays as somebody does who looks up from the board: tiles count when an enemy stands above them, more in a colour that he fears, and most when
/// they fell him. Whoever strikes hardest or is about to cast comes first, and what heals or shields waits until it is needed. Autoplay only looks
/// at how many tiles there are, and casts at once.
/// </summary>
public static class ThoughtfulPlayer
{
    /// <summary>What a tile is worth that hits nobody: it charges a dragon.</summary>
    private const float WorthOfSpirit = 0.35f;

    /// <summary>Whoever has fallen strikes no more. He is worth up to twice as much when his turn is next.</summary>
    private const float WorthOfAFall = 2;

    /// <summary>A match of four leaves a special tile, with which a later move takes a whole row. One of five leaves more.</summary>
    private const float WorthOfFour = 4;
    private const float WorthOfFive = 7;

    /// <summary>Of a tile with a keg or the like, which is gone once it is matched.</summary>
    private const float WorthOfObstacle = 2;

    /// <summary>Whether he casts a ready ability now, rather than keep it for a turn in which it does more.</summary>
    public static bool IsTimeToCast(BattleManager battle, BattleDragonModel dragon) => dragon.Ability.IsWorthCasting()
        && (!OnlyProtects(dragon.Ability) || battle.BattleSystem.ActiveEnemyDragons.Exists(static enemy => enemy.ForeseeTurn().Moves <= 1));

    /// <summary>At whom he aims abilities that go to one enemy: the strongest of those who fall soon.</summary>
    public static BattleDragonModel? FindFoe(BattleManager battle) =>
        battle.BattleSystem.ActiveEnemyDragons.MaxBy(static enemy => GetDanger(enemy) * enemy.BaseAttack / Math.Max(1, enemy.Stamina + enemy.Shield));

    /// <summary>The best move, or null when there is none.</summary>
    /// <param name="overlook">Takes away the moves that the player doesn't see.</param>
    public static TileSwap? FindMove(BattleManager battle, Action<List<TileSwap>>? overlook = null)
    {
        using var moves = GridController.GetAllTileTaps(battle.Board);
        using var swaps = GridController.GetAllTileSwaps(battle.Board);
        moves.AddRange(swaps);
        overlook?.Invoke(moves);
        return moves.Count == 0 ? null : moves.MaxBy(move => Judge(battle, move));
    }

    /// <summary>What a move is worth to him, in hits of a plain tile.</summary>
    public static float Judge(BattleManager battle, TileSwap move)
    {
        var spirit = 0f;
        var damage = new Dictionary<BattleDragonModel, float>();
        MatchPredictor.Predict(battle.Board, move, tile =>
        {
            spirit += tile is IKelvarTile { ActiveEffects: var effects } && effects.Any(static effect => effect.Model is { Expired: false, Caster.IsPlayer: false }) ? WorthOfObstacle : 0;
            spirit += ChargesAnybody(battle.BattleSystem, tile) ? WorthOfSpirit : 0;
            if (FindAttacker(battle.BattleSystem, tile) is { } attacker)
            {
                Aim(battle.BattleSystem, attacker, tile, damage);
            }
        });
        var plainHit = battle.BattleSystem.AllPlayerDragons.Average(static dragon => (float)dragon.BaseAttack);
        var special = move.IsTap ? 0 : MatchPredictor.GetMatchLength(battle.Board, move) switch { >= 5 => WorthOfFive, 4 => WorthOfFour, _ => 0 };
        return special + spirit + damage.Sum(hit => Judge(hit.Key, hit.Value, plainHit));
    }

    /// <summary>Whether any of the matched tiles has a dragon of its colour and an enemy above it, with nothing between them.</summary>
    public static bool HitsAnybody(BattleManager battle, TileSwap move)
    {
        var (cells, canHit) = (new List<CellCoord>(), new List<bool>());
        MatchPredictor.Predict(battle.Board, move, tile =>
        {
            cells.Add(tile.Coordinates);
            canHit.Add(FindAttacker(battle.BattleSystem, tile) is not null);
        });
        return battle.BattleSystem.FindTargets(cells).Index().Any(shot => canHit[shot.Index] && shot.Item.Count > 0);
    }

    /// <summary>Whether an enemy stands above any of the matched tiles, however little their colour does to him.</summary>
    public static bool ReachesAnybody(BattleManager battle, TileSwap move)
    {
        var cells = new List<CellCoord>();
        MatchPredictor.Predict(battle.Board, move, tile => cells.Add(tile.Coordinates));
        return battle.BattleSystem.FindTargets(cells).Any(static targets => targets.Count > 0);
    }

    /// <summary>Whether the move also hits somebody who strikes back, or stirs up what heals the enemies.</summary>
    public static bool Backfires(BattleManager battle, TileSwap move)
    {
        var (cells, heals) = (new List<CellCoord>(), false);
        MatchPredictor.Predict(battle.Board, move, tile =>
        {
            cells.Add(tile.Coordinates);
            heals |= tile is IKelvarTile { ActiveEffects: var effects } && effects.Any(static effect => effect.Model is { Expired: false, Caster.IsPlayer: false }
                && effect.Model.BehaviourModels.Exists(static deed => deed is DragonBehaviourModel { Trigger: TriggerType.Match, LogicType: DragonBehaviourType.Heal }));
        });
        return heals || battle.BattleSystem.FindTargets(cells).Any(static targets => targets.Any(static target =>
            target.HasEffectWithBehaviour<CounterAttackDragonBehaviour>() || target.HasEffectWithBehaviour<RetaliationDragonBehaviour>()));
    }

    /// <summary>Tiles of a dragon that has fallen hit as before.</summary>
    private static BattleDragonModel? FindAttacker(BattleSystem rules, BaseTile tile) =>
        rules.AllPlayerDragons.Find(dragon => (int)dragon.ElementColor == tile.TypeIndex);

    /// <summary>Of two dragons of a colour, one may still need what the other doesn't.</summary>
    private static bool ChargesAnybody(BattleSystem rules, BaseTile tile) =>
        rules.AllPlayerDragons.Exists(dragon => (int)dragon.ElementColor == tile.TypeIndex && !dragon.Exhausted && !dragon.CanCastAbility());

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
        return GetDanger(target) * (damage < left ? hits : hits + (WorthOfAFall * (1 + (1f / Math.Max(1, target.CurrentAttackCountdown)))));
    }

    /// <summary>Up to 3 for the strongest one, who casts after the next move.</summary>
    private static float GetDanger(BattleDragonModel enemy)
    {
        var turn = enemy.ForeseeTurn();
        return 1 + (enemy.BaseAttack / (float)enemy.Battle.BattleSystem.ActiveEnemyDragons.Max(static other => other.BaseAttack)) + (turn.IsAbility ? 1f / turn.Moves : 0);
    }

    private static bool OnlyProtects(BattleAbility ability) => ability.EffectModels.SelectMany(static effect => effect.BehaviourModels).All(static behaviour =>
        behaviour is DragonBehaviourModel { LogicType: DragonBehaviourType.Endurance or DragonBehaviourType.DefenseUp or DragonBehaviourType.Taunt });
}
