using System.Buffers.Text;
using System.Text.Json.Nodes;
using Ombrel.Support;
using OmbrelNet.Framework;

namespace OmbrelNet.Authentication.Implementation;

/// <summary>The sign-in with Facebook.</summary>
public class FacebookCommonAuthenticator(IFacebookSdk sdk, TimeProvider clock) : IFacebookAuthenticator
{
    public bool IsAvailable => Sdk.IsAvailable;

    public bool IsConnected => Sdk.IsLoggedIn;

    public string? UserId => Sdk.CurrentAccessToken?.UserId;

    /// <summary>What the game asks to read beyond who the player is.</summary>
    public List<string> ReadPermissions { get; } = [];

    protected IFacebookSdk Sdk { get; } = sdk;

    /// <summary>What a JSON Web Token claims. Nobody has checked its signature.</summary>
    public static JsonObject ConvertToJObject(string authenticationToken) =>
        JsonNode.Parse(Base64Url.DecodeFromChars(authenticationToken.Split('.')[1]))!.AsObject();

    /// <summary>The limited login belongs to systems that let the player refuse to be tracked.</summary>
    public virtual bool IsLimitedLogin() => !HasAuthorizedTracking();

    public virtual bool HasAuthorizedTracking() => true;

    public void SetAdvertiserTrackingEnabled(bool enabled) => Sdk.IsAdvertiserTrackingEnabled = enabled;

    public async Task InitializeAsync()
    {
        if (!Sdk.IsInitialized)
        {
            await Sdk.InitializeAsync();
            SetAdvertiserTrackingEnabled(HasAuthorizedTracking());
        }
    }

    public async Task<IThirdPartyAuthenticationError?> AuthenticateAsync()
    {
        if (!Sdk.IsInitialized)
        {
            return new ThirdPartyAuthenticationError(ThirdPartyAuthenticationErrorReason.NotInitialized, "Facebook SDK failed to initialize.");
        }

        if (IsConnected && !IsMismatchBetweenLoginModes())
        {
            return null;
        }

        return ThirdPartyAuthenticationError.Of(await Sdk.LogInAsync(ReadPermissions)) ?? (IsConnected
            ? null
            : new ThirdPartyAuthenticationError(ThirdPartyAuthenticationErrorReason.Unknown, "Facebook SDK is not connected but returned no error."));
    }

    /// <summary>A session that was opened in the other mode has no access token, and is ended.</summary>
    public bool IsMismatchBetweenLoginModes()
    {
        var isMismatch = IsConnected && Sdk.CurrentAccessToken is not { UserId.Length: > 0, Text.Length: > 0 };
        if (isMismatch)
        {
            Logout();
        }

        return isMismatch;
    }

    /// <summary>One that cannot be read is of no more use than one that is too old.</summary>
    public bool IsAuthenticationTokenExpired(string authenticationToken)
    {
        try
        {
            return clock.GetUtcNow() > DateTimeOffset.FromUnixTimeSeconds((long)ConvertToJObject(authenticationToken)["exp"]!);
        }
        catch (Exception)
        {
            return true;
        }
    }

    public void Logout()
    {
        if (IsConnected)
        {
            Sdk.LogOut();
        }
    }
}

[Service(typeof(IFacebookPirro1Authenticator))]
[Filter(typeof(Condition.Engine))]
[method: Inject]
public sealed class FacebookPirro1Authenticator(IFacebookSdk sdk, TimeProvider clock)
    : FacebookCommonAuthenticator(sdk, clock), IFacebookPirro1Authenticator
{
    public Task<IPirro1ThirdPartyAuthenticationInformation> GetAuthenticationInformationAsync(CancellationToken cancellation) =>
        Task.FromResult<IPirro1ThirdPartyAuthenticationInformation>(IsLimitedLogin()
            ? new FacebookAuthenticationInformation(Sdk.CurrentAuthenticationToken?.UserId, null, Sdk.CurrentAuthenticationToken?.Text)
            : new FacebookAuthenticationInformation(UserId, Sdk.CurrentAccessToken?.Text, null));
}
