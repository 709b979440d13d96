using Kelvar.Data;
using Ombrel.Match3Engine.Utilities;

namespace Kelvar.Battle;

/// <summary>Takes health in each turn of its effect.</summary>
public interface ILastingHarm : IBehaviourLogic
{
    /// <summary>What one turn takes as a rule, without drawing anything.</summary>
    int GetUsualDamage(BattleDragonModel target);
}

/// <summary>Takes health, all at once or spread over the turns of its effect.</summary>
public class DamageDragonBehaviour(DragonBehaviourModel model) : DragonBehaviourLogic(model)
{
    public override IBehaviourLogic DeepCopy() => new DamageDragonBehaviour(CopyOf(Model));

    /// <summary>What it takes at a time as a rule, without drawing anything.</summary>
    public int GetUsualDamage(BattleDragonModel target) => CalculateDamage(target, Caster.GetUsualAbilityDamage(target));

    protected override BattleAction? GetLaunchAction() => null;

    protected override BattleAction? OnApply(BattleDragonModel target) => DealDamage(target, CalculateDamage(target, Caster.GetAbilityDamageInflictedToDragon(target)));

    /// <summary>What spreads over several turns is stronger against a weakened target.</summary>
    protected virtual int ModifyDamageOverTime(BattleDragonModel target, int damage) =>
        target.GetEffectWithBehaviour<WeakeningDragonBehaviour>() is { } weakening
            ? BattleMath.Floor((weakening.Model.GetEffectMultiplier() + 1f) * damage)
            : damage;

    protected BattleAction? DealDamage(BattleDragonModel target, int damage)
    {
        Battle.Logs?.LogDamage.Invoke(new DamageLogParameters(
            Caster, target, damage, DamageType.Basic, DamageOrigin.Ability, Battle.BattleSystem.CurrentWave));
        return target.ReceiveDamage(new BattleDamageParameters(damage, DamageType.Basic, DamageOrigin.Ability, Caster, IsLasting: this is ILastingHarm));
    }

    private int CalculateDamage(BattleDragonModel target, float strength)
    {
        var damage = BattleMath.Floor(strength * ParentEffect.Model.GetPowerOf(Model));
        return IsOvertimeEffect && ParentEffect.Model.Data.TargetType == AbilityContextType.Dragon
            ? ModifyDamageOverTime(target, damage) / Duration
            : damage;
    }
}

/// <summary>Takes health turn by turn.</summary>
public class DamageOvertimeDragonBehaviour(DragonBehaviourModel model) : DamageDragonBehaviour(model), ILastingHarm
{
    protected override BattleAction? GetLaunchAction() => GetSingleDebuffAction(includeIcon: true);
}

/// <summary>Takes health turn by turn, and makes the bearer suffer more from others that do.</summary>
public sealed class WeakeningDragonBehaviour(DragonBehaviourModel model) : DamageOvertimeDragonBehaviour(model)
{
    protected override int ModifyDamageOverTime(BattleDragonModel target, int damage) => damage;
}

/// <summary>Breaks a part of the shield before it takes health.</summary>
public sealed class ShieldBusterDragonBehaviour(DragonBehaviourModel model) : DamageDragonBehaviour(model)
{
    public override IBehaviourLogic DeepCopy() => new ShieldBusterDragonBehaviour(CopyOf(Model));

    protected override BattleAction? OnApply(BattleDragonModel target)
    {
        using var actions = ListPool.GetList<BattleAction>();
        var amount = BattleMath.Floor(ParentEffect.Model.GetEffectMultiplier() * target.Shield);
        actions.AddIfNotNull(target.ReceiveShieldDamage(amount, Caster, out var removedShield));
        if (removedShield > 0)
        {
            actions.Add(new ShieldBustBattleAction(target));
            actions.Add(new DelayBattleAction(Battle.Timings.EnemyAttackDelay));
        }

        actions.AddIfNotNull(base.OnApply(target));
        return BattleAction.ConsolidateToChain(actions, canSoftComplete: true);
    }
}

/// <summary>Takes health, and calls every ally of the caster to attack as well.</summary>
public sealed class AllForOneDragonBehaviour(DragonBehaviourModel model) : DamageDragonBehaviour(model)
{
    protected override BattleAction? OnApply(BattleDragonModel target)
    {
        var chain = new BattleActionChain(canSoftComplete: false);
        chain.Add(base.OnApply(target));
        var rules = Battle.BattleSystem;
        using var allies = (Caster.IsPlayer ? rules.ActivePlayerDragons : rules.ActiveEnemyDragons).ToPooledList();
        allies.Remove(Caster);
        using var enemies = (Caster.IsPlayer ? rules.ActiveEnemyDragons : rules.ActivePlayerDragons).ToPooledList();
        return rules.TriggerAllForOne(chain, ParentEffect, allies, enemies);
    }
}

