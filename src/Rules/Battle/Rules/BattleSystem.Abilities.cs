/*
 * Turns a dragon's full spirit into its ability, and lets the opposing side gain from extra
 * spirit. The battle state changes while the methods run, and they return the battle actions that
 * belong to the change. CastAbility makes its checks first, then spends the spirit, starts the
 * ability, registers what must tick and counts the use. TryTriggerCounterSpirit stands apart from
 * that path and looks only at the side facing the one that gained.
 */
using Kelvar.Data;
using Ombrel.Match3Engine.Utilities;

namespace Kelvar.Battle;

/// <content>Dragons cast their abilities, and opponents feed on their spirit.</content>
public sealed partial class BattleSystem
{
    /// <summary>Casts the ability of a dragon, if the rules allow it and it finds a target.</summary>
    public BattleAction? CastAbility(BattleDragonModel dragon, bool isPlayer)
    {
        if ((isPlayer ? ActiveEnemyDragons : ActivePlayerDragons).Count == 0)
        {
            return null;
        }

        var parameters = _battle.GetStandardEnvironmentParameters(isPlayer);
        if (!_battle.CanDragonCastAbility(dragon, parameters))
        {
            if (!dragon.CanUseAbilityThisTurn)
            {
                _battle.EventBus.ShowNotification.Invoke("battle_error_infinitespirit");
            }

            return null;
        }

        // Paying comes after the checks, so a cast refused above costs no spirit, and before the
        // kickstart, so no ability starts unpaid.
        if (!dragon.SpendFullSpirit())
        {
            return null;
        }

        var group = new BattleActionGroup(canSoftComplete: true);
        group.Add(new SpendSpiritBattleAction(dragon));
        // The kickstart is handed this list for its tickable effects, which must be registered
        // under the caster's side before the list returns to the pool.
        using var ticked = ListPool.GetList<ITickable>();
        group.Add(_battle.AbilityHandler.KickstartAbility(dragon.Ability, parameters, ticked));
        RegisterEffectsForTick(ticked, isPlayer);
        _battle.Logs?.LogLaunchAbility.Invoke(dragon, CurrentWave);
        dragon.PostAbilityCast();
        if (isPlayer)
        {
            Count(_battle.Model.DragonColorAbilitiesUsed, dragon.ElementColor);
        }
        else
        {
            TrackedDataStats.RegisterAbilityUsed(CurrentTurn, dragon);
        }

        return group;
    }

    /// <summary>Opponents of a dragon that gained more spirit than its own rate gives may gain as well.</summary>
    public BattleAction? TryTriggerCounterSpirit(bool isPlayer, int extraSpirit)
    {
        using var side = (isPlayer ? ActiveEnemyDragons : ActivePlayerDragons).ToPooledList();
        using var actions = ListPool.GetList<BattleAction>();
        foreach (var dragon in side)
        {
            if (dragon.GetEffectWithBehaviour<CounterSpiritDragonBehaviour>() is { } effect)
            {
                // The multiplier is a bonus on top of the extra spirit: 0.5 with 5 extra gives 2.5
                // + 5 = 7.5, floored to 7.
                var amount = BattleMath.Floor(effect.Model.GetEffectMultiplier() * extraSpirit + extraSpirit);
                if (dragon.ReceiveSpirit(new ManaTrailData(dragon), amount, amount) is { } gained)
                {
                    var group = new BattleActionGroup(canSoftComplete: true);
                    group.Add(gained);
                    group.Add(new PlayCounterSpiritBattleAction(dragon));
                    actions.Add(group);
                }
            }
        }

        return BattleAction.ConsolidateToGroup(actions, canSoftComplete: true);
    }
}
