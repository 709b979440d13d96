/*
 * Declares what travels between the client and the chat service: requests, their answers, and
 * events that the server pushes. Each request names its answer's class as its type argument, and
 * both carry the same wire name, so the two must change together. Answers built on BaseResponse
 * turn a refusal into an error while they are validated. Lines of a channel arrive as message
 * events, alone or in the lists of a history page, and ChatMessage.Create makes both into the
 * messages that the client shows.
 */
using OmbrelNet.Framework;
using OmbrelNet.GameServer;

namespace OmbrelNet.Chat;

public enum ResultCode
{
    /// <summary>
    /// Success is also the enum's default value, so an answer whose Result was never set passes as
    /// successful.
    /// </summary>
    [WireName("S")] Success = 0,
    [WireName("X")] ExpiredToken = 1,
    [WireName("T")] InvalidToken = 2,
    [WireName("W")] MissingRights = 3,
}

/// <summary>An answer of the chat service, which may be a refusal.</summary>
public abstract class BaseResponse : SfcResponse
{
    [SfcParameter("r")] public ResultCode Result { get; set; }

    /// <summary>
    /// The result code is judged before the base check, which runs for Success only. An answer with
    /// the wire name "W", for instance, gives MissingRights, so Error receives an exception with
    /// that code and the answer is invalid.
    /// </summary>
    public override bool IsValid()
    {
        if (Result == ResultCode.Success)
        {
            return base.IsValid();
        }

        Error = new ChatRequestInvalidException(Result);
        return false;
    }
}

/// <summary>Names all channels that are listened to from now on, by their access keys.</summary>
[SfcRequest("c.fsc")]
public sealed class SubscribeToChannelRequest : SfcRequest<SubscribeToChannelResponse>
{
    [SfcParameter("cr")] public List<string> Tokens { get; set; } = [];
}

[SfcResponse("c.fsc")]
public sealed class SubscribeToChannelResponse : BaseResponse;

[SfcRequest("c.fpm")]
public sealed class PostMessageRequest : SfcRequest<PostMessageResponse>
{
    [SfcParameter("t")] public string ChannelToken { get; set; } = "";
    [SfcParameter("m")] public string Message { get; set; } = "";
    [SfcParameter("l", optional: true)] public string? Language { get; set; }
}

[SfcResponse("c.fpm")]
public sealed class PostMessageResponse : BaseResponse
{
    [SfcParameter("i")] public Guid Identifier { get; set; }
}

/// <summary>The page itself comes after the answer, as a <see cref="GetMessageHistoryResult"/>.</summary>
[SfcRequest("c.fmh")]
public sealed class GetMessageHistoryRequest : SfcRequest<GetMessageHistoryResponse>
{
    [SfcParameter("t")] public string ChannelToken { get; set; } = "";
    [SfcParameter("pt", optional: true)] public string? PaginationToken { get; set; }
}

[SfcResponse("c.fmh")]
public sealed class GetMessageHistoryResponse : BaseResponse;

[SfcServerEvent("c.fhm")]
public sealed class GetMessageHistoryResult : SfcServerEvent
{
    /// <summary>
    /// ChatLogPage reads null as an empty token, which means there is no further page. It also
    /// drops the token when both lists are empty.
    /// </summary>
    [SfcParameter("pt", optional: true)] public string? PaginationToken { get; set; }
    /// <summary>
    /// User and system lines come in separate lists. ChatLogPage joins them and sorts by
    /// DatePosted; the sort is stable, so on equal dates user lines stand before system lines.
    /// </summary>
    [SfcParameter("ml")] public List<UserMessageEvent> UserMessages { get; set; } = [];
    [SfcParameter("sml")] public List<SystemMessageEvent> SystemMessages { get; set; } = [];
}

[SfcRequest("c.frm")]
public sealed class ReportMessageRequest : SfcRequest<ReportMessageResponse>
{
    [SfcParameter("m")] public Guid MessageId { get; set; }

    /// <summary>The id of the channel, not its key.</summary>
    [SfcParameter("cr")] public string ChannelToken { get; set; } = "";
    [SfcParameter("c")] public string Category { get; set; } = "";
    [SfcParameter("d")] public string AdditionalInfo { get; set; } = "";
}

/// <summary>
/// Derives from SfcResponse directly, so unlike the other answers here it has no result code to
/// check.
/// </summary>
[SfcResponse("c.frm")]
public sealed class ReportMessageResponse : SfcResponse;

/// <summary>A line of a channel, as it is pushed and as it stands in the history.</summary>
public abstract class MessageEvent : SfcServerEvent
{
    /// <summary>
    /// ChatMessage compares by this identifier alone, so a line that was pushed and comes again in
    /// the history counts as the same message.
    /// </summary>
    [SfcParameter("i")] public Guid Identifier { get; set; }
    [SfcParameter("cr")] public string Channel { get; set; } = "";
    [SfcParameter("d")] public DateTimeOffset DatePosted { get; set; }
}

[SfcServerEvent("c.fum")]
public sealed class UserMessageEvent : MessageEvent
{
    [SfcParameter("sa")] public long Sender { get; set; }
    [SfcParameter("m")] public string Text { get; set; } = "";
}

[SfcServerEvent("c.fsm")]
public sealed class SystemMessageEvent : MessageEvent
{
    /// <summary>
    /// Selects the content class in SystemMessageParser. The same key "t" holds the channel's token
    /// in the requests, so a key has meaning only within its own record.
    /// </summary>
    [SfcParameter("t")] public string Type { get; set; } = "";
    [SfcParameter("p")] public GameServerMap Payload { get; set; } = [];
}