/// <summary>Takes health and gives a part of it to the caster.</summary>
public class DrainDragonBehaviour(DragonBehaviourModel model) : DragonBehaviourLogic(model)
{
    public override IBehaviourLogic DeepCopy() => new DrainDragonBehaviour(CopyOf(Model));

    protected override BattleAction? GetLaunchAction() => null;

    protected override BattleAction? OnApply(BattleDragonModel target)
    {
        var effect = ParentEffect.Model;
        var damage = BattleMath.Floor(effect.GetPowerMultiplier() * Caster.GetAbilityDamageInflictedToDragon(target));
        Battle.Logs?.LogDamage.Invoke(new DamageLogParameters(
            Caster, target, damage, DamageType.Basic, DamageOrigin.Ability, Battle.BattleSystem.CurrentWave));
        using var actions = ListPool.GetList<BattleAction>();
        actions.AddIfNotNull(target.ReceiveDamage(new BattleDamageParameters(damage, DamageType.Basic, DamageOrigin.Ability, Caster, IsLasting: this is ILastingHarm)));
        actions.Add(new PlayDrainBattleAction(Caster, target));
        actions.AddIfNotNull(Caster.ReceiveHeal(Caster, BattleMath.Floor(effect.GetDrainMultiplier() * damage)));
        return BattleAction.ConsolidateToChain(actions, canSoftComplete: true);
    }
}

/// <summary>Drains turn by turn, the full amount each time.</summary>
public sealed class DrainOvertimeDragonBehaviour(DragonBehaviourModel model) : DrainDragonBehaviour(model), ILastingHarm
{
    public int GetUsualDamage(BattleDragonModel target) =>
        BattleMath.Floor(ParentEffect.Model.GetPowerMultiplier() * Caster.GetUsualAbilityDamage(target));

    protected override BattleAction? GetLaunchAction() => GetAddIconAction();
}

/// <summary>
/// Strikes the team of its bearer when the bearer falls under it, and heals the team when it runs out or is washed off before. Dropped
/// with all other effects, as by a continue, it does neither.
/// </summary>
public sealed class CurseDragonBehaviour(DragonBehaviourModel model) : DragonBehaviourLogic(model)
{
    private const int HealPicture = 0;
    private const int DamagePicture = 1;

    private BattleDragonModel? _target;

    internal override bool OnlyLinks => true;

    public override IBehaviourLogic DeepCopy() => new CurseDragonBehaviour(CopyOf(Model));

    public override BattleAction? OnEffectCompleted()
    {
        if (_target is not { } cursed || (!cursed.Exhausted && ParentEffect.Model.ExpireState == EffectModel.ExpiryStatus.Deleted))
        {
            return null;
        }

        using var actions = ListPool.GetList<BattleAction>();
        var rules = Battle.BattleSystem;
        using var team = (cursed.IsPlayer ? rules.ActivePlayerDragons : rules.ActiveEnemyDragons).ToPooledList();
        foreach (var dragon in team)
        {
            var type = cursed.Exhausted ? DragonBehaviourType.Damage : DragonBehaviourType.Heal;
            actions.Add(new PlayBuffBackgroundVfxBattleAction(dragon, type));
            actions.Add(new PlayBuffOneEffectBattleAction(
                dragon, DragonBehaviourType.Curse, cursed.Exhausted ? DamagePicture : HealPicture));
            actions.AddIfNotNull(cursed.Exhausted ? Strike(dragon) : Heal(dragon));
        }

        return BattleAction.ConsolidateToGroup(actions, canSoftComplete: true);
    }

    protected override BattleAction? GetLaunchAction() => GetSingleDebuffAction(includeIcon: true);

    protected override BattleAction? OnApply(BattleDragonModel target)
    {
        _target = target;
        return null;
    }

    private BattleAction? Strike(BattleDragonModel dragon)
    {
        var damage = BattleMath.Floor(ParentEffect.Model.GetPowerMultiplier() * Caster.GetAbilityDamageInflictedToDragon(dragon));
        return dragon.ReceiveDamage(new BattleDamageParameters(damage, DamageType.Basic, DamageOrigin.Ability, Caster));
    }

    private BattleAction? Heal(BattleDragonModel dragon) =>
        dragon.ReceiveHeal(Caster, BattleMath.Floor(ParentEffect.Model.GetRevitalizedHealthRatio() * dragon.StaminaMax));
}
