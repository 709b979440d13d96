using System.ComponentModel;

namespace OmbrelNet.Framework;

/// <summary>Whether the families of services are reached.</summary>
public interface IConnectivity : INotifyPropertyChanged
{
    event Action<Type, ConnectivityState>? ConnectivityChanged;

    ConnectivityState Pirro1 { get; }

    ConnectivityState Pirro2 { get; }

    ConnectivityState Dozeve { get; }

    ConnectivityState GetState(Type group);
}

public interface IConnectivityUpdater
{
    void Set(Type group, ConnectivityState state);
}

/// <summary>Takes the reports of single connections and works out the state of their families.</summary>
public interface IConnectivityController
{
    void Register(Type source, Type group, bool isRequired);

    void Trigger(Type source, ConnectivityState state);

    IReadOnlyDictionary<Type, ConnectivityState> GetStates(Type group);
}

public static class ConnectivityExtensions
{
    public static bool IsConnected(this IConnectivity connectivity, Type group) => connectivity.GetState(group).IsConnected();

    public static bool IsConnected(this ConnectivityState state) => state >= ConnectivityState.Connected;
}
