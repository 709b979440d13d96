namespace OmbrelNet.Authentication;

/// <summary>A command that proves who the player is with the word of Google Play Games. The others below are its like.</summary>
public interface IGoogleProof
{
    string? ProviderId { get; set; }

    string? AccessToken { get; set; }
}

public interface IFacebookProof
{
    string? ProviderId { get; set; }

    /// <summary>The access token, or the authentication token of a limited login.</summary>
    string? Token { set; }

    /// <summary>Stands for the other two where the web services have given one.</summary>
    string? Uuid { get; set; }
}

public interface IGameCenterProof
{
    string? PublicKeyUrl { get; set; }

    long Timestamp { get; set; }

    string? Signature { get; set; }

    string? Salt { get; set; }

    string? GameCenterPlayerId { get; set; }

    string? BundleIdentifier { get; set; }
}

public interface IAppleProof
{
    string? IdentityToken { get; set; }

    string? AuthorizationCode { get; set; }

    string? UserId { get; set; }

    string? RefreshToken { get; set; }

    /// <summary>Whether it has all of a new sign-in, or all of a saved one.</summary>
    static bool IsComplete(IAppleProof proof) =>
        proof is { UserId.Length: > 0 } and ({ RefreshToken.Length: > 0 } or { IdentityToken.Length: > 0, AuthorizationCode.Length: > 0 });
}
