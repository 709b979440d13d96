using Ombrel.Support;
using OmbrelNet.Framework;
using OmbrelNet.GameServer;

namespace OmbrelNet.Authentication;

/// <summary>What all login services and their tasks work with.</summary>
[Service(typeof(LoginSurroundings))]
[method: Inject]
public sealed class LoginSurroundings(
    IBootstrap bootstrap,
    CredentialManager credentialManager,
    ICredentialSecurity credentialSecurity,
    IGameServer gameServer,
    ISfcConnectivity connectivity,
    INetworkInformation network,
    Status status,
    ProviderProofs proofs,
    Coppa coppa,
    Gdpr gdpr)
{
    /// <summary>Knows with which service the session was opened.</summary>
    public IBootstrap Bootstrap => bootstrap;

    public CredentialManager CredentialManager => credentialManager;

    public ICredentialSecurity CredentialSecurity => credentialSecurity;

    public IGameServer GameServer => gameServer;

    public ISfcConnectivity Connectivity => connectivity;

    public Status Status => status;

    public ProviderProofs Proofs => proofs;

    /// <summary>Whether no law keeps anything from the player.</summary>
    public bool IsOldEnough => coppa.IsDisabled && gdpr.IsDisabled;

    public AddressInformation? FindAddress() => network.FindLoginAddress();
}
