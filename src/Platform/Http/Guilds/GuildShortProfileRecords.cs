/*
 * Asks for brief guild data in batches, either by account or by guild. The entries carry the id
 * that was asked for, AccountId or GuildId, so match results by id and not by position. Each body
 * builds its queue with its own limit of 100.
 */
using System.Text.Json.Serialization;
using Ombrel.Support;

namespace OmbrelNet.WebServices;

public sealed class GuildShortProfileBody
{
    public const int GuildShortProfileLimit = 100;

    /// <summary>
    /// Without a setter the serializer can only fill this queue, which Populate allows. Code adds
    /// ids to it and cannot replace it.
    /// </summary>
    [JsonObjectCreationHandling(JsonObjectCreationHandling.Populate)]
    public LimitedQueue<long> AccountIds { get; } = new(GuildShortProfileLimit);
}

public sealed class GuildShortProfileResponse
{
    public List<GuildShortProfile> Guilds { get; set; } = [];
}

/// <summary>The guild of one account, in a line.</summary>
public sealed class GuildShortProfile
{
    public long GuildId { get; set; }

    public long AccountId { get; set; }

    public string? GuildAlias { get; set; }

    public long GuildIconId { get; set; }

    public long GuildRoleId { get; set; }

    public bool IsGuildMaster { get; set; }
}

/// <summary>
/// Asks by guild, so the entries give the number of members but no role or mastership, which belong
/// to a single account.
/// </summary>
public sealed class GuildShortProfileBatchBody
{
    public const int ProfileLimit = 100;

    [JsonObjectCreationHandling(JsonObjectCreationHandling.Populate)]
    public LimitedQueue<long> GuildIds { get; } = new(ProfileLimit);
}

public sealed class GuildShortProfileBatchResponse
{
    public List<GuildShortProfileBatch> Guilds { get; set; } = [];
}

/// <summary>One guild, in a line.</summary>
public sealed class GuildShortProfileBatch
{
    public long GuildId { get; set; }

    public string? GuildAlias { get; set; }

    public long GuildIconId { get; set; }

    public int NbrMembers { get; set; }
}
