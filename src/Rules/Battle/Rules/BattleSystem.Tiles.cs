using Kelvar.Data;
using Kelvar.Match3;
using Ombrel.Match3Engine;
using Ombrel.Match3Engine.Utilities;

namespace Kelvar.Battle;

/// <content>Matched tiles fire at the enemy in their column and feed the player's dragons of their colour.</content>
public sealed partial class BattleSystem
{
    private const float CriticalFactor = 1.5f;

    private static readonly CellCoord[] Beside = BoardBehaviourLogic.Beside;

    /// <summary>
    /// Fires the tiles of one step of the board, row by row, and lets the effects on them and around them react. The last out value tells
    /// that the battle is won and the rest of the board no longer matters.
    /// </summary>
    public BattleAction? TilesMatched(
        IReadOnlyList<BaseTile> matchedTiles,
        List<EffectLogic> activeBoardEffects,
        TileGrid grid,
        bool isCascade,
        out bool haveEffectsActed,
        out bool shouldEarlyReturn)
    {
        using var tiles = matchedTiles.ToPooledList();
        SortByRow(tiles);
        using var result = ListPool.GetList<BattleAction>();
        using var reacted = ListPool.GetList<BaseTile>();
        using var missingDragonMessages = ListPool.GetList<(BattleDragonModel Enemy, int Color)>();
        haveEffectsActed = false;
        foreach (var tile in tiles)
        {
            var multiplier = SumDamageMultipliers(tile);
            var triggered = TriggerEffects(tile, tiles, grid, isCascade, reacted);
            haveEffectsActed |= triggered is not null;
            if (tile is { RemovedWhenMatched: true, IsManuallyRemoved: false })
            {
                result.Add(FireTile(tile, triggered, multiplier, activeBoardEffects, missingDragonMessages));
            }
            else
            {
                result.AddStep(triggered);
            }
        }

        shouldEarlyReturn = IsLastWave && !_battleSpawnModule.HasEnemiesLeft();
        return BattleAction.ConsolidateToGroup(result, canSoftComplete: false);
    }

    /// <summary>The damage of a dragon's projectile that hits a dragon.</summary>
    public BattleAction? ExecuteDamageFromProjectile(DragonProjectileData data, out DamageType damageType)
    {
        var target = data.DragonTarget!;
        ComputeDamage(data.AttackingDragon, target, data.Origin, out var damage, out damageType);
        _battle.Logs?.LogDamage.Invoke(
            new DamageLogParameters(data.AttackingDragon, target, damage, damageType, data.Origin, CurrentWave));
        return target.ReceiveDamage(
            new BattleDamageParameters(damage, damageType, data.Origin, data.AttackingDragon, TriggerSpecialDamageMessage: true));
    }

    /// <summary>Every ally that stands attacks a drawn enemy, one shortly after the other.</summary>
    public BattleAction? TriggerAllForOne(
        BattleActionChain actionChain, EffectLogic allForOneEffect, List<BattleDragonModel> allies, List<BattleDragonModel> enemies)
    {
        const float delayBetweenAllies = 0.1f;
        using var actions = ListPool.GetList<BattleAction>();
        actions.Add(actionChain);
        for (var i = 0; i < allies.Count && enemies.Exists(static enemy => !enemy.Exhausted); i++)
        {
            var ally = allies[i];
            if (ally.Exhausted)
            {
                continue;
            }

            var data = new DragonProjectileData(
                ally,
                _battle.Rng.RandomElement(enemies),
                DamageOrigin.Ability,
                allForOneEffect.Model.GetEffectMultiplier(ally) + 1f,
                variant: ProjectileVariance.AllForOne);
            var damage = ExecuteDamageFromProjectile(data, out var type);
            _battle.Logs?.LogBasicAttack.Invoke(data.DragonTarget!, ally, type, CurrentWave);
            var chain = new BattleActionChain(canSoftComplete: false);
            chain.Add(new DelayBattleAction(delayBetweenAllies * i));
            chain.Add(new DragonAttackBattleAction(data));
            chain.Add(damage);
            actions.Add(chain);
        }

        return BattleAction.ConsolidateToGroup(actions, canSoftComplete: false);
    }

    /// <summary>
    /// The one damage roll of the battle. Only strong hits can be critical, and a stunned target makes that more likely.
    /// </summary>
    private void ComputeDamage(
        BattleDragonModel attackingDragon, BattleDragonModel targetDragon, DamageOrigin origin, out int damage, out DamageType damageType)
    {
        if (targetDragon.TryDodge(attackingDragon.GetAccuracy()))
        {
            damage = 1;
            damageType = DamageType.Missed;
            return;
        }

        var value = attackingDragon.GetRegularDamageInflictedToDragon(targetDragon, origin, out damageType);
        if (damageType == DamageType.Strong && RollCritical(attackingDragon, targetDragon))
        {
            damageType = DamageType.Critical;
            value *= CriticalFactor;
        }

        damage = BattleMath.Floor(value);
    }

