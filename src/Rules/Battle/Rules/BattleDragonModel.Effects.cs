/*
 * Keeps the list of effects on this dragon and finds the behaviours in it. GainEffect is the way
 * in: TryGainBehaviour refuses or accepts each behaviour and clears what it displaces, then the
 * effect is stored, cast and sorted into place. Single effects leave through RemoveEffect, which
 * is also registered as the handler for an effect that is done; RemoveAllActiveEffects swaps the
 * whole list instead. Lookups stop at the first match, so the order of ActiveEffects decides which
 * behaviour counts, and it has to be the same on every machine.
 */
using Kelvar.Data;
using Ombrel.Match3Engine.Utilities;

namespace Kelvar.Battle;

/// <content>The effects on a dragon: what it takes, what replaces what, and how to find them.</content>
public sealed partial class BattleDragonModel
{
    /// <summary>The first behaviour of the class, or of one derived from it, among the effects that last.</summary>
    public T? GetBehaviour<T>()
        where T : class, IBehaviourLogic
    {
        // Values are not added up: of two modifiers of one class, only that of the earlier effect
        // counts.
        foreach (var effect in ActiveEffects)
        {
            if (effect.GetBehaviour<T>() is { } behaviour)
            {
                return behaviour;
            }
        }

        return null;
    }

    public EffectLogic? GetEffectWithBehaviour<T>()
        where T : class, IBehaviourLogic => GetBehaviour<T>()?.ParentEffect;

    public bool HasEffectWithBehaviour<T>()
        where T : class, IBehaviourLogic => GetBehaviour<T>() is not null;

    /// <summary>
    /// Takes an effect if it has use for at least one of its behaviours, and lets it act. Newer behaviours replace those of their kind.
    /// </summary>
    public BattleAction? GainEffect(EffectLogic newEffect, out bool addEffect)
    {
        addEffect = false;
        using var actions = ListPool.GetList<BattleAction>();
        foreach (var behaviour in newEffect.GetBehaviours(filterLocked: false))
        {
            // Done before the new effect joins the list, so that a replacement cannot find and
            // remove the newcomer's own behaviours.
            actions.AddStep(TryGainBehaviour(behaviour, newEffect, out var isAccepted));
            addEffect |= isAccepted;
        }

        if (addEffect)
        {
            // The recipient and the handler are set and the effect is listed before the cast, so
            // that one that ends while it acts can already be removed.
            newEffect.DragonRecipient = this;
            newEffect.EffectDoneFactory.Register(RemoveEffect);
            ActiveEffects.Add(newEffect);
            actions.AddStep(newEffect.Cast());
            // The flag stays with the effect, so the same object triggers this only once, even if
            // it is gained again.
            if (!newEffect.CastTriggerFlag)
            {
                actions.AddStep(newEffect.DirectTrigger(TriggerType.AbilityCast, skipAgeCheck: true));
                newEffect.CastTriggerFlag = true;
            }

            SortActiveEffects();
        }

        // May hold steps although nothing was accepted, as when a modifier only cancels one of the
        // other sign.
        return BattleAction.ConsolidateToGroup(actions, canSoftComplete: true);
    }

    /// <summary>Takes the first behaviour of exactly this class away.</summary>
    public BattleAction? RemoveBehavior(Type type, bool skipEnd)
    {
        foreach (var effect in ActiveEffects)
        {
            if (effect.GetBehaviour(type) is not null)
            {
                // Returns at once, since the removal may change ActiveEffects and the loop could
                // not go on after that.
                return effect.RemoveBehaviour(type, skipEnd);
            }
        }

        return null;
    }

    /// <summary>
    /// A second call for the same effect finds nothing in the list and gives null, so its removal
    /// is not played twice.
    /// </summary>
    public BattleAction? RemoveEffect(EffectLogic effect) => ActiveEffects.Remove(effect) ? EffectRemoved(effect) : null;

    /// <summary>
    /// The bare value, 0 without a modifier; GetStatWithModifiers turns it into a factor.
    /// </summary>
    private float GetStatModifier<T>()
        where T : StatModifierDragonBehaviour => GetBehaviour<T>()?.Value ?? 0f;

    /// <summary>
    /// A value of -0.3 gives 0.7, and -1.5 gives 0 instead of a negative factor.
    /// </summary>
    private float GetStatWithModifiers<T>()
        where T : StatModifierDragonBehaviour => GetBehaviour<T>() is { } modifier ? Math.Max(0f, modifier.Value + 1f) : 1f;

    /// <summary>
    /// Only the first modifier found is compared with the class, and an invalid class gets 0.
    /// </summary>
    private float GetClassModifier<T>(DragonClass opponent)
        where T : StatClassModifierDragonBehaviour =>
        opponent != DragonClass.Invalid && GetBehaviour<T>() is { } modifier && modifier.TargetClass == opponent ? modifier.Value : 0f;

    private BattleAction? TryGainBehaviour(IBehaviourLogic newBehaviour, EffectLogic parentEffect, out bool isAccepted)
    {
        isAccepted = false;
        if (newBehaviour is not DragonBehaviourLogic { Model.LogicType: var type } || IsRefused(type, parentEffect))
        {
            return null;
        }

        isAccepted = true;
        switch (newBehaviour)
        {
            case StatModifierDragonBehaviour modifier:
                // The one case that can take the acceptance back.
                return ReplaceModifier(modifier, parentEffect.Model.GetEffectMultiplier(), out isAccepted);
            case EnduranceDragonBehaviour:
                // The old endurance goes without its end, then the shield is emptied, both before
                // the new effect is cast.
                var removal = RemoveBehavior(typeof(EnduranceDragonBehaviour), skipEnd: true);
                SetShield(parentEffect.Model.Caster, 0);
                return removal;
            default:
                // Kinds that are not held once stay side by side with those already there.
                return IsHeldOnce(newBehaviour) ? RemoveBehavior(newBehaviour.GetType(), skipEnd: true) : null;
        }
    }

