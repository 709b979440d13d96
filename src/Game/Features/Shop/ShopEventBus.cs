using Kelvar.Core;

namespace Kelvar;

/// <summary>Everything that can be bought.</summary>
public sealed class ShopEventBus : EventBus
{
    /// <summary>Payload: offerId, parentOfferId, realCashOffer, entryPoint.</summary>
    public readonly BusEvent<string, string?, bool, PurchaseEntryPoint> BuyOffer = new();

    /// <summary>Payload: entryPoint, subscriptionId, callback.</summary>
    public readonly BusEvent<SubscriptionPurchaseEntryPoint, long, Action?> BuySubscription = new();

    /// <summary>Payload: chestId, entryPoint.</summary>
    public readonly BusEvent<string, PurchaseEntryPoint> BuyChest = new();

    /// <summary>Payload: gachaId, multi.</summary>
    public readonly BusEvent<string, bool> BuyGacha = new();

    /// <summary>Payload: gachaId.</summary>
    public readonly BusEvent<string> GachaVideo = new();

    public readonly BusEvent<InterstitialIapParams> BuyInterstitialOffer = new();
    public readonly BusEvent RegisterSeenOffers = new();

    /// <summary>Payload: offerId.</summary>
    public readonly BusEvent<string> RegisterSeenOffer = new();

    public readonly BusEvent ShopUpdated = new();
    public readonly BusEvent MoveSequence = new();
    public readonly BusEvent GachaBought = new();
    public readonly BusEvent GachaVideoWatched = new();
    public readonly BusEvent GachaLoaded = new();
    public readonly BusEvent OffersLoaded = new();
    public readonly BusEvent LoadGachaFromBrimlo = new();

    /// <summary>Payload: draftBoxId, cost.</summary>
    public readonly BusEvent<string, int> BuyDraftBox = new();

    /// <summary>Payload: draftBoxId, cost.</summary>
    public readonly BusEvent<string, int> RefreshDraftBox = new();

    public readonly BusEvent DraftBoxRefreshed = new();
    public readonly BusEvent LoadSections = new();

    /// <summary>Payload: callback.</summary>
    public readonly BusEvent<Action?> ConsumeAndShowNewOffers = new();

    public readonly BusEvent RefreshPvpFeatures = new();
    public readonly BusEvent RefreshDirectChests = new();
    public readonly BusEvent DirectChestsRefreshed = new();

    /// <summary>The traders from afar have told when they have their next gift.</summary>
    public readonly BusEvent NextGiftTold = new();

    /// <summary>Payload: meterProductId.</summary>
    public readonly BusEvent<string> UpsellDraftMeter = new();

    public readonly BusEvent RegisterSeenChests = new();
    public readonly BusEvent ChestSeenRefreshed = new();

    /// <summary>Payload: offerId, callback.</summary>
    public readonly BusEvent<string, Action?> BuyEarlyAccess = new();

    public readonly BusEvent RefreshRunePromos = new();
    public readonly BusEvent UpdateCooldowns = new();

    /// <summary>Payload: rewardId, rewardSequencePayload.</summary>
    public readonly BusEvent<string, RewardSequencePayload> DraftBoxBought = new();
}
