using Kelvar.Engine;

namespace Kelvar.Battle;

/// <summary>
/// One step of what the player sees of a turn. The battle has changed already when a step is built; playing it only shows the change.
/// </summary>
public abstract class BattleAction
{
    [ThreadStatic]
    private static bool _isUnseen;

    private IBattleStage? _stage;
    private double _startTime;
    private bool _isGivenUp;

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
        _isGivenUp = false;
        CurrentState = State.Running;
    }

    /// <summary>Starts the step. One whose view fails is given up alone: the rest of the turn is still to be seen.</summary>
    public void TryStart(IBattleStage stage)
    {
        try
        {
            Start(stage);
        }
        catch (Exception error)
        {
            GiveUp(error);
        }
    }

    /// <summary>Called once a frame until the step is done.</summary>
    public State Process()
    {
        if (CanTimeout)
        {
            CheckTimeout();
        }

        try
        {
            return _isGivenUp ? CurrentState = State.TimedOut : InternalProcess();
        }
        catch (Exception error)
        {
            GiveUp(error);
            return CurrentState;
        }
    }

    /// <summary>A step that waits for its view returns its state, which the view's callback changes.</summary>
    protected virtual State InternalProcess() => CurrentState = State.Completed;

    protected virtual void OnTimeout()
    {
    }

    /// <summary>What there is to show is thrown away on this thread.</summary>
    internal static bool IsUnseen => _isUnseen;

    /// <summary>Lets something of a battle happen while everything is thrown away that there would be to see of it. The rules go the same way.</summary>
    internal static void PlayUnseen(Action play)
    {
        var wasUnseen = _isUnseen;
        _isUnseen = true;
        try
        {
            play();
        }
        finally
        {
            _isUnseen = wasUnseen;
        }
    }

    /// <summary>All steps at once: nothing for no step, the step itself for one.</summary>
    public static BattleAction? ConsolidateToGroup(List<BattleAction> list, bool canSoftComplete) => _isUnseen ? null : list.Count switch
    {
        0 => null,
        1 => list[0],
        _ => new BattleActionGroup(list, canSoftComplete),
    };

    /// <summary>One step after the other: nothing for no step, the step itself for one.</summary>
    public static BattleAction? ConsolidateToChain(List<BattleAction> list, bool canSoftComplete) => _isUnseen ? null : list.Count switch
    {
        0 => null,
        1 => list[0],
        _ => new BattleActionChain(list, canSoftComplete),
    };

    private void GiveUp(Exception error)
    {
        Log.Error($"The step {GetType().Name} of the battle could not be shown", error);
        (_isGivenUp, CurrentState) = (true, State.TimedOut);
    }

    private void CheckTimeout()
    {
        if (!_isGivenUp && CurrentState <= State.Running && _stage is not null && _stage.GameTime - _startTime >= TimeoutLength)
        {
            _isGivenUp = true;
            Log.Warning($"The step {GetType().Name} of the battle was not answered in time. The battle goes on.");
            OnTimeout();
        }
    }
}
