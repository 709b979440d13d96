/*
 * Helps a dragon with health, spirit, a shield or a return from exhaustion. Heal, spirit and
 * shield take the effect's multiplier as a share of the target's own maximum, never the caster's.
 * Heal and spirit divide that amount by the duration if the effect lasts, so OnApply is expected
 * once a turn; the overtime classes add no code for this. Revitalize rolls a chance first and
 * shows its launch only when it succeeds.
 */
using Kelvar.Data;

namespace Kelvar.Battle;

/// <summary>Gives health, all at once or spread over the turns of its effect.</summary>
public class HealDragonBehaviour(DragonBehaviourModel model) : DragonBehaviourLogic(model)
{
    public override IBehaviourLogic DeepCopy() => new HealDragonBehaviour(CopyOf(Model));

    protected override BattleAction? GetLaunchAction() => GetSingleDebuffAction(includeIcon: true);

    protected override BattleAction? OnApply(BattleDragonModel target)
    {
        var amount = ParentEffect.Model.GetEffectMultiplier() * target.StaminaMax;
        // Rounded down only after the division: 0.5 of 1001 is 500.5, which gives 500 at once or
        // 166 in each of three turns.
        return target.ReceiveHeal(Caster, BattleMath.Floor(IsOvertimeEffect ? amount / Duration : amount));
    }
}

/// <summary>Gives health turn by turn.</summary>
public sealed class HealOvertimeDragonBehaviour(DragonBehaviourModel model) : HealDragonBehaviour(model);

/// <summary>Gives spirit or, with a negative amount, takes it.</summary>
public class SpiritDragonBehaviour(DragonBehaviourModel model) : DragonBehaviourLogic(model)
{
    public override IBehaviourLogic DeepCopy() => new SpiritDragonBehaviour(CopyOf(Model));

    /// <summary>
    /// Only an effect with a duration gets an icon.
    /// </summary>
    protected override BattleAction? GetLaunchAction() => GetSingleDebuffAction(includeIcon: IsOvertimeEffect);

    protected override BattleAction? OnApply(BattleDragonModel target)
    {
        // Rounded before the division, unlike the heal: 0.25 of 90 becomes 22, and over four turns
        // each gives 5. The whole-number division cuts towards zero, so an amount smaller than the
        // duration gives nothing.
        var amount = BattleMath.Floor(ParentEffect.Model.GetEffectMultiplier() * target.SpiritMax);
        return target.ReceiveSpirit(new ManaTrailData(target, Caster: Caster), IsOvertimeEffect ? amount / Duration : amount, 0);
    }
}

/// <summary>Gives or takes spirit turn by turn.</summary>
public sealed class SpiritOvertimeDragonBehaviour(DragonBehaviourModel model) : SpiritDragonBehaviour(model);

/// <summary>Gives a shield in place of the one there is.</summary>
public sealed class EnduranceDragonBehaviour(DragonBehaviourModel model) : DragonBehaviourLogic(model)
{
    public override IBehaviourLogic DeepCopy() => new EnduranceDragonBehaviour(CopyOf(Model));

    protected override BattleAction? GetLaunchAction() => GetSingleDebuffAction(includeIcon: false);

    protected override BattleAction? OnApply(BattleDragonModel target) =>
        target.SetShield(Caster, BattleMath.Floor(ParentEffect.Model.GetEffectMultiplier() * target.StaminaMax));
}

/// <summary>May bring a fallen dragon back.</summary>
public sealed class RevitalizeDragonBehaviour(DragonBehaviourModel model) : DragonBehaviourLogic(model)
{
    public override IBehaviourLogic DeepCopy() => new RevitalizeDragonBehaviour(CopyOf(Model));

    /// <summary>
    /// Nothing is launched before the roll; OnApply adds the base launch action itself once the
    /// dragon returns.
    /// </summary>
    protected override BattleAction? GetLaunchAction() => null;

    protected override BattleAction? OnApply(BattleDragonModel target)
    {
        // Leaves before the roll, so a dragon that still stands uses up no random number.
        if (!target.Exhausted)
        {
            return null;
        }

        var chance = ParentEffect.Model.GetRevitalizeChance();
        var roll = Battle.Rng.NextDouble();
        Battle.Logs?.LogRevitalizeChanceRoll.Invoke(Caster, chance, roll);
        // With a chance of 0.3, a roll of 0.25 or exactly 0.3 succeeds and 0.31 fails. The roll is
        // logged beforehand, so failures are logged too.
        if (roll > chance)
        {
            return null;
        }

        var group = new BattleActionGroup(canSoftComplete: false);
        group.Add(GetSingleDebuffAction(includeIcon: false));
        group.Add(base.GetLaunchAction());
        group.Add(target.Revive(Caster, ParentEffect.Model.GetRevitalizedHealthRatio()));
        return group;
    }
}
