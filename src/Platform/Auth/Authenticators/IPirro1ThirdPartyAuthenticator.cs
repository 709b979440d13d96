namespace OmbrelNet.Authentication;

/// <summary>Also gives the proof that the game server wants to see, once the player is signed in.</summary>
public interface IPirro1ThirdPartyAuthenticator : IThirdPartyAuthenticator
{
    Task<IPirro1ThirdPartyAuthenticationInformation> GetAuthenticationInformationAsync(CancellationToken cancellation);
}

public interface IGooglePirro1Authenticator : IPirro1ThirdPartyAuthenticator;

public interface IFacebookPirro1Authenticator : IPirro1ThirdPartyAuthenticator, IFacebookAuthenticator;

public interface IGameCenterPirro1Authenticator : IPirro1ThirdPartyAuthenticator;

public interface IApplePirro1Authenticator : IPirro1ThirdPartyAuthenticator, IAppleAuthenticator;
