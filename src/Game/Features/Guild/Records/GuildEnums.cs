namespace Social;

/// <summary>What a player is in a guild.</summary>
public enum Rank
{
    Leader = 0,
    Member = 1,
}

/// <summary>Why a guild stands in the browser.</summary>
public enum GuildEntryType
{
    Suggested = 0,
    JoinRequested = 1,
    Invited = 2,
}

/// <summary>Which texts of a guild a report is about.</summary>
public enum ReportTarget
{
    None = -1,
    Alias = 0,
    Description = 1,
    Both = 2,
}

/// <summary>What the guild screens tell the player has gone wrong. The game's own errors about guilds are in the same order.</summary>
public enum GuildErrorType
{
    Default = 0,
    AliasTaken = 1,
    JoinLimitReached = 2,
    UserAlreadyInAnotherGuild = 3,
    GuildNotEmpty = 4,
    AliasTooSmall = 5,
    AcceptInviteGuildMaster = 6,
    AcceptInviteGuildNotFound = 7,
    AcceptInviteInvitationNotFound = 8,
    AcceptInviteJoinLimit = 9,
    AcceptInviteFull = 10,
    AcceptInviteConcurrent = 11,
    AcceptJoinGuildFull = 12,
    AcceptJoinNotFound = 13,
    AcceptJoinInternalError = 14,
}
