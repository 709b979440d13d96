/*
 * Wraps each listener in a guard before it goes to the BusConnections underneath, so that an
 * exception it throws is logged and doesn't reach the code that raised the event. The Connect
 * overloads differ only in how many arguments they pass on, and Dispose lets go of the
 * connections.
 */
using Kelvar.Core;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>Connects listeners whose mistakes are logged and go no further: a report that fails must not stop what it is about.</summary>
internal sealed class GuardedConnections : IDisposable
{
    private readonly BusConnections _connections = new();

    /// <summary>
    /// Runs the report within this call and returns normally even when it throws, so the caller
    /// can't tell from it whether the report was made.
    /// </summary>
    public static void Guard(Action report)
    {
        try
        {
            report();
        }
        catch (Exception error)
        {
            Log.Error("A report about the player could not be made", error);
        }
    }

    public void Connect(BusEventBase<Action> busEvent, Action listener) => _connections.Connect(busEvent, () => Guard(listener));

    public void Connect<T0>(BusEventBase<Action<T0>> busEvent, Action<T0> listener) =>
        _connections.Connect(busEvent, first => Guard(() => listener(first)));

    public void Connect<T0, T1>(BusEventBase<Action<T0, T1>> busEvent, Action<T0, T1> listener) =>
        _connections.Connect(busEvent, (first, second) => Guard(() => listener(first, second)));

    public void Connect<T0, T1, T2>(BusEventBase<Action<T0, T1, T2>> busEvent, Action<T0, T1, T2> listener) =>
        _connections.Connect(busEvent, (first, second, third) => Guard(() => listener(first, second, third)));

    public void Connect<T0, T1, T2, T3>(BusEventBase<Action<T0, T1, T2, T3>> busEvent, Action<T0, T1, T2, T3> listener) =>
        _connections.Connect(busEvent, (first, second, third, fourth) => Guard(() => listener(first, second, third, fourth)));

    public void Dispose() => _connections.Dispose();
}
