using Kelvar.Data;
using Ombrel.Match3Engine.Utilities;
using Random = Ombrel.Match3Engine.Random;

namespace Kelvar.Battle;

/// <content>Abilities that the player casts, and triggers that effects bring to the battle.</content>
public partial class BattleManager
{
    private readonly Random _beforeCast = new(0);

    /// <summary>Casts a player dragon's ability now. A cast that is refused leaves no trace, not even in the generator.</summary>
    public bool AbilityCast(BattleDragonModel dragon)
    {
        try
        {
            return !InstanceData.IsOver && !IsWaveChangePending && _queuedGameStateReset is null && ComputeCast(dragon);
        }
        catch (Exception error) when (Stage != null)
        {
            RecoverFrom(error);
            return false;
        }
    }

    private bool ComputeCast(BattleDragonModel dragon)
    {
        var focusBefore = BattleSystem.FocusOfLastCast;
        BattleSystem.FocusOfLastCast = BattleSystem.FocusedDragon;
        _beforeCast.CopyStateOf(Rng);
        var casterIndex = BattleSystem.AllPlayerDragons.IndexOf(dragon);
        var focusedIndex = BattleSystem.FocusedDragon is { } focused ? BattleSystem.ActiveEnemyDragons.IndexOf(focused) : -1;
        if (BattleSystem.CastAbility(dragon, isPlayer: true) is not { } cast)
        {
            Rng.CopyStateOf(_beforeCast);
            BattleSystem.FocusOfLastCast = focusBefore;
            return false;
        }

        var chain = new BattleActionChain(canSoftComplete: false);
        chain.Add(cast);
        var waveChange = BattleSystem.CheckActiveEnemies(out _);
        chain.Add(waveChange);
        if (waveChange is not null)
        {
            QueueWaveChange(waveChange);
        }

        if (!InstanceData.IsOver)
        {
            chain.Add(BattleSystem.CheckActivePlayerDragons());
        }

        _commands.Add(new BattleCommand.Cast(casterIndex, focusedIndex));
        AbilityExecuted?.Invoke(casterIndex, focusedIndex);
        PlayPlayerAbilityAction(chain, locksInteractions: waveChange is not null);
        return true;
    }

    /// <summary>Whether a cast would be allowed and find a target. Asking costs draws, as it does when the enemies ask themselves.</summary>
    public bool CanDragonCastAbility(BattleDragonModel dragonModel, bool isPlayer) =>
        CanDragonCastAbility(dragonModel, GetStandardEnvironmentParameters(isPlayer));

    public bool CanDragonCastAbility(BattleDragonModel dragonModel, BattleEnvironmentParameters parameters) =>
        dragonModel.CanCastAbility() && AbilityHandler.AbilityHasValidTargets(dragonModel.Ability, parameters);

    /// <summary>For the screen, which may ask at any time: it draws nothing.</summary>
    public bool CanAnyPlayerAbilityActivate()
    {
        if (BattleSystem.ActiveEnemyDragons.Count == 0)
        {
            return false;
        }

        var before = Rng.Clone();
        var canAny = BattleSystem.ActivePlayerDragons.Exists(dragon => CanDragonCastAbility(dragon, isPlayer: true));
        Rng.CopyStateOf(before);
        return canAny;
    }

    /// <summary>Fires a trigger at one effect.</summary>
    public BattleAction? ActivateEffectTrigger(EffectLogic logic, TriggerType trigger, bool skipAgeCheck)
    {
        using var ticked = ListPool.GetList<ITickable>();
        var action = AbilityHandler.ActivateTrigger(
            logic, trigger, skipAgeCheck, GetStandardEnvironmentParameters, ticked, out var isPlayer);
        BattleSystem.RegisterEffectsForTick(ticked, isPlayer);
        return action;
    }

    /// <summary>Fires a trigger at every ability at work, as one side sees the battlefield.</summary>
    public BattleAction? ActivateEffectTrigger(TriggerType trigger, bool isPlayer)
    {
        using var ticked = ListPool.GetList<ITickable>();
        var action = AbilityHandler.ActivateGlobalTrigger(trigger, GetStandardEnvironmentParameters(isPlayer), ticked);
        BattleSystem.RegisterEffectsForTick(ticked, isPlayer);
        return action;
    }

    /// <summary>Fires a trigger at the abilities of one dragon.</summary>
    public BattleAction? ActivateEffectTrigger(TriggerType trigger, BattleDragonModel caster)
    {
        using var ticked = ListPool.GetList<ITickable>();
        var action = AbilityHandler.ActivateTrigger(caster, trigger, GetStandardEnvironmentParameters(caster.IsPlayer), ticked);
        BattleSystem.RegisterEffectsForTick(ticked, caster.IsPlayer);
        return action;
    }
}
