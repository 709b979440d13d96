using Kelvar.Core;

namespace Social;

/// <summary>What the guild screens tell each other.</summary>
public sealed class GuildEventBus : SocialEventBus
{
    /// <summary>The id of the emblem that was picked.</summary>
    public readonly BusEvent<long> IconSelected = new();

    public readonly BusEvent<PublicGuildInfo> GuildFound = new();
    public readonly BusEvent GuildJoined = new();

    /// <summary>The periodic read of the player's guild has ended, well or not.</summary>
    public readonly BusEvent GuildRefreshed = new();
}

/// <summary>Opens and closes the panels and popups about guilds.</summary>
public sealed class GuildViewEventBus : SocialEventBus
{
    /// <summary>Asks for whatever the guild tab has to show just now.</summary>
    public readonly BusEvent ShowGuildView = new();

    /// <summary>Payload: whether the lock is seen to open, whether guilds are closed for repairs.</summary>
    public readonly BusEvent<bool, bool> ShowLockedView = new();
    public readonly BusEvent HideLockedView = new();
    public readonly BusEvent ShowGuildBrowserView = new();
    public readonly BusEvent HideGuildBrowserView = new();
    public readonly BusEvent ShowGuildedView = new();
    public readonly BusEvent HideGuildedView = new();
    public readonly BusEvent ShowEditGuildView = new();
    public readonly BusEvent HideEditGuildView = new();
    public readonly BusEvent ShowSelectIconView = new();
    public readonly BusEvent ShowFindGuildView = new();
    public readonly BusEvent ShowInviteMemberView = new();
    public readonly BusEvent<GuildInfo> ShowGuildCreationConfirmationView = new();
    public readonly BusEvent<PublicGuildInfo> ShowProfileView = new();
    public readonly BusEvent HideProfileView = new();
    public readonly BusEvent<PublicGuildInfo> ShowRequestJoinView = new();
    public readonly BusEvent<PublicGuildInfo> ShowReportView = new();
}
