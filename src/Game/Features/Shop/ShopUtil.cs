using System.Diagnostics.CodeAnalysis;
using System.Globalization;
using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Kelvar.Engine;
using Kelvar.Shop;
using Ombrel.Brimlo;
using OmbrelNet.Localization;
using Zodireru.Mvc;
using Localization = Social.Localization;

namespace Kelvar;

/// <summary>The rules of the shop: what the player gets to see, and how often it can be bought.</summary>
public static class ShopUtil
{
    /// <summary>The currencies whose signs the game's fonts have.</summary>
    private static readonly string[] AcceptedIsoCurrencies =
    [
        "USD", "CAD", "MXN", "AUD", "NZD", "JPY", "CNY", "SGD", "HKD", "TWD", "IDR", "ZAR", "SAR", "AED", "GBP", "DKK",
        "SEK", "CHF", "NOK", "EUR", "CLP", "COP", "EGP", "HRK", "HUF", "MYR", "PEN", "PKR", "PLN", "QAR", "RON", "TZS",
    ];

    private static ShopModel Shop => ApplicationFacade.GetModel<ShopModel>();

    private static PlayerModel Player => ApplicationFacade.GetModel<PlayerModel>();

    private static ExplorationState? Map => ApplicationFacade.GetModel<ExplorationModelV2>().ExplorationState;

    private static long Now => ApplicationFacade.GetModel<TimeModel>().ServerUnixMillisecondTimestamp;

    /// <summary>A boost begins with each draw. 0 when there has been none, or boosts are switched off.</summary>
    public static long GetTrustBoostEndTimestampMilliseconds(IGacha gacha) =>
        Player.ShopState?.GetTrustBoostEnd(OrvaneConfig.LoadedConfig?.GoToGachaConfig, gacha.Id) ?? 0;

    /// <summary>How many times the usual trust a draw brings now.</summary>
    public static double GetTrustBoost(IGacha gacha) => Player.ShopState?.GetTrustBoost(OrvaneConfig.LoadedConfig?.GoToGachaConfig, gacha.Id, Now) ?? 1;

    public static bool IsMember => Player.SubscriptionData?.IsSubscribed() == true;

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

    /// <summary>0 for a chest without a limit.</summary>
    public static int GetRemainingPurchaseCount(DirectChestData chest) => chest.PurchaseLimit < 1 ? 0 : chest.PurchaseLimit - (FindEntry(chest)?.BuyCount ?? 0);

    public static bool IsSoldOut(DirectChestData chest) => chest.PurchaseLimit > 0 && GetRemainingPurchaseCount(chest) < 1;

    public static DirectChestOfferData? FindEntry(DirectChestData chest) => Player.ShopState?.DirectChestStateData.Chests.Find(entry => entry.OfferID == chest.Id);

    public static bool IsSoldOut(Offer offer) => offer.HasPurchaseLimit && GetRemainingPurchaseCount(offer) < 1;

    public static bool HasOfferBeenBought(Offer offer, Offer parentOffer) =>
        Player.ShopState?.Offers.Find(bought => bought.OfferID == parentOffer.Id)?.SubOffers.Find(bought => bought.OfferID == offer.Id)?.BuyCount > 0;

    /// <summary>Whether the locked members of a multi-offer are open.</summary>
    public static bool DidBuyAllUnlockedOffers(Offer offer) => (offer.SubOffers ?? []).TrueForAll(member =>
        member.Locked || (member.HasPurchaseLimit ? GetRemainingPurchaseCount(member, offer) < 1 : HasOfferBeenBought(member, offer)));

    /// <summary>When an offer with a cooldown can be bought again, in Unix milliseconds.</summary>
    public static long GetResetTime(Offer offer) =>
        (Player.ShopState?.Offers.Find(bought => bought.OfferID == offer.Id)?.LastBuyTime ?? 0) + (long)(offer.Cooldown * TimeModel.HoursToMs);

    /// <summary>When other chests come by themselves, in Unix milliseconds.</summary>
    public static long GetChestsRefreshTime() =>
        (Player.ShopState?.DirectChestStateData ?? new()).GetNextRefresh(OrvaneConfig.LoadedConfig?.ShopConfig);

    /// <summary>Whether the player has the price. Gifts and play money are never out of his reach.</summary>
    /// <param name="isMulti">Whether it is for ten draws and one more.</param>
    public static bool CanPay(Price? price, bool isMulti = false) =>
        price?.Currency.ToResource() is null or ResourceType.Invalid || Player.GetResourceAmount(price.Currency.ToResource()) >= price.GetCost(isMulti);

    /// <summary>The price in whole units; a half goes to the even one.</summary>
    public static int GetCost(Offer offer) => (int)Math.Round(offer.Price?.Amount ?? 0);

