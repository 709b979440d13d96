using System.Globalization;
using Kelvar.Core;
using Kelvar.Engine;
using OmbrelNet.Chat;
using OmbrelNet.Framework;
using Social;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>What the badges count: in red what is new or ready, in green what the player could afford to do.</summary>
public sealed class NotificationModel : IModel
{
    public const int MaxNotificationsDisplayed = 9;

    public const string MailPlace = "mail";
    public const string QuestsPlace = "quests";
    public const string DragonsFlyingIn = "flown in";

    private const string LastSavedMessageKey = "LastSavedMessage";
    private const string LastSavedMessageTimeKey = "LastSavedMessageTime";
    private const string LastAlphaEventSeenKey = "LastAlphaEventSeen";
    private const string LastAlphaEventStateKey = "LastAlphaEventState";
    private const string SeenKey = "Seen_";
    private const string NewDragons = "dragons";
    private const string BookGifts = "book";
    private const string FreeDefenders = "defenders";
    private const string ArenaShop = "shop";

    /// <summary>Whoever has seen these is done with them. Everything else still waits to be collected or decided.</summary>
    private static readonly string[] OnlyNews = [NewDragons, DragonsFlyingIn, "duels", "log", ArenaShop, "chat"];

    private readonly DateTimeOffset _start = FrameTime.Provider.GetUtcNow();

    public readonly BusEvent RefreshChatNotifications = new();
    public readonly BusEvent RefreshWorldAlphaNotifications = new();

    /// <summary>What the player has seen has changed, and isn't on the disk yet.</summary>
    public readonly BusEvent OnMessagesDirty = new();

    public int RosterGreenBadgeCount { get; set; }
    public int RosterTabRedBadgeCount { get; set; }
    public int RosterTabGreenBadgeCount { get; set; }
    public int BookTabRedBadgeCount { get; set; }
    public int BookTabGreenBadgeCount { get; set; }
    public int BuildingsRedBadgeCount { get; set; }
    public int EggsRedBadgeCount { get; set; }
    public int MissionsRedBadgeCount { get; set; }
    public int QuestsRedBadgeCount { get; set; }
    public int HomeGreenBadgeCount { get; set; }

    /// <summary>They are part of what the home tab counts in green.</summary>
    public int AffordableUpgradeCount { get; set; }

    public int MarketRedBadgeCount { get; set; }
    public int MarketGreenBadgeCount { get; set; }
    public int ArenaLogBadgeCount { get; set; }
    public int DefensiveTeamBadgeCount { get; set; }
    public int PathOfGloryBadgeCount { get; set; }
    public int ArenaShopBadgeCount { get; set; }
    public int ArenaDuelBadgeCount { get; set; }
    public int ArenaSeasonBadgeCount { get; set; }
    public int WorldAlphaRedBadgeCount { get; set; }
    public int GuildRedBadgeCount { get; set; }
    public int ChatRedBadgeCount { get; set; }

    /// <summary>None once the player has looked at all that has come.</summary>
    public int MailRedBadgeCount { get; set; }

    /// <summary>What the badge of the raid is about: which one, and how it stands.</summary>
    public string WorldAlphaNews { get; set; } = "";

    /// <summary>Since when the badge of the arena's shop counts. The player may look at what has come there without passing through the arena.</summary>
    public long ArenaShopSeen { get; set; }

    /// <summary>Whether a draw that brings trust is running.</summary>
    public bool IsMarketTrustEvent { get; set; }

    /// <summary>The id of the last message of the guild's chat that was read on this device; empty when none was.</summary>
    public string LastChatMessageSeen => EnginePreferences.GetString(LastSavedMessageKey);

    /// <summary>
    /// When it was written. The message itself may be gone: the moderators take some away, and another guild has others. Where none was read yet,
    /// what the guild wrote before the game was started isn't news.
    /// </summary>
    public DateTimeOffset LastChatMessageTime =>
        DateTimeOffset.TryParse(EnginePreferences.GetString(LastSavedMessageTimeKey), CultureInfo.InvariantCulture, out var time) ? time : _start;

    /// <summary>The id of the last raid that was seen on this device.</summary>
    public string LastAlphaEventSeen => EnginePreferences.GetString(LastAlphaEventSeenKey);

    /// <summary>How that raid stood then.</summary>
    public int LastAlphaEventState => EnginePreferences.GetInt(LastAlphaEventStateKey);

    public bool DirtyLastMessageSeen { get; set; }

    public int RosterRedBadgeCount => RosterTabRedBadgeCount + BookTabRedBadgeCount;

    public int HomeRedBadgeCount => BuildingsRedBadgeCount + EggsRedBadgeCount + MissionsRedBadgeCount + QuestsRedBadgeCount;

    public int ArenaRedBadgeCount => ArenaDuelBadgeCount + ArenaSeasonBadgeCount;

    public (string Kind, int Count)[] RosterTabCounts => [(NewDragons, RosterTabRedBadgeCount), (BookGifts, BookTabRedBadgeCount)];

    public (string Kind, int Count)[] HomeTabCounts =>
        [("buildings", BuildingsRedBadgeCount), ("eggs", EggsRedBadgeCount), ("missions", MissionsRedBadgeCount), ("quests", QuestsRedBadgeCount)];

    public (string Kind, int Count)[] MarketTabCounts => [("draws", MarketRedBadgeCount)];

    public (string Kind, int Count)[] GuildTabCounts =>
        [("chat", ChatRedBadgeCount), ("raid " + WorldAlphaNews, WorldAlphaRedBadgeCount), ("invitations", GuildRedBadgeCount)];

