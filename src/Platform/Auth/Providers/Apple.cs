using Ombrel.Support;
using OmbrelNet.Framework;

namespace OmbrelNet.Authentication;

/// <summary>Sign in with Apple, where the system has it and for players who are old enough.</summary>
[Service(typeof(Apple))]
public sealed class Apple : ProviderLoginService
{
    [Inject]
    public Apple(LoginSurroundings surroundings, IApplePirro1Authenticator authenticator, ILoginServiceApple builder, IBuildInformation build)
        : base(surroundings, authenticator, new AppleAuthentication(authenticator))
    {
        Builder = builder;
        LoginTask = new AppleLogin(surroundings, this, builder, authenticator, build);
        AddCredentialTask = new AppleAddCredential(surroundings, this, authenticator, build);
        authenticator.InitializeAsync();
    }

    public override LoginTask LoginTask { get; }

    public override AddCredentialTask AddCredentialTask { get; }

    public override string Identifier => LoginServiceIdentifiers.Apple;

    public override bool IsValid => base.IsValid && Surroundings.IsOldEnough;

    protected override ILoginRequestBuilder Builder { get; }

    protected override string? FindId(GetCredentialsResponse response) => response.AppleCredential?.Id;
}
