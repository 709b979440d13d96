namespace Kelvar.Core;

/// <summary>
/// The listeners of a bus event: persistent ones, and one-shot ones that hear the next invocation only. Both lists are
/// immutable, so an invocation goes on undisturbed while its listeners connect and disconnect.
/// </summary>
public abstract class BusEventBase<TListener> : IBusEvent where TListener : Delegate
{
    private TListener? _event;
    private TListener? _onceEvent;

    public int ListenerCount => Count(_event) + Count(_onceEvent);

    /// <summary>Adds a listener; one that is connected twice is called twice.</summary>
    public void Connect(TListener? action) => Change(ref _event, action, Delegate.Combine);

    /// <summary>Adds a listener for the next invocation. Only <see cref="Clear"/> withdraws it.</summary>
    public void ConnectOnce(TListener? action) => Change(ref _onceEvent, action, Delegate.Combine);

    /// <summary>Removes the latest connection of a persistent listener, if there is one.</summary>
    public void Disconnect(TListener? action) => Change(ref _event, action, Delegate.Remove);

    public void Clear()
    {
        _event = null;
        _onceEvent = null;
    }

    /// <summary>Hands over the listeners of one invocation; the one-shot ones are detached before any of them runs.</summary>
    private protected (TListener? Persistent, TListener? Once) TakeListeners()
    {
        var listeners = (_event, _onceEvent);
        _onceEvent = null;
        return listeners;
    }

    private static int Count(TListener? list) => list?.GetInvocationList().Length ?? 0;

    private static void Change(ref TListener? list, TListener? action, Func<Delegate?, Delegate?, Delegate?> change)
    {
        TListener? before;
        do
        {
            before = list;
        }
        while (Interlocked.CompareExchange(ref list, (TListener?)change(before, action), before) != before);
    }
}
