using OmbrelNet.Framework;
using OmbrelNet.GameServer;

namespace OmbrelNet.Authentication;

/// <summary>Logs in with the word of Game Center.</summary>
[SfcRequest("c.lc")]
public sealed class LoginGameCenterRequest : BaseLoginRequest<LoginGameCenterResponse>, IGameCenterProof
{
    [SfcParameter("cu")]
    public string? PublicKeyUrl { get; set; }

    [SfcParameter("ct")]
    public long Timestamp { get; set; }

    [SfcParameter("cs")]
    public string? Signature { get; set; }

    [SfcParameter("cl")]
    public string? Salt { get; set; }

    [SfcParameter("cp")]
    public string? GameCenterPlayerId { get; set; }

    [SfcParameter("cb")]
    public string? BundleIdentifier { get; set; }
}

[SfcResponse("c.lc")]
public sealed class LoginGameCenterResponse : BaseLoginResponse;

/// <summary>Binds the same word to the account that is logged in.</summary>
[SfcRequest("c.ec")]
public sealed class AddCredentialGameCenterRequest : SfcRequest<AddCredentialGameCenterResponse>, IGameCenterProof
{
    [SfcParameter("cu")]
    public string? PublicKeyUrl { get; set; }

    [SfcParameter("ct")]
    public long Timestamp { get; set; }

    [SfcParameter("cs")]
    public string? Signature { get; set; }

    [SfcParameter("cl")]
    public string? Salt { get; set; }

    [SfcParameter("cp")]
    public string? GameCenterPlayerId { get; set; }

    [SfcParameter("cb")]
    public string? BundleIdentifier { get; set; }
}

[SfcResponse("c.ec")]
public sealed class AddCredentialGameCenterResponse : AddCredentialBaseResponse;
