namespace Kelvar.Battle;

/// <summary>
/// Shows what a battle has decided, one step after the other and frame by frame. The battle itself is always further along. Without a
/// stage there is nothing to do.
/// </summary>
internal sealed class BattlePlayback(BattleManager battle)
{
    private readonly Queue<BattleAction> _queuedActions = new();
    private readonly List<RunningAction> _besideActions = [];
    private RunningAction? _currentRunningAction;
    private BattleAction? _queuedWaveChange;
    private bool _isBoardFree;

    /// <summary>Everything that has been decided has been shown.</summary>
    public bool IsAtRest => IsIdle && _queuedActions.Count + _besideActions.Count == 0;

    /// <summary>Nothing plays that others would have to wait for.</summary>
    public bool IsIdle => _currentRunningAction is null;

    /// <summary>What the player has to see before his next move has been shown.</summary>
    public bool IsBoardFree => battle.Stage is null || _isBoardFree;

    public bool IsWaveChangePending => battle.Stage is not null && _queuedWaveChange is { CurrentState: < BattleAction.State.Completed };

    /// <summary>Remembers the step that shows the latest wave: casts and autoplay wait for it.</summary>
    public void QueueWaveChange(BattleAction? action) => _queuedWaveChange = action;

    /// <summary>Plays a step that locks the board until it lets go, after those that came before it.</summary>
    public void Play(BattleAction? action)
    {
        if (battle.Stage is null || action is null)
        {
            return;
        }

        _isBoardFree = false;
        if (IsIdle && _queuedActions.Count == 0)
        {
            Begin(action);
        }
        else
        {
            _queuedActions.Enqueue(action);
        }
    }

    /// <summary>Plays a step beside everything else.</summary>
    public void PlayBeside(BattleAction action, bool locksInteractions)
    {
        if (battle.Stage is { } stage)
        {
            var running = new RunningAction(action, locksInteractions);
            _isBoardFree &= !locksInteractions;
            action.TryStart(stage);
            if (!running.Advance(this))
            {
                _besideActions.Add(running);
            }
        }
    }

    /// <summary>Once a frame: lets everything that is playing go on, then the next thing begin.</summary>
    public void Update()
    {
        AdvanceBesideActions();
        if (IsIdle && _queuedActions.TryDequeue(out var next))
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
    }

    /// <summary>Drops what was still to be shown.</summary>
    public void Clear()
    {
        _currentRunningAction = null;
        _queuedActions.Clear();
        _besideActions.Clear();
    }

    private void Begin(BattleAction action)
    {
        _currentRunningAction = new RunningAction(action, LocksInteractions: true);
        action.TryStart(battle.Stage!);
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
        if (_isBoardFree || _queuedActions.Count > 0)
        {
            return;
        }

        _isBoardFree = true;
        if (battle.Interactable)
        {
            battle.EventBus.GridReady.Invoke();
        }
    }

    private void TellThatItIsSeen() => battle.EventBus.StepSeen.Invoke();

    /// <summary>A step that is being played. The board is free again as soon as it has soft-completed.</summary>
    private sealed record RunningAction(BattleAction Action, bool LocksInteractions)
    {
        public bool HasSoftCompleted { get; private set; }

        public bool IsDone { get; private set; }

        public bool Advance(BattlePlayback playback)
        {
            var state = Action.Process();
            if (!HasSoftCompleted && state >= BattleAction.State.SoftCompleted)
            {
                HasSoftCompleted = true;
                if (LocksInteractions)
                {
                    playback.OpenBoard();
                }
            }

            IsDone = state >= BattleAction.State.Completed;
            if (IsDone)
            {
                playback.TellThatItIsSeen();
            }

            return IsDone;
        }
    }
}
