using OmbrelNet.WebServices;

namespace Social;

/// <summary>The guild that a player is in, and as what.</summary>
public sealed record GuildMemberInfo(PublicGuildInfo GuildInfo, Rank Rank);

/// <summary>A guild would like to have the player.</summary>
/// <param name="Inviter">The account that has sent it.</param>
public sealed record GuildInvitationInfo(PublicGuildInfo Guild, long Inviter, long ExpirationDateInMillis);

/// <summary>Somebody would like to join the guild that the player leads.</summary>
public sealed record PlayerJoinRequestInfo(PlayerInfo PlayerInfo, long ExpirationDateInMillis);

/// <summary>The player would like to join a guild.</summary>
public sealed record GuildRequestJoinInfo(PublicGuildInfo Guild, long ExpirationDateInMillis);

/// <summary>What the moderators have last said of a guild's texts.</summary>
public sealed record RefreshGuildTextStateResult(GetGuildChangeStateResponse.State AliasState, GetGuildChangeStateResponse.State DescriptionState);

/// <summary>What the guild editor collects.</summary>
public sealed class EditGuildInfo
{
    public long IconId { get; set; }

    public string Alias { get; set; } = "";

    /// <summary>The code of a country; none for anywhere.</summary>
    public string? Location { get; set; }

    public string Description { get; set; } = "";

    public GuildType Type { get; set; }
}
