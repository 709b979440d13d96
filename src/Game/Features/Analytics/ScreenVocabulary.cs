namespace Kelvar;

/// <summary>The part of the game that the player is in. Like all of these words it is reported by its name.</summary>
public enum TrackingFeature
{
    Invalid = -1,
    Alpha = 0,
    Arena = 1,
    ArenaDefense = 2,
    ArenaShop = 3,
    BookOfDragons = 4,
    Breedery = 5,
    Chat = 6,
    Clan = 7,
    Drafts = 8,
    Exploration = 9,
    Fishery = 10,
    Hatchery = 11,
    Leveling = 12,
    Meadhall = 13,
    Missions = 14,
    News = 15,
    PathOfGlory = 16,
    Quests = 17,
    RepeatableQuest = 18,
    Roster = 19,
    RuneShop = 20,
    Settings = 21,
    QuilletMail = 22,
    Training = 23,
    HallrimProfile = 24,
    Offers = 25,
    Vip = 26,
}

/// <summary>The button through which the player came.</summary>
public enum HudEntryPoint
{
    ThruskHUD = 0,
    DragonsHUD = 1,
    EventQuestHUD = 2,
    DraftHUD = 3,
    ClanHUD = 4,
    ArenaHUD = 5,
    CurrencyHUD = 6,
    SettingsHUD = 7,
    PlayHUD = 8,
    UpsellHUD = 9,
    MessageHUD = 10,
    OffersHUD = 11,
    RunesPromoHUD = 12,
}

/// <summary>Whether a screen came by itself or was chosen.</summary>
public enum ViewType
{
    Default = 0,
    user_select = 1,
}

/// <summary>What the player did with something that was shown.</summary>
public enum Funnel
{
    Views = 0,
    Clicks = 1,
    Sends = 2,
    Scroll = 3,
    Claim = 4,
    Claim_All = 5,
    Pet = 6,
}

/// <summary>The kinds of messages to the player.</summary>
public enum NotifType
{
    news = 0,
    quillet_mail = 1,
    push_notif = 2,
    local_notif = 3,
}
