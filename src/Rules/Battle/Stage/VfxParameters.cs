using Ombrel.Match3Engine;

namespace Kelvar.Battle;

/// <summary>An ability to be shown: who casts it, and what to call when it reaches each target and when it ends.</summary>
public abstract record VfxParameters(BattleDragonModel Caster, Action EndCallback)
{
    public abstract void TriggerAllTargets();
}

/// <summary>An ability with one target.</summary>
public abstract record SingleVfxParameters<TTarget>(BattleDragonModel Caster, TTarget Target, Action<int> TargetCallback, Action EndCallback)
    : VfxParameters(Caster, EndCallback)
{
    public void TriggerTargetCallback() => TargetCallback(0);

    public sealed override void TriggerAllTargets() => TriggerTargetCallback();
}

/// <summary>An ability with several targets, which it may reach one after the other.</summary>
public abstract record MultiVfxParameters<TTarget>(
    BattleDragonModel Caster, IReadOnlyList<TTarget> Targets, Action<int> TargetCallback, Action EndCallback) : VfxParameters(Caster, EndCallback)
{
    public void TriggerTargetCallback(int index) => TargetCallback(index);

    public sealed override void TriggerAllTargets()
    {
        for (var i = 0; i < Targets.Count; i++)
        {
            TriggerTargetCallback(i);
        }
    }
}

/// <summary>An ability that reaches one dragon, and what goes on working on it.</summary>
public sealed record SingleDragonVfxParameters(
    BattleDragonModel Caster, BattleDragonModel Target, DragonBehaviourLogic? EffectOverTime, Action<int> TargetCallback, Action EndCallback)
    : SingleVfxParameters<BattleDragonModel>(Caster, Target, TargetCallback, EndCallback);

/// <summary>An ability that reaches several dragons, and what goes on working on them.</summary>
public sealed record MultiDragonVfxParameters(
    BattleDragonModel Caster,
    IReadOnlyList<BattleDragonModel> Targets,
    IReadOnlyList<DragonBehaviourLogic> EffectsOverTime,
    Action<int> TargetCallback,
    Action EndCallback) : MultiVfxParameters<BattleDragonModel>(Caster, Targets, TargetCallback, EndCallback);

/// <summary>An ability that reaches one cell of the board.</summary>
public sealed record SingleBoardVfxParameters(BattleDragonModel Caster, CellCoord Target, Action<int> TargetCallback, Action EndCallback)
    : SingleVfxParameters<CellCoord>(Caster, Target, TargetCallback, EndCallback);

/// <summary>An ability that reaches several cells of the board.</summary>
public sealed record MultiBoardVfxParameters(
    BattleDragonModel Caster, IReadOnlyList<CellCoord> Targets, Action<int> TargetCallback, Action EndCallback)
    : MultiVfxParameters<CellCoord>(Caster, Targets, TargetCallback, EndCallback);
