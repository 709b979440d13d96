using Kelvar.Data;
using Ombrel.Match3Engine;

namespace Kelvar.Battle;

/// <content>Plays the steps of the battle on its stage, one turn after the other. Without a stage there is nothing to play.</content>
public partial class BattleManager
{
    private readonly Queue<BattleAction> _queuedActions = new();
    private readonly List<RunningAction> _besideActions = [];
    private RunningAction? _currentRunningAction;
    private BattleAction? _queuedWaveChange;
    private bool _interactable;

    /// <summary>Raised when a move has been played, with the whole turn that follows it.</summary>
    public event Action<TileSwap>? MoveExecuted;

    /// <summary>Raised when a cast has been played: the caster's place in the team, and the focused enemy's among those that stand, or -1.</summary>
    public event Action<int, int>? AbilityExecuted;

    /// <summary>The screen that shows the battle. It listens on this battle's <see cref="EventBus"/>.</summary>
    public IBattleStage? Stage { get; set; }

    /// <summary>Everything that has been decided has been shown.</summary>
    public bool IsAtRest => _currentRunningAction is null && _queuedActions.Count + _besideActions.Count + _abilityCastQueue.Count == 0;

    /// <summary>The board takes a move: what the player has to see of the last one has been shown.</summary>
    public bool Interactable => (Stage is null || _interactable) && !InstanceData.IsOver && _queuedGameStateReset is null;

    private bool IsWaveChangePending => Stage is not null && _queuedWaveChange is { CurrentState: < BattleAction.State.Completed };

    /// <summary>Once a frame: lets everything that is playing go on, then the next thing begin.</summary>
    public virtual void Update()
    {
        if (Stage is null or { IsPaused: true })
        {
            return;
        }

        AdvanceBesideActions();
        if (_currentRunningAction is null && _queuedActions.TryDequeue(out var next))
        {
            Begin(next);
        }
        else if (_currentRunningAction is { } current && (current.Advance(this) || current.HasSoftCompleted))
        {
            if (!current.IsDone)
            {
                _besideActions.Add(current);
            }

            _currentRunningAction = null;
        }

        AbilityCastQueueProcessing();
        UpdateAutoplay();
        if (_currentRunningAction is null)
        {
            ExecuteGameStateReset();
        }
    }

    /// <summary>Plays a step that locks the board until it lets go, after those that came before it.</summary>
    public virtual void PlayAction(BattleAction action)
    {
        if (Stage is null)
        {
            return;
        }

        _interactable = false;
        if (_currentRunningAction is null && _queuedActions.Count == 0)
        {
            Begin(action);
        }
        else
        {
            _queuedActions.Enqueue(action);
        }
    }

    /// <summary>Plays the cast of a player dragon beside everything else.</summary>
    protected virtual void PlayPlayerAbilityAction(BattleAction action, bool locksInteractions)
    {
        if (Stage is { } stage)
        {
            var running = new RunningAction(action, locksInteractions);
            _interactable &= !locksInteractions;
            action.TryStart(stage);
            if (!running.Advance(this))
            {
                _besideActions.Add(running);
            }
        }
    }

    protected virtual void QueueWaveChange(BattleAction action) => _queuedWaveChange = action;

    private void Begin(BattleAction action)
    {
        _currentRunningAction = new RunningAction(action, LocksInteractions: true);
        action.TryStart(Stage!);
        _currentRunningAction?.Advance(this);
    }

    /// <summary>A step may end the battle, and with it empty the list.</summary>
    private void AdvanceBesideActions()
    {
        for (var i = _besideActions.Count - 1; i >= 0 && i < _besideActions.Count; i--)
        {
            if (_besideActions[i] is var running && running.Advance(this))
            {
                _besideActions.Remove(running);
            }
        }
    }

    private void OpenBoard()
    {
        if (_interactable || _queuedActions.Count > 0)
        {
            return;
        }

        _interactable = true;
        if (Interactable)
        {
            EventBus.GridReady.Invoke();
        }
    }

    /// <summary>Leaves the stage and the bus. What was still to be shown is dropped.</summary>
    public void Dispose()
    {
        Stage = null;
        _currentRunningAction = null;
        _queuedActions.Clear();
        _besideActions.Clear();
        _abilityCastQueue.Clear();
        _connections.Dispose();
        InputEventBus.ClearEvents();
        OutputEventBus.ClearEvents();
        GC.SuppressFinalize(this);
    }

    /// <summary>A step that is being played. The board is free again as soon as it has soft-completed.</summary>
    private sealed record RunningAction(BattleAction Action, bool LocksInteractions)
    {
        public bool HasSoftCompleted { get; private set; }

        public bool IsDone { get; private set; }

        public bool Advance(BattleManager manager)
        {
            var state = Action.Process();
            if (!HasSoftCompleted && state >= BattleAction.State.SoftCompleted)
            {
                HasSoftCompleted = true;
                if (LocksInteractions)
                {
                    manager.OpenBoard();
                }
            }

            return IsDone = state >= BattleAction.State.Completed;
        }
    }
}
