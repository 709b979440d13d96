using Ombrel.Match3Engine;

namespace Kelvar.Battle;

/// <content>How a battle begins, and how it goes on after a defeat.</content>
public partial class BattleManager
{
    /// <summary>The enemies appear while the board waits, and then fills.</summary>
    private BattleActionChain CreateOpening(MatchData gridSpawnData)
    {
        var board = new BattleActionChain(canSoftComplete: false);
        board.Add(new DelayBattleAction(Timings.GridSpawnDelay));
        board.Add(new ModifyGridBattleAction(gridSpawnData, OutputEventBus, isShuffle: false));
        var arrival = new BattleActionGroup(canSoftComplete: false);
        arrival.Add(BattleSystem.CreateInitialWave());
        arrival.Add(board);

        var firstTurn = new BattleActionGroup(canSoftComplete: false);
        firstTurn.Add(new BoardFilterBattleAction(show: false));
        firstTurn.Add(new AbilityFilterBattleAction(show: false));
        firstTurn.Add(BattleSystem.TriggerTick(AbilityEffectTickType.PlayerTurnStart));

        var opening = new BattleActionChain(canSoftComplete: false);
        opening.Add(arrival);
        opening.Add(Type.IsAlpha() ? new ChangeAlphaCountdownBattleAction(BattleSystem.TurnsRemaining) : null);
        opening.Add(new DelegateBattleAction(EventBus.BattleOpened.Invoke));
        opening.Add(firstTurn);
        return opening;
    }

    /// <summary>The player has paid to go on after a defeat: the team stands again, and both sides start afresh.</summary>
    private void ContinuePurchased()
    {
        _commands.Add(new BattleCommand.Continue());
        Model.ResetCounters();
        InstanceData.Begin();
        var group = new BattleActionGroup(canSoftComplete: false);
        group.Add(AbilityHandler.ClearAllEffects());
        group.Add(BattleSystem.RevivePlayerDragons());
        group.Add(BattleSystem.ReinitializeTeams());
        group.Add(Type.IsAlpha() ? BattleSystem.ResetTurnsRemaining() : null);
        group.Add(BattleSystem.ResetStunCount());
        group.Add(new BoardFilterBattleAction(show: false));
        group.Add(new AbilityFilterBattleAction(show: false));
        PlayAction(group);
    }
}
