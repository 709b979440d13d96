/*
 * Carries the query for the guild's chat room and its answer. The body is empty, so nothing in it
 * names a guild. A caller reads FailureReason first and then ChannelInfo, which may be null.
 */
using System.Text.Json.Serialization;
using OmbrelNet.Framework;

namespace OmbrelNet.WebServices;

public sealed class GetGuildChatChannelBody;

public sealed class GetGuildChatChannelResponse
{
    [JsonPropertyName("guildChatRoomInfo")]
    public GuildChatChannelInfo? ChannelInfo { get; set; }

    /// <summary>
    /// None is the default, so an answer without this field reads as no refusal.
    /// </summary>
    [JsonPropertyName("failureReasonCode")]
    public FailureReasonCode FailureReason { get; set; }

    [JsonConverter(typeof(WireCodeConverter<FailureReasonCode>))]
    public enum FailureReasonCode
    {
        None = 0,

        [WireName("g")]
        NotInAGuild = 1,

        [WireName("n")]
        InvalidPermission = 2,
    }
}

/// <summary>The guild's chat room, and the right to enter it.</summary>
public sealed class GuildChatChannelInfo
{
    [JsonPropertyName("guildChatRoom")]
    public string? ChannelId { get; set; }

    [JsonPropertyName("guildChatRoomToken")]
    public string? AccessToken { get; set; }

    [JsonPropertyName("writeRight")]
    public bool CanWrite { get; set; }

    /// <summary>
    /// Counted in milliseconds, as the JSON name says and the C# name does not.
    /// </summary>
    [JsonPropertyName("expirationDateInMillis")]
    public long ExpirationTimestamp { get; set; }
}
