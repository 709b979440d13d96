using Ombrel.Support;
using OmbrelNet.Framework;
using OmbrelNet.GameServer;

namespace OmbrelNet.Authentication;

[Service(typeof(Google))]
public sealed class Google : ProviderLoginService
{
    private readonly IGooglePirro1Authenticator _authenticator;
    private readonly Coppa _coppa;
    private readonly Gdpr _gdpr;

    [Inject]
    public Google(
        ISfcConnectivity connectivity,
        IGameServerEndpoint endpoint,
        CredentialManager credentialManager,
        IGooglePirro1Authenticator authenticator,
        ILoginRequestHelper helper,
        LoginSurroundings surroundings,
        Coppa coppa,
        Gdpr gdpr)
        : base(connectivity, endpoint, credentialManager, authenticator)
    {
        _authenticator = authenticator;
        _coppa = coppa;
        _gdpr = gdpr;
        LoginTask = new LoginTask<LoginGoogleRequest, LoginGoogleResponse>(surroundings, this, Make<LoginGoogleRequest>(helper.Fill));
        AddCredentialTask = new AddCredentialTask<AddCredentialGoogleRequest, AddCredentialGoogleResponse>(
            surroundings, this, Make<AddCredentialGoogleRequest>());
    }

    public override LoginTask LoginTask { get; }

    public override AddCredentialTask AddCredentialTask { get; }

    public override string Identifier => LoginServiceIdentifiers.Google;

    public override bool IsValid => _authenticator.IsAvailable;

    public override bool CanAutoLogin => _coppa.IsDisabled && _gdpr.IsDisabled;

    protected override string? FindId(GetCredentialsResponse response) => response.GoogleCredential?.Id;
}
