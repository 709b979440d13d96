namespace Kelvar;

/// <summary>Where an offer was shown.</summary>
public enum PurchaseEntryPoint
{
    Invalid = -1,
    RuneShop = 0,
    OutOfCurrency = 1,
    Popup = 2,
    LevelUpOffer = 3,
    Offers = 4,
    Quests = 5,
    Drafts = 6,
}

/// <summary>How a purchase ended.</summary>
public enum PurchaseResult
{
    Purchase = 0,
    Purchase_Failure = 1,
    Purchase_Cancelled = 2,
}

/// <summary>The kinds of things for sale.</summary>
public enum IapType
{
    Invalid = -1,
    dollar_pack = 0,
    rune_pack = 1,
    chest_pack = 2,
    draft_meter_upsell = 3,
}

/// <summary>The steps towards a subscription.</summary>
public enum IapAnalyticsAction
{
    View = 0,
    Clicks = 1,
    Purchase = 2,
}

/// <summary>Where the subscription was offered.</summary>
public enum SubscriptionPurchaseEntryPoint
{
    Renewal = 0,
    RuneCollector = 1,
    RuvadaVevu = 2,
    Store = 3,
    Duties = 4,
    Cheat = 5,
    BookOfDragons = 6,
    Roster = 7,
    FreeTrialCloseRuneCollector = 8,
    FreeTrialCloseRuvadaVevu = 9,
    FreeTrialCloseStore = 10,
    FreeTrialCloseDuties = 11,
    FreeTrialCloseBookOfDragons = 12,
    FreeTrialCloseRoster = 13,
    FreeTrialHomeView = 14,
    FreeTrialNowPaying = 15,
    EarlyAccess = 16,
    TieredQuests = 17,
}
