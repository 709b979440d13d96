using OmbrelNet.Framework;

namespace OmbrelNet.WebServices;

public sealed class AccountGuildInfoBody;

/// <summary>The player's own guild, with what he was asked and has asked himself.</summary>
[Cacheable(Persistence.Session, Scope.User, LoadCondition.OnThrottled, time: 15, cycle: 0)]
public sealed class AccountGuildInfoResponse
{
    public long? GuildId { get; set; }

    public GuildInfo? GuildInfo { get; set; }

    public List<GuildInvitation> GuildInvitations { get; set; } = [];

    public List<JoinRequest> GuildJoinRequests { get; set; } = [];

    public List<RequestSent> GuildJoinRequestSent { get; set; } = [];
}

/// <summary>What the player is in his guild.</summary>
public sealed class GuildInfo
{
    public bool IsGuildMaster { get; set; }

    public string? GuildAlias { get; set; }

    public long GuildIconId { get; set; }

    public long GuildRoleId { get; set; }
}

/// <summary>A guild would like to have the player.</summary>
public sealed class GuildInvitation
{
    public long GuildId { get; set; }

    public string? GuildAlias { get; set; }

    public long GuildIconId { get; set; }

    public long AccountIdSender { get; set; }

    public long ExpirationDateInMillis { get; set; }

    public long CreationDateTimeInMillis { get; set; }
}

/// <summary>Somebody would like to join the player's guild.</summary>
public sealed class JoinRequest
{
    public long ExpirationDateInMillis { get; set; }

    public long CreationDateTimeInMillis { get; set; }

    public long AccountIdSender { get; set; }
}

/// <summary>The player would like to join a guild.</summary>
public sealed class RequestSent
{
    public long ExpirationDateInMillis { get; set; }

    public long CreationDateTimeInMillis { get; set; }

    public long GuildId { get; set; }

    public string? GuildAlias { get; set; }

    public long GuildIconId { get; set; }
}
