using Ombrel.Support;
using OmbrelNet.Framework;

namespace OmbrelNet.Authentication.Implementation;

/// <summary>The sign-in with Google Play Games.</summary>
public class GoogleCommonAuthenticator(IPlayGamesSdk sdk) : IThirdPartyAuthenticator
{
    private Task? _initializeTask;
    private int _authCodeCount;

    public bool IsAvailable => sdk.IsAvailable;

    public bool IsConnected => sdk.UserId != null;

    public string? UserId => sdk.UserId;

    public Task InitializeAsync() => _initializeTask ??= sdk.InitializeAsync();

    public async Task<IThirdPartyAuthenticationError?> AuthenticateAsync()
    {
        var error = !IsConnected ? ThirdPartyAuthenticationError.Of(await sdk.SignInAsync())
            : await sdk.GetTokenAsync() ? null
            : new ThirdPartyAuthenticationError(ThirdPartyAuthenticationErrorReason.Token, "GooglePlayGames's GetToken failed.");
        if (error != null)
        {
            sdk.SignOut();
        }

        return error;
    }

    /// <summary>Each code is good for one use: the first comes with the sign-in, the others have to be asked for.</summary>
    public Task<string?> GetServerAuthCodeAsync(CancellationToken cancellation) => Interlocked.Increment(ref _authCodeCount) == 1
        ? Task.FromResult(sdk.ServerAuthCode)
        : sdk.GetAnotherServerAuthCodeAsync().WaitAsync(cancellation);

    public void Logout()
    {
        if (IsConnected)
        {
            sdk.SignOut();
        }
    }
}

[Service(typeof(IGooglePirro1Authenticator))]
[Filter(typeof(Condition.Engine))]
[method: Inject]
public sealed class GooglePirro1Authenticator(IPlayGamesSdk sdk) : GoogleCommonAuthenticator(sdk), IGooglePirro1Authenticator
{
    public async Task<IPirro1ThirdPartyAuthenticationInformation> GetAuthenticationInformationAsync(CancellationToken cancellation) =>
        new GoogleAuthenticationInformation(UserId, await GetServerAuthCodeAsync(cancellation));
}
