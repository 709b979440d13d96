using OmbrelNet.Framework;
using OmbrelNet.GameServer;

namespace OmbrelNet.Authentication;

/// <summary>The login of a player without any provider: a name and a secret that this installation made up.</summary>
[SfcRequest("c.lv")]
public sealed class LoginVisitorRequest : BaseLoginRequest<LoginVisitorResponse>
{
    private const int LongestName = 30;

    [SfcParameter("vn")]
    public string? Name
    {
        get;
        set => field = value is not { Length: > LongestName } ? value : throw new InvalidDataException("Name is too long");
    }

    /// <summary>Travels in its encoded form.</summary>
    [SfcParameter("vs")]
    public string? SecretKey { get; set; }
}

[SfcResponse("c.lv")]
public sealed class LoginVisitorResponse : BaseLoginResponse;
