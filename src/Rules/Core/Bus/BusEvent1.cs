namespace Kelvar.Core;

/// <summary>A bus event with one payload value.</summary>
public class BusEvent<T0> : BusEventBase<Action<T0>>
{
    public virtual void Invoke(T0 payload0)
    {
        var (persistent, once) = TakeListeners();
        persistent?.Invoke(payload0);
        once?.Invoke(payload0);
    }

    /// <summary>Something for a routine to yield, released by the next invocation.</summary>
    public YieldInstruction GetYieldInstruction() => new(this);

    /// <summary>Waits for the next invocation and keeps its payload.</summary>
    public sealed class YieldInstruction : BusEventYieldInstruction
    {
        private readonly BusEvent<T0> _event;

        public YieldInstruction(BusEvent<T0> busEvent)
        {
            _event = busEvent;
            ResetEventListener();
        }

        public T0 Payload0 { get; private set; } = default!;

        private protected override void ListenOnce() => _event.ConnectOnce(OnEvent);

        private void OnEvent(T0 payload0)
        {
            Payload0 = payload0;
            Release();
        }
    }
}
