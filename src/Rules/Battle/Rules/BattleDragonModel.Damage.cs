/*
 * Works out how hard this dragon hits another and books the hits that it takes itself. The getters
 * join base stats with modifiers found among the active effects, while TryDodge and the two damage
 * getters draw from the battle's generator, so an added, dropped or reordered call shifts the
 * later draws. ReceiveDamage changes Shield and Stamina: it lets Redirect take its part first, and
 * runs Fall on the hit that exhausts the dragon.
 */
using Kelvar.Data;
using Ombrel.Match3Engine.Utilities;

namespace Kelvar.Battle;

/// <content>Damage dealt and taken. The order of the draws is a part of the rules.</content>
public sealed partial class BattleDragonModel
{
    private const float StrongFactor = 1.5f;
    private const float WeakFactor = 0.5f;
    /// <summary>
    /// The attacker's side picks the divisor, so with equal numbers a dragon of the player deals
    /// half of what an enemy deals.
    /// </summary>
    private const float PlayerDivisor = 3f;
    private const float EnemyDivisor = 1.5f;

    public bool IsStrongAgainstDragon(BattleDragonModel other) =>
        BattleUtil.SpecializationStrengths[ElementColor] == other.ElementColor || HasEffectWithBehaviour<IgnoreColorsDragonBehaviour>();

    /// <summary>
    /// Looks at colours alone, so it can be true together with IsStrongAgainstDragon; the damage
    /// getter asks for strength first.
    /// </summary>
    public bool IsWeakAgainstDragon(BattleDragonModel other) => BattleUtil.SpecializationWeaknesses[ElementColor] == other.ElementColor;

    public float GetAccuracy() => GetStatWithModifiers<AccuracyModifierDragonBehaviour>();

    /// <summary>In percent.</summary>
    public float GetCriticalChance() => BaseCritChance + GetStatModifier<CriticalModifierDragonBehaviour>() * 100f;

    /// <summary>
    /// 0 without a modifier. A negative modifier makes this negative, which raises the hit chance
    /// in TryDodge.
    /// </summary>
    public float GetDodgeChance() => GetStatWithModifiers<DodgeModifierDragonBehaviour>() - 1f;

    /// <summary>Whether an attack of this accuracy misses. An attack that cannot miss draws nothing.</summary>
    public bool TryDodge(float baseAttackChance)
    {
        // Accuracy 1 against a dodge chance of 0.2 leaves 0.8, so a draw of 0.85 misses.
        var hitChance = baseAttackChance - GetDodgeChance();
        return hitChance < 1f && Battle.Rng.NextDouble() > hitChance;
    }

    /// <summary>1 when nothing modifies attack or defence.</summary>
    public float GetDamageModifier(BattleDragonModel target) =>
        Math.Max(0f, GetAttackModifier(target.Class) - target.GetDefenseModifier(Class) + 1f);

    /// <summary>The damage of an attack that hits, at least 1.</summary>
    public float GetRegularDamageInflictedToDragon(BattleDragonModel target, DamageOrigin origin, out DamageType damageType)
    {
        damageType = DamageType.Basic;
        // Drawn before the colours are compared, so each call takes one draw whichever branch
        // follows.
        var roll = Battle.Rng.Next(0.9f, 1f);
        if (IsStrongAgainstDragon(target))
        {
            roll *= StrongFactor;
            damageType = DamageType.Strong;
        }
        else if (IsWeakAgainstDragon(target))
        {
            roll *= WeakFactor;
            damageType = DamageType.Weak;
        }

        // A strong hit by the player with a roll of 0.9 and no modifiers gives 0.9 * 1.5 / 3 =
        // 0.45. With attack 1000 and defence 400 that is about 0.45 * (1000 - 100) = 405.
        var factor = roll * GetDamageModifier(target) / (IsPlayer ? PlayerDivisor : EnemyDivisor);
        var coefficient = origin == DamageOrigin.CounterAttack ? _damageCoef : 1f;
        var defense = BattleMath.Floor(target.BaseDefense * 0.25f);
        var damage = BattleMath.KeepThreeDecimals(factor * coefficient) * (BaseAttack - defense);
        // Catches a modifier of 0 and a quarter of defence that reaches the attack. A positive
        // fraction passes unchanged.
        return damage <= 0f ? 1f : damage;
    }

    /// <summary>What abilities multiply. Colours don't matter to them.</summary>
    public float GetAbilityDamageInflictedToDragon(BattleDragonModel target)
    {
        var roll = Battle.Rng.Next(0.9f, 1f);
        // Defence divides here instead of being subtracted: 0 leaves the whole attack, 1000 leaves
        // half.
        var resisted = 1000f / (target.BaseDefense + 1000) * BaseAttack;
        return roll * (GetDamageModifier(target) * resisted);
    }

