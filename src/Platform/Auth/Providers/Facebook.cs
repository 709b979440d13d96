using Ombrel.Support;
using OmbrelNet.Framework;
using OmbrelNet.GameServer;

namespace OmbrelNet.Authentication;

/// <summary>Only for players who are old enough for it.</summary>
[Service(typeof(Facebook))]
public sealed class Facebook : ProviderLoginService
{
    private readonly IFacebookPirro1Authenticator _authenticator;
    private readonly Coppa _coppa;
    private readonly Gdpr _gdpr;

    [Inject]
    public Facebook(
        ISfcConnectivity connectivity,
        IGameServerEndpoint endpoint,
        CredentialManager credentialManager,
        IFacebookPirro1Authenticator authenticator,
        ILoginRequestHelper helper,
        LoginSurroundings surroundings,
        Coppa coppa,
        Gdpr gdpr)
        : base(connectivity, endpoint, credentialManager, authenticator)
    {
        _authenticator = authenticator;
        _coppa = coppa;
        _gdpr = gdpr;
        LoginTask = new LoginTask<LoginFacebookRequest, LoginFacebookResponse>(surroundings, this, Make<LoginFacebookRequest>(helper.Fill));
        AddCredentialTask = new AddCredentialTask<AddCredentialFacebookRequest, AddCredentialFacebookResponse>(
            surroundings, this, Make<AddCredentialFacebookRequest>());
    }

    public override LoginTask LoginTask { get; }

    public override AddCredentialTask AddCredentialTask { get; }

    public override string Identifier => LoginServiceIdentifiers.Facebook;

    public override bool IsValid => _authenticator.IsAvailable && _coppa.IsDisabled && _gdpr.IsDisabled;

    public override bool CanAutoLogin => false;

    protected override string? FindId(GetCredentialsResponse response) => response.FacebookCredential?.Id;
}
