/*
 * Carries triggers to the unlocked behaviours and gathers what they do into one action. Tick goes
 * through OnTrigger to the battle's ActivateEffectTrigger, while DirectTrigger asks Hears about
 * each behaviour and applies those that match. Cast stamps the turn that Age counts from, so it
 * has to come before triggers that look at the age.
 */
using Kelvar.Data;
using Ombrel.Match3Engine.Utilities;

namespace Kelvar.Battle;

/// <content>What acts when a trigger reaches the effect.</content>
public sealed partial class EffectLogic
{
    public BattleAction? Cast()
    {
        Model.RegisterTurnCast();
        return Launch();
    }

    /// <summary>Lets everything in the effect act that listens to the trigger.</summary>
    public BattleAction? DirectTrigger(TriggerType trigger, bool skipAgeCheck)
    {
        // An effect with a duration ignores triggers in the turn of its cast, when Age is 0; one
        // with duration 0 acts at once.
        if (!skipAgeCheck && Duration != 0 && Model.Age < 1)
        {
            return null;
        }

        using var actions = ListPool.GetList<BattleAction>();
        var hasActed = false;
        foreach (var behaviour in _unlockedBehaviours)
        {
            if (Hears(behaviour, trigger))
            {
                hasActed |= actions.AddStep(behaviour.Apply());
            }
        }

        if (hasActed)
        {
            actions.Add(new TriggerBoardViewBattleAction(this, trigger));
        }

        // A behaviour may just have used the effect up. AgeExpiration is left out because
        // DiminishAndExpire can fire it inside another trigger, whose own check then calls Done;
        // otherwise the ending would run twice.
        if (Model.Expired && trigger != TriggerType.AgeExpiration)
        {
            actions.AddStep(Done());
        }

        return BattleAction.ConsolidateToGroup(actions, canSoftComplete: false);
    }

    /// <summary>Fires a trigger at this effect the way the battle does: its ability reacts when this ends it.</summary>
    public BattleAction? OnTrigger(TriggerType trigger, bool skipAgeCheck) =>
        Model.Caster.Battle.ActivateEffectTrigger(this, trigger, skipAgeCheck);

    public BattleAction? Tick(out bool unregister)
    {
        unregister = Model.Expired;
        if (unregister)
        {
            return null;
        }

        var action = OnTrigger(TriggerType.NewTurnTick, skipAgeCheck: false);
        // Read again, since the tick itself may have ended the effect.
        unregister = Model.Expired;
        return action;
    }

    private BattleAction? Launch()
    {
        if (Model.Data.TargetType is AbilityContextType.Board or AbilityContextType.Effect)
        {
            return new LaunchBehaviourVfxBattleAction(this, GetVfxId());
        }

        using var actions = ListPool.GetList<BattleAction>();
        foreach (var behaviour in _unlockedBehaviours)
        {
            if (behaviour is DragonBehaviourLogic dragonBehaviour && DragonRecipient is { } recipient)
            {
                actions.AddStep(dragonBehaviour.OnLaunch(recipient));
            }
        }

        return BattleAction.ConsolidateToGroup(actions, canSoftComplete: false);
    }

    /// <summary>The visual has the name of the behaviours without the prefix of three letters.</summary>
    private string GetVfxId()
    {
        const int prefixLength = 3;
        var guid = Model.Data.BehaviourInfoGuid ?? "";
        // "abcde" gives "de"; null or an id of up to 3 characters gives an empty string.
        return guid.Length > prefixLength ? guid[prefixLength..] : "";
    }

    private bool Hears(IBehaviourLogic behaviour, TriggerType trigger)
    {
        var own = behaviour.BaseModel.Trigger;
        if (own != trigger && !own.ActivatesOn(trigger))
        {
            return false;
        }

        // The cast to int drops a fraction, so an amount of 2.7 matches age 2. CastAndTick waits
        // for age 1 even when DirectTrigger let the trigger through at age 0, so it doesn't tick
        // in the turn of its cast.
        return trigger switch
        {
            TriggerType.AgeEquals => Model.Age == (int)behaviour.BaseModel.TriggerInputAmount,
            TriggerType.NewTurnTick when own == TriggerType.CastAndTick => Model.Age >= 1,
            _ => true,
        };
    }
}
