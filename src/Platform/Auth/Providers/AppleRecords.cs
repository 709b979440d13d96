using OmbrelNet.Framework;
using OmbrelNet.GameServer;

namespace OmbrelNet.Authentication;

/// <summary>Logs in with the word of Apple.</summary>
[SfcRequest("c.ls")]
public sealed class LoginAppleRequest : BaseLoginRequest<LoginAppleResponse>, IAppleProof
{
    [SfcParameter("st", optional: true)]
    public string? IdentityToken { get; set; }

    [SfcParameter("sa", optional: true)]
    public string? AuthorizationCode { get; set; }

    [SfcParameter("su")]
    public string? UserId { get; set; }

    [SfcParameter("sr", optional: true)]
    public string? RefreshToken { get; set; }

    public override bool IsValid() => IAppleProof.IsComplete(this) && base.IsValid();
}

[SfcResponse("c.ls")]
public sealed class LoginAppleResponse : BaseLoginResponse
{
    [SfcParameter("sr", optional: true)]
    public string? RefreshToken { get; set; }
}

/// <summary>Binds the same word to the account that is logged in.</summary>
[SfcRequest("c.es")]
public sealed class AddCredentialAppleRequest : SfcRequest<AddCredentialAppleResponse>, IAppleProof
{
    [SfcParameter("st", optional: true)]
    public string? IdentityToken { get; set; }

    [SfcParameter("sa", optional: true)]
    public string? AuthorizationCode { get; set; }

    [SfcParameter("su")]
    public string? UserId { get; set; }

    [SfcParameter("sr", optional: true)]
    public string? RefreshToken { get; set; }

    public override bool IsValid() => IAppleProof.IsComplete(this) && base.IsValid();
}

[SfcResponse("c.es")]
public sealed class AddCredentialAppleResponse : AddCredentialBaseResponse
{
    [SfcParameter("sr", optional: true)]
    public string? RefreshToken { get; set; }
}