    /// <summary>
    /// Exhaustion bars all but the types exempt from it. Immunity bars only what others cast, so a
    /// dragon's own effects still reach it.
    /// </summary>
    private bool IsRefused(DragonBehaviourType type, EffectLogic parentEffect) =>
        (Exhausted && !type.IsExhaustionIrrelevant())
        || (type.IsImmuneRelevant() && parentEffect.Model.Caster != this && HasEffectWithBehaviour<ImmunityDragonBehaviour>());

    /// <summary>Whether a dragon can carry only one behaviour of the kind.</summary>
    private static bool IsHeldOnce(IBehaviourLogic behaviour) => behaviour
        is MarkDragonBehaviour
        or DamageRedirectionDragonBehaviour
        or CurseDragonBehaviour
        or DamageOvertimeDragonBehaviour
        or DrainOvertimeDragonBehaviour
        or HealOvertimeDragonBehaviour
        or SpiritOvertimeDragonBehaviour;

    /// <summary>A modifier takes the place of one of the same sign. One of the other sign goes, and takes the new one with it.</summary>
    private BattleAction? ReplaceModifier(StatModifierDragonBehaviour modifier, float effectPower, out bool isAccepted)
    {
        isAccepted = true;
        var kind = modifier.GetType();
        foreach (var effect in ActiveEffects)
        {
            if (effect.GetBehaviour(kind) is StatModifierDragonBehaviour existing)
            {
                // The sign comes from the power of the effect, not from the modifier's value. For
                // accuracy it is forced to be negative: an existing -0.2 is replaced, an existing
                // 0.2 is cancelled.
                var power = modifier is AccuracyModifierDragonBehaviour ? -Math.Abs(effectPower) : effectPower;
                // An existing 0.3 and a power of -0.2 give a negative product, so both go. A
                // product of 0 counts as opposite too.
                isAccepted = existing.Value * power > 0f;
                return effect.RemoveBehaviour(kind, skipEnd: true);
            }
        }

        return null;
    }

    private BattleAction? EffectRemoved(EffectLogic effect)
    {
        // Unregistered first, so that the removal steps cannot call RemoveEffect again for this
        // effect.
        effect.EffectDoneFactory.Unregister(RemoveEffect);
        return effect.GetRemoveActions();
    }

    private BattleAction RemoveAllActiveEffects(ReadOnlySpan<DragonBehaviourType> excludedTypes)
    {
        var group = new BattleActionGroup(canSoftComplete: false);
        var kept = new List<EffectLogic>();
        foreach (var effect in ActiveEffects)
        {
            // One behaviour of an excluded type keeps the whole effect. With no excluded types,
            // nothing is kept.
            if (HasAnyBehaviour(effect, excludedTypes))
            {
                kept.Add(effect);
            }
            else
            {
                group.Add(EffectRemoved(effect));
            }
        }

        // Replaced only after the loop, which may not see its list change. The kept effects stay
        // in sorted order.
        ActiveEffects = kept;
        return group;
    }

    private BattleAction? RemoveEffectsWithout(List<int> knownTypes)
    {
        using var actions = ListPool.GetList<BattleAction>();
        // A copy, since RemoveEffect takes items out of ActiveEffects.
        using var effects = ActiveEffects.ToPooledList();
        foreach (var effect in effects)
        {
            // One unknown type is enough: with only 3 known, an effect of types 3 and 7 goes. An
            // effect without dragon behaviours stays.
            var isUnknown = effect.GetBehaviours(filterLocked: false).Any(behaviour =>
                behaviour is DragonBehaviourLogic dragon && !knownTypes.Contains((int)dragon.Model.LogicType));
            actions.AddStep(isUnknown ? RemoveEffect(effect) : null);
        }

        return BattleAction.ConsolidateToGroup(actions, canSoftComplete: false);
    }

    private static bool HasAnyBehaviour(EffectLogic effect, ReadOnlySpan<DragonBehaviourType> types)
    {
        foreach (var behaviour in effect.GetBehaviours(filterLocked: false))
        {
            if (behaviour is DragonBehaviourLogic dragon && types.Contains(dragon.Model.LogicType))
            {
                return true;
            }
        }

        return false;
    }

    /// <summary>Stable, so that equal ids stay in the order of their arrival on every machine.</summary>
    private void SortActiveEffects()
    {
        // An insertion sort: all before settled is in order already, and the next item moves down
        // to its place. List.Sort would not keep equal ids in order.
        for (var settled = 1; settled < ActiveEffects.Count; settled++)
        {
            // Ordinal comparison does not depend on the culture of the machine, and puts a null id
            // first. Stopping at equality is what makes the sort stable.
            for (var i = settled; i > 0 && string.CompareOrdinal(IdOf(i - 1), IdOf(i)) > 0; i--)
            {
                (ActiveEffects[i - 1], ActiveEffects[i]) = (ActiveEffects[i], ActiveEffects[i - 1]);
            }
        }

        string? IdOf(int index) => ActiveEffects[index].Model.Data.Guid;
    }
}
