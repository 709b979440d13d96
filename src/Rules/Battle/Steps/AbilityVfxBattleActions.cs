/*
 * Turns an ability into a battle step that hands its targets and two callbacks to the stage's
 * event bus, then waits to hear back. Start raises the events; TargetHit starts the sub-step with
 * the same index as the target reached, and EffectDone starts those still left. InternalProcess,
 * polled by Process, reports the combined progress. Subclasses decide which events are raised and
 * pack the callbacks into the parameters.
 */
using Ombrel.Match3Engine;

namespace Kelvar.Battle;

/// <summary>
/// Shows an ability. Its steps are what happens to each target, in the order of the targets: each begins when the ability reaches its own.
/// </summary>
public abstract class PlayAbilityVfxBattleAction<TTarget> : MultiBattleAction
{
    /// <summary>
    /// Indices of the sub-steps already started, in the order of their hits. Entries are never
    /// removed, so finished steps stay listed.
    /// </summary>
    private readonly List<int> _runningSubActions = [];
    private IBattleStage? _stage;

    protected PlayAbilityVfxBattleAction(BattleDragonModel caster, IReadOnlyList<TTarget> targets, bool canSoftComplete)
        : base(canSoftComplete)
    {
        if (targets.Count == 0)
        {
            throw new ArgumentException("Cannot create a visual effect for no targets");
        }

        Caster = caster;
        Targets = targets;
    }

    public BattleDragonModel Caster { get; }

    public IReadOnlyList<TTarget> Targets { get; }

    public sealed override void Start(IBattleStage stage)
    {
        base.Start(stage);
        // Must be set before the buses are triggered, because a listener may call TargetHit at
        // once and that needs the stage.
        _stage = stage;
        TriggerBuses(stage.EventBus);
    }

    protected sealed override State InternalProcess()
    {
        // Runs until every sub-step has been started, even if the started ones could be finished.
        // With three steps and hits on 0 and 2, it waits for 1 or for EffectDone.
        if (_runningSubActions.Count < Count)
        {
            return CurrentState = State.Running;
        }

        // The step furthest behind decides: one running and one completed give Running. The list
        // is full by now, so a late hit cannot change it during the loop.
        var least = State.Completed;
        foreach (var index in _runningSubActions)
        {
            least = Least(least, Actions[index].Process());
        }

        return Report(least);
    }

    protected abstract void TriggerBuses(Battle4EventBus eventBus);

    protected void TargetHit(int targetIndex)
    {
        // Ignores repeated hits and targets that have no step of their own. The index is noted
        // before the start, so a hit reported from within that start is ignored too.
        if (targetIndex >= 0 && targetIndex < Count && !_runningSubActions.Contains(targetIndex))
        {
            _runningSubActions.Add(targetIndex);
            Actions[targetIndex].TryStart(_stage!);
        }
    }

    /// <summary>What no target has set off follows at the end.</summary>
    protected void EffectDone()
    {
        for (var i = 0; i < Count; i++)
        {
            TargetHit(i);
        }
    }
}

/// <summary>Shows an ability that reaches dragons.</summary>
public class PlayDragonAbilityVfxBattleAction(
    IReadOnlyList<BattleDragonModel> targets,
    BattleDragonModel caster,
    IReadOnlyList<DragonBehaviourLogic> effectsOverTime,
    bool canSoftComplete) : PlayAbilityVfxBattleAction<BattleDragonModel>(caster, targets, canSoftComplete)
{
    /// <summary>
    /// Each read builds a new object. The constructor refuses an empty list, so the second form
    /// means at least two targets. With one target only the first lasting effect is passed on, or
    /// null if there is none.
    /// </summary>
    protected VfxParameters Parameters => Targets is [var target]
        ? new SingleDragonVfxParameters(Caster, target, effectsOverTime.FirstOrDefault(), TargetHit, EffectDone)
        : new MultiDragonVfxParameters(Caster, Targets, effectsOverTime, TargetHit, EffectDone);

    protected override void TriggerBuses(Battle4EventBus eventBus)
    {
        eventBus.PlayAbilityVfx.Invoke(Parameters, true);
        eventBus.AbilityLaunched.Invoke(Caster);
    }
}

/// <summary>Shows only how an ability is charged: its hits show themselves.</summary>
public sealed class PlayDragonAbilityChargeVfxBattleAction(
    IReadOnlyList<BattleDragonModel> targets,
    BattleDragonModel caster,
    IReadOnlyList<DragonBehaviourLogic> effectsOverTime,
    bool canSoftComplete) : PlayDragonAbilityVfxBattleAction(targets, caster, effectsOverTime, canSoftComplete)
{
    protected override void TriggerBuses(Battle4EventBus eventBus)
    {
        eventBus.PlayAbilityChargeVfx.Invoke(Parameters);
        eventBus.AbilityLaunched.Invoke(Caster);
    }
}

/// <summary>Shows the hits of an ability that has been charged before.</summary>
public sealed class PlayDragonAbilityProjectileImpactBattleAction(
    IReadOnlyList<BattleDragonModel> targets, BattleDragonModel caster, bool canSoftComplete)
    : PlayDragonAbilityVfxBattleAction(targets, caster, [], canSoftComplete)
{
    /// <summary>
    /// Unlike the other dragon variants, this does not raise AbilityLaunched.
    /// </summary>
    protected override void TriggerBuses(Battle4EventBus eventBus) => eventBus.PlayAbilityVfx.Invoke(Parameters, false);
}

/// <summary>Shows an ability that reaches cells of the board.</summary>
public sealed class PlayBoardAbilityVfxBattleAction(IReadOnlyList<CellCoord> targets, BattleDragonModel caster)
    : PlayAbilityVfxBattleAction<CellCoord>(caster, targets, canSoftComplete: false)
{
    private VfxParameters Parameters => Targets is [var target]
        ? new SingleBoardVfxParameters(Caster, target, TargetHit, EffectDone)
        : new MultiBoardVfxParameters(Caster, Targets, TargetHit, EffectDone);

    protected override void TriggerBuses(Battle4EventBus eventBus) => eventBus.PlayAbilityVfx.Invoke(Parameters, true);
}
