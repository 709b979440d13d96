namespace Zodireru.Toolbox;

/// <summary>
/// A promise of a payload or a reason for failing. It settles once; inside its callbacks it is already done. A callback
/// added after it has settled that way runs at once.
/// </summary>
public class Promise<TPayload, TFailReason> : PromiseBase
{
    private HookEvent<TPayload>? _onFulfilled;
    private HookEvent<TFailReason>? _onfailed;
    private HookEvent? _onCancelled;
    private HookEvent? _onSettled;

    public TPayload? Payload { get; protected set; }

    public TFailReason? FailReason { get; protected set; }

    public void Fulfill(TPayload payload)
    {
        if (IsDone)
        {
            return;
        }

        CurrentState = State.Fulfilled;
        Payload = payload;
        Progress = 1f;
        var callbacks = _onFulfilled;
        Settle(() => callbacks?.Invoke(payload));
    }

    public void Fail(TFailReason failReason)
    {
        if (!IsDone)
        {
            Fail(failReason, Environment.StackTrace);
        }
    }

    public void Fail(TFailReason failReason, string? stacktrace)
    {
        if (IsDone)
        {
            return;
        }

        CurrentState = State.Failed;
        Payload = default;
        FailReason = failReason;
        FailStack = stacktrace;
        var callbacks = _onfailed;
        Settle(() => callbacks?.Invoke(failReason));
    }

    public override void Cancel()
    {
        if (IsDone)
        {
            return;
        }

        CurrentState = State.Cancelled;
        Payload = default;
        var callbacks = _onCancelled;
        Settle(() => callbacks?.Invoke());
    }

    public Promise<TPayload, TFailReason> AddFulfilled(Action<TPayload> callback)
    {
        if (CurrentState == State.Fulfilled)
        {
            callback(Payload!);
        }
        else if (!IsDone)
        {
            _onFulfilled += callback;
        }

        return this;
    }

    public Promise<TPayload, TFailReason> AddFailed(Action<TFailReason> callback)
    {
        if (CurrentState == State.Failed)
        {
            callback(FailReason!);
        }
        else if (!IsDone)
        {
            _onfailed += callback;
        }

        return this;
    }

    public Promise<TPayload, TFailReason> AddCancelled(Action callback)
    {
        if (CurrentState == State.Cancelled)
        {
            callback();
        }
        else if (!IsDone)
        {
            _onCancelled += callback;
        }

        return this;
    }

    /// <summary>Runs after all the others, whatever has become of the promise, and also when one of them has failed.</summary>
    public Promise<TPayload, TFailReason> AddSettled(Action callback)
    {
        if (IsDone)
        {
            callback();
        }
        else
        {
            _onSettled += callback;
        }

        return this;
    }

    public Promise<TPayload, TFailReason> RemoveFulfilled(Action<TPayload> callback)
    {
        _onFulfilled -= callback;
        return this;
    }

    private protected void Settle(Action invokeCallbacks)
    {
        var last = _onSettled;
        FinalizeProcessing();
        try
        {
            invokeCallbacks();
        }
        finally
        {
            last?.Invoke();
        }
    }

    /// <summary>Lets go of all callbacks; the promise is done from here on.</summary>
    protected virtual void FinalizeProcessing()
    {
        _onFulfilled = null;
        _onfailed = null;
        _onCancelled = null;
        _onSettled = null;
        IsDone = true;
    }
}
