/*
 * Runs the enemies' part of a turn. RememberCounterAttack collects enemies that were hit, and
 * ComputeEnemyCounterAttacks later lets them answer and empties the collection.
 * TriggerEnemyAttacks gives each enemy able to act its spirit, moves its countdown, and passes
 * those that are due to Attack, which chooses between a taunting tile, the ability and a basic
 * attack. Basic attacks can be answered by their target through the same TryTriggerCounterAttack
 * that serves the enemies. Outcomes are computed in enemy order, and the returned actions carry
 * the delays between them.
 */
using Kelvar.Data;
using Ombrel.Match3Engine.Utilities;

namespace Kelvar.Battle;

/// <content>The enemies answer the hits they took, and attack.</content>
public sealed partial class BattleSystem
{
    /// <summary>The enemies hit since the last answers, in order of the first hit, each with the dragon that it will answer.</summary>
    private readonly List<(BattleDragonModel Enemy, BattleDragonModel? Answered)> _enemiesCounterAttacks = [];

    /// <summary>
    /// An entry lasts until the enemy's next countdown, which removes it and holds the attack back
    /// once.
    /// </summary>
    private readonly List<BattleDragonModel> _newlyMaxedSpiritEnemies = [];

    /// <summary>An enemy whose dragon has fallen meanwhile answers another one: that is drawn even for enemies that cannot answer.</summary>
    public BattleAction? ComputeEnemyCounterAttacks()
    {
        using var actions = ListPool.GetList<BattleAction>();
        foreach (var (enemy, remembered) in _enemiesCounterAttacks)
        {
            // A remembered dragon is kept only while it stands. Otherwise a standing one is drawn,
            // and with none left there is no answer.
            var answered = remembered is { Exhausted: false } ? remembered
                : ActivePlayerDragons.Count > 0 ? _battle.Rng.RandomElement(ActivePlayerDragons)
                : null;
            actions.AddStep(answered is null ? null : TryTriggerCounterAttack(enemy, answered));
        }

        // Cleared only after the loop, so each hit is answered once. Nothing called within the
        // loop may add to this list, since that would break the enumeration.
        _enemiesCounterAttacks.Clear();
        return BattleAction.ConsolidateToGroup(actions, canSoftComplete: false);
    }

    /// <summary>
    /// Every enemy gains spirit and counts down, and attacks when its time has come. The player's dragons are those that stand now: one
    /// that falls meanwhile can still be attacked.
    /// </summary>
    public BattleAction? TriggerEnemyAttacks()
    {
        using var enemies = ActiveEnemyDragons.ToPooledList();
        using var players = ActivePlayerDragons.ToPooledList();
        using var quiet = ListPool.GetList<BattleAction>();
        using var attacks = ListPool.GetList<BattleAction>();
        var attackIndex = 0;
        foreach (var enemy in enemies)
        {
            // A stunned enemy skips the whole step: it gains no spirit and its countdown stands
            // still.
            if (enemy.Exhausted || enemy.HasEffectWithBehaviour<StunDragonBehaviour>())
            {
                continue;
            }

            using var own = ListPool.GetList<BattleAction>();
            var baseAmount = _battle.Content.BattleConfig.SpiritTurnIncrement;
            // Spirit comes before the countdown and the attack, so that the choice to cast is made
            // on the new amount.
            own.AddStep(enemy.ReceiveSpirit(new ManaTrailData(enemy), enemy.CalculateSpiritGenerated(baseAmount), baseAmount));
            // CountsDownToAttack changes the enemy and therefore stands first: the countdown moves
            // even when there is no player's dragon to attack.
            if (CountsDownToAttack(enemy) && players.Count > 0)
            {
                if (attackIndex == 0)
                {
                    attacks.Add(new BoardFilterBattleAction(show: true));
                }

                // The index rises only for enemies that attack, so quiet ones leave no gap in the
                // delays.
                attacks.AddStep(Attack(enemy, players, own, attackIndex++));
            }
            else
            {
                quiet.AddRange(own);
                quiet.Add(new ChangeCountdownBattleAction(enemy, enemy.CurrentAttackCountdown));
            }
        }

        // The spirit and countdown changes of enemies that did not attack are added behind all the
        // attacks.
        attacks.AddStep(BattleAction.ConsolidateToGroup(quiet, canSoftComplete: false));
        return BattleAction.ConsolidateToGroup(attacks, canSoftComplete: true);
    }

    /// <summary>
    /// Only the first hit on an enemy counts; later ones return before any draw. Without attackers
    /// the entry holds null, and the dragon to answer is drawn when the answers are computed.
    /// </summary>
    private void RememberCounterAttack(BattleDragonModel enemy, List<BattleDragonModel>? attackers)
    {
        foreach (var (remembered, _) in _enemiesCounterAttacks)
        {
            if (remembered == enemy)
            {
                return;
            }
        }

        _enemiesCounterAttacks.Add((enemy, attackers is null ? null : _battle.Rng.RandomElement(attackers)));
    }

    /// <summary>An enemy whose spirit has just become full waits a turn and then casts.</summary>
    private bool CountsDownToAttack(BattleDragonModel enemy)
    {
        if (_newlyMaxedSpiritEnemies.Remove(enemy))
        {
            // Whatever was left, say 3, becomes 1, so the next countdown reaches 0 and the enemy
            // acts.
            enemy.CurrentAttackCountdown = 1;
            return false;
        }

        // The decrement comes before the test: 2 becomes 1 and waits, 1 becomes 0 and attacks.
        return --enemy.CurrentAttackCountdown <= 0;
    }

