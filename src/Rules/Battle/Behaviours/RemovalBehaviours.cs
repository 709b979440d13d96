/*
 * Takes effects away from a dragon. Cleanse and purge share EndEffectsDragonBehaviour, which ends
 * a whole effect as soon as one of its behaviours is wanted; the subclasses only say which types
 * count and which reason is given. Steal works on single behaviours instead: it builds an effect
 * of its own from copies, applies that to the caster and then removes the originals from the
 * target.
 */
using Kelvar.Data;
using Ombrel.Match3Engine.Utilities;

namespace Kelvar.Battle;

/// <summary>Ends the effects on a dragon that have a behaviour of the wanted kind.</summary>
public abstract class EndEffectsDragonBehaviour(DragonBehaviourModel model) : DragonBehaviourLogic(model)
{
    protected override BattleAction? GetLaunchAction() => GetSingleDebuffAction(includeIcon: false);

    protected override BattleAction? OnApply(BattleDragonModel target)
    {
        // Selected first and ended afterwards, because ending an effect can change the list that
        // is being walked.
        using var selected = ListPool.GetList<EffectLogic>();
        foreach (var effect in target.ActiveEffects)
        {
            if (HasWantedBehaviour(effect))
            {
                selected.Add(effect);
            }
        }

        using var actions = ListPool.GetList<BattleAction>();
        foreach (var effect in selected)
        {
            actions.AddIfNotNull(effect.EndEarly(Reason));
        }

        return BattleAction.ConsolidateToGroup(actions, canSoftComplete: false);
    }

    protected abstract EffectLoss Reason { get; }

    /// <summary>
    /// Gives the types that are wanted; IsException can only narrow this choice.
    /// </summary>
    protected abstract bool Ends(DragonBehaviourType type);

    /// <summary>What acts at once is over already; only an effect with a duration looks for it.</summary>
    protected abstract bool IsException(DragonBehaviourType type);

    private bool HasWantedBehaviour(EffectLogic effect)
    {
        foreach (var behaviour in effect.GetBehaviours(filterLocked: true))
        {
            // IsOvertimeEffect speaks of this behaviour's own effect, not of the one examined. A
            // wanted type that is an exception, such as Heal for a purge, is therefore passed over
            // by a purge that acts at once and found by one with a duration.
            if (behaviour is DragonBehaviourLogic { Model.LogicType: var type } && Ends(type) && (!IsException(type) || IsOvertimeEffect))
            {
                return true;
            }
        }

        return false;
    }
}

/// <summary>Frees a dragon of what harms it.</summary>
public sealed class CleanseDragonBehaviour(DragonBehaviourModel model) : EndEffectsDragonBehaviour(model)
{
    protected override EffectLoss Reason => EffectLoss.Cleansed;

    public override IBehaviourLogic DeepCopy() => new CleanseDragonBehaviour(CopyOf(Model));

    protected override bool Ends(DragonBehaviourType type) => type.IsCleanseRelevant();

    protected override bool IsException(DragonBehaviourType type) => type is DragonBehaviourType.Damage or DragonBehaviourType.Drain;
}

/// <summary>Takes what helps a dragon.</summary>
public sealed class PurgeDragonBehaviour(DragonBehaviourModel model) : EndEffectsDragonBehaviour(model)
{
    protected override EffectLoss Reason => EffectLoss.Purged;

    public override IBehaviourLogic DeepCopy() => new PurgeDragonBehaviour(CopyOf(Model));

    protected override bool Ends(DragonBehaviourType type) => type.IsPurgeRelevant();

    protected override bool IsException(DragonBehaviourType type) => type == DragonBehaviourType.Heal;
}

/// <summary>Moves what helps a dragon to the caster, for as long as the steal itself lasts.</summary>
public sealed class StealDragonBehaviour(DragonBehaviourModel model) : DragonBehaviourLogic(model)
{
    public override IBehaviourLogic DeepCopy() => new StealDragonBehaviour(CopyOf(Model));

    /// <summary>
    /// Nothing is shown at launch; OnApply adds the steal's own action first.
    /// </summary>
    protected override BattleAction? GetLaunchAction() => null;

    protected override BattleAction? OnApply(BattleDragonModel target)
    {
        using var actions = ListPool.GetList<BattleAction>();
        actions.Add(new PlayStealBattleAction(Caster, target));
        // A copy, because removing the stolen behaviours can change the target's effects during
        // the walk.
        using var effects = target.ActiveEffects.ToPooledList();
        foreach (var effect in effects)
        {
            var stolen = BattleUtil.GetStealableBehaviours(effect);
            if (stolen.Count > 0)
            {
                Steal(effect, stolen, target, actions);
            }
        }

        // Comes last, since the loot takes its duration from this effect.
        actions.AddIfNotNull(ParentEffect.DeleteEffect());
        return BattleAction.ConsolidateToGroup(actions, canSoftComplete: false);
    }

    private void Steal(EffectLogic effect, List<DragonBehaviourLogic> stolen, BattleDragonModel target, List<BattleAction> actions)
    {
        var loot = MakeOwnEffect(effect, stolen);
        using var ticked = ListPool.GetList<ITickable>();
        actions.AddIfNotNull(Battle.AbilityHandler.ApplyEffectObjectOnDragon(loot, Caster, ticked));
        Battle.BattleSystem.RegisterEffectsForTick(ticked, Caster.IsPlayer);
        // The originals are removed by class, read from the loot. The test leaves out whatever is
        // no dragon behaviour, since the loot also carries a behaviour that was added for the
        // steal.
        foreach (var behaviour in loot.GetBehaviours(filterLocked: true))
        {
            if (behaviour is DragonBehaviourLogic)
            {
                actions.AddIfNotNull(target.RemoveBehavior(behaviour.GetType(), skipEnd: false, EffectLoss.Stolen));
            }
        }
    }

    /// <summary>The stolen behaviours keep the strength they had, and wear down turn by turn.</summary>
    private EffectLogic MakeOwnEffect(EffectLogic effect, List<DragonBehaviourLogic> stolen)
    {
        // Add fills both lists together, so a model and its behaviour stand at the same index.
        // Both have to be complete before the new effect is made from them.
        var models = new List<IBehaviourModel>();
        var behaviours = new List<IBehaviourLogic>();
        foreach (var behaviour in stolen)
        {
            Add(behaviour.Model.DeepCopy());
        }

        Add(BattleUtil.CreateBehaviourModel(EffectBehaviourType.Diminish, TriggerType.NewTurnTick, "steal"));
        var model = effect.Model.CopyWith(models, Caster);
        // The duration of the steal replaces what was left of the old effect: with one turn left,
        // a steal of three turns makes it last three.
        model.NbTicksRemaining = ParentEffect.Duration;
        // The copied model names the thief as its caster, so the rank of the first caster is noted
        // separately. That is done only if a stat modifier or a redirection is among the loot;
        // otherwise it stays null.
        model.RankOfOrigin = stolen.Exists(static behaviour => behaviour is StatModifierDragonBehaviour or DamageRedirectionDragonBehaviour)
            ? effect.Model.Caster.AbilityRank
            : null;
        return new EffectLogic(model, behaviours) { DragonRecipient = Caster };

        void Add(IBehaviourModel behaviourModel)
        {
            models.Add(behaviourModel);
            // Built against the old effect's model, so whatever the behaviour reads from it while
            // being made comes from the first caster and not from the thief.
            behaviours.Add(BattleUtil.CreateBehaviour(behaviourModel, effect.Model)!);
        }
    }
}
