using Kelvar.Data;

namespace Kelvar.Battle;

/// <summary>Darkens the board while the enemies act. What follows never waits for it.</summary>
public sealed class BoardFilterBattleAction(bool show) : WaitingBattleAction
{
    public override void Start(IBattleStage stage)
    {
        CurrentState = State.SoftCompleted;
        stage.EventBus.ToggleBoardFilter.Invoke(show, Complete);
    }
}

/// <summary>Darkens the player's abilities while they cannot be cast. What follows never waits for it.</summary>
public sealed class AbilityFilterBattleAction(bool show) : WaitingBattleAction
{
    public override void Start(IBattleStage stage)
    {
        CurrentState = State.SoftCompleted;
        stage.EventBus.ToggleAbilityFilter.Invoke(show, Complete);
    }
}

/// <summary>Counts the turns of an alpha battle down, and waits until the display has done so.</summary>
public sealed class ChangeAlphaCountdownBattleAction(int turnsLeft) : WaitingBattleAction
{
    public override void Start(IBattleStage stage)
    {
        base.Start(stage);
        stage.EventBus.RemainingTurnsChanged.ConnectOnce(Complete);
        stage.EventBus.ChangeRemainingTurns.Invoke(turnsLeft);
    }
}

/// <summary>Moves the focus to an enemy, or gives it back to the one that the player chose.</summary>
public sealed class ChangeFocusBattleAction(BattleDragonModel? focus) : BattleAction
{
    public override void Start(IBattleStage stage)
    {
        base.Start(stage);
        if (focus?.DragonInstance is { } actor)
        {
            stage.EventBus.FocusedDragonChanged.Invoke(actor);
        }
        else
        {
            stage.EventBus.FocusedDragonReset.Invoke();
        }
    }
}

/// <summary>Shows what the battle has earned so far.</summary>
public sealed class GainResourceBattleAction(ResourceType resourceType, int amount) : BattleAction
{
    public override void Start(IBattleStage stage)
    {
        base.Start(stage);
        stage.EventBus.ResourcesGainChanged.Invoke(resourceType, amount);
    }
}

/// <summary>Shows the combo of the turn.</summary>
public sealed class SetComboBattleAction(int combo, float damageMultiplier) : BattleAction
{
    public override void Start(IBattleStage stage)
    {
        base.Start(stage);
        if (combo > 1)
        {
            stage.EventBus.ComboChanged.Invoke(combo, damageMultiplier);
        }
        else
        {
            stage.EventBus.ResetCombo.Invoke();
        }
    }
}

/// <summary>Shows the stun gauge of an alpha. With a dragon: the stun is over, and it stands up again.</summary>
public sealed class SetStunCountBattleAction(int stunCounter, bool resetCount, BattleDragonModel? awakened = null) : BattleAction
{
    public override void Start(IBattleStage stage)
    {
        base.Start(stage);
        stage.EventBus.StunCountChanged.Invoke(stunCounter, resetCount);
        awakened?.DragonInstance?.PlayIdleAnimation();
    }
}

/// <summary>Tells the game, once everything before it has been seen, that one side is beaten.</summary>
public sealed class TeamDefeatedBattleAction(bool isVictory, int alphaDamageDealt) : BattleAction
{
    public override void Start(IBattleStage stage)
    {
        base.Start(stage);
        if (isVictory)
        {
            stage.EventBus.WaveCompleted.Invoke();
        }

        stage.EventBus.TeamDefeated.Invoke(isVictory, alphaDamageDealt);
    }
}