    /// <summary>Takes damage: first what redirections leave, then the shield, then stamina.</summary>
    public BattleAction? ReceiveDamage(BattleDamageParameters parameters)
    {
        using var actions = ListPool.GetList<BattleAction>();
        var value = parameters.Value - Redirect(parameters, actions);
        // Read before stamina changes, so that a dragon already down neither falls again nor
        // returns a step.
        var wasExhausted = Exhausted;
        // The inner Max keeps the upper bound from dropping below 0, where Clamp would throw. A
        // hit of 50 on a shield of 30 takes 30 here and leaves 20 for stamina.
        var removedShield = Math.Clamp(value, 0, Math.Max(Shield, 0));
        var removedHealth = value - removedShield;
        // Must come before the shield is lowered: a hit of 30 that just empties a shield of 30
        // still counts as a shield hit.
        var type = Shield >= 1 && removedHealth < 1 ? DamageType.Shield : parameters.DamageType;
        Shield -= removedShield;
        if (removedHealth > 0)
        {
            Stamina = Math.Max(0, Stamina - removedHealth);
        }

        if (!wasExhausted)
        {
            // Tells the full loss, not the part that stamina could cover: 25 against a stamina of
            // 10 is told as 25.
            actions.Add(new ReceiveDamageBattleAction(this, new DamageEvent(
                removedHealth,
                removedShield,
                value,
                Exhausted,
                parameters.Attacker,
                ElementColor,
                type,
                parameters.Origin,
                parameters.TriggerSpecialDamageMessage)));
            Battle.EventBus.DamageDealt.Invoke(this, value);
            if (Exhausted)
            {
                Fall(actions);
            }
        }

        // Raised for an exhausted dragon too, unlike DamageDealt, and only after Fall has ended
        // the effects.
        EventBus.Damaged.Invoke(this, parameters.Attacker, value);
        return wasExhausted ? null : BattleAction.ConsolidateToGroup(actions, canSoftComplete: false);
    }

    /// <summary>Breaks a part of the shield without touching stamina.</summary>
    public BattleAction? ReceiveShieldDamage(int valueToRemove, BattleDragonModel attacker, out int removedShield)
    {
        removedShield = 0;
        if (valueToRemove < 1)
        {
            return null;
        }

        // What exceeds the shield is lost: 50 against 30 removes 30. Neither damage event is
        // raised on this path.
        removedShield = Math.Min(Shield, valueToRemove);
        Shield -= removedShield;
        return new ReceiveDamageBattleAction(this, new DamageEvent(
            RemovedHealth: 0,
            valueToRemove,
            removedShield,
            Lethal: false,
            attacker,
            ElementColor,
            DamageType.Shield,
            DamageOrigin.Ability,
            TriggerSpecialDamageMessage: false));
    }

    /// <summary>
    /// The class part is added after the general part was held at 0 or more: 0.2 in general and 0.3
    /// against this class give 1.5.
    /// </summary>
    private float GetAttackModifier(DragonClass targetType) =>
        GetStatWithModifiers<AttackModifierDragonBehaviour>() + GetClassModifier<AttackClassModifierDragonBehaviour>(targetType);

    private float GetDefenseModifier(DragonClass opponentType) =>
        GetStatWithModifiers<DefenseModifierDragonBehaviour>() + GetClassModifier<DefenseClassModifierDragonBehaviour>(opponentType);

    /// <summary>Gives what others take in the dragon's place.</summary>
    private int Redirect(BattleDamageParameters parameters, List<BattleAction> actions)
    {
        // Damage that has already passed this redirection is taken in full, so it does not enter
        // the same one twice.
        if (GetBehaviour<DamageRedirectionDragonBehaviour>() is not { } redirection || parameters.HasPassed(redirection))
        {
            return 0;
        }

        actions.AddStep(redirection.RedirectDamage(parameters, out var prevented));
        return prevented;
    }

    private void Fall(List<BattleAction> actions)
    {
        // The log and the event come while the effects are still in place, so handlers can look at
        // them.
        Battle.Logs?.LogExhaust.Invoke(this, Battle.BattleSystem.CurrentWave);
        EventBus.Exhausted.Invoke(this);
        Battle.BattleSystem.TakeStepsOfEvents(actions);
        // A copy, because an effect that ends may leave ActiveEffects through RemoveEffect during
        // the loop.
        using var effects = ActiveEffects.ToPooledList();
        foreach (var effect in effects)
        {
            actions.AddStep(effect.DeleteEffect());
        }

        if (!IsPlayer)
        {
            actions.AddStep(Battle.BattleSystem.IncrementResourceGainedCount());
        }
    }
}
