using Kelvar.Engine;

namespace Zodireru.Toolbox;

/// <summary>The one-shot result of something that takes time. Main thread only.</summary>
public abstract class PromiseBase
{
    private YieldInstruction? _yieldInstruction;

    public enum State
    {
        Running = 0,
        Fulfilled = 1,
        Failed = 2,
        Cancelled = 3,
    }

    public virtual State CurrentState { get; protected set; }

    /// <summary>Set once the promise has settled, before its callbacks run.</summary>
    public bool IsDone { get; protected set; }

    /// <summary>From 0 to 1.</summary>
    public virtual float Progress { get; protected set; }

    /// <summary>The call stack at the moment of failing.</summary>
    public string? FailStack { get; protected set; }

    public abstract void Cancel();

    /// <summary>Something for a routine to yield until the promise is done.</summary>
    public Waitable GetYieldInstruction() => _yieldInstruction ??= new YieldInstruction(this);

    private sealed class YieldInstruction(PromiseBase promise) : Waitable
    {
        public override bool KeepWaiting => !promise.IsDone;
    }
}

/// <summary>Raised when a routine-driven promise ends without an outcome.</summary>
public sealed class PromiseException(string message) : Exception(message);
