using Kelvar.Data;

namespace Kelvar.Battle;

/// <summary>
/// Changes a strength of its bearer for as long as its effect lasts. It does nothing itself: the dragon looks for it by class.
/// </summary>
public class StatModifierDragonBehaviour(DragonBehaviourModel effectModel, float value) : DragonBehaviourLogic(effectModel)
{
    /// <summary>As a fraction: 0.25 is a quarter more. Kept to three decimals, rounded down.</summary>
    public float Value { get; } = BattleMath.KeepThreeDecimals(value);

    /// <summary>A copy has no strength of its own to change: nobody looks for this class.</summary>
    public override IBehaviourLogic DeepCopy() => new StatModifierDragonBehaviour(CopyOf(Model), Value);

    protected override BattleAction? GetLaunchAction() => GetSingleDebuffAction(includeIcon: true);

    protected override BattleAction? OnApply(BattleDragonModel target) => null;
}

/// <summary>Counts only against dragons of one class.</summary>
public abstract class StatClassModifierDragonBehaviour(DragonBehaviourModel effectModel, float value, DragonClass targetType)
    : StatModifierDragonBehaviour(effectModel, value)
{
    public DragonClass TargetClass { get; } = targetType;
}

/// <summary>Accuracy.</summary>
public sealed class AccuracyModifierDragonBehaviour(DragonBehaviourModel effectModel, float value)
    : StatModifierDragonBehaviour(effectModel, value);

/// <summary>Attack.</summary>
public sealed class AttackModifierDragonBehaviour(DragonBehaviourModel effectModel, float value)
    : StatModifierDragonBehaviour(effectModel, value);

/// <summary>Attack against one class.</summary>
public sealed class AttackClassModifierDragonBehaviour(DragonBehaviourModel effectModel, float value, DragonClass targetType)
    : StatClassModifierDragonBehaviour(effectModel, value, targetType);

/// <summary>Critical chance.</summary>
public sealed class CriticalModifierDragonBehaviour(DragonBehaviourModel effectModel, float value)
    : StatModifierDragonBehaviour(effectModel, value);

/// <summary>Defence.</summary>
public sealed class DefenseModifierDragonBehaviour(DragonBehaviourModel effectModel, float value)
    : StatModifierDragonBehaviour(effectModel, value);

/// <summary>Defence against one class.</summary>
public sealed class DefenseClassModifierDragonBehaviour(DragonBehaviourModel effectModel, float value, DragonClass targetType)
    : StatClassModifierDragonBehaviour(effectModel, value, targetType);

/// <summary>The chance that attacks miss the bearer.</summary>
public sealed class DodgeModifierDragonBehaviour(DragonBehaviourModel effectModel, float value)
    : StatModifierDragonBehaviour(effectModel, value);

/// <summary>How fast spirit gathers.</summary>
public sealed class SpiritSpeedModifierDragonBehaviour(DragonBehaviourModel effectModel, float value)
    : StatModifierDragonBehaviour(effectModel, value);
