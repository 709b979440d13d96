/*
 * Combines several battle steps into one step that reports a single state for them. Steps are
 * gathered with Add or handed to a constructor; Start then launches them, all together in a group
 * or one by one in a chain. On a processing pass the children are processed, their states are
 * folded with Least, and Report turns the least advanced one into the composite's own state.
 * Composites are steps themselves, so groups and chains can be nested.
 */
namespace Kelvar.Battle;

/// <summary>A step made of other steps. It takes new ones until it is started.</summary>
public abstract class MultiBattleAction(bool canSoftComplete) : BattleAction
{
    private BattleAction[] _actions = [];

    protected MultiBattleAction(List<BattleAction> actions, bool canSoftComplete)
        : this(canSoftComplete)
    {
        // Copies the list, so later changes that its owner makes don't reach this step.
        _actions = [.. actions];
        Count = actions.Count;
    }

    public ReadOnlySpan<BattleAction> Actions => _actions.AsSpan(0, Count);

    public int Count { get; private set; }

    protected bool CanSoftComplete => canSoftComplete;

    public void Add(BattleAction? action)
    {
        if (action is null || IsUnseen || CurrentState != State.Unknown)
        {
            return;
        }

        if (Count == _actions.Length)
        {
            // Capacity grows 0, 2, 4, 8; Actions hides the unused slots by cutting the array at
            // Count.
            Array.Resize(ref _actions, Math.Max(2, 2 * Count));
        }

        _actions[Count++] = action;
    }

    public void AddRange(List<BattleAction> actions)
    {
        foreach (var action in actions)
        {
            Add(action);
        }
    }

    /// <summary>What a composite reports for its least finished child.</summary>
    protected State Report(State leastFinished) =>
        CurrentState = leastFinished == State.SoftCompleted && !canSoftComplete ? State.Running : leastFinished;

    /// <summary>
    /// Relies on the State values growing with progress. Completed is the neutral start of both
    /// folds, so a composite without children reports Completed.
    /// </summary>
    protected static State Least(State a, State b) => a < b ? a : b;
}

/// <summary>Plays its steps all at once.</summary>
public sealed class BattleActionGroup : MultiBattleAction
{
    public BattleActionGroup(bool canSoftComplete)
        : base(canSoftComplete)
    {
    }

    public BattleActionGroup(List<BattleAction> actions, bool canSoftComplete)
        : base(actions, canSoftComplete)
    {
    }

    protected override bool CanTimeout => false;

    public override void Start(IBattleStage stage)
    {
        base.Start(stage);
        foreach (var action in Actions)
        {
            action.TryStart(stage);
        }
    }

    protected override State InternalProcess()
    {
        var least = State.Completed;
        foreach (var action in Actions)
        {
            least = Least(least, action.Process());
        }

        return Report(least);
    }
}

/// <summary>Plays its steps one after the other. A step that soft-completed goes on while its successors run.</summary>
public sealed class BattleActionChain : MultiBattleAction
{
    private IBattleStage? _stage;
    private int _current;

    public BattleActionChain(bool canSoftComplete)
        : base(canSoftComplete)
    {
    }

    public BattleActionChain(List<BattleAction> actions, bool canSoftComplete)
        : base(actions, canSoftComplete)
    {
    }

    protected override bool CanTimeout => false;

    public override void Start(IBattleStage stage)
    {
        base.Start(stage);
        _stage = stage;
        _current = 0;
        StartCurrent();
    }

    protected override State InternalProcess()
    {
        var least = State.Completed;
        // The bound is read anew on each turn: when step 0 soft-completes, _current becomes 1, and
        // step 1 is started and processed in this same pass. Earlier steps are processed again
        // because they may still be finishing.
        for (var i = 0; i <= _current && i < Count; i++)
        {
            var state = Actions[i].Process();
            least = Least(least, state);
            if (state >= State.SoftCompleted && i == _current)
            {
                _current++;
                StartCurrent();
            }
        }

        // While a step is left to finish its turn the chain is Running, however far its
        // predecessors are.
        return _current < Count ? CurrentState = State.Running : Report(least);
    }

    private void StartCurrent()
    {
        if (_current < Count)
        {
            Actions[_current].TryStart(_stage!);
        }
    }
}
