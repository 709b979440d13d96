namespace OmbrelNet.Authentication;

/// <summary>A provider's word for who the player is.</summary>
public interface IPirro1ThirdPartyAuthenticationInformation;

/// <summary>Base of the records that hold such a word, whose text form gives nothing of it away.</summary>
public abstract record AuthenticationInformation : IPirro1ThirdPartyAuthenticationInformation
{
    public sealed override string ToString() => GetType().Name;
}

public sealed record GoogleAuthenticationInformation(string? ProviderId, string? AccessToken) : AuthenticationInformation;

public sealed record FacebookAuthenticationInformation(string? ProviderId, string? AccessToken, string? AuthenticationToken)
    : AuthenticationInformation;

public sealed record GameCenterAuthenticationInformation(
    string? PublicKeyUrl, long Timestamp, string? Signature, string? Salt, string? GameCenterPlayerId, string? BundleIdentifier)
    : AuthenticationInformation;

/// <summary>Either the refresh token of an earlier login, or the two others from a new sign-in.</summary>
public sealed record AppleAuthenticationInformation(
    string? UserId, string? IdentityToken = null, string? AuthorizationCode = null, string? RefreshToken = null) : AuthenticationInformation;
