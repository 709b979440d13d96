namespace OmbrelNet.Framework;

/// <summary>Where the services are, and the keys for them.</summary>
public interface INetworkInformation
{
    string? PrivateKey { get; }

    string ManifestUrl { get; }

    string? GameServerUrl { get; }

    int? GameServerPort { get; }

    bool? GameServerSecure { get; }

    string BuildKey { get; }

    /// <summary>The root of the web services, with a "/" at its end.</summary>
    string RootUrl { get; }

    string BuildCode { get; }

    bool UsingLocalAssetServer { get; }

    bool UsingLocalGameServer { get; }

    IUrlProvider EnvironmentUrlProvider { get; }

    IUrlProvider EnvironmentWsUrlProvider { get; }

    bool UsingLocalEnvironment { get; }

    IUrlProvider RoutingUrlProvider { get; }

    string ConnectivityCheckHost { get; }

    /// <summary>The configured address, completed by the one that the status told.</summary>
    AddressInformation? GameServer { get; }

    AddressInformation? Matchmaking { get; }

    AddressInformation? Presence { get; }

    AddressInformation? Chat { get; }
}

public interface INetworkInformationUpdater
{
    void SetEnvironmentUrl(string domain);

    void SetGameServer(AddressInformation? address);

    void SetMatchmaking(AddressInformation? address);

    void SetPresence(AddressInformation? address);

    void SetChat(AddressInformation? address);
}
