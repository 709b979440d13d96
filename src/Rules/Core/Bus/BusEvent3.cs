namespace Kelvar.Core;

/// <summary>A bus event with three payload values.</summary>
public class BusEvent<T0, T1, T2> : BusEventBase<Action<T0, T1, T2>>
{
    public virtual void Invoke(T0 payload0, T1 payload1, T2 payload2)
    {
        var (persistent, once) = TakeListeners();
        persistent?.Invoke(payload0, payload1, payload2);
        once?.Invoke(payload0, payload1, payload2);
    }

    /// <summary>Something for a routine to yield, released by the next invocation.</summary>
    public YieldInstruction GetYieldInstruction() => new(this);

    /// <summary>Waits for the next invocation and keeps its payload.</summary>
    public sealed class YieldInstruction : BusEventYieldInstruction
    {
        private readonly BusEvent<T0, T1, T2> _event;

        public YieldInstruction(BusEvent<T0, T1, T2> busEvent)
        {
            _event = busEvent;
            ResetEventListener();
        }

        public T0 Payload0 { get; private set; } = default!;

        public T1 Payload1 { get; private set; } = default!;

        public T2 Payload2 { get; private set; } = default!;

        private protected override void ListenOnce() => _event.ConnectOnce(OnEvent);

        private void OnEvent(T0 payload0, T1 payload1, T2 payload2)
        {
            Payload0 = payload0;
            Payload1 = payload1;
            Payload2 = payload2;
            Release();
        }
    }
}
