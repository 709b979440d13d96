using OmbrelNet.Framework;

namespace OmbrelNet.GameServer;

/// <summary>Asks the game server for its time.</summary>
[SfcRequest("c.gt")]
public sealed class TimeRequest : SfcRequest<TimeResponse>
{
    public override bool RequiresLogin => false;
}

[SfcResponse("c.gt")]
public sealed class TimeResponse : SfcResponse
{
    /// <summary>Unix milliseconds.</summary>
    [SfcParameter("t")]
    public long Time { get; set; }
}
