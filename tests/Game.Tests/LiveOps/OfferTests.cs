/*
 * Takes special and multi offers from their JSON to the panels and cards that the shop works with.
 * Read builds an event that runs from an hour before to an hour after the server's present time,
 * and the banner classes wrap it and translate its fields. A ServedGame must be up, because
 * products, rewards and time come from its models and services. The tests then compare the wrapped
 * offer with the payload and, for cards, with the template chosen.
 */
using Kelvar.Data;
using Kelvar.Game.Tests.Backend;
using Kelvar.Shop;
using Ombrel.Brimlo;
using Zodireru.Mvc;
using Zodireru.Shop;
using Currency = Kelvar.Data.Currency;

namespace Kelvar.Game.Tests.LiveOps;

/// <summary>The offers of live events, as the shop will show and sell them.</summary>
public sealed class OfferTests : IDisposable
{
    private const long Hour = TimeModel.HoursToMsLong;

    /// <summary>
    /// Field initialisers run before the constructor's body, so the game's models exist when the
    /// product is added to them.
    /// </summary>
    private readonly ServedGame _served = new();

    /// <summary>
    /// Lists the one product that the payloads can be priced by: 499 cents, shown as 4.99.
    /// "unlisted" is left out on purpose.
    /// </summary>
    public OfferTests() => ApplicationFacade.GetModel<ShopModel>().Products.Add(new() { ProductKey = "bundle", PriceInCent = 499 });

    /// <summary>
    /// The server's time rather than the machine's, so that events made from it run by the clock
    /// the test advances.
    /// </summary>
    private static long Now => ApplicationFacade.GetModel<TimeModel>().ServerUnixMillisecondTimestamp;

    public void Dispose() => _served.Dispose();

    [Fact]
    public void A_multi_offer_becomes_a_panel_with_its_offers_and_runs_by_the_servers_clock()
    {
        // The first part names a known reward and the second a reward and a product that don't
        // exist, so both the lookup and its failure are seen.
        var banner = new MultiOfferBannerableEvent(Read<MultiOfferEventV2>(Schedule.MultiOffer, """
            {"dummy": 0, "obj": {
              "uniqueId": "winter", "title": "offer_winter", "art": "winter.jpg", "priority": 4, "canBuyAll": true,
              "price": {"currency": "usdcash", "productKey": {"productKey": "bundle"}, "buyLimit": 1, "buyLimitCooldown": 24},
              "lockableOffers": [
                {"specialOffer": {"uniqueId": "a", "storeId": "guild chest 1|BIN_REWARDS", "rewardCount": 2, "value": 1500,
                                  "price": {"currency": "hardcash", "cost": 80, "productKey": {"productKey": "bundle"}, "buyLimit": 0}}},
                {"specialOffer": {"uniqueId": "b", "storeId": "gone|BIN_REWARDS", "price": {"productKey": {"productKey": "unlisted"}, "cost": 3}},
                 "locked": true}
              ]}}
            """));
        Assert.True(banner.Event.MultiOfferObject!.IsValid(null));

        var panel = banner.Offer;

        // The panel is built once and handed out again, so its users may hold on to it.
        Assert.Same(panel, banner.Offer);
        Assert.Equal(("winter", "offer_winter", "winter.jpg", "", 4), (panel.Id, panel.TitleId, panel.Art, panel.Rewards, banner.Priority));
        Assert.Equal((Currency.RealCash, 4.99), (panel.Price!.Currency, panel.Price.Amount));
        Assert.Equal((true, 1, true, 24), (panel.HasPurchaseLimit, panel.PurchaseLimit, panel.HasCooldown, panel.Cooldown));
        // A known reward becomes its Guid, an unknown one an empty string. Hard cash keeps its 80
        // despite the product key. The unlisted product gives real money with an amount of 0; the
        // written cost of 3 is not used.
        Assert.Equal(
            [("a", RewardsDatabase.Get().GetEntityByName("guild chest 1")!.Guid!, Currency.HardCash, 80, false), ("b", "", Currency.RealCash, 0, true)],
            panel.SubOffers!.Select(offer => (offer.Id!, offer.Rewards!, offer.Price!.Currency, (int)offer.Price.Amount, offer.Locked)));
        // A value of 1500 is a rating of 1.5, and a buyLimit of 0 means no limit.
        Assert.Equal((1.5, 2, false), (panel.SubOffers![0].ValueRating, panel.SubOffers[0].RewardCount, panel.SubOffers[0].HasPurchaseLimit));

        Assert.True(banner.Event.Actual.IsActive());
        // Two hours on, the end is an hour past; the remaining time stops at zero instead of
        // turning negative.
        _served.Game.Stage.Clock.Advance(TimeSpan.FromHours(2));
        Assert.Equal((false, TimeSpan.Zero), (banner.Event.Actual.IsActive(), banner.RemainingTime));
    }

    [Fact]
    public void A_special_offer_says_whose_place_it_takes_and_gets_the_card_of_its_size()
    {
        var banner = new BannerableEvent(Read<SpecialOfferEventV2>(Schedule.SpecialOffer, """
            {"obj": {"uniqueId": "runes", "size": "medi", "rewardCount": 4, "target": "slot", "slotId": {"productKey": "runes_2"},
                     "sectionId": "global_shop_runes_title", "featureType": "Resource", "resourceType": "Rune", "price": {"currency": "freecash"}}}
            """));
        var cards = new Engine.GameObject("cards").AddComponent<SpecialOfferTemplates>();
        cards.Templates = [new() { Size = Size.Medium, RewardAmount = 3 }, new() { Size = Size.Large, RewardAmount = 4 }, new() { Size = Size.Medium, RewardAmount = 4 }];
        cards.MultiTemplates = [new() { RewardMin = 1, RewardMax = 4 }, new() { RewardMin = 4, RewardMax = 6 }];

        Assert.Equal((ShopTarget.RuneSlot, "runes_2", "global_shop_runes_title"), (banner.ShopTarget, banner.SlotTarget, banner.SectionTarget));
        Assert.Equal((true, FeatureType.Resource, ResourceType.Rune), (banner.Offer.Featured, banner.Offer.FeatureType, banner.Offer.ResourceType));
        // Size and amount must both fit: the first template has the wrong amount, the second the
        // wrong size.
        Assert.Same(cards.Templates[2], cards.GetTemplate(banner.Size, banner.RewardCount));
        // Both ends of a range count. At 4 the ranges overlap and the first in the list wins, so
        // its RewardMin is 1; 6 falls to the second, while 0 and 7 find none.
        Assert.Equal([null, 1, 1, 4, null], new[] { 0, 1, 4, 6, 7 }.Select(count => cards.GetMultiTemplate(count)?.RewardMin));
    }

    /// <summary>
    /// The type must match exactly, so an entry that could not be read fails here and not later in
    /// the test.
    /// </summary>
    private static T Read<T>(string type, string payload) => Assert.IsType<T>(BrimloHelper.FromScheduledEvent(
        Schedule.Entry(type, payload, Now - Hour, Now + Hour), ApplicationFacade.GetService<IBrimloTimeProvider>()!));
}
