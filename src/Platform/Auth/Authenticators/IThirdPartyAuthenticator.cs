namespace OmbrelNet.Authentication;

/// <summary>Signs the player in with an outside provider. What goes wrong comes back as a value.</summary>
public interface IThirdPartyAuthenticator
{
    /// <summary>Whether there is such a provider on this machine.</summary>
    bool IsAvailable { get; }

    bool IsConnected { get; }

    /// <summary>The provider's name for the player; none while he is not signed in.</summary>
    string? UserId { get; }

    Task InitializeAsync();

    /// <summary>None when the player is signed in.</summary>
    Task<IThirdPartyAuthenticationError?> AuthenticateAsync();

    void Logout();
}

public interface IFacebookAuthenticator : IThirdPartyAuthenticator
{
    /// <summary>Whether the player is known by a token that tells nothing else about him.</summary>
    bool IsLimitedLogin();
}

public interface IAppleAuthenticator : IThirdPartyAuthenticator
{
    IAppleBridge? AppleBridge { get; }

    /// <summary>Keeps what lets the player in next time without being asked. Three times none forgets it.</summary>
    void SaveAppleInfo(string? userId, string? refreshToken, string? gameVersion);
}
