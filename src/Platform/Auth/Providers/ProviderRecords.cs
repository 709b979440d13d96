using OmbrelNet.Framework;
using OmbrelNet.GameServer;

namespace OmbrelNet.Authentication;

[SfcRequest("c.lf")]
public sealed class LoginFacebookRequest : BaseLoginRequest<LoginFacebookResponse>, IProviderRequest
{
    [SfcParameter("fi", optional: true)]
    public string? ProviderId { get; set; }

    [SfcParameter("fa", optional: true)]
    public string? AccessToken { get; set; }

    [SfcParameter("fu", optional: true)]
    public string? Uuid { get; set; }
}

[SfcResponse("c.lf")]
public sealed class LoginFacebookResponse : BaseLoginResponse;

[SfcRequest("c.lg")]
public sealed class LoginGoogleRequest : BaseLoginRequest<LoginGoogleResponse>, IProviderRequest
{
    [SfcParameter("gi")]
    public string? ProviderId { get; set; }

    [SfcParameter("ga")]
    public string? AccessToken { get; set; }

    public override bool IsValid()
    {
        if (string.IsNullOrEmpty(ProviderId) || string.IsNullOrEmpty(AccessToken))
        {
            Error = new LoginInvalidException(this, string.IsNullOrEmpty(ProviderId) ? "No GooglePlay Id" : "No GooglePlay Token");
            return false;
        }

        return base.IsValid();
    }
}

[SfcResponse("c.lg")]
public sealed class LoginGoogleResponse : BaseLoginResponse;
