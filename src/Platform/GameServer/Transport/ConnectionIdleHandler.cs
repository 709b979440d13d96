namespace OmbrelNet.Framework;

/// <summary>Asks to be told when a connection has been silent for a time, and again each time that it stays so.</summary>
/// <param name="delay">How long the silence must last.</param>
/// <param name="filter">Whether silence counts while the connection waits for the given events; always when absent.</param>
/// <param name="context">Where to call back; without one it happens on the connection's thread and under its lock.</param>
/// <param name="callback">Must not block.</param>
public sealed class ConnectionIdleHandler(
    TimeSpan delay, Predicate<SocketEvent>? filter, SynchronizationContext? context, Action callback)
{
    private static readonly SendOrPostCallback CallbackStatic = static handler => ((ConnectionIdleHandler)handler!).Callback();

    public TimeSpan Delay { get; } = delay;

    public Predicate<SocketEvent>? Filter { get; } = filter;

    public SynchronizationContext? Context { get; } = context;

    public Action Callback { get; } = callback ?? throw new ArgumentNullException(nameof(callback));

    internal void Invoke()
    {
        if (Context != null)
        {
            Context.Post(CallbackStatic, this);
        }
        else
        {
            Callback();
        }
    }
}
