using OmbrelNet.Framework;

namespace OmbrelNet.Authentication;

public enum CredentialResult
{
    [WireName("S")]
    Success = 0,

    /// <summary>The account has another credential of this provider already.</summary>
    [WireName("C")]
    AlreadyAdded = 1,

    /// <summary>The credential belongs to another account.</summary>
    [WireName("U")]
    AlreadyUsed = 2,

    [WireName("T")]
    ThirdPartyFailed = 3,
}

/// <summary>How the binding of a credential to the account went.</summary>
public abstract class AddCredentialBaseResponse : SfcResponse
{
    [SfcParameter("r")]
    public CredentialResult Result { get; set; }

    /// <summary>The account that has the credential.</summary>
    [SfcParameter("oa", optional: true)]
    public long? OtherAccountId { get; set; }
}

[SfcRequest("c.ev")]
public sealed class AddCredentialVisitorRequest : SfcRequest<AddCredentialVisitorResponse>
{
    [SfcParameter("vn")]
    public string? Name { get; set; }

    [SfcParameter("vs")]
    public string? SecretKey { get; set; }
}

[SfcResponse("c.ev")]
public sealed class AddCredentialVisitorResponse : AddCredentialBaseResponse;

[SfcRequest("c.ef")]
public sealed class AddCredentialFacebookRequest : SfcRequest<AddCredentialFacebookResponse>, IProviderRequest
{
    [SfcParameter("fi", optional: true)]
    public string? ProviderId { get; set; }

    [SfcParameter("fa", optional: true)]
    public string? AccessToken { get; set; }

    /// <summary>Stands for the other two where the web services have given one.</summary>
    [SfcParameter("fu", optional: true)]
    public string? Uuid { get; set; }
}

[SfcResponse("c.ef")]
public sealed class AddCredentialFacebookResponse : AddCredentialBaseResponse;

[SfcRequest("c.eg")]
public sealed class AddCredentialGoogleRequest : SfcRequest<AddCredentialGoogleResponse>, IProviderRequest
{
    [SfcParameter("gi")]
    public string? ProviderId { get; set; }

    [SfcParameter("ga")]
    public string? AccessToken { get; set; }

    public override bool IsValid() => !string.IsNullOrEmpty(AccessToken);
}

[SfcResponse("c.eg")]
public sealed class AddCredentialGoogleResponse : AddCredentialBaseResponse;
