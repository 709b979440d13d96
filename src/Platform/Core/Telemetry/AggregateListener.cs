namespace OmbrelNet.Telemetry;

/// <summary>Passes on to several listeners, in their order.</summary>
public sealed class AggregateListener(IReadOnlyList<ISpanListener?> listeners) : ISpanListener
{
    private bool _disposed;

    public void Start(ISpanReader span) => ForEach(listener => listener.Start(span));

    public void Stop(ISpanReader span) => ForEach(listener => listener.Stop(span));

    public void Dispose()
    {
        if (!_disposed)
        {
            ForEach(listener => listener.Dispose());
            _disposed = true;
        }
    }

    private void ForEach(Action<ISpanListener> action)
    {
        ObjectDisposedException.ThrowIf(_disposed, this);
        foreach (var listener in listeners.OfType<ISpanListener>())
        {
            action(listener);
        }
    }
}
