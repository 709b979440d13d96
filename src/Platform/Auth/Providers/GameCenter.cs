using Ombrel.Support;
using OmbrelNet.Framework;

namespace OmbrelNet.Authentication;

/// <summary>Game Center. Where the system has it, it is tried without asking.</summary>
[Service(typeof(GameCenter))]
public sealed class GameCenter : ProviderLoginService
{
    [Inject]
    public GameCenter(LoginSurroundings surroundings, IGameCenterPirro1Authenticator authenticator, ILoginServiceGameCenter builder)
        : base(surroundings, authenticator, new GameCenterAuthentication(authenticator))
    {
        Builder = builder;
        LoginTask = new GameCenterLogin(surroundings, this, builder);
        AddCredentialTask = new GameCenterAddCredential(surroundings, this);
        authenticator.InitializeAsync();
    }

    public override LoginTask LoginTask { get; }

    public override AddCredentialTask AddCredentialTask { get; }

    public override string Identifier => LoginServiceIdentifiers.GameCenter;

    public override bool CanAutoLogin => IsValid;

    protected override ILoginRequestBuilder Builder { get; }

    protected override string? FindId(GetCredentialsResponse response) => response.GameCenterCredential?.Id;
}