    private bool RollCritical(BattleDragonModel attacker, BattleDragonModel target)
    {
        var multiplier = target.HasEffectWithBehaviour<StunDragonBehaviour>() ? _battle.Content.AlphaConfig.CritChanceMulti : 1.0;
        var chance = multiplier * attacker.GetCriticalChance();
        var roll = _battle.Rng.NextDouble() * 100;
        _battle.Logs?.LogCriticalChanceRoll.Invoke(attacker, chance, roll);
        return chance > roll;
    }

    /// <summary>Row 0 first, each row from the left.</summary>
    private static void SortByRow(List<BaseTile> tiles)
    {
        for (var settled = 1; settled < tiles.Count; settled++)
        {
            for (var i = settled; i > 0 && OrderOf(tiles[i - 1]) > OrderOf(tiles[i]); i--)
            {
                (tiles[i - 1], tiles[i]) = (tiles[i], tiles[i - 1]);
            }
        }

        static int OrderOf(BaseTile tile) => tile.Coordinates.y * GridWidth + tile.Coordinates.x;
    }

    /// <summary>Read before the match, which may end the effects that strengthen the tile.</summary>
    private static float SumDamageMultipliers(BaseTile tile)
    {
        var sum = 0f;
        foreach (var effect in ((IKelvarTile)tile).ActiveEffects)
        {
            if (effect.BoardRecipientCoordinates == tile.Coordinates)
            {
                foreach (var behaviour in effect.GetBehaviours(filterLocked: true))
                {
                    sum += behaviour is MultiplyTileDamageBoardBehaviour multiply ? multiply.Multiplier : 0f;
                }
            }
        }

        return Math.Max(sum, 1f);
    }

    /// <summary>Tells the effects on the tile and on its neighbours. Each tile reacts once in a step.</summary>
    private static BattleAction? TriggerEffects(
        BaseTile tile, List<BaseTile> tiles, TileGrid grid, bool isCascade, List<BaseTile> reacted)
    {
        using var actions = ListPool.GetList<BattleAction>();
        var matched = (IKelvarTile)tile;
        if (!reacted.Contains(tile) && actions.AddStep(matched.Matched(matched, isCascade)))
        {
            reacted.Add(tile);
        }

        foreach (var (dx, dy) in Beside)
        {
            var cell = new CellCoord(tile.Coordinates.x + dx, tile.Coordinates.y + dy);
            if (grid.CoordinatesAreValid(cell)
                && grid[cell] is IKelvarTile { IsBeingRemoved: false, ActiveEffects.Count: > 0 } neighbour
                && !HasTileAt(tiles, cell)
                && !reacted.Contains((BaseTile)neighbour)
                && actions.AddStep(neighbour.AdjacentTileMatched(neighbour, isCascade)))
            {
                reacted.Add((BaseTile)neighbour);
            }
        }

        return BattleAction.ConsolidateToGroup(actions, canSoftComplete: false);
    }

    private static bool HasTileAt(List<BaseTile> tiles, CellCoord cell)
    {
        foreach (var tile in tiles)
        {
            if (tile.Coordinates == cell)
            {
                return true;
            }
        }

        return false;
    }

    private BattleActionGroup FireTile(
        BaseTile tile,
        BattleAction? triggerActions,
        float multiplier,
        List<EffectLogic> activeBoardEffects,
        List<(BattleDragonModel Enemy, int Color)> missingDragonMessages)
    {
        var group = new BattleActionGroup(canSoftComplete: false);
        group.Add(triggerActions);
        group.Add(FireProjectile(tile, multiplier, activeBoardEffects, missingDragonMessages));
        group.Add(GiveSpiritForTile(tile));
        return group;
    }

    private BattleActionChain FireProjectile(
        BaseTile tile,
        float multiplier,
        List<EffectLogic> activeBoardEffects,
        List<(BattleDragonModel Enemy, int Color)> missingDragonMessages)
    {
        if (FindBlockingEffect(tile.Coordinates, activeBoardEffects) is { } blockingEffect)
        {
            var stopped = new BattleActionChain(canSoftComplete: true);
            stopped.Add(new TileProjectileBattleAction(new TileProjectileData(tile, blockingEffect)));
            stopped.Add(blockingEffect.OnTrigger(TriggerType.ProjectileHit, skipAgeCheck: false));
            return stopped;
        }

        using var taunting = BattleAbilityHandler.GetTaunting(ActiveEnemyDragons);
        var tauntTarget = taunting.Count > 0 ? _battle.Rng.RandomElement(taunting) : null;
        var data = new TileProjectileData(
            tile, _playerDragonMap[tile.TypeIndex], FindTargets(tile.Coordinates.x, tauntTarget), tauntTarget, multiplier);
        var chain = new BattleActionChain(canSoftComplete: false);
        chain.Add(new TileProjectileBattleAction(data));
        var hit = new BattleActionGroup(canSoftComplete: false);
        hit.Add(ComputeDamageForTileProjectile(data, missingDragonMessages));
        hit.Add(GiveSpiritToTargets(data.Targets!));
        chain.Add(hit);
        return chain;
    }

