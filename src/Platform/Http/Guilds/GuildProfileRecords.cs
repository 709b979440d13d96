/*
 * Looks up a guild's profile by id or alias; whichever of the two is null is left out of the JSON.
 * The answer names members in two lists, plain ids in MembersAccountIds and roles in
 * AccountIdGuildRoleIds, which are to be joined on AccountId and not on position. It has no
 * failure reason, and its GuildId may be null.
 */
using System.Text.Json.Serialization;
using OmbrelNet.Framework;

namespace OmbrelNet.WebServices;

/// <summary>Names a guild by its id or its alias.</summary>
public sealed class GuildProfileBody
{
    [JsonIgnore(Condition = JsonIgnoreCondition.WhenWritingNull)]
    public long? GuildId { get; set; }

    [JsonIgnore(Condition = JsonIgnoreCondition.WhenWritingNull)]
    public string? GuildAlias { get; set; }
}

public sealed class GuildProfileResponse
{
    public long? GuildId { get; set; }

    /// <summary>
    /// GuildType carries no converter of its own, so it is named here, and another property of that
    /// type needs the same line. An absent type reads as Open.
    /// </summary>
    [JsonConverter(typeof(WireCodeConverter<GuildType>))]
    public GuildType Type { get; set; }

    public bool IsJoinRequestPending { get; set; }

    public string? GuildAlias { get; set; }

    public string? GuildDescription { get; set; }

    public long GuildIconId { get; set; }

    public AliasInformation? AliasInformation { get; set; }

    public List<long> MembersAccountIds { get; set; } = [];

    public long GuildMasterAccountId { get; set; }

    public long CreationDateTimeInMillis { get; set; }

    public string? GuildLocationCode { get; set; }

    public List<AccountIdGuildRoleId> AccountIdGuildRoleIds { get; set; } = [];
}

/// <summary>The role of one member.</summary>
public sealed class AccountIdGuildRoleId
{
    public long AccountId { get; set; }

    public long GuildRoleId { get; set; }
}

/// <summary>How the guild's newest name stands with the moderators.</summary>
public sealed class AliasInformation
{
    /// <summary>
    /// Validated is 0, so an object without this field reads as validated.
    /// </summary>
    public AliasPendingStatus LastAliasPendingStatus { get; set; }

    public int NbrUpdatesRemaining { get; set; }
}

[JsonConverter(typeof(WireCodeConverter<AliasPendingStatus>))]
public enum AliasPendingStatus
{
    [WireName("v")]
    Validated = 0,

    [WireName("p")]
    Pending = 1,

    [WireName("r")]
    Refused = 2,

    [WireName("m")]
    ModeratedByOrvane = 3,

    [WireName("d")]
    Duplicate = 4,

    [WireName("c")]
    ModeratedByCommunitySift = 5,
}
