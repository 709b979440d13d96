/*
 * Wears an effect down and ends it. DiminishAndExpire handles running out and fires AgeExpiration
 * at the behaviours, without calling Done itself. EndEffect and DeleteEffect set ExpireState first
 * and then go through Done, which invokes and clears EffectDoneFactory before the behaviours clean
 * up.
 */
using Kelvar.Data;
using Ombrel.Match3Engine.Utilities;

namespace Kelvar.Battle;

/// <content>How the effect wears down and ends.</content>
public sealed partial class EffectLogic
{
    public BattleAction? DiminishAndExpire(int diminishAmount)
    {
        // Read before Diminish, so that only the step that uses up the last turn fires
        // AgeExpiration: with 1 turn left, taking 1 fires it; taking 1 more leaves -1 and fires
        // nothing.
        var wasExpired = Model.Expired;
        Model.Diminish(diminishAmount);
        using var actions = ListPool.GetList<BattleAction>();
        actions.Add(new DiminishBoardEffectBattleAction(this, Model.DurationRemoved, Duration));
        if (!wasExpired && Model.NaturalExpired)
        {
            // Without skipping the age check, an effect worn out in the turn of its cast would get
            // no AgeExpiration.
            actions.AddStep(DirectTrigger(TriggerType.AgeExpiration, skipAgeCheck: true));
        }

        return BattleAction.ConsolidateToChain(actions, canSoftComplete: true);
    }

    /// <summary>Ends the effect before its time. Without the view's own ending, the caller shows another one.</summary>
    public BattleAction? EndEffect(bool unregisterEndSelf)
    {
        Model.ExpireState = EffectModel.ExpiryStatus.Disarmed;
        if (unregisterEndSelf)
        {
            EffectDoneFactory.Unregister(EndView);
        }

        return Done();
    }

    public BattleAction? DeleteEffect()
    {
        Model.ExpireState = EffectModel.ExpiryStatus.Deleted;
        return Done();
    }

    private BattleAction? Done()
    {
        using var actions = ListPool.GetList<BattleAction>();
        actions.AddStep(EffectDoneFactory.InvokeToGroup(this, canSoftComplete: false, clear: true));
        foreach (var behaviour in _unlockedBehaviours)
        {
            actions.AddStep(behaviour.GetDoneAction());
            actions.AddStep(behaviour.OnEffectCompleted());
        }

        return BattleAction.ConsolidateToGroup(actions, canSoftComplete: false);
    }

    private BattleAction? EndView(EffectLogic effect) =>
        EffectView is { } view ? new DelegateBattleAction(view.ExpireEffect) : null;
}
