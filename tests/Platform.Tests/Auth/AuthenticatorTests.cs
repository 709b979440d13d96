/*
 * Checks third-party login through the platform's own services: phone providers refuse here, a
 * saved Apple login is reused or replaced, and a Facebook token expires by its claims. Services
 * come from one TestFramework per test, while the Apple test builds its authenticator by hand
 * around the nested Phone, which plays the device. Configuration overrides outlive the client, so
 * Dispose clears them to keep one case from affecting the next.
 */
using System.Buffers.Text;
using System.Text;
using System.Text.Json.Nodes;
using Kelvar.Platform.Tests.Core;
using OmbrelNet.Authentication;
using OmbrelNet.Authentication.Implementation;
using OmbrelNet.Framework;
using OmbrelNet.Utilities;
using Task = System.Threading.Tasks.Task;

namespace Kelvar.Platform.Tests.Auth;

public sealed class AuthenticatorTests : IDisposable
{
    private readonly TestFramework _client = new();

    public void Dispose()
    {
        _client.Dispose();
        ConfigurationOverrides.Clear();
    }

    [Theory]
    [InlineData(typeof(IGooglePirro1Authenticator))]
    [InlineData(typeof(IFacebookPirro1Authenticator))]
    [InlineData(typeof(IGameCenterPirro1Authenticator))]
    [InlineData(typeof(IApplePirro1Authenticator))]
    public void A_provider_of_phones_says_that_it_does_not_exist_here(Type type)
    {
        var provider = (IThirdPartyAuthenticator)_client.Start().GetService(type)!;
        _client.Wait(provider.InitializeAsync());

        // The refusal comes back as the task's result, not as an exception, so it can be read from
        // Wait.
        var error = _client.Wait(provider.AuthenticateAsync())!;

        Assert.Equal((ThirdPartyAuthenticationErrorReason.Authentication, "Platform not supported!"), (error.Reason, error.Message));
        Assert.Equal((false, false), (provider.IsAvailable, provider.IsConnected));
    }

    /// <summary>
    /// Version parts compare as numbers: 1.10 satisfies 1.5, though as text it would sort lower. An
    /// older saving version is not enough to drop the login, since 1.2 is kept under 2.1 but
    /// dropped under 1.5. An unreadable version fails a requirement, and a revoked state drops the
    /// login even without one.
    /// </summary>
    [Theory]
    [InlineData(null, "1.2", AuthenticationState.Authorized, true)]
    [InlineData("2.1", "1.2", AuthenticationState.Authorized, true)]
    [InlineData("1.5", "1.10", AuthenticationState.Authorized, true)]
    [InlineData("1.5", "1.2", AuthenticationState.Authorized, false)]
    [InlineData("1.5", "old", AuthenticationState.Authorized, false)]
    [InlineData(null, "1.2", AuthenticationState.Revoked, false)]
    public void A_saved_login_with_Apple_is_used_while_it_is_good(string? required, string savedBy, AuthenticationState state, bool isUsed)
    {
        ConfigurationOverrides.Set("SignInWithApple", new JsonObject { ["RequiredGameVersion"] = required });
        var apple = new ApplePirro1Authenticator(
            new Phone(state), _client.Get<IBuildInformation>(), _client.Get<IConfiguration>(), _client.Get<IPlatformInformation>(), _client.Get<IPreferences>());
        apple.SaveAppleInfo("ana", "refresh", savedBy);

        Assert.Null(_client.Wait(apple.AuthenticateAsync()));

        // The two users tell the paths apart: "ana" with a refresh token can only come from the
        // saved login, "ben" with an identity token and code only from a new one on the Phone.
        // Both paths finish without an error, so the null check above cannot distinguish them.
        Assert.Equal(
            isUsed ? new AppleAuthenticationInformation("ana", RefreshToken: "refresh") : new("ben", "identity", "code"),
            _client.Wait(apple.GetAuthenticationInformationAsync(CancellationToken.None)));
    }

    /// <summary>
    /// The exp claim counts seconds since 1970, so 4000000000 lies in 2096 and 0 is long past. A
    /// missing claim or text that is not JSON counts as expired.
    /// </summary>
    [Theory]
    [InlineData("""{"exp":4000000000}""", false)]
    [InlineData("""{"exp":0 }""", true)]
    [InlineData("{}", true)]
    [InlineData("egg", true)]
    public void A_token_of_a_limited_login_is_good_until_the_time_that_it_names(string claims, bool isExpired)
    {
        var facebook = (FacebookCommonAuthenticator)_client.Get<IFacebookPirro1Authenticator>();
        // Only the middle of the three dotted segments holds real data, so the answer depends on
        // neither header nor signature.
        Assert.Equal(isExpired, facebook.IsAuthenticationTokenExpired($"head.{Base64Url.EncodeToString(Encoding.UTF8.GetBytes(claims))}.signature"));
    }

    private sealed class Phone(AuthenticationState stateOfSavedUser) : IAppleBridge
    {
        public LoginState LoginState { get; set; }

        public AppleLoginInfo LoginInfo { get; private set; }

        /// <summary>
        /// Stays at Checking until the saved user's state is requested, so a result read too early
        /// differs from both tested states.
        /// </summary>
        public AuthenticationState AuthenticationState { get; private set; } = AuthenticationState.Checking;

        public bool IsIOSVersionSupported() => true;

        public string? GetError() => null;

        public Task InitializeAsync() => Task.CompletedTask;

        public Task AuthenticateAsync()
        {
            (LoginState, LoginInfo) = (LoginState.Authenticated, new AppleLoginInfo("identity", "code", "ben"));
            return Task.CompletedTask;
        }

        /// <summary>
        /// The caller sees a plain Task, so the state has to be stored in the property as well as
        /// returned. The user id plays no part.
        /// </summary>
        public Task GetAppleSignInAuthenticationStateAsync(string userId) => Task.FromResult(AuthenticationState = stateOfSavedUser);
    }
}
