using OmbrelNet.Framework;
using OmbrelNet.GameServer;

namespace OmbrelNet.Authentication;

/// <summary>Logs in with the word of Facebook's limited login.</summary>
[SfcRequest("c.llf")]
public sealed class LoginLimitedFacebookRequest : BaseLoginRequest<LoginLimitedFacebookResponse>, IFacebookProof
{
    [SfcParameter("fi", optional: true)]
    public string? ProviderId { get; set; }

    [SfcParameter("fla", optional: true)]
    public string? AuthenticationToken { get; set; }

    [SfcParameter("fu", optional: true)]
    public string? Uuid { get; set; }

    string? IFacebookProof.Token
    {
        set => AuthenticationToken = value;
    }
}

[SfcResponse("c.llf")]
public sealed class LoginLimitedFacebookResponse : BaseLoginResponse;

/// <summary>Binds the same word to the account that is logged in.</summary>
[SfcRequest("c.elf")]
public sealed class AddCredentialLimitedFacebookRequest : SfcRequest<AddCredentialLimitedFacebookResponse>, IFacebookProof
{
    [SfcParameter("fi", optional: true)]
    public string? ProviderId { get; set; }

    [SfcParameter("fla", optional: true)]
    public string? AuthenticationToken { get; set; }

    [SfcParameter("fu", optional: true)]
    public string? Uuid { get; set; }

    string? IFacebookProof.Token
    {
        set => AuthenticationToken = value;
    }
}

[SfcResponse("c.elf")]
public sealed class AddCredentialLimitedFacebookResponse : AddCredentialBaseResponse;
