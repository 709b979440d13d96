namespace Kelvar.Battle;

/// <summary>
/// One step of what the player sees of a turn. The battle has changed already when a step is built; playing it only shows the change.
/// </summary>
public abstract class BattleAction
{
    private IBattleStage? _stage;
    private double _startTime;
    private bool _isTimedOut;

    /// <summary>Ordered: a larger value is further along.</summary>
    public enum State
    {
        Unknown,

        /// <summary>What follows must wait.</summary>
        Running,

        /// <summary>Still finishing, but what follows may begin.</summary>
        SoftCompleted,
        Completed,

        /// <summary>Given up; counts as done.</summary>
        TimedOut,
    }

    public State CurrentState { get; protected set; }

    /// <summary>Seconds of game time after which a step is given up whose view never answers.</summary>
    protected virtual float TimeoutLength => 8f;

    protected virtual bool CanTimeout => true;

    public virtual void Start(IBattleStage stage)
    {
        _stage = stage;
        _startTime = stage.GameTime;
        _isTimedOut = false;
        CurrentState = State.Running;
    }

    /// <summary>Called once a frame until the step is done.</summary>
    public State Process()
    {
        if (CanTimeout)
        {
            CheckTimeout();
            if (_isTimedOut)
            {
                return CurrentState = State.TimedOut;
            }
        }

        return InternalProcess();
    }

    /// <summary>A step that waits for its view returns its state, which the view's callback changes.</summary>
    protected virtual State InternalProcess() => CurrentState = State.Completed;

    protected virtual void OnTimeout()
    {
    }

    /// <summary>All steps at once: nothing for no step, the step itself for one.</summary>
    public static BattleAction? ConsolidateToGroup(List<BattleAction> list, bool canSoftComplete) => list.Count switch
    {
        0 => null,
        1 => list[0],
        _ => new BattleActionGroup(list, canSoftComplete),
    };

    /// <summary>One step after the other: nothing for no step, the step itself for one.</summary>
    public static BattleAction? ConsolidateToChain(List<BattleAction> list, bool canSoftComplete) => list.Count switch
    {
        0 => null,
        1 => list[0],
        _ => new BattleActionChain(list, canSoftComplete),
    };

    private void CheckTimeout()
    {
        if (!_isTimedOut && CurrentState <= State.Running && _stage is not null && _stage.GameTime - _startTime >= TimeoutLength)
        {
            _isTimedOut = true;
            OnTimeout();
        }
    }
}
