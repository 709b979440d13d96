namespace Kelvar.Battle;

/// <summary>Shows the arrival of a wave, and waits until its dragons can be seen.</summary>
public sealed class SpawnWaveBattleAction(int waveIndex, List<BattleDragonModel> dragons) : WaitingBattleAction
{
    public override void Start(IBattleStage stage)
    {
        base.Start(stage);
        stage.EventBus.EnemiesAppeared.ConnectOnce(Complete);
        stage.EventBus.EnemiesSpawned.Invoke(waveIndex, dragons);
    }
}

/// <summary>Shows the arrival of one dragon.</summary>
public sealed class SpawnDragonBattleAction(BattleDragonModel dragon) : BattleAction
{
    private readonly int _stamina = dragon.Stamina;

    public override void Start(IBattleStage stage)
    {
        base.Start(stage);
        stage.EventBus.EnemySpawned.Invoke(dragon, _stamina);
    }
}
