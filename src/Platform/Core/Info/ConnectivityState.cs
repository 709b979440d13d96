namespace OmbrelNet.Framework;

/// <summary>How well a server is reached. From <see cref="Connected"/> on it is.</summary>
public enum ConnectivityState : uint
{
    Disconnected = 0,
    DisconnectedRefreshable = 1,
    Connected = 2,
    EarlyRampDown = 3,
    RampDown = 4,
}