    /// <summary>
    /// A taunting dragon outranks a taunting tile, and a taunting tile outranks the ability. Dragon
    /// taunts steer only the basic attack, so an enemy able to cast does so despite them. The list
    /// own arrives with the spirit gain, and AttackDragon may add to it, so it must be chained
    /// after the branches.
    /// </summary>
    private BattleAction? Attack(BattleDragonModel enemy, List<BattleDragonModel> players, List<BattleAction> own, int attackIndex)
    {
        using var chain = ListPool.GetList<BattleAction>();
        if (attackIndex > 0)
        {
            // Each attack waits in proportion to its place: the third, with index 2, waits twice
            // the delay.
            chain.Add(new DelayBattleAction(_battle.Timings.EnemyAttackDelay * attackIndex));
        }

        using var tauntPlayers = BattleAbilityHandler.GetTaunting(ActivePlayerDragons);
        if (tauntPlayers.Count == 0 && FindTauntingTile() is { } tauntTile)
        {
            AttackTile(enemy, tauntTile, chain);
        }
        else if (_battle.CanDragonCastAbility(enemy, isPlayer: false))
        {
            chain.AddStep(CastSpecial(enemy));
        }
        else
        {
            AttackDragon(enemy, _battle.Rng.RandomElement(tauntPlayers.Count > 0 ? tauntPlayers : players), chain, own);
        }

        chain.AddStep(BattleAction.ConsolidateToGroup(own, canSoftComplete: true));
        if (attackIndex == 0 && enemy.IsAlpha)
        {
            chain.Add(new DelayBattleAction(_battle.Timings.EnemyAttackDelay));
        }

        return BattleAction.ConsolidateToChain(chain, canSoftComplete: true);
    }

    /// <summary>
    /// Returns the first board effect with a taunt among its behaviours, asking for them with the
    /// locked ones filtered out, or null if there is none.
    /// </summary>
    private EffectLogic? FindTauntingTile()
    {
        using var effects = _battle.AbilityHandler.GetAllActiveEffects(AbilityContextType.Board);
        foreach (var effect in effects)
        {
            foreach (var behaviour in effect.GetBehaviours(filterLocked: true))
            {
                if (behaviour is TauntBoardBehaviour)
                {
                    return effect;
                }
            }
        }

        return null;
    }

    /// <summary>The enemy attacks again in its next turn, for as long as the tile taunts.</summary>
    private static void AttackTile(BattleDragonModel enemy, EffectLogic tauntTile, List<BattleAction> chain)
    {
        // The countdown is not reset here: it stays at 0 or below, and the next decrement, from 0
        // to -1, makes the enemy due again.
        var hit = tauntTile.OnTrigger(TriggerType.DragonAttack, skipAgeCheck: false);
        chain.Add(new DragonAttackBattleAction(
            new DragonProjectileData(enemy, tauntTile.BoardRecipientCoordinates, DamageOrigin.Basic, damageModifier: 1f)));
        chain.AddStep(hit);
    }

    private BattleAction? CastSpecial(BattleDragonModel enemy)
    {
        // A failed cast leaves the countdown as it is, and neither the alpha statistic nor the
        // special attack is recorded.
        if (CastAbility(enemy, isPlayer: false) is not { } cast)
        {
            return null;
        }

        if (enemy.IsAlpha)
        {
            TrackedDataStats.RegisterAlphaUsedSpecial(CurrentTurn);
        }

        var special = new BattleActionChain(canSoftComplete: true);
        special.Add(new DragonSpecialAttackBattleAction(enemy));
        special.Add(cast);
        special.Add(enemy.ResetAttackCountdown());
        return special;
    }

    private void AttackDragon(BattleDragonModel enemy, BattleDragonModel target, List<BattleAction> chain, List<BattleAction> own)
    {
        var data = new DragonProjectileData(enemy, target, DamageOrigin.Basic, damageModifier: 1f);
        chain.Add(new DragonAttackBattleAction(data));
        chain.AddStep(ExecuteDamageFromProjectile(data, out var type));
        _battle.Logs?.LogBasicAttack.Invoke(enemy, target, type, CurrentWave);
        own.Add(enemy.ResetAttackCountdown());
        // Must follow the damage above, since a target that fell to it may not strike back. The
        // answer goes into own and so plays after the attack.
        own.AddStep(TryTriggerCounterAttack(target, enemy));
    }

    /// <summary>A dragon that was hit strikes back, if it can.</summary>
    private BattleAction? TryTriggerCounterAttack(BattleDragonModel damagedDragon, BattleDragonModel attacker)
    {
        if (damagedDragon.Exhausted
            || attacker.Exhausted
            || damagedDragon.GetEffectWithBehaviour<CounterAttackDragonBehaviour>() is not { } effect)
        {
            return null;
        }

        // The multiplier is a bonus here too: 0.5 makes the answer hit with a modifier of 1.5. The
        // damage is dealt directly and not through AttackDragon, so this method asks for no answer
        // to the answer.
        var data = new DragonProjectileData(
            damagedDragon, attacker, DamageOrigin.CounterAttack, effect.Model.GetEffectMultiplier(damagedDragon) + 1f);
        var damage = ExecuteDamageFromProjectile(data, out var type);
        _battle.Logs?.LogBasicAttack.Invoke(attacker, damagedDragon, type, CurrentWave);
        var chain = new BattleActionChain(canSoftComplete: false);
        chain.Add(new DragonAttackBattleAction(data));
        chain.Add(damage);
        return chain;
    }
}
