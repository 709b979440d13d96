using OmbrelNet.Framework;
using OmbrelNet.GameServer;

namespace OmbrelNet.Authentication;

/// <summary>Asks with which credentials the account can be reached.</summary>
[SfcRequest("c.ea")]
public sealed class GetCredentialsRequest : SfcRequest<GetCredentialsResponse>
{
    public static Type CacheType => typeof(GetCredentialsResponse);
}

[SfcResponse("c.ea")]
[Cacheable(Persistence.Session, Scope.User, LoadCondition.OnThrottled, time: 15, cycle: 0)]
public sealed class GetCredentialsResponse : SfcResponse
{
    [SfcParameter("cf", optional: true)]
    public CredentialFacebook? FacebookCredential { get; set; }

    [SfcParameter("cs", optional: true)]
    public CredentialApple? AppleCredential { get; set; }

    [SfcParameter("cc", optional: true)]
    public CredentialGameCenter? GameCenterCredential { get; set; }

    [SfcParameter("cg", optional: true)]
    public CredentialGoogle? GoogleCredential { get; set; }

    [SfcParameter("cv", optional: true)]
    public CredentialVisitor? VisitorCredential { get; set; }

    /// <summary>Whether nothing but what is kept on the player's device leads to the account.</summary>
    public bool IsVisitorOnly => this is { FacebookCredential: null, AppleCredential: null, GameCenterCredential: null, GoogleCredential: null };
}

public sealed class CredentialFacebook
{
    [SfcParameter("fi")]
    public string? Id { get; set; }

    [SfcParameter("ff", optional: true)]
    public string? FirstName { get; set; }

    [SfcParameter("fl", optional: true)]
    public string? LastName { get; set; }

    [SfcParameter("fm", optional: true)]
    public string? Email { get; set; }
}

public sealed class CredentialApple
{
    [SfcParameter("su")]
    public string? Id { get; set; }

    [SfcParameter("sr")]
    public string? RefreshToken { get; set; }
}

public sealed class CredentialGameCenter
{
    [SfcParameter("cp")]
    public string? Id { get; set; }
}

public sealed class CredentialGoogle
{
    [SfcParameter("gi")]
    public string? Id { get; set; }
}

public sealed class CredentialVisitor
{
    [SfcParameter("vn")]
    public string? Name { get; set; }

    [SfcParameter("vs")]
    public string? SecretKey { get; set; }
}

/// <summary>Asks for a word with which the web services give the account's credentials once.</summary>
[SfcRequest("c.eau")]
public sealed class GetCredentialsUuidRequest : SfcRequest<GetCredentialsUuidResponse>;

[SfcResponse("c.eau")]
public sealed class GetCredentialsUuidResponse : SfcResponse
{
    [SfcParameter("u")]
    public string? Uuid { get; set; }
}

/// <summary>Asks which kinds of credentials other accounts have.</summary>
[SfcRequest("c.ei")]
public sealed class CredentialInfoAccountsRequest : SfcRequest<CredentialInfoAccountsResponse>
{
    [SfcParameter("a")]
    public List<long> AccountIds { get; set; } = [];

    /// <summary>The short keys of the credentials, such as "gi".</summary>
    [SfcParameter("k")]
    public List<string> CredentialInfoKeys { get; set; } = [];
}

[SfcResponse("c.ei")]
public sealed class CredentialInfoAccountsResponse : SfcResponse
{
    [SfcParameter("c")]
    public List<CredentialInfo> CredentialInfo { get; set; } = [];
}

public sealed class CredentialInfo
{
    [SfcParameter("a")]
    public long AccountId { get; set; }

    [SfcParameter("i")]
    public GameServerMap? CredentialInfoKeyToValue { get; set; }
}

/// <summary>Takes all credentials from the account that is logged in. Nobody reaches it any more.</summary>
[SfcRequest("c.ez")]
public sealed class DisableAllCredentialsRequest : SfcRequest<DisableAllCredentialsResponse>;

[SfcResponse("c.ez")]
public sealed class DisableAllCredentialsResponse : SfcResponse;
