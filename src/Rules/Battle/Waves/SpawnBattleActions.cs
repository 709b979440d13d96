using Kelvar.Data;

namespace Kelvar.Battle;

/// <summary>Shows the arrival of a wave, and waits until its dragons can be seen.</summary>
public sealed class SpawnWaveBattleAction(int waveIndex, List<BattleDragonModel> dragons) : WaitingBattleAction
{
    // The rest of the turn may wound them before they have been seen.
    private readonly List<EnemyArrival> _arrivals = dragons.ConvertAll(static dragon => new EnemyArrival(dragon));

    public override void Start(IBattleStage stage)
    {
        base.Start(stage);
        stage.ClearEnemies();
        foreach (var arrival in _arrivals)
        {
            stage.PlaceEnemy(arrival.Dragon);
        }

        stage.EventBus.EnemiesAppeared.ConnectOnce(Complete);
        stage.EventBus.EnemiesSpawned.Invoke(waveIndex, _arrivals);
    }
}

/// <summary>Shows the arrival of one dragon, and waits until it can be seen.</summary>
public sealed class SpawnDragonBattleAction(BattleDragonModel dragon) : WaitingBattleAction
{
    private readonly EnemyArrival _arrival = new(dragon);

    public override void Start(IBattleStage stage)
    {
        base.Start(stage);
        stage.PlaceEnemy(dragon);
        stage.EventBus.EnemiesAppeared.ConnectOnce(Complete);
        stage.EventBus.EnemySpawned.Invoke(_arrival);
    }
}

/// <summary>An enemy with the numbers that it has when it enters the field.</summary>
/// <param name="TakesTurn">Whether the enemies spend their turn on it. After an ability of the player they still have it.</param>
public readonly record struct EnemyArrival(BattleDragonModel Dragon, int Stamina, int Shield, int Spirit, int Countdown, bool TakesTurn)
{
    public EnemyArrival(BattleDragonModel dragon)
        : this(dragon, dragon.Stamina, dragon.Shield, dragon.Spirit, dragon.CurrentAttackCountdown, dragon.Battle.CurrentTurnPhase == TurnRestriction.Enemy)
    {
    }
}
