namespace Social.Notification;

/// <summary>The player is invited into a guild.</summary>
[NotificationMessage("guild", "1")]
public sealed class GuildInviteRequest : Message
{
    public string GuildId { get; set; } = "";
    public string AccountIdSender { get; set; } = "";
}

/// <summary>The player was removed from a guild.</summary>
[NotificationMessage("guild", "2")]
public sealed class GuildMemberKicked : Message
{
    public string GuildId { get; set; } = "";
}

/// <summary>A guild is no more.</summary>
[NotificationMessage("guild", "3")]
public sealed class GuildDeleted : Message
{
    public string GuildId { get; set; } = "";
}

/// <summary>The moderators have refused the guild's description.</summary>
[NotificationMessage("guild", "4")]
public sealed class GuildDescriptionRefused : Message;

/// <summary>The guild has a new member.</summary>
[NotificationMessage("guild", "5")]
public sealed class GuildMemberJoined : Message
{
    public string NewMemberAccountId { get; set; } = "";
}

/// <summary>The guild has a new leader.</summary>
[NotificationMessage("guild", "6")]
public sealed class GuildMastershipTransfered : Message
{
    public string AccountIdGuildMaster { get; set; } = "";
    public string GuildId { get; set; } = "";
}

/// <summary>A member asks the guild for something.</summary>
[NotificationMessage("guild", "7")]
public sealed class GuildGiftRequest : Message
{
    public string RequestedResourceType { get; set; } = "";
    public string RequestedResourceAmount { get; set; } = "";
    public string AccountIdCreator { get; set; } = "";
    public string GuildGiftId { get; set; } = "";
}

/// <summary>A member has given something.</summary>
[NotificationMessage("guild", "8")]
public sealed class GuildGiftDonation : Message
{
    public string RequestedResourceAmount { get; set; } = "";
    public string AccountIdDonator { get; set; } = "";
    public string GuildGiftId { get; set; } = "";
}

/// <summary>Somebody asks to join the player's guild.</summary>
[NotificationMessage("guild", "9")]
public sealed class GuildJoinRequest : Message
{
    public string AccountIdSender { get; set; } = "";
}

/// <summary>A guild has let the player in.</summary>
[NotificationMessage("guild", "10")]
public sealed class GuildJoinRequestAccepted : Message
{
    public string GuildId { get; set; } = "";
}
