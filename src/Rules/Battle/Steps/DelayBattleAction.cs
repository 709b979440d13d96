namespace Kelvar.Battle;

/// <summary>Waits some seconds of game time.</summary>
public sealed class DelayBattleAction(float delay) : BattleAction
{
    private IBattleStage? _stage;
    private double _end;

    public override void Start(IBattleStage stage)
    {
        base.Start(stage);
        _stage = stage;
        _end = stage.GameTime + delay;
    }

    protected override State InternalProcess() => CurrentState = _stage!.GameTime >= _end ? State.Completed : State.Running;
}

/// <summary>Calls back when it is reached.</summary>
public sealed class DelegateBattleAction(Action callback) : BattleAction
{
    public override void Start(IBattleStage stage)
    {
        base.Start(stage);
        callback();
    }
}