    public static bool CanShowPvpOffer(Offer offer) => RewardsDatabase.Get().GetEntity(offer.Rewards) != null;

    public static bool OfferIsAPromotion(Offer offer) => Shop.GetBannerableOffers().Exists(banner => banner.Offer.Id == offer.Id);

    public static List<string> GetAllPossibleRewardsIdFromFeaturedPools() =>
        [.. (ShopDatabase.Get().GetPvpPools()?.Offers ?? []).SelectMany(pool => pool).Select(offer => offer.Rewards!).Distinct()];

    /// <summary>
    /// The offers that have come up and were not shown yet. Without a store they stay new until it is there. What the player's stores are full of
    /// doesn't come to him by itself, but the shop has it.
    /// </summary>
    public static List<IBannerableOffer> ConsumeNewOffers()
    {
        if (ApplicationFacade.GetModel<IapModel>().State != IapState.Initialized)
        {
            return [];
        }

        using var offerIds = Player.ConsumeNewOffers();
        return [.. offerIds.Distinct().Select(GetBannerableOffer).OfType<IBannerableOffer>().Where(static banner => IsOfferVisible(banner) && !IsFullOf(banner.Offer))];
    }

    private static bool IsFullOf(Offer offer) => RewardUtil.GetResourceRewards(offer.Rewards)
        .Any(static reward => FullStore.IsFull(reward.Key.GetComponent<ResourceRewardData>()!.ResourceType));

    public static bool IsOfferVisible(string offerId) =>
        GetBannerableOffer(offerId) is { } banner ? IsOfferVisible(banner)
        : Shop.FindSectionOffer(offerId) is { } offer ? IsOfferVisible(offer)
        : offerId == SubscriptionModel.Config.SubscriptionPackage || offerId == SubscriptionModel.Config.SubscriptionFreeTrialPackage || FindEarlyAccess(offerId)?.Actual.IsActive() == true;

    /// <summary>0 for an offer that is over or has no end.</summary>
    public static double GetSecondsLeft(IBannerableOffer bannerable) => Player.GetRemainingTime(bannerable)?.TotalSeconds ?? 0;

    /// <summary>One that is over may still be on the lists for a moment.</summary>
    public static bool IsOfferVisible(IBannerableOffer bannerable) =>
        (!(bannerable.Offer.HasPurchaseLimit || bannerable is MultiOfferBannerableEvent) || GetRemainingPurchaseCount(bannerable.Offer) > 0)
        && (Player.GetRemainingTime(bannerable)?.Ticks ?? (bannerable is DynamicBannerableOffer ? 0 : 1)) > 0;

    public static bool IsOfferVisible(Offer offer) => offer switch
    {
        { IsOfferwall: true } => CoppaGdprUtil.GetUserCanBeShownContent() && ApplicationFacade.GetManager<TapjoyManager>().IsConnected,
        { HasPurchaseLimit: true, HasCooldown: false } => GetRemainingPurchaseCount(offer) > 0,
        _ => !offer.IsVip() || (Player.IsFeatureAvailable(Feature.Subscription) && Player.IsFeatureUnlocked(Feature.Subscription)),
    };

    private static EarlyAccessEventV2? FindEarlyAccess(string productKey) => ApplicationFacade.GetModel<TieredQuestsModel>().BrimloEarlyAccessEvents
        .Find(sale => sale.EarlyAccess?.RegularProduct?.ProductKey == productKey || sale.EarlyAccess?.VipProduct?.ProductKey == productKey);

    public static string GetPriceText(Offer offer) => offer.Price switch
    {
        null => "",
        { Currency: Currency.RealCash } => GetPriceTextRealCash(offer.Id),
        var price => GetPriceText(price.Amount, price.Currency),
    };

    /// <summary>Empty for a product that the store doesn't sell.</summary>
    public static string GetPriceTextRealCash(string? offerId) => ApplicationFacade.GetModel<IapModel>().GetProductInfoForId(offerId) switch
    {
        null => "",
        var (text, code, _) when AcceptedIsoCurrencies.Contains(code) || text.Contains(code, StringComparison.InvariantCulture) => text,
        var (_, code, price) => string.Create(CultureInfo.InvariantCulture, $"{code} {price}"),
    };

    public static bool IsGift(Offer? offer) => offer?.Price?.Currency == Currency.Free;

    /// <summary>Gifts, and all that has a price in money. Nobody says of these that they are bought or sold.</summary>
    public static bool IsFree(Offer? offer) => offer?.Price?.Currency is Currency.Free or Currency.RealCash;

