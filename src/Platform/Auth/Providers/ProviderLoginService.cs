namespace OmbrelNet.Authentication;

/// <summary>A login through an outside provider.</summary>
public abstract class ProviderLoginService(LoginSurroundings surroundings, IThirdPartyAuthenticator authenticator, AuthenticationTask signIn)
    : LoginService(surroundings)
{
    public override AuthenticationTask AuthenticationTask => signIn;

    public override bool IsValid => authenticator.IsAvailable;

    public override bool IsConnected => authenticator.IsConnected;

    public override bool IsFound(GetCredentialsResponse response) => FindId(response) != null;

    public override bool IsSameAccount(GetCredentialsResponse response) => FindId(response) is { } id && id == authenticator.UserId;

    public override void ThirdPartyLogout() => authenticator.Logout();

    /// <summary>The provider's user whom the account knows.</summary>
    protected abstract string? FindId(GetCredentialsResponse response);
}
