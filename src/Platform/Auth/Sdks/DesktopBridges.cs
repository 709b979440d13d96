/*
 * Fills the places of Game Center and Apple with fixed answers that come at once.
 * AuthenticateAsync completes without an exception and leaves LoginState as it was, so a caller
 * learns of the refusal from GetError. The login infos are default values, whose texts are null.
 */
using Ombrel.Support;

namespace OmbrelNet.Authentication.Implementation;

/// <summary>No desktop has such a sign-in, and each attempt says so.</summary>
public abstract class DesktopBridge : ISignInBridge
{
    public LoginState LoginState { get; set; }

    public Task AuthenticateAsync() => Task.CompletedTask;

    public string? GetError() => SignInResult.NotSupported.Error;
}

[Service(typeof(IGameCenterBridge))]
public sealed class GameCenterBridge : DesktopBridge, IGameCenterBridge
{
    public IosLoginInfo LoginInfo => default;
}

[Service(typeof(IAppleBridge))]
public sealed class AppleBridge : DesktopBridge, IAppleBridge
{
    public AppleLoginInfo LoginInfo => default;

    public AuthenticationState AuthenticationState => AuthenticationState.NotFound;

    public bool IsIOSVersionSupported() => false;

    public Task InitializeAsync() => Task.CompletedTask;

    public Task GetAppleSignInAuthenticationStateAsync(string userId) => Task.CompletedTask;
}
