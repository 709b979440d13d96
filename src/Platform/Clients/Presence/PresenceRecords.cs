/*
 * Defines the messages by which PresenceClient tells the own status, names the accounts to follow
 * and hears of their changes.
 */
using OmbrelNet.Framework;

namespace OmbrelNet.Presence;

/// <summary>Tells the own status, which is free text.</summary>
[SfcRequest("c.fcp")]
public sealed class SetPresenceStatusRequest : SfcRequest<SetPresenceStatusResponse>
{
    [SfcParameter("cs")] public string Status { get; set; } = "";
}

[SfcResponse("c.fcp")]
public sealed class SetPresenceStatusResponse : SfcResponse;

/// <summary>Names all accounts whose status is wanted from now on.</summary>
[SfcRequest("c.fcs")]
public sealed class SubscribeToUserStatusRequest : SfcRequest<SubscribeToUserStatusResponse>
{
    /// <summary>
    /// Replaces the earlier list: with 1 and 2 watched, adding 3 sends all three ids.
    /// </summary>
    [SfcParameter("al")] public List<long> AccountIds { get; set; } = [];
}

[SfcResponse("c.fcs")]
public sealed class SubscribeToUserStatusResponse : SfcResponse;

[SfcServerEvent("c.fu")]
public sealed class PresenceStatusChangedEvent : SfcServerEvent
{
    [SfcParameter("r")] public List<PresenceStatus> Status { get; set; } = [];
}

/// <summary>
/// Comes with the server's event, but PresenceClient also makes entries itself when the connection
/// ends.
/// </summary>
public sealed class PresenceStatus
{
    [SfcParameter("a")] public long AccountId { get; set; }
    [SfcParameter("s")] public string Status { get; set; } = "";
}
