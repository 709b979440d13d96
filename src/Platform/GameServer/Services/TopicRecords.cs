/*
 * Defines the messages for named channels: joining, leaving, listing, counting, publishing, and
 * the notices the server pushes about them. Each request names its response as type argument, and
 * both carry the same wire code, so the two codes have to change together. The server events have
 * codes of their own and answer no request. The types only hold data; a property travels under the
 * short key in its attribute, and a channel's key is "k" in each message that names one.
 */
using OmbrelNet.Framework;

namespace OmbrelNet.GameServer;

/// <summary>Joins a named channel, which is made when it is not there.</summary>
[SfcRequest("c.blc")]
public sealed class TopicCreateAndSubscribeRequest : SfcRequest<TopicCreateAndSubscribeResponse>
{
    [SfcParameter("k")]
    public string? TopicKey { get; set; }

    /// <summary>
    /// Null means that the caller states no limit; the key may then be absent from the message.
    /// </summary>
    [SfcParameter("l", optional: true)]
    public long? MaxUsersCount { get; set; }
}

[SfcResponse("c.blc")]
public sealed class TopicCreateAndSubscribeResponse : SfcResponse;

[SfcRequest("c.ble")]
public sealed class TopicDoExistsRequest : SfcRequest<TopicDoExistsResponse>
{
    [SfcParameter("k")]
    public string? TopicKey { get; set; }
}

[SfcResponse("c.ble")]
public sealed class TopicDoExistsResponse : SfcResponse
{
    [SfcParameter("e")]
    public bool IsTopicExists { get; set; }
}

/// <summary>
/// The code is one letter longer than c.bll, which asks for the list of channels.
/// </summary>
[SfcRequest("c.bllv")]
public sealed class TopicUnsubscribeRequest : SfcRequest<TopicUnsubscribeResponse>
{
    [SfcParameter("k")]
    public string? TopicKey { get; set; }
}

[SfcResponse("c.bllv")]
public sealed class TopicUnsubscribeResponse : SfcResponse;

[SfcRequest("c.bll")]
public sealed class TopicListRequest : SfcRequest<TopicListResponse>;

[SfcResponse("c.bll")]
public sealed class TopicListResponse : SfcResponse
{
    [SfcParameter("l")]
    public List<Topic>? TopicsList { get; set; }
}

[SfcRequest("c.blu")]
public sealed class TopicListUsersRequest : SfcRequest<TopicListUsersResponse>
{
    [SfcParameter("k")]
    public string? TopicKey { get; set; }
}

[SfcResponse("c.blu")]
public sealed class TopicListUsersResponse : SfcResponse
{
    [SfcParameter("a")]
    public List<long>? AccountIds { get; set; }
}

[SfcRequest("c.bls")]
public sealed class TopicPublishMessageRequest : SfcRequest<TopicPublishMessageResponse>
{
    [SfcParameter("k")]
    public string? TopicKey { get; set; }

    [SfcParameter("m")]
    public GameServerMap? Message { get; set; }
}

[SfcResponse("c.bls")]
public sealed class TopicPublishMessageResponse : SfcResponse
{
    /// <summary>
    /// No check here turns false into an error, so the publisher has to read this flag to learn
    /// that the channel was missing.
    /// </summary>
    [SfcParameter("e")]
    public bool IsTopicExists { get; set; }
}

[SfcRequest("c.bli")]
public sealed class TopicSizeRequest : SfcRequest<TopicSizeResponse>
{
    [SfcParameter("k")]
    public string? TopicKey { get; set; }
}

[SfcResponse("c.bli")]
public sealed class TopicSizeResponse : SfcResponse
{
    [SfcParameter("sz")]
    public long Size { get; set; }
}

/// <summary>
/// Has no wire code because it travels only inside the list response.
/// </summary>
public sealed class Topic
{
    [SfcParameter("k")]
    public string? TopicKey { get; set; }

    [SfcParameter("t")]
    public string? TopicType { get; set; }
}

[SfcServerEvent("c.blsr")]
public sealed class TopicPublishMessageReceived : SfcServerEvent
{
    [SfcParameter("k")]
    public string? TopicKey { get; set; }

    [SfcParameter("m")]
    public GameServerMap? Message { get; set; }

    [SfcParameter("a")]
    public long SenderAccountId { get; set; }
}

[SfcServerEvent("c.blrj")]
public sealed class TopicSubscribeReceived : SfcServerEvent
{
    [SfcParameter("k")]
    public string? TopicKey { get; set; }

    /// <summary>
    /// Keys count only within their own message: "a" is a single account here and a list of
    /// accounts in TopicListUsersResponse.
    /// </summary>
    [SfcParameter("a")]
    public long SubscribingAccountId { get; set; }
}

[SfcServerEvent("c.blrl")]
public sealed class TopicUnsubscribeReceived : SfcServerEvent
{
    [SfcParameter("k")]
    public string? TopicKey { get; set; }

    [SfcParameter("a")]
    public long UnsubscribingAccountId { get; set; }
}

[SfcServerEvent("c.blrd")]
public sealed class TopicDeleted : SfcServerEvent
{
    [SfcParameter("k")]
    public string? TopicKey { get; set; }
}
