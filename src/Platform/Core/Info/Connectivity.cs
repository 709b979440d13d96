/*
 * Keeps the last state set for each group and announces changes, on the thread that called Set.
 */
using System.Collections.Concurrent;
using Ombrel.Support;

namespace OmbrelNet.Framework.Implementation;

[Service(typeof(IConnectivity))]
[Service(typeof(IConnectivityUpdater))]
public sealed class Connectivity : NotifyPropertyChanged, IConnectivity, IConnectivityUpdater
{
    // Connections report from the threads on which they live.
    private readonly ConcurrentDictionary<Type, ConnectivityState> _states = new();

    public event Action<Type, ConnectivityState>? ConnectivityChanged;

    public ConnectivityState Pirro1 => GetState(typeof(Backend.Pirro1));

    public ConnectivityState Pirro2 => GetState(typeof(Backend.Pirro2));

    public ConnectivityState Dozeve => GetState(typeof(Backend.Dozeve));

    /// <summary>
    /// A group never reported has the default state.
    /// </summary>
    public ConnectivityState GetState(Type group) => _states.GetValueOrDefault(group);

    public void Set(Type group, ConnectivityState state)
    {
        var old = GetState(group);
        _states[group] = state;
        // Types not nested in Backend are stored but not announced. For the nested ones the class
        // name doubles as the property name, so each needs a property of the same name above.
        if (old != state && group.DeclaringType == typeof(Backend))
        {
            RaisePropertyChanged(group.Name);
            ConnectivityChanged?.Invoke(group, state);
        }
    }
}
