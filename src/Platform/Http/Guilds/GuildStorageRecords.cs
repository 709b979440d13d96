/*
 * Reads JSON documents that guilds share, either one by its key or several by lists of guild ids
 * and keys. The answer for several groups them by guild and has no failure reason, so a caller has
 * to look for the guild and key wanted. The answer for one has a reason, which
 * GuildStorageValidators examines.
 */
using System.Text.Json.Nodes;
using System.Text.Json.Serialization;
using OmbrelNet.Framework;

namespace OmbrelNet.WebServices;

public sealed class GetGuildOnlineStorageBody
{
    public string Key { get; set; } = "";
}

public sealed class GetGuildOnlineStorageResponse
{
    public string? Key { get; set; }

    public long? ContentVersion { get; set; }

    /// <summary>
    /// A JsonObject can have only one parent, so clone it before adding it to another JSON tree.
    /// </summary>
    public JsonObject? Content { get; set; }

    /// <summary>
    /// The key is failureCodeReason here, not failureReasonCode as in other guild answers. With the
    /// usual name a refusal sent under this key would read as None.
    /// </summary>
    [JsonPropertyName("failureCodeReason")]
    public FailureReasonCode FailureReason { get; set; }

    [JsonConverter(typeof(WireCodeConverter<FailureReasonCode>))]
    public enum FailureReasonCode
    {
        None = 0,

        [WireName("g")]
        NotInGuild = 1,

        [WireName("k")]
        KeyDoesNotExist = 2,
    }
}

public sealed class GetGuildOnlineStoragesBody
{
    /// <summary>
    /// The wire names of both lists are singular, though each holds a JSON array.
    /// </summary>
    [JsonPropertyName("guildId")]
    public List<long> GuildIdList { get; set; } = [];

    [JsonPropertyName("key")]
    public List<string> KeyList { get; set; } = [];
}

public sealed class GetGuildOnlineStoragesResponse
{
    public List<GuildOnlineCollectionData> CollectionData { get; set; } = [];
}

/// <summary>The documents of one guild.</summary>
public sealed class GuildOnlineCollectionData
{
    [JsonPropertyName("collectionWebResourceId")]
    public long GuildId { get; set; }

    public List<GuildOnlineStorageData> Storages { get; set; } = [];
}

/// <summary>A document that a guild shares.</summary>
public sealed class GuildOnlineStorageData
{
    public string? Key { get; set; }

    public long ContentVersion { get; set; }

    public JsonObject? Content { get; set; }
}
