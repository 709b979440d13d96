using Ombrel.Support;
using OmbrelNet.Framework;
using OmbrelNet.GameServer;

namespace OmbrelNet.Authentication;

/// <summary>What the tasks of all login services work with.</summary>
[Service(typeof(LoginSurroundings))]
[method: Inject]
public sealed class LoginSurroundings(
    IBootstrap bootstrap,
    CredentialManager credentialManager,
    IGameServer gameServer,
    INetworkInformation network,
    Status status)
{
    private const string HostOption = "hostName";

    public CredentialManager CredentialManager => credentialManager;

    public IGameServer GameServer => gameServer;

    /// <summary>Knows with which service the session was opened.</summary>
    public IBootstrap Bootstrap => bootstrap;

    public Status Status => status;

    /// <summary>The address that the command line, the configuration or the status service gives, in this order.</summary>
    public AddressInformation FindAddress()
    {
        var address = network.GameServer ?? throw new InvalidOperationException("Nobody has told where the game server is.");
        return CommandLine.Global.GetArgumentOrDefault(HostOption, null) is { Length: > 0 } host ? address with { Hostname = host } : address;
    }
}
