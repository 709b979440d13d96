using Kelvar.Data;

namespace Kelvar.Battle;

/// <summary>The data of one behaviour of an effect.</summary>
public interface IBehaviourModel
{
    AbilityContextType BehaviourType { get; }

    /// <summary>What the behaviour acts on.</summary>
    TriggerType Trigger { get; }

    AbilityBehaviourData BehaviourData { get; }

    double BehaviourInputAmount { get; }

    double TriggerInputAmount { get; }

    /// <summary>A locked behaviour rests until another one unlocks it.</summary>
    bool IsLocked { get; set; }

    IBehaviourModel DeepCopy();
}

/// <summary>A step of an effect with the record of what it does. Copies share both records.</summary>
public abstract class BehaviourModel<TData>(AbilityBehaviourData genericData, TData specificData) : IBehaviourModel
{
    public abstract AbilityContextType BehaviourType { get; }

    public AbilityBehaviourData BehaviourData => genericData;

    public TData SpecificData => specificData;

    public TriggerType Trigger => genericData.ApplicationTrigger;

    public double BehaviourInputAmount => genericData.BehaviourInputAmount;

    public double TriggerInputAmount => genericData.TriggerInputAmount;

    public bool IsLocked { get; set; } = genericData.IsLocked;

    public IBehaviourModel DeepCopy()
    {
        var copy = Copy();
        copy.IsLocked = IsLocked;
        return copy;
    }

    protected abstract IBehaviourModel Copy();
}

/// <summary>Something done to dragons.</summary>
public class DragonBehaviourModel(AbilityBehaviourData genericData, DragonBehaviourData specificData)
    : BehaviourModel<DragonBehaviourData>(genericData, specificData)
{
    public override AbilityContextType BehaviourType => AbilityContextType.Dragon;

    public DragonBehaviourType LogicType => SpecificData.Type;

    /// <summary>A damage behaviour whose step names an amount has a power of its own; others take that of their effect.</summary>
    public double? OwnPowerMultiplier =>
        BehaviourInputAmount != 0 && LogicType is DragonBehaviourType.Damage or DragonBehaviourType.DamageOverTime
            ? BehaviourInputAmount
            : null;

    protected override IBehaviourModel Copy() => new DragonBehaviourModel(BehaviourData, SpecificData);
}

/// <summary>Something done to tiles.</summary>
public sealed class BoardBehaviourModel(AbilityBehaviourData genericData, BoardBehaviourData specificData)
    : BehaviourModel<BoardBehaviourData>(genericData, specificData)
{
    public override AbilityContextType BehaviourType => AbilityContextType.Board;

    public BoardBehaviourType LogicType => SpecificData.Type;

    protected override IBehaviourModel Copy() => new BoardBehaviourModel(BehaviourData, SpecificData);
}

/// <summary>Something done to the effect itself.</summary>
public sealed class EffectBehaviourModel(AbilityBehaviourData genericData, EffectBehaviourData specificData)
    : BehaviourModel<EffectBehaviourData>(genericData, specificData)
{
    public override AbilityContextType BehaviourType => AbilityContextType.Effect;

    public EffectBehaviourType LogicType => SpecificData.Type;

    protected override IBehaviourModel Copy() => new EffectBehaviourModel(BehaviourData, SpecificData);
}