    /// <summary>Whether any of it has a price in dollars.</summary>
    public static bool IsSoldForMoney(Offer offer) => (offer.SubOffers ?? [offer]).Exists(static sold => sold.Price?.Currency == Currency.RealCash);

    /// <summary>Whether any of it is sold for real money, and went on sale after the store was started.</summary>
    public static bool IsNewToStore(Offer offer) => (offer.SubOffers ?? [offer])
        .Exists(static sold => sold.Price?.Currency == Currency.RealCash && GetPriceTextRealCash(sold.Id).Length == 0);

    /// <summary>With the name of the dragon that the offer's event puts into it.</summary>
    public static string GetSpecialOfferTitle(Offer offer)
    {
        var title = string.IsNullOrEmpty(offer.TitleId) ? "" : LocalizationManager.GetLocalizedValue(offer.TitleId);
        var dragon = ApplicationFacade.GetModel<BrimloModel>().BrimloEvents.OfType<Zodireru.Shop.SpecialOfferEventV2>()
            .FirstOrDefault(special => special.SpecialOfferObject?.UniqueId == offer.Id)?.SpecialOfferObject!.TitleDragon?.Data;
        return dragon == null ? title : Numbers.Fill(title, LocalizationUtils.GetDragonName(dragon.Id!));
    }

    /// <summary>The sale and which part of it, since a member of a bundle is only called by its size.</summary>
    public static string GetMemberTitle(Offer panel, Offer member) => $"{GetSpecialOfferTitle(panel)}: {GetSpecialOfferTitle(member)}";

    public static string GetChestTitle(DirectChestData chest) =>
        AssetDatabase.ChestTemplateAsset.GetChestInfo(chest.Id) is { } info ? Localization.Get(info.TitleLocId) : "";

    /// <summary>Empty for an offer without a limit.</summary>
    public static string GetOfferCountText(Offer offer) => offer.HasPurchaseLimit ? GetRemainingOfferText(GetRemainingPurchaseCount(offer)) : "";

    public static bool OfferIsOnPriceOrQty(string normalPrice, string normalAmount, string specialPrice, string specialAmount) =>
        (normalPrice == specialPrice) != (normalAmount == specialAmount);

    public static bool OfferIsOnPrice(string normalPrice, string specialPrice) => normalPrice != specialPrice;

    public static string GetPriceText(double amount, Currency currency) =>
        currency == Currency.Free ? LocalizationManager.GetLocalizedValue("global_shop_daily_summon_button")
        : ToSpriteId(currency) is { } sprite ? Numbers.Write($"<sprite={sprite}>{Math.Round(amount)}")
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
        Numbers.Fill(LocalizationManager.GetLocalizedValue("global_shop_remaining_offers_s"), offerRemaining);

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

    // The draws. Times are milliseconds.

    /// <summary>The price of one draw, by the first step that applies now.</summary>
    public static bool TryGetActualGachaPrice(Gacha gacha, bool timeTen, [NotNullWhen(true)] out Price? price) =>
        (price = gacha.FindPrice(timeTen, Player.ShopState, Map, resource => Player.GetResourceAmount(resource), Now)) != null;

    public static bool IsReqMetForExploration(IGacha gacha) => gacha.IsReqMet(Map);

    public static bool HasTokenForGacha(IGacha gacha) => Currency.Token.ToResource(gacha.Type) is not ResourceType.Invalid and var token && Player.GetResourceAmount(token) > 0;

    public static Sprite? GetTokenIconForGacha(GachaType gachaType) =>
        Currency.Token.ToResource(gachaType) is not ResourceType.Invalid and var token ? AssetDatabase.ResourceIcons.GetIcon(token)?.Icon : null;

    /// <summary>How often the player could draw now without paying runes.</summary>
    public static int CountFreeDraws() =>
        (Shop.DailyGacha is { } daily && IsReqMetForExploration(daily) && GetFreeGachaTimeRemaining() == 0 ? 1 : 0)
        + (from gacha in new[] { Shop.DailyGacha, Shop.EpicGacha }.OfType<Gacha>().Where(Shop.IsOpen)
           from step in gacha.Prices ?? []
           where step.Price is { Currency: Currency.Token, Amount: >= 1 }
           select Player.GetResourceAmount(Currency.Token.ToResource(gacha.Type)) / (int)step.Price!.Amount).Sum()
        + Shop.GetDisplayableGachas(order: false).OfType<Gacha>().Count(static draw =>
            draw.Type is GachaType.Color or GachaType.Event && TakesNow(draw, Currency.Free));

    /// <summary>One of those that cost no runes now. A token can wait, while the next free draw comes only after this one.</summary>
    public static Gacha? FindFreeDraw()
    {
        var draws = Shop.GetDisplayableGachas(order: true).OfType<Gacha>().ToList();
        return draws.Find(static draw => TakesNow(draw, Currency.Free)) ?? draws.Find(static draw => TakesNow(draw, Currency.Token));
    }

