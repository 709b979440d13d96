/*
 * Keeps the gauge that fills with hits of the right colour and stuns the alpha when it is full.
 * For each such hit the damage step calls IncrementStunCount, deals the damage and then calls
 * StunAlphaWhenFull. A stun that takes hold empties the gauge and is registered to run down, and
 * its end triggers the action that resets the display.
 */
using Kelvar.Data;
using Ombrel.Match3Engine.Utilities;

namespace Kelvar.Battle;

/// <content>The gauge that stuns an alpha when enough tiles of the right colour hit it.</content>
public sealed partial class BattleSystem
{
    public int StunCounter { get; private set; }

    public BattleAction ResetStunCount()
    {
        StunCounter = 0;
        return new SetStunCountBattleAction(0, resetCount: true);
    }

    private SetStunCountBattleAction IncrementStunCount()
    {
        // Capped because a refused stun leaves the gauge full: with a StunValue of 10, the next
        // hit keeps it at 10 instead of 11.
        StunCounter = Math.Min(StunCounter + 1, _battle.Content.AlphaConfig.StunValue);
        return new SetStunCountBattleAction(StunCounter, resetCount: false);
    }

    private BattleAction? StunAlphaWhenFull()
    {
        // The hit just dealt may have felled the last enemy, so the list is checked before its
        // first entry is used.
        if (!_battle.Type.IsAlpha() || ActiveEnemyDragons.Count == 0 || StunCounter < _battle.Content.AlphaConfig.StunValue)
        {
            return null;
        }

        TrackedDataStats.RegisterAlphaStunned(CurrentTurn);
        return StunEnemyDragon(ActiveEnemyDragons[0]);
    }

    /// <summary>A stun that is refused leaves the gauge full, and the next hit tries again.</summary>
    private BattleAction? StunEnemyDragon(BattleDragonModel dragon)
    {
        var guid = "drg_" + dragon.DragonId;
        var duration = _battle.Content.AlphaConfig.StunDuration;
        var effect = BattleUtil.CreateEffectLogic(
            guid,
            dragon,
            new EffectParameters(AbilityContextType.Dragon, TriggerType.AbilityCast, duration, TrackExpire: true),
            BattleUtil.CreateDragonBehaviourModel(DragonBehaviourType.Stun, DragonTargetType.Self, TriggerType.AbilityCast, guid),
            BattleUtil.CreateBehaviourModel(EffectBehaviourType.Diminish, TriggerType.NewTurnTick, guid));
        using var actions = ListPool.GetList<BattleAction>();
        actions.AddStep(dragon.GainEffect(effect, out var isStunned));
        actions.AddStep(effect.OnTrigger(TriggerType.AbilityCast, skipAgeCheck: true));
        if (isStunned)
        {
            // The counter drops at once, while the action that resets the gauge on screen comes
            // only when the effect is done.
            StunCounter = 0;
            effect.EffectDoneFactory.Register(ResetStunCounterVisual);
            // Stuns run down at the start of the enemy turn, not at its end like the enemy effects
            // registered through RegisterEffectsForTick.
            _tickHandler.RegisterEffectForTick(effect, AbilityEffectTickType.EnemyTurnStart);
        }

        return BattleAction.ConsolidateToGroup(actions, canSoftComplete: false);
    }

    private BattleAction ResetStunCounterVisual(EffectLogic effect)
    {
        // The dragon is passed along only if no other stun still holds it; otherwise the action
        // gets null.
        var isAwake = effect.DragonRecipient is { } recipient && !recipient.HasEffectWithBehaviour<StunDragonBehaviour>();
        return new SetStunCountBattleAction(0, resetCount: true, isAwake ? effect.DragonRecipient : null);
    }
}
