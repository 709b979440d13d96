/*
 * Lists the rights that GuildRole and GetGuildRoleResponse carry in Permissions, each tied to its
 * name on the wire. The converter sits on the enum itself, so it also applies to the elements of
 * those lists. A member can be renamed in C# without touching the payload, but its WireName string
 * has to stay as the server knows it.
 */
using System.Text.Json.Serialization;
using OmbrelNet.Framework;

namespace OmbrelNet.WebServices;

/// <summary>What a role in a guild may allow.</summary>
[JsonConverter(typeof(WireCodeConverter<GuildPermission>))]
public enum GuildPermission
{
    /// <summary>
    /// This is 0 and there is no None, so a default value reads as this right; ask with Contains
    /// and not with FirstOrDefault.
    /// </summary>
    [WireName("VIEW_GUILD_MEMBERS_PROFILE")]
    ViewGuildMembersProfile = 0,

    [WireName("EDIT_GUILD_SETTINGS")]
    EditGuildSettings = 1,

    [WireName("CHAT_WITHIN_GUILD")]
    ChatWithinGuild = 2,

    [WireName("VIEW_GUILD_MEMBERS_LIST")]
    ViewGuildMembersList = 3,

    [WireName("PROMOTE_DEMOTE_OTHER_GUILD_MEMBERS")]
    PromoteDemoteOtherGuildMembers = 4,

    [WireName("REMOVE_PLAYER_FROM_GUILD")]
    RemovePlayerFromGuild = 5,

    [WireName("ACCEPT_REFUSE_GUILD_JOIN_REQUESTS")]
    AcceptRefuseGuildJoinRequests = 6,

    [WireName("PROMOTE_OTHER_MEMBER_TO_LEADER")]
    PromoteOtherMemberToLeader = 7,

    [WireName("DELETE_GUILD")]
    DeleteGuild = 8,

    [WireName("INVITE_PLAYERS_GUILD_OPEN_TO_ALL")]
    InvitePlayersGuildOpenToAll = 9,

    [WireName("UPDATE_GUILD_BASIC_INFORMATION")]
    UpdateGuildBasicInformation = 10,

    [WireName("GIFTING_RESOURCES")]
    GiftingResources = 11,

    [WireName("INVITE_PLAYERS_GUILD_INVITE_ONLY")]
    InvitePlayersGuildInviteOnly = 12,

    [WireName("LEAVE_GUILD")]
    LeaveGuild = 13,

    [WireName("BAN_UNBAN_PLAYERS")]
    BanUnbanPlayers = 14,
}
