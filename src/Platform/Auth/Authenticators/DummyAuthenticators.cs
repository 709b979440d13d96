using Ombrel.Support;
using OmbrelNet.Framework;

namespace OmbrelNet.Authentication.Implementation;

/// <summary>Takes a provider's place in programs without the engine, such as tools: nobody is signed in, and nobody can be.</summary>
public abstract class DummyPirro1Authenticator : IPirro1ThirdPartyAuthenticator
{
    public bool IsAvailable => false;

    public bool IsConnected => false;

    public string? UserId => null;

    public Task InitializeAsync() => Task.CompletedTask;

    public Task<IThirdPartyAuthenticationError?> AuthenticateAsync() => Task.FromException<IThirdPartyAuthenticationError?>(Refuse());

    public Task<IPirro1ThirdPartyAuthenticationInformation> GetAuthenticationInformationAsync(CancellationToken cancellation) =>
        Task.FromException<IPirro1ThirdPartyAuthenticationInformation>(Refuse());

    /// <summary>No refusal here: every login ends by signing out of the providers that it does not use.</summary>
    public void Logout()
    {
    }

    protected NotSupportedException Refuse() => new($"{GetType().Name} signs nobody in: that needs the engine.");
}

[Service(typeof(IGooglePirro1Authenticator))]
[Filter(typeof(Condition.Standalone))]
public sealed class DummyGooglePirro1Authenticator : DummyPirro1Authenticator, IGooglePirro1Authenticator;

[Service(typeof(IFacebookPirro1Authenticator))]
[Filter(typeof(Condition.Standalone))]
public sealed class DummyFacebookPirro1Authenticator : DummyPirro1Authenticator, IFacebookPirro1Authenticator
{
    /// <summary>Every login asks this too, to find the provider's state.</summary>
    public bool IsLimitedLogin() => false;
}

[Service(typeof(IGameCenterPirro1Authenticator))]
[Filter(typeof(Condition.NotEnginePlayer))]
public sealed class DummyGameCenterPirro1Authenticator : DummyPirro1Authenticator, IGameCenterPirro1Authenticator;

[Service(typeof(IApplePirro1Authenticator))]
[Filter(typeof(Condition.NotEnginePlayer))]
public sealed class DummyApplePirro1Authenticator : DummyPirro1Authenticator, IApplePirro1Authenticator
{
    public IAppleBridge? AppleBridge => null;

    public void SaveAppleInfo(string? userId, string? refreshToken, string? gameVersion) => throw Refuse();
}
