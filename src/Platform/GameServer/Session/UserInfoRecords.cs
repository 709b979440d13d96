using OmbrelNet.Framework;

namespace OmbrelNet.GameServer;

/// <summary>Tells the server the account's birth date or progression level, as soon as the game knows them.</summary>
[SfcRequest("c.gi")]
[IsCritical(CriticalLevel.Low)]
public sealed class UpdateUserInfoRequest : SfcRequest<UpdateUserInfoResponse>
{
    /// <summary>Unix milliseconds.</summary>
    [SfcParameter("b", optional: true)]
    public long? AccountBirthDate { get; set; }

    [SfcParameter("pl", optional: true)]
    public long? AccountProgressionLevel { get; set; }
}

[SfcResponse("c.gi")]
public sealed class UpdateUserInfoResponse : SfcResponse;
