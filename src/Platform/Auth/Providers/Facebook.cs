using Ombrel.Support;
using OmbrelNet.Framework;

namespace OmbrelNet.Authentication;

/// <summary>Facebook, in its classic or its limited form. Only for players who are old enough.</summary>
[Service(typeof(Facebook))]
public sealed class Facebook : ProviderLoginService
{
    private readonly IFacebookAuthenticator _authenticator;
    private readonly Mode _classic;
    private readonly Mode _limited;

    [Inject]
    public Facebook(
        LoginSurroundings surroundings, IFacebookPirro1Authenticator authenticator, ILoginServiceFacebook classic, ILoginServiceLimitedFacebook limited)
        : base(surroundings, authenticator, new FacebookAuthentication(authenticator))
    {
        _authenticator = authenticator;
        _classic = new Mode(classic, new FacebookLogin(surroundings, this, classic), new FacebookAddCredential(surroundings, this));
        _limited = new Mode(limited, new FacebookLimitedLogin(surroundings, this, limited), new FacebookLimitedAddCredential(surroundings, this));
    }

    public override LoginTask LoginTask => CurrentMode.Login;

    public override AddCredentialTask AddCredentialTask => CurrentMode.AddCredential;

    public override string Identifier => LoginServiceIdentifiers.Facebook;

    public override bool IsValid => base.IsValid && Surroundings.IsOldEnough;

    protected override ILoginRequestBuilder Builder => CurrentMode.Builder;

    private Mode CurrentMode => _authenticator.IsLimitedLogin() ? _limited : _classic;

    protected override string? FindId(GetCredentialsResponse response) => response.FacebookCredential?.Id;

    private sealed record Mode(ILoginRequestBuilder Builder, LoginTask Login, AddCredentialTask AddCredential);
}