    /// <summary>Only the first effect in the way counts; when it has expired the projectile flies on.</summary>
    private static EffectLogic? FindBlockingEffect(CellCoord from, List<EffectLogic> activeBoardEffects)
    {
        foreach (var effect in activeBoardEffects)
        {
            if (effect.IsBlockingProjectile(from.x, from.y))
            {
                return effect.Model.Expired ? null : effect;
            }
        }

        return null;
    }

    /// <summary>The enemies of the nearest row that stand over the column, or the one that taunts in their place.</summary>
    private BattleDragonModel[] FindTargets(int column, BattleDragonModel? tauntTarget)
    {
        using var targets = ListPool.GetList<BattleDragonModel>();
        var nearestRow = BattleRow.Top;
        foreach (var enemy in ActiveEnemyDragons)
        {
            var row = enemy.Data.Row;
            var covers = enemy.Data.Column - 1f < column && enemy.Data.Column + enemy.Size > column;
            if (enemy.Exhausted || row > nearestRow || !covers)
            {
                continue;
            }

            if (row < nearestRow)
            {
                targets.Clear();
                nearestRow = row;
            }

            var target = tauntTarget ?? enemy;
            if (!targets.Contains(target))
            {
                targets.Add(target);
            }
        }

        return [.. targets];
    }

    /// <summary>The targets share the damage of all dragons of the tile's colour.</summary>
    private BattleActionGroup ComputeDamageForTileProjectile(
        TileProjectileData data, List<(BattleDragonModel Enemy, int Color)> missingDragonMessages)
    {
        var group = new BattleActionGroup(canSoftComplete: false);
        float count = data.Targets!.Length;
        foreach (var target in data.Targets)
        {
            var amount = 1f;
            var showsMessage = true;
            if (data.Attackers is { } attackers)
            {
                var sum = SumAttacks(data, attackers, target);
                amount = sum / count * data.DamageMultiplier * ComboSystem.CurrentDamageMultiplier;
            }
            else
            {
                data.DamageType = DamageType.DragonMissing;
                showsMessage = !missingDragonMessages.Contains((target, data.SpawnTile.TypeIndex));
                missingDragonMessages.Add((target, data.SpawnTile.TypeIndex));
                _battle.Logs?.LogDamage.Invoke(
                    new DamageLogParameters(null, target, 1, DamageType.DragonMissing, DamageOrigin.Basic, CurrentWave));
            }

            if (target.IsAlpha && BattleUtil.SpecializationStrengths[(TileColor)data.SpawnTile.TypeIndex] == target.ElementColor)
            {
                group.Add(IncrementStunCount());
            }

            group.Add(target.ReceiveDamage(new BattleDamageParameters(
                BattleMath.Floor(amount), data.DamageType, DamageOrigin.Basic, Attacker: null, showsMessage)));
            RememberCounterAttack(target, data.Attackers);
            group.Add(StunAlphaWhenFull());
        }

        return group;
    }

    private float SumAttacks(TileProjectileData data, List<BattleDragonModel> attackers, BattleDragonModel target)
    {
        var sum = 0;
        var misses = 0;
        data.DamageType = DamageType.Weak;
        foreach (var attacker in attackers)
        {
            ComputeDamage(attacker, target, DamageOrigin.Basic, out var damage, out var type);
            _battle.Logs?.LogBasicAttack.Invoke(attacker, target, type, CurrentWave);
            _battle.Logs?.LogDamage.Invoke(new DamageLogParameters(attacker, target, damage, type, DamageOrigin.Basic, CurrentWave));
            TrackedDataStats.RegisterBasicDamage(CurrentTurn, attacker, damage);
            sum += damage;
            if (type == DamageType.Missed)
            {
                misses++;
            }
            else if (type > data.DamageType)
            {
                data.DamageType = type;
            }
        }

        if (misses == attackers.Count)
        {
            data.DamageType = DamageType.Missed;
        }

        return sum;
    }

    private BattleAction? GiveSpiritToTargets(BattleDragonModel[] targets)
    {
        var baseAmount = _battle.Content.BattleConfig.SpiritDamageIncrement;
        using var actions = ListPool.GetList<BattleAction>();
        foreach (var target in targets)
        {
            actions.AddStep(target.ReceiveSpirit(new ManaTrailData(target), target.CalculateSpiritGenerated(baseAmount), baseAmount));
        }

        return BattleAction.ConsolidateToGroup(actions, canSoftComplete: false);
    }

    private BattleAction? GiveSpiritForTile(BaseTile tile)
    {
        var baseAmount = _battle.Content.BattleConfig.SpiritGemIncrement;
        using var actions = ListPool.GetList<BattleAction>();
        foreach (var dragon in _playerDragonMap[tile.TypeIndex] ?? [])
        {
            actions.AddStep(dragon.ReceiveSpirit(new ManaTrailData(dragon, tile), dragon.CalculateSpiritGenerated(baseAmount), baseAmount));
        }

        return BattleAction.ConsolidateToGroup(actions, canSoftComplete: false);
    }
}
