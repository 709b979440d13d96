/*
 * Turns one matched tile into a shot and works out what it does. FireProjectile first looks for a
 * board effect that stops the shot; otherwise it picks the targets, has the damage rolled, and
 * then gives the targets spirit. The TileProjectileData carries attackers, targets and damage type
 * from step to step, and SumAttacks writes the type that the damage step reads. Hits also feed the
 * stun gauge and the list of enemies that will strike back. The battle changes at once, and the
 * returned actions only show it.
 */
using Kelvar.Data;
using Ombrel.Match3Engine;
using Ombrel.Match3Engine.Utilities;

namespace Kelvar.Battle;

/// <content>What a matched tile fires at: the enemies over its column, who share the damage of all dragons of its colour.</content>
public sealed partial class BattleSystem
{
    private BattleActionChain FireProjectile(
        BaseTile tile,
        float multiplier,
        List<EffectLogic> activeBoardEffects,
        List<(BattleDragonModel Enemy, int Color)> missingDragonMessages)
    {
        // A stopped shot returns before anything is drawn at random, and gives enemies neither
        // damage nor spirit. Only the blocking effect is told.
        if (FindBlockingEffect(tile.Coordinates, activeBoardEffects) is { } blockingEffect)
        {
            var stopped = new BattleActionChain(canSoftComplete: true);
            stopped.Add(new TileProjectileBattleAction(new TileProjectileData(tile, blockingEffect)));
            stopped.Add(blockingEffect.OnTrigger(TriggerType.ProjectileHit, skipAgeCheck: false));
            return stopped;
        }

        using var taunting = BattleAbilityHandler.GetTaunting(ActiveEnemyDragons);
        // Drawn once per shot, and only if somebody taunts. Another draw here, or one moved
        // elsewhere, changes the results of the rolls that follow from the same generator.
        var tauntTarget = taunting.Count > 0 ? _battle.Rng.RandomElement(taunting) : null;
        var data = new TileProjectileData(
            tile, _playerDragonMap[tile.TypeIndex], FindTargets(tile.Coordinates.x, tauntTarget), tauntTarget, multiplier);
        var chain = new BattleActionChain(canSoftComplete: false);
        chain.Add(new TileProjectileBattleAction(data));
        var hit = new BattleActionGroup(canSoftComplete: false);
        hit.Add(ComputeDamageForTileProjectile(data, missingDragonMessages));
        // The targets were fixed before the damage, so an enemy that falls to this shot is still
        // offered spirit.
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
            // A column that is only partly covered counts. With Column 2 and Size 2 the enemy is
            // over columns 2 and 3; a Column of 2.5 with Size 1 would give the same two.
            var covers = enemy.Data.Column - 1f < column && enemy.Data.Column + enemy.Size > column;
            if (enemy.Exhausted || row > nearestRow || !covers)
            {
                continue;
            }

            // An enemy in a lower row throws out what was collected from a higher one, so the
            // order of the active list doesn't decide which row is hit.
            if (row < nearestRow)
            {
                targets.Clear();
                nearestRow = row;
            }

            // The taunting enemy only replaces enemies found over the column: where nobody stands,
            // the shot hits nobody, taunt or not. Two enemies in the nearest row both turn into
            // the same taunter, which is entered once and so takes the damage undivided.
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
            // Without a dragon of the tile's colour each target takes 1, neither shared nor
            // multiplied.
            var amount = 1f;
            var showsMessage = true;
            if (data.Attackers is { } attackers)
            {
                // The attacks are rolled anew for each target and then divided. A sum of 25 over 2
                // targets, with both multipliers at 1, gives 12.5 before it is floored.
                var sum = SumAttacks(data, attackers, target);
                amount = sum / count * data.DamageMultiplier * ComboSystem.CurrentDamageMultiplier;
            }
            else
            {
                data.DamageType = DamageType.DragonMissing;
                // Looked up before it is added, so the first hit of a colour on a target shows the
                // message. The list is shared by all tiles of one TilesMatched call: of three such
                // tiles on one enemy, only the first shows it.
                showsMessage = !missingDragonMessages.Contains((target, data.SpawnTile.TypeIndex));
                missingDragonMessages.Add((target, data.SpawnTile.TypeIndex));
                _battle.Logs?.LogDamage.Invoke(
                    new DamageLogParameters(null, target, 1, DamageType.DragonMissing, DamageOrigin.Basic, CurrentWave));
            }

            // Counts the hit whatever its damage, even a miss. It has to come before
            // StunAlphaWhenFull, so that the hit that fills the gauge also stuns.
            if (target.IsAlpha && BattleUtil.SpecializationStrengths[(TileColor)data.SpawnTile.TypeIndex] == target.ElementColor)
            {
                group.Add(IncrementStunCount());
            }

            // The attacker is null because the damage is a joint one. OnDragonDamaged therefore
            // doesn't book it as ability damage, after SumAttacks has already booked each share as
            // basic damage.
            group.Add(target.ReceiveDamage(new BattleDamageParameters(
                BattleMath.Floor(amount), data.DamageType, DamageOrigin.Basic, Attacker: null, showsMessage)));
            RememberCounterAttack(target, data.Attackers);
            group.Add(StunAlphaWhenFull());
        }

        return group;
    }

    /// <summary>
    /// Returns the undivided sum and leaves in data the highest damage type among the hits. A
    /// missed attack still adds the 1 that ComputeDamage gives it, but doesn't compete for the
    /// type: one miss and one weak hit stay Weak.
    /// </summary>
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

        // Only when everybody missed is the whole shot a miss. Lists in _playerDragonMap are
        // created together with their first dragon, so zero misses can't equal the count.
        if (misses == attackers.Count)
        {
            data.DamageType = DamageType.Missed;
        }

        return sum;
    }

    /// <summary>
    /// Unlike the damage, the base amount isn't divided: each target gets it in full, adjusted by
    /// its own CalculateSpiritGenerated.
    /// </summary>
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
}
