/*
 * Carries the device and game details shared by the logins that SessionOpener sends, with T tying
 * each kind to its response. LoginRequestHelper.Fill sets most of the fields; the Apple
 * identifiers, the third-party identifiers and AV2SessionUUID stay null unless the caller sets
 * them.
 */
using OmbrelNet.Framework;
using OmbrelNet.GameServer.ThirdParty;

namespace OmbrelNet.GameServer;

/// <summary>What every kind of login tells about the device and the game. The kinds add their credentials.</summary>
public abstract class BaseLoginRequest<T> : SfcRequest<T>, ILoginRequest
    where T : BaseLoginResponse
{
    /// <summary>
    /// A login is what opens the session, so it can't itself wait for one.
    /// </summary>
    public override bool RequiresLogin => false;

    /// <summary>
    /// Fill takes this from the stored preferences; the account that counts afterwards is the
    /// AccountId of the response.
    /// </summary>
    [SfcParameter("ai")]
    public long SuggestedAccountId { get; set; }

    [SfcParameter("du")]
    public string? DeviceUid { get; set; }

    [SfcParameter("de")]
    public string? Device { get; set; }

    [SfcParameter("os")]
    public string? Os { get; set; }

    [SfcParameter("ca")]
    public string? Carrier { get; set; }

    [SfcParameter("v")]
    public string? GameVersion { get; set; }

    [SfcParameter("lv")]
    public string? OmbrelNetVersion { get; set; }

    [SfcParameter("ev")]
    public string? EngineVersion { get; set; }

    [SfcParameter("pv")]
    public string? ProtocolVersion { get; set; }

    [SfcParameter("gk")]
    public string? GameKey { get; set; }

    [SfcParameter("sg")]
    public string? SubGameKey { get; set; }

    [SfcParameter("l")]
    public string? LanguageCode { get; set; }

    /// <summary>
    /// Fill leaves this null when the device reports an empty identifier, so an empty string is not
    /// sent in its place.
    /// </summary>
    [SfcParameter("gpsadid", optional: true)]
    public string? AndroidAdvertisingId { get; set; }

    [SfcParameter("idfa", optional: true)]
    public string? AppleAdvertisingId { get; set; }

    [SfcParameter("idfv", optional: true)]
    public string? AppleVendorId { get; set; }

    [SfcParameter("tpi", optional: true)]
    public LoginThirdPartyIdentifiers? ThirdPartyIdentifiers { get; set; }

    [SfcParameter("si", optional: true)]
    public Guid? AV2SessionUUID { get; set; }

    /// <summary>A login that the server has refused is not sent again unchanged.</summary>
    public override bool IsValid() => Response is null or { Result: LoginResult.Success } && base.IsValid();
}

public sealed class LoginThirdPartyIdentifiers
{
    [SfcParameter("ad", optional: true)]
    public Adjust? Adjust { get; set; }
}
