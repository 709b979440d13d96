namespace OmbrelNet.Framework;

/// <summary>
/// Passes the events of all connections on to whoever listens: on a thread of its own and in order, or at once on the
/// posting thread for listeners made synchronous.
/// </summary>
public interface IDebugEventMediator
{
    event DebugEventDelegate? Event;

    /// <summary>Whether anybody listens. An event that is costly to make can be spared otherwise.</summary>
    bool IsWatched { get; }

    void Post(DebugEvent debugEvent);
}

public static class DebugEventDelegateExtensions
{
    public static DebugEventDelegate? MakeSynchronous(this DebugEventDelegate? listener) =>
        listener is null or { Target: SynchronousMarker } ? listener : new SynchronousMarker(listener).Forward;

    public static DebugEventDelegate? MakeAsynchronous(this DebugEventDelegate? listener)
    {
        listener.GetContext(out _, out var actual);
        return actual;
    }

    public static void GetContext(this DebugEventDelegate? listener, out bool synchronous, out DebugEventDelegate? actual)
    {
        var marker = listener?.Target as SynchronousMarker;
        synchronous = marker is not null;
        actual = marker?.Delegate ?? listener;
    }

    private sealed class SynchronousMarker(DebugEventDelegate listener)
    {
        public DebugEventDelegate Delegate => listener;

        public void Forward(DebugEvent debugEvent) => listener(debugEvent);
    }
}
