namespace Kelvar.Battle;

/// <summary>Waits some seconds of game time.</summary>
public class DelayBattleAction(float delay) : BattleAction
{
    private IBattleStage? _stage;
    private double _end;

    public override void Start(IBattleStage stage)
    {
        base.Start(stage);
        _stage = stage;
        _end = stage.GameTime + GetDelay(stage);
    }

    protected virtual float GetDelay(IBattleStage stage) => delay;

    protected override State InternalProcess() => CurrentState = _stage!.GameTime >= _end ? State.Completed : State.Running;
}

/// <summary>Waits for the turn of one hit of an ability with several. The look of the ability sets their pace.</summary>
public sealed class SubAbilityDelayBattleAction(BattleDragonModel caster, int index) : DelayBattleAction(0)
{
    protected override float GetDelay(IBattleStage stage) => index * stage.ProjectilesLayer.GetDelayBetweenSubAbilities(caster);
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
