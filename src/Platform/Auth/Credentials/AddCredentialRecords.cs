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