    private static bool TakesNow(Gacha draw, Currency currency) => TryGetActualGachaPrice(draw, timeTen: false, out var price) && price.Currency == currency;

    /// <summary>Whether the player is to be led to the free draw of the day.</summary>
    public static bool IsFreeGachaWaiting() =>
        Shop.DailyGacha is { } daily && IsReqMetForExploration(daily) && GetFreeGachaTimeRemaining() == 0 && !ApplicationFacade.GetModel<TutorialsModel>().IsTutorialActive();

    public static bool IsFreeDraftVideoReady() => !ApplicationFacade.GetModel<TutorialsModel>().IsInBasicTutorial()
        && ApplicationFacade.GetModel<RewardVideoModel>().GetStateForPlacement(PlacementCategory.FreeDraft)
            is RewardVideoPlacementState.ReadyToWatch or RewardVideoPlacementState.ReadyToCollect or RewardVideoPlacementState.WaitingForReward;

    public static bool IsVideoOffered(IGacha gacha) => gacha.Type == GachaType.Daily && IsFreeDraftVideoReady();

    public static List<Gacha> GetTrustEvents() => [.. Shop.GetDisplayableGachas(order: false).OfType<Gacha>().Where(static gacha => gacha.IsGachaTrustEvent)];

    /// <summary>Where its picture lies on the content server, if it has one.</summary>
    public static string? GetArtPath(IGacha gacha) => string.IsNullOrEmpty(gacha.Art) ? null : gacha.Type == GachaType.Event ? gacha.Art : ShopModel.CdnUrlPath + gacha.Art;

    public static long GetFreeGachaTimeRemaining() => Math.Max((Shop.DailyGacha?.GetFreeTime(Player.ShopState) ?? 0) - Now, 0);

    /// <summary>0 for an event without an end.</summary>
    public static long GetTimeLeft(BrimloEvent? live) => (long)(live?.Actual.EndIn()?.TotalMilliseconds ?? 0);

    public static long GetSoonestEndingTrustEventTimeRemaining() => GetTrustEvents().Select(GetGachaTimeRemaining).DefaultIfEmpty().Min();

    public static string GetNextFreeInString(out bool isReady)
    {
        var left = GetFreeGachaTimeRemaining();
        isReady = left < 1;
        return isReady ? Localization.Get("global_shop_daily_summon_button") : Localization.Format("market_free_draw_in", TimeModel.GetFormattedMillisecondsTime(left));
    }

    /// <summary>Empty for a draw that is over, or is always there.</summary>
    public static string GetRemainingInString(IGacha gacha) =>
        GetGachaTimeRemaining(gacha) is > 0 and var left ? Localization.Format("global_quests_trust_ends_timer", TimeModel.GetFormattedMillisecondsTime(left)) : "";

    /// <summary>Empty unless it is a trust event whose boost is on.</summary>
    public static string GetTrustBoostRemainingInString(IGacha gacha) =>
        gacha.IsGachaTrustEvent && GetTrustBoostEndTimestampMilliseconds(gacha) - Now is > 0 and var left ? TimeModel.GetFormattedMillisecondsTime(left) : "";

    public static string GetPriceText(double amount, Currency currency, GachaType gachaType) => currency.ToResource(gachaType) switch
    {
        ResourceType.DragonTokenPremium => Localization.Format("market_use_var", 22),
        ResourceType.DragonTokenBasic => Localization.Format("market_use_var", 23),
        _ => GetPriceText(amount, currency),
    };

    private static long GetGachaTimeRemaining(IGacha gacha) => gacha switch
    {
        DraftBoxModel box => GetTimeLeft(box.DraftBoxEvent),
        { Type: GachaType.Event } => GetTimeLeft(Shop.DraftEvents.Find(draft => draft.DraftObject!.UniqueId == gacha.Id)),
        { Type: GachaType.Color } when gacha.Id == Shop.ColorGacha?.Id => (long)GetTimeLeftOfColor(gacha).TotalMilliseconds,
        _ => 0,
    };

    /// <summary>That of the weekend lasts for two days.</summary>
    private static TimeSpan GetTimeLeftOfColor(IGacha gacha)
    {
        var time = ApplicationFacade.GetModel<TimeModel>();
        var more = Enumerable.Range(1, 6).TakeWhile(days => ShopDatabase.Get().GetTodaysGacha((DayOfWeek)(((int)time.GetToday() + days) % 7))?.Id == gacha.Id);
        return time.GetTodaysRemaining() + TimeSpan.FromDays(more.Count());
    }
}