    public (string Kind, int Count)[] ArenaTabCounts =>
    [
        ("duels", ArenaDuelBadgeCount),
        ("season", ArenaSeasonBadgeCount),
        ("log", ArenaLogBadgeCount),
        (FreeDefenders, DefensiveTeamBadgeCount),
        ("road", PathOfGloryBadgeCount),
        ($"{ArenaShop} {ArenaShopSeen}", ArenaShopBadgeCount),
    ];

    public static string GetDisplayedNotificationValue(int count) =>
        count > MaxNotificationsDisplayed ? $"{MaxNotificationsDisplayed}+" : count.ToString(CultureInfo.InvariantCulture);

    public void UpdateChatMessageSeen(ChatMessage message)
    {
        if (message.Identifier.ToString() != LastChatMessageSeen)
        {
            EnginePreferences.Set(LastSavedMessageKey, message.Identifier.ToString());
            EnginePreferences.Set(LastSavedMessageTimeKey, message.DatePosted.ToString("O", CultureInfo.InvariantCulture));
            MarkAsDirty();
        }

        if (ChatRedBadgeCount != 0)
        {
            RefreshChatNotifications.Invoke();
        }
    }

    public void UpdateAlphaEventSeen(string id, int state)
    {
        if (id != LastAlphaEventSeen || state != LastAlphaEventState)
        {
            EnginePreferences.Set(LastAlphaEventSeenKey, id);
            EnginePreferences.Set(LastAlphaEventStateKey, state);
            MarkAsDirty();
        }

        if (WorldAlphaRedBadgeCount != 0)
        {
            RefreshWorldAlphaNotifications.Invoke();
        }
    }

    /// <summary>Remembers how much of each kind the player has found at a place. New dragons are told apart by themselves.</summary>
    public void NoteSeen(string place, (string Kind, int Count)[] counts)
    {
        var seen = counts.Where(static part => part.Kind is not (NewDragons or DragonsFlyingIn)).ToDictionary(static part => part.Kind, static part => part.Count);
        if (!seen.ToHashSet().SetEquals(GetSeen(place)))
        {
            SocialManager.Services.SetPreference(SeenKey + place, seen);
        }
    }

    /// <summary>What has come to that place since.</summary>
    public int CountNews(string place, (string Kind, int Count)[] counts)
    {
        var seen = GetSeen(place);
        return Count(counts, part => Math.Max(part.Count - seen.GetValueOrDefault(part.Kind), 0));
    }

    /// <summary>How much there is that a look alone doesn't settle.</summary>
    public static int CountLeft((string Kind, int Count)[] counts) => Count(counts, static part => IsOnlyNews(part.Kind) ? 0 : GetLeft(part));

    /// <summary>What is left there, and what only wants to be seen. So the number doesn't leap when a look at the place, or at another one, turns it from one to the other.</summary>
    public int CountWaiting(string place, (string Kind, int Count)[] counts)
    {
        var seen = GetSeen(place);
        return Count(counts, part => IsOnlyNews(part.Kind) ? Math.Max(part.Count - seen.GetValueOrDefault(part.Kind), 0) : GetLeft(part));
    }

    /// <summary>Whether a place is the first that has news. The others wait until the player has been there, so that he sees at once where to begin.</summary>
    /// <param name="news">What has come there, if it may not be counted yet.</param>
    public bool Calls(string place, int news = 0)
    {
        (string Place, int News)[] places =
        [
            (MailPlace, MailRedBadgeCount),
            (QuestsPlace, QuestsRedBadgeCount),
            OfTab("arena", ArenaTabCounts),

            // A newcomer hears nothing of these, and they mustn't keep the others quiet. He has no guild yet.
            OfTab("roster", RosterTabCounts),
            OfTab("shop", MarketTabCounts),

            // In a lively chat there is always something new.
            OfTab("guild", GuildTabCounts),
        ];
        return places.FirstOrDefault(each => each.News > 0 || (each.Place == place && news > 0)).Place == place;

        (string Place, int News) OfTab(string tab, (string Kind, int Count)[] counts) => (tab, CountNews(tab, counts));
    }

    /// <summary>Chat, raid and the arena's invitations are counted when they change, and so keep their counts.</summary>
    public void Clear()
    {
        RosterGreenBadgeCount = RosterTabRedBadgeCount = RosterTabGreenBadgeCount = 0;
        BookTabRedBadgeCount = BookTabGreenBadgeCount = 0;
        BuildingsRedBadgeCount = EggsRedBadgeCount = MissionsRedBadgeCount = QuestsRedBadgeCount = HomeGreenBadgeCount = AffordableUpgradeCount = 0;
        MarketRedBadgeCount = MarketGreenBadgeCount = 0;
        ArenaLogBadgeCount = DefensiveTeamBadgeCount = PathOfGloryBadgeCount = GuildRedBadgeCount = 0;
    }

    private static bool IsOnlyNews(string kind) => Array.Exists(OnlyNews, news => kind.StartsWith(news, StringComparison.Ordinal));

    /// <summary>A team is put together at once, however many places it has.</summary>
    private static int GetLeft((string Kind, int Count) part) => part.Kind == FreeDefenders ? Math.Min(part.Count, 1) : part.Count;

    /// <summary>One thing that has gone doesn't hide another that has come, and a new dragon with its gift in the book is one.</summary>
    private static int Count((string Kind, int Count)[] counts, Func<(string Kind, int Count), int> count)
    {
        var parts = counts.ToLookup(static part => part.Kind == BookGifts, count);
        return Math.Max(parts[true].Sum(), parts[false].Sum());
    }

    private static Dictionary<string, int> GetSeen(string place) =>
        SocialManager.Services.GetPreference<Dictionary<string, int>>(SeenKey + place) ?? [];

    private void MarkAsDirty()
    {
        DirtyLastMessageSeen = true;
        OnMessagesDirty.Invoke();
    }
}
