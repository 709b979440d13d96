/*
 * Holds the server's verdict on a login together with the account and session data that come with
 * it. IsValid asks FindError for an exception that fits the verdict, and for a success FindMissing
 * makes sure that the needed fields are there. SessionOpener then copies the fields to the
 * account, the session and the protocol.
 */
using OmbrelNet.Framework;

namespace OmbrelNet.GameServer;

/// <summary>The answer to a login, whatever its kind. A successful one has to be complete.</summary>
public abstract class BaseLoginResponse : SfcResponse
{
    [SfcParameter("r")]
    public LoginResult Result { get; set; }

    /// <summary>
    /// Optional on the wire because a refusal comes without it, yet FindMissing demands it after a
    /// success. The same holds for the other fields checked there.
    /// </summary>
    [SfcParameter("na", optional: true)]
    public bool? NewAccount { get; set; }

    /// <summary>The server's time in Unix milliseconds.</summary>
    [SfcParameter("t", optional: true)]
    public long? Time { get; set; }

    [SfcParameter("ll", optional: true)]
    public long? LastLoginDate { get; set; }

    /// <summary>
    /// Not nullable, so zero stands for an absent account and FindMissing reports it as missing.
    /// </summary>
    [SfcParameter("a", optional: true)]
    public long AccountId { get; set; }

    /// <summary>Goes into the signature of everything that is sent in this session.</summary>
    [SfcParameter("sa", optional: true)]
    public string? Salt { get; set; }

    [SfcParameter("c", optional: true)]
    public string? CustomerId { get; set; }

    [SfcParameter("oo", optional: true)]
    public long? OnlineOptionsVersion { get; set; }

    /// <summary>
    /// Not checked by FindMissing: when absent it keeps its default value and the login still
    /// counts as complete.
    /// </summary>
    [SfcParameter("as", optional: true)]
    public LegislationState AgeStatus { get; set; }

    [SfcParameter("pl", optional: true)]
    public long? ProgressionLevel { get; set; }

    [SfcParameter("ts", optional: true)]
    public long? TotalSpent { get; set; }

    [SfcParameter("ld", optional: true)]
    public string? LastDeviceUid { get; set; }

    [SfcParameter("ns", optional: true)]
    public long? SessionCount { get; set; }

    [SfcParameter("si", optional: true)]
    public long? SessionId { get; set; }

    [SfcParameter("bs", optional: true)]
    public long BanStartTime { get; set; }

    [SfcParameter("be", optional: true)]
    public long? BanEndTime { get; set; }

    [SfcParameter("br", optional: true)]
    public string? BanReason { get; set; }

    public override bool IsValid()
    {
        // An error found here replaces an earlier one, while null keeps what was there. The base
        // check runs only when nothing was found.
        var error = FindError();
        Error = error ?? Error;
        return error == null && base.IsValid();
    }

    /// <summary>
    /// Shared by FindError and SessionOpener, so both report a ban alike. A missing end gives a
    /// null BanEnd, and missing texts become empty strings.
    /// </summary>
    internal LoginBannedException ToBan() => new(
        DateTimeOffset.FromUnixTimeMilliseconds(BanStartTime),
        BanEndTime is { } end ? DateTimeOffset.FromUnixTimeMilliseconds(end) : null,
        BanReason ?? "",
        CustomerId ?? "");

    /// <summary>
    /// A value outside the named results gives null, which leaves the decision to the base check.
    /// </summary>
    private LoginException? FindError() => Result switch
    {
        LoginResult.Success => FindMissing() is { } missing ? new LoginResponseMissingDataException($"Response missing {missing}") : null,
        LoginResult.InvalidVersion => new LoginOutOfDateException("Game version is invalid"),
        LoginResult.ProtocolError => new LoginOutOfDateException("Network protocol is invalid"),
        LoginResult.CredentialError => new LoginInternalException("Invalid credentials"),
        LoginResult.GameKeyError => new LoginUnavailableException("The game key is invalid"),
        LoginResult.Banned => ToBan(),
        LoginResult.Merged => new LoginInternalException("Account merged"),
        _ => null,
    };

    /// <summary>
    /// Names only the first gap, in this order: if Salt and SessionId are both null, the error
    /// reads "Response missing Salt".
    /// </summary>
    private string? FindMissing() =>
        NewAccount == null ? "New Account"
        : Time == null ? "Time"
        : LastLoginDate == null ? "Last Login Date"
        : Salt == null ? "Salt"
        : OnlineOptionsVersion == null ? "Online Options Version"
        : ProgressionLevel == null ? "Progression Level"
        : TotalSpent == null ? "Total Spent"
        : LastDeviceUid == null ? "Last Device Uid"
        : SessionCount == null ? "Session Count"
        : SessionId == null ? "Session Id"
        : AccountId == 0 ? "Account Id"
        : CustomerId == null ? "Customer Id"
        : null;
}
