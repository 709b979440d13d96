using Ombrel.Support;
using OmbrelNet.Framework;

namespace OmbrelNet.Authentication;

/// <summary>Where sessions are opened.</summary>
public static class LoginAddress
{
    /// <summary>The option of the program that names another game server than the configuration, as in "-hostName example.org".</summary>
    public const string HostOption = "hostName";

    /// <summary>The address that the command line, the configuration or the status service gives, in this order.</summary>
    public static AddressInformation? FindLoginAddress(this INetworkInformation network) =>
        network.GameServer is { } address && CommandLine.Global.GetArgumentOrDefault(HostOption, null) is { Length: > 0 } host
            ? address with { Hostname = host }
            : network.GameServer;
}
