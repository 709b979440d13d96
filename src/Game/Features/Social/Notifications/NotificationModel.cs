using System.Globalization;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>What the badges count: in red what is new or ready, in green what the player could afford to do.</summary>
public sealed class NotificationModel : IModel
{
    public const int MaxNotificationsDisplayed = 9;

    public int RosterRedBadgeCount { get; set; }
    public int RosterGreenBadgeCount { get; set; }
    public int RosterTabRedBadgeCount { get; set; }
    public int RosterTabGreenBadgeCount { get; set; }
    public int BookTabRedBadgeCount { get; set; }
    public int BookTabGreenBadgeCount { get; set; }
    public int HomeRedBadgeCount { get; set; }
    public int HomeGreenBadgeCount { get; set; }
    public int MarketRedBadgeCount { get; set; }
    public int MarketGreenBadgeCount { get; set; }
    public int ArenaLogBadgeCount { get; set; }
    public int DefensiveTeamBadgeCount { get; set; }
    public int PathOfGloryBadgeCount { get; set; }
    public int ArenaShopBadgeCount { get; set; }
    public int ArenaRedBadgeCount { get; set; }
    public int WorldAlphaRedBadgeCount { get; set; }
    public int GuildRedBadgeCount { get; set; }
    public int ChatRedBadgeCount { get; set; }

    public int GuildTabCount => ChatRedBadgeCount + WorldAlphaRedBadgeCount + GuildRedBadgeCount;

    public int ArenaTabCount => ArenaRedBadgeCount + ArenaLogBadgeCount + DefensiveTeamBadgeCount + PathOfGloryBadgeCount + ArenaShopBadgeCount;

    public static string GetDisplayedNotificationValue(int count) =>
        count > MaxNotificationsDisplayed ? $"{MaxNotificationsDisplayed}+" : count.ToString(CultureInfo.InvariantCulture);

    /// <summary>Chat, raid and the arena's invitations are counted when they change, and so keep their counts.</summary>
    public void Clear()
    {
        RosterRedBadgeCount = RosterGreenBadgeCount = RosterTabRedBadgeCount = RosterTabGreenBadgeCount = 0;
        BookTabRedBadgeCount = BookTabGreenBadgeCount = 0;
        HomeRedBadgeCount = HomeGreenBadgeCount = 0;
        MarketRedBadgeCount = MarketGreenBadgeCount = 0;
        ArenaLogBadgeCount = DefensiveTeamBadgeCount = PathOfGloryBadgeCount = GuildRedBadgeCount = 0;
    }
}
