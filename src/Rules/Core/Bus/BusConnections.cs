namespace Kelvar.Core;

/// <summary>Connects listeners and remembers them, so that their owner disconnects them all when it ends.</summary>
public sealed class BusConnections : IDisposable
{
    private readonly List<Action> _disconnects = [];

    public void Connect<TListener>(BusEventBase<TListener> busEvent, TListener action) where TListener : Delegate
    {
        busEvent.Connect(action);
        _disconnects.Add(() => busEvent.Disconnect(action));
    }

    public void Dispose()
    {
        foreach (var disconnect in _disconnects)
        {
            disconnect();
        }

        _disconnects.Clear();
    }
}
