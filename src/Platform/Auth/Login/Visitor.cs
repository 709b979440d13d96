using Ombrel.Support;
using OmbrelNet.Framework;
using OmbrelNet.GameServer;

namespace OmbrelNet.Authentication;

/// <summary>Playing without signing in anywhere: the device itself is known to the server.</summary>
[Service(typeof(Visitor))]
public sealed class Visitor : LoginService
{
    private readonly ILoginServiceVisitor _identity;

    [Inject]
    public Visitor(
        ISfcConnectivity connectivity,
        IGameServerEndpoint endpoint,
        CredentialManager credentialManager,
        ILoginServiceVisitor identity,
        LoginSurroundings surroundings)
        : base(connectivity, endpoint, credentialManager)
    {
        _identity = identity;
        LoginTask = new LoginTask<LoginVisitorRequest, LoginVisitorResponse>(surroundings, this, identity.GetRequestAsync);
        AddCredentialTask = new AddCredentialTask<AddCredentialVisitorRequest, AddCredentialVisitorResponse>(
            surroundings, this, static _ => Task.FromResult(MakeUpCredential()));
    }

    public override LoginTask LoginTask { get; }

    public override AddCredentialTask AddCredentialTask { get; }

    public override string Identifier => LoginServiceIdentifiers.Visitor;

    public override bool IsValid => true;

    public override bool CanAutoLogin => false;

    public override bool IsMandatory => true;

    public override bool IsConnected => true;

    public override bool IsSameAccount(GetCredentialsResponse response) => true;

    /// <summary>Takes over what the server knows: after a login with a provider it is what leads to that account from here.</summary>
    public override bool IsFound(GetCredentialsResponse response)
    {
        if (response.VisitorCredential is { Name: { Length: > 0 } name, SecretKey: { Length: > 0 } secretKey })
        {
            _identity.SetCredentials(name, secretKey);
        }

        return response.VisitorCredential != null;
    }

    public override void ThirdPartyLogout()
    {
    }

    private static AddCredentialVisitorRequest MakeUpCredential() => new()
    {
        Name = LoginVisitorHelper.GetRandomName(),
        SecretKey = LoginVisitorHelper.EncodeSecretKey(LoginVisitorHelper.GetRandomName()),
    };
}
