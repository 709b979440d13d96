/*
 * Carries the requests and replies for sending, listing, reading and consuming mailbox messages.
 * The three send requests take content, dates, priority and reference id from
 * InGameMessagesBaseSendRequest and differ in whom they reach. Listing returns messages with a
 * MsgId, which the read and consume requests then take.
 */
using OmbrelNet.Framework;

namespace OmbrelNet.GameServer;

/// <summary>Puts a message into the mailbox of another player.</summary>
[SfcRequest("c.mn")]
[IsCritical(CriticalLevel.Low)]
public sealed class InGameMessagesSendRequest : InGameMessagesBaseSendRequest<InGameMessagesSendResponse>
{
    /// <summary>
    /// The other two send requests need no target. RefId is made when the object is constructed, so
    /// sending the same object again repeats the id, while a new object gets a new one.
    /// </summary>
    [SfcParameter("t")]
    public long TargetId { get; set; }
}

[SfcResponse("c.mn")]
public sealed class InGameMessagesSendResponse : SfcResponse;

/// <summary>Puts a message into the player's own mailbox.</summary>
[SfcRequest("c.ms")]
[IsCritical(CriticalLevel.Low)]
public sealed class InGameMessagesSendSelfRequest : InGameMessagesBaseSendRequest<InGameMessagesSendSelfResponse>;

[SfcResponse("c.ms")]
public sealed class InGameMessagesSendSelfResponse : SfcResponse;

/// <summary>Puts a message into the mailboxes of all friends.</summary>
[SfcRequest("c.mf")]
[IsCritical(CriticalLevel.Low)]
public sealed class InGameMessagesSendFriendsRequest : InGameMessagesBaseSendRequest<InGameMessagesSendFriendsResponse>;

[SfcResponse("c.mf")]
public sealed class InGameMessagesSendFriendsResponse : SfcResponse;

[SfcRequest("c.mg")]
public sealed class InGameMessagesGetRequest : SfcRequest<InGameMessagesGetResponse>
{
    /// <summary>
    /// Is 0 until the caller sets it; no limit is filled in here.
    /// </summary>
    [SfcParameter("m")]
    public long NumMax { get; set; }

    [SfcParameter("fo", optional: true)]
    public string? Folder { get; set; }
}

[SfcResponse("c.mg")]
public sealed class InGameMessagesGetResponse : SfcResponse
{
    /// <summary>
    /// Sent apart from the list; nothing here compares it with Messages.Count.
    /// </summary>
    [SfcParameter("nm")]
    public int NumMessages { get; set; }

    [SfcParameter("m")]
    public List<InGameMessage> Messages { get; set; } = [];
}

/// <summary>Takes a message out of the mailbox.</summary>
[SfcRequest("c.mc")]
[IsCritical(CriticalLevel.Low)]
public sealed class InGameMessagesConsumeRequest : SfcRequest<InGameMessagesConsumeResponse>
{
    [SfcParameter("id")]
    public long MsgId { get; set; }
}

[SfcResponse("c.mc")]
public sealed class InGameMessagesConsumeResponse : SfcResponse;

/// <summary>
/// Its reply holds no content: that comes in InGameMessage, from the get request.
/// </summary>
[SfcRequest("c.mr")]
public sealed class InGameMessagesReadRequest : SfcRequest<InGameMessagesReadResponse>
{
    [SfcParameter("id")]
    public long MsgId { get; set; }
}

[SfcResponse("c.mr")]
public sealed class InGameMessagesReadResponse : SfcResponse;

public sealed class InGameMessage
{
    [SfcParameter("id")]
    public long MsgId { get; set; }

    [SfcParameter("f")]
    public long FromId { get; set; }

    [SfcParameter("st")]
    public string? Status { get; set; }

    [SfcParameter("p")]
    public long Priority { get; set; }

    /// <summary>
    /// Starts as an empty map, unlike Content of the send requests, which is null until set.
    /// </summary>
    [SfcParameter("c")]
    public GameServerMap Content { get; set; } = [];

    [SfcParameter("dp")]
    public long DatePosted { get; set; }

    [SfcParameter("de")]
    public long DateExpires { get; set; }

    [SfcParameter("fo")]
    public string? Folder { get; set; }
}
