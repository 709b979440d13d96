using Ombrel.Support;
using OmbrelNet.Framework;

namespace OmbrelNet.Authentication;

/// <summary>Google Play Games. It is tried without asking for players who are old enough.</summary>
[Service(typeof(Google))]
public sealed class Google : ProviderLoginService
{
    [Inject]
    public Google(LoginSurroundings surroundings, IGooglePirro1Authenticator authenticator, ILoginServiceGoogle builder)
        : base(surroundings, authenticator, new GoogleAuthentication(authenticator))
    {
        Builder = builder;
        LoginTask = new GoogleLogin(surroundings, this, builder);
        AddCredentialTask = new GoogleAddCredential(surroundings, this);
        authenticator.InitializeAsync();
    }

    public override LoginTask LoginTask { get; }

    public override AddCredentialTask AddCredentialTask { get; }

    public override string Identifier => LoginServiceIdentifiers.Google;

    public override bool CanAutoLogin => Surroundings.IsOldEnough;

    protected override ILoginRequestBuilder Builder { get; }

    protected override string? FindId(GetCredentialsResponse response) => response.GoogleCredential?.Id;
}
