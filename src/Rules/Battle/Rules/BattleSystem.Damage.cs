/*
 * Rolls and applies the damage that one dragon's projectile does to another.
 * ExecuteDamageFromProjectile is the way in: it has ComputeDamage settle dodge, strength and
 * critical hit, logs the result and then hands it to the target. TriggerAllForOne sends one such
 * projectile per standing ally. The damage is dealt during the call, while delays and attacks are
 * only queued as actions, so later hits already see the effect of earlier ones.
 */
using Ombrel.Match3Engine.Utilities;

namespace Kelvar.Battle;

/// <content>How the attack of one dragon on another goes.</content>
public sealed partial class BattleSystem
{
    private const float CriticalFactor = 1.5f;

    /// <summary>The damage of a dragon's projectile that hits a dragon.</summary>
    public BattleAction? ExecuteDamageFromProjectile(DragonProjectileData data, out DamageType damageType)
    {
        // The projectile must be aimed at a dragon; one aimed at a board tile has no place here.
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
        // The enemies are checked again before each ally, because the previous hit may have felled
        // the last one standing.
        for (var i = 0; i < allies.Count && enemies.Exists(static enemy => !enemy.Exhausted); i++)
        {
            var ally = allies[i];
            if (ally.Exhausted)
            {
                continue;
            }

            // The effect's multiplier is a bonus on the plain hit: 0.25 becomes a damage modifier
            // of 1.25.
            var data = new DragonProjectileData(
                ally,
                _battle.Rng.RandomElement(enemies),
                DamageOrigin.Ability,
                allForOneEffect.Model.GetEffectMultiplier(ally) + 1f,
                variant: ProjectileVariance.AllForOne);
            var damage = ExecuteDamageFromProjectile(data, out var type);
            _battle.Logs?.LogBasicAttack.Invoke(data.DragonTarget!, ally, type, CurrentWave);
            var chain = new BattleActionChain(canSoftComplete: false);
            // The delay follows the position in the list, not the number of attacks: the ally at
            // index 2 waits 0.2 even if the one at index 1 was skipped.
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
        // A dodge settles the hit at 1 damage and ends the method, so no critical roll is drawn
        // for it.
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

        // Rounding down comes last, after the critical factor: 33 becomes 49.5 and then 49.
        damage = BattleMath.Floor(value);
    }

    /// <summary>
    /// Chance and roll are both percentages. A chance of 20 with a stun multiplier of 1.5 is 30, so
    /// a roll of 29.9 is critical and one of 30 is not. The strict comparison makes a chance of 0
    /// fail even on a roll of 0.
    /// </summary>
    private bool RollCritical(BattleDragonModel attacker, BattleDragonModel target)
    {
        var multiplier = target.HasEffectWithBehaviour<StunDragonBehaviour>() ? _battle.Content.AlphaConfig.CritChanceMulti : 1.0;
        var chance = multiplier * attacker.GetCriticalChance();
        var roll = _battle.Rng.NextDouble() * 100;
        _battle.Logs?.LogCriticalChanceRoll.Invoke(attacker, chance, roll);
        return chance > roll;
    }
}
