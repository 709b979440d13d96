namespace Kelvar.Battle;

/// <summary>A step that goes on until its view calls back.</summary>
public abstract class WaitingBattleAction : BattleAction
{
    protected sealed override State InternalProcess() => CurrentState;

    /// <summary>What follows may begin.</summary>
    protected void SoftComplete()
    {
        if (CurrentState < State.SoftCompleted)
        {
            CurrentState = State.SoftCompleted;
        }
    }

    protected void Complete() => CurrentState = State.Completed;
}
