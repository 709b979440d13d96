using OmbrelNet.Framework;
using OmbrelNet.GameServer;

namespace OmbrelNet.Authentication;

/// <summary>Logs in with the word of Facebook.</summary>
[SfcRequest("c.lf")]
public sealed class LoginFacebookRequest : BaseLoginRequest<LoginFacebookResponse>, IFacebookProof
{
    [SfcParameter("fi", optional: true)]
    public string? ProviderId { get; set; }

    [SfcParameter("fa", optional: true)]
    public string? AccessToken { get; set; }

    [SfcParameter("fu", optional: true)]
    public string? Uuid { get; set; }

    string? IFacebookProof.Token
    {
        set => AccessToken = value;
    }
}

[SfcResponse("c.lf")]
public sealed class LoginFacebookResponse : BaseLoginResponse;

/// <summary>Binds the same word to the account that is logged in.</summary>
[SfcRequest("c.ef")]
public sealed class AddCredentialFacebookRequest : SfcRequest<AddCredentialFacebookResponse>, IFacebookProof
{
    [SfcParameter("fi", optional: true)]
    public string? ProviderId { get; set; }

    [SfcParameter("fa", optional: true)]
    public string? AccessToken { get; set; }

    [SfcParameter("fu", optional: true)]
    public string? Uuid { get; set; }

    string? IFacebookProof.Token
    {
        set => AccessToken = value;
    }
}

[SfcResponse("c.ef")]
public sealed class AddCredentialFacebookResponse : AddCredentialBaseResponse;
