namespace Kelvar.Core;

/// <summary>
/// A synchronous notification between features. Persistent listeners run first, then the one-shot ones, in order of
/// connection; an error of one of them ends the invocation and goes on to the caller.
/// </summary>
public class BusEvent : BusEventBase<Action>
{
    public virtual void Invoke()
    {
        var (persistent, once) = TakeListeners();
        persistent?.Invoke();
        once?.Invoke();
    }

    /// <summary>Something for a routine to yield, released by the next invocation.</summary>
    public YieldInstruction GetYieldInstruction() => new(this);

    /// <summary>Waits for the next invocation.</summary>
    public sealed class YieldInstruction : BusEventYieldInstruction
    {
        private readonly BusEvent _event;

        public YieldInstruction(BusEvent busEvent)
        {
            _event = busEvent;
            ResetEventListener();
        }

        private protected override void ListenOnce() => _event.ConnectOnce(Release);
    }
}
