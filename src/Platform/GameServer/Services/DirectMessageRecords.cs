/*
 * Carries a direct message out to one account and in from another. Both directions use the wire
 * name "a", for the receiver in the request and for the sender in the event.
 */
using OmbrelNet.Framework;

namespace OmbrelNet.GameServer;

/// <summary>Sends a message to a player who is connected now.</summary>
[SfcRequest("c.dl")]
[IsCritical(CriticalLevel.Low)]
public sealed class LocalDirectMessageRequest : SfcRequest<LocalDirectMessageResponse>
{
    [SfcParameter("a")]
    public long AccountId { get; set; }

    [SfcParameter("m")]
    public GameServerMap? Message { get; set; }
}

[SfcResponse("c.dl")]
public sealed class LocalDirectMessageResponse : SfcResponse
{
    /// <summary>
    /// IsValid does not look at this, so a reply can be valid while it is false.
    /// </summary>
    [SfcParameter("c")]
    public bool ReceiverUserConnected { get; set; }
}

[SfcServerEvent("c.dlr")]
public sealed class LocalDirectMessageReceived : SfcServerEvent
{
    [SfcParameter("a")]
    public long SenderAccountId { get; set; }

    [SfcParameter("m")]
    public GameServerMap? Message { get; set; }
}
