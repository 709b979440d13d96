using System.Globalization;
using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Kelvar.Shop;
using OmbrelNet.Localization;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>The rules of the shop: what the player gets to see, and how often it can be bought.</summary>
public static class ShopUtil
{
    private static ShopModel Shop => ApplicationFacade.GetModel<ShopModel>();

    private static PlayerModel Player => ApplicationFacade.GetModel<PlayerModel>();

    /// <summary>A boost begins with each draw. 0 when there has been none, or boosts are switched off.</summary>
    public static long GetTrustBoostEndTimestampMilliseconds(IGacha gacha) =>
        OrvaneConfig.LoadedConfig?.GoToGachaConfig is { TrustBoostToggle: true } options
        && ApplicationFacade.GetModel<PlayerModel>().ShopState?.Gachas.Find(state => state.GachaID == gacha.Id) is { PriceList.Count: > 0 } drawn
            ? drawn.PriceList.Max(static price => price.LastBuyTime) + (options.TrustBoostDurationSeconds * TimeModel.SecondsToMsLong)
            : 0;

    public static IBannerableOffer? GetBannerableOffer(string? offerId) => Shop.BannerableOffers.Find(banner => banner.Offer.Id == offerId);

    /// <summary>Means something only for an offer with a limit or with sub-offers. Below 1 it is sold out.</summary>
    public static int GetRemainingPurchaseCount(Offer offer)
    {
        var state = Player.ShopState ?? new();
        var entry = state.Offers.Find(bought => bought.OfferID == offer.Id);
        if (offer.SubOffers is { Count: > 0 } members)
        {
            return entry == null && offer.HasPurchaseLimit ? offer.PurchaseLimit : members.Sum(member => GetRemainingPurchaseCount(member, offer));
        }

        var limit = offer.PurchaseLimit;
        return !offer.HasPurchaseLimit ? 0
            : entry != null ? limit - entry.BuyCount
            : state.DynamicOffers.Find(bought => bought.OfferID == offer.Id) is { } triggered ? (limit * (triggered.DuplicationCount + 1)) - triggered.BuyCount
            : limit - (state.PvpMisc.Concat(state.PvpPool).FirstOrDefault(bought => bought.Id == offer.Id)?.BuyCount ?? 0);
    }

    /// <summary>For one of the offers of a multi-offer.</summary>
    public static int GetRemainingPurchaseCount(Offer offer, Offer parentOffer)
    {
        var entry = Player.ShopState?.Offers.Find(bought => bought.OfferID == parentOffer.Id)?.SubOffers.Find(bought => bought.OfferID == offer.Id);
        return offer.HasPurchaseLimit ? offer.PurchaseLimit - (entry?.BuyCount ?? 0) : 1;
    }

    public static bool IsOfferVisible(string offerId) =>
        GetBannerableOffer(offerId) is { } banner ? IsOfferVisible(banner)
        : Shop.FindSectionOffer(offerId) is { } offer ? IsOfferVisible(offer)
        : offerId == OrvaneConfig.LoadedConfig?.SubscriptionConfig?.SubscriptionPackage || SellsEarlyAccess(offerId);

    public static bool IsOfferVisible(IBannerableOffer bannerable) =>
        !(bannerable.Offer.HasPurchaseLimit || bannerable is MultiOfferBannerableEvent) || GetRemainingPurchaseCount(bannerable.Offer) > 0;

    /// <summary>A desktop has no offer wall.</summary>
    public static bool IsOfferVisible(Offer offer) => offer switch
    {
        { IsOfferwall: true } => false,
        { HasPurchaseLimit: true, HasCooldown: false } => GetRemainingPurchaseCount(offer) > 0,
        _ => !offer.IsVip() || (Player.IsFeatureAvailable(Feature.Subscription) && Player.IsFeatureUnlocked(Feature.Subscription)),
    };

    private static bool SellsEarlyAccess(string productKey) => ApplicationFacade.GetModel<TieredQuestsModel>().BrimloEarlyAccessEvents
        .Exists(sale => sale.EarlyAccess?.RegularProduct?.ProductKey == productKey || sale.EarlyAccess?.VipProduct?.ProductKey == productKey);

    /// <summary>Empty for real money, whose prices only the store can tell.</summary>
    public static string GetPriceText(Offer offer) => offer.Price is { } price ? GetPriceText(price.Amount, price.Currency) : "";

    public static string GetPriceText(double amount, Currency currency) =>
        currency == Currency.Free ? LocalizationManager.GetLocalizedValue("global_shop_daily_summon_button")
        : ToSpriteId(currency) is { } sprite ? string.Create(CultureInfo.InvariantCulture, $"<sprite={sprite}>{Math.Round(amount)}")
        : "";

    public static int? ToSpriteId(Currency currency) => currency switch
    {
        Currency.HardCash => 1,
        Currency.Fish => 2,
        Currency.SoftCash => 3,
        Currency.Medal => 28,
        _ => null,
    };

    public static string GetRemainingOfferText(int offerRemaining) =>
        string.Format(LocalizationManager.GetLocalizedValue("global_shop_remaining_offers_s"), offerRemaining);

    /// <summary>The amount of a resource, or of the first reward of a list; empty for anything else.</summary>
    public static string GetAmountText(string? rewardGuid)
    {
        var reward = RewardsDatabase.Get().GetEntity(rewardGuid);
        return reward?.GetComponent<RewardTypeData>() switch
        {
            { RewardType: RewardType.List } => GetAmountText(reward.GetComponent<ListRewardData>()?.RewardGuids?.FirstOrDefault()),
            { RewardType: RewardType.Resource, Amount: { } amount } => amount.MaxAmount.ToString(CultureInfo.InvariantCulture),
            _ => "",
        };
    }

    /// <summary>0 unless the final price is lower, and also when it is nothing.</summary>
    public static int CalculateDiscountPerc(int originalPrice, int finalPrice) =>
        finalPrice == 0 || finalPrice >= originalPrice ? 0 : (int)((originalPrice - finalPrice) * 100L / originalPrice);

    /// <summary>0 unless the final quantity is higher.</summary>
    public static int CalculateBonusQtyPerc(int originalQty, int finalQty) =>
        originalQty == 0 || finalQty <= originalQty ? 0 : (int)((finalQty - originalQty) * 100L / originalQty);
}
