/*
 * Holds the payloads for handing over the leadership, changing a member's role and reading roles
 * with their permissions. GuildRoleId names a role throughout, but in the answers it travels as
 * collectionWebResourceId. The two changes report a FailureReason, while the two readings have
 * none.
 */
using System.Text.Json.Serialization;
using OmbrelNet.Framework;

namespace OmbrelNet.WebServices;

public sealed class TransferGuildMastershipBody
{
    public long AccountId { get; set; }
}

[NullablePayloadData]
public sealed class TransferGuildMastershipResponse
{
    [JsonPropertyName("failureReasonCode")]
    public FailureReasonCode FailureReason { get; set; }

    [JsonConverter(typeof(WireCodeConverter<FailureReasonCode>))]
    public enum FailureReasonCode
    {
        None = 0,

        [WireName("g")]
        PlayerNotInGuild = 1,

        [WireName("m")]
        IsNotAuthorized = 2,

        [WireName("e")]
        IsCallerAccountId = 3,
    }
}

public sealed class ChangeGuildRoleBody
{
    public long AccountId { get; set; }

    public long GuildRoleId { get; set; }
}

public sealed class ChangeGuildRoleResponse
{
    [JsonPropertyName("failureReasonCode")]
    public FailureReasonCode FailureReason { get; set; }

    /// <summary>
    /// The codes g and m also occur in TransferGuildMastershipResponse with other numbers: g is 3
    /// here and 1 there, m is 1 here and 2 there. Casting one enum to the other would change the
    /// reason.
    /// </summary>
    [JsonConverter(typeof(WireCodeConverter<FailureReasonCode>))]
    public enum FailureReasonCode
    {
        None = 0,

        [WireName("m")]
        IsNotAuthorized = 1,

        [WireName("x")]
        UnknownRoleId = 2,

        [WireName("g")]
        UserNotInGuild = 3,

        [WireName("r")]
        SameRoleOrHigherHierarchy = 4,

        [WireName("h")]
        MemberHierarchyIsHigher = 5,
    }
}

public sealed class GetGuildRoleBody
{
    public long GuildRoleId { get; set; }
}

public sealed class GetGuildRoleResponse
{
    /// <summary>
    /// Without this name the id would not be found in the payload and would stay 0.
    /// </summary>
    [JsonPropertyName("collectionWebResourceId")]
    public long GuildRoleId { get; set; }

    public List<GuildPermission> Permissions { get; set; } = [];

    public string? RoleName { get; set; }

    public int RoleHierarchyOrder { get; set; }
}

/// <summary>
/// GuildRole repeats the fields of GetGuildRoleResponse without a common base, so a new role field
/// goes into both.
/// </summary>
public sealed class GetGuildRolesResponse
{
    public List<GuildRole> CollectionData { get; set; } = [];
}

/// <summary>A role that members can have, and what it allows.</summary>
public sealed class GuildRole
{
    [JsonPropertyName("collectionWebResourceId")]
    public long GuildRoleId { get; set; }

    public List<GuildPermission> Permissions { get; set; } = [];

    public string? RoleName { get; set; }

    public int RoleHierarchyOrder { get; set; }
}
