using Ombrel.Support;
using OmbrelNet.Framework;
using OmbrelNet.Framework.Implementation;

namespace OmbrelNet.Authentication.Implementation;

/// <summary>
/// The providers of phones don't exist on a desktop. Where the configuration names a user, he plays one who is signed in
/// there, so that everything around it can be tried.
/// </summary>
public abstract class DesktopAuthenticator(IConfigurationLoader loader, string userKey) : IPirro1ThirdPartyAuthenticator
{
    private readonly string? _user = loader.GetRequiredConfiguration().ToText(userKey);
    private readonly string _secret = loader.GetRequiredConfiguration().ToText(SfcProtocolFactory.IntegrityTextKey) ?? "";

    public bool IsAvailable => !string.IsNullOrEmpty(_user);

    public bool IsConnected { get; private set; }

    public string? UserId => IsConnected ? _user : null;

    public Task<ThirdPartyAuthenticationError?> AuthenticateAsync()
    {
        IsConnected = IsAvailable;
        return Task.FromResult(IsConnected
            ? null
            : new ThirdPartyAuthenticationError(ThirdPartyAuthenticationErrorReason.Authentication, "Platform not supported!"));
    }

    public Task<AuthenticationInformation> GetAuthenticationInformationAsync(CancellationToken cancellation) => UserId is { } user
        ? Task.FromResult(new AuthenticationInformation(user, TestUserProof.Make(_secret, user)))
        : Task.FromException<AuthenticationInformation>(new InvalidOperationException("Nobody is signed in."));

    public void Logout() => IsConnected = false;
}

[Service(typeof(IGooglePirro1Authenticator))]
[method: Inject]
public sealed class GooglePirro1Authenticator(IConfigurationLoader loader)
    : DesktopAuthenticator(loader, TestUserProof.GoogleUserKey), IGooglePirro1Authenticator;

[Service(typeof(IFacebookPirro1Authenticator))]
[method: Inject]
public sealed class FacebookPirro1Authenticator(IConfigurationLoader loader)
    : DesktopAuthenticator(loader, TestUserProof.FacebookUserKey), IFacebookPirro1Authenticator;
