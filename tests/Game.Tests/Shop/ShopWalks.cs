/*
 * Leads a veteran player through the screens of the shop in a running game and stops at the places
 * worth looking at. A walk first sets up the account with Change where it needs to, then taps
 * something or calls the game directly, waits for the popup or view that must follow, and calls
 * Stop with a name listed in its Walk attribute. Assertions on the way check balances, texts and
 * the colour of prices. OpenShop, Card and Choose are the shared steps: open the shop, find an
 * offer's card by its id, tap its price.
 */
using Kelvar.Battle;
using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Kelvar.Engine;
using Kelvar.Game.Tests.Battles;
using Kelvar.Game.Tests.Roster;
using Kelvar.Game.Tests.Village;
using OmbrelNet.Localization;
using Zodireru.Mvc;

namespace Kelvar.Game.Tests.Shop;

internal static class ShopWalks
{
    /// <summary>
    /// Names the stops in the order the walk reaches them. The names given to Film are not among
    /// them.
    /// </summary>
    [Walk("veteran", "shop-home", "shop-shop", "shop-details", "shop-shop-offers", "shop-chests", "shop-chest-odds", "shop-shop-goods", "shop-gift", "shop-cooling")]
    public static void Browse(Tourist tourist)
    {
        tourist.Stop("shop-home");
        tourist.OpenShop();
        tourist.Pass(1);
        tourist.Stop("shop-shop");
        tourist.Tap(tourist.FindAll<ShopItemOfferUI>()[0].InfoButton);
        tourist.WaitForPopup<ShopPopupHandler>();
        tourist.Stop("shop-details");
        tourist.ClosePopups();
        tourist.ScrollTo(tourist.FindAll<ShopItemOfferUI>()[1]);
        tourist.Stop("shop-shop-offers");

        tourist.ScrollTo(tourist.Card("chest_gold"));
        tourist.ScrollTo("refresh");
        // The text is looked up by its key, so the check doesn't depend on the wording or the
        // language.
        Assert.Contains(LocalizationManager.GetLocalizedValue("shop_for_members"), tourist.Read(), StringComparison.Ordinal);
        tourist.Stop("shop-chests");
        tourist.TapAndAgree("refresh");
        tourist.Film("shop-new-chests", 0.6f, count: 6);
        // The gold chest has to be on offer after the refresh as well, since Card throws when no
        // card bears the id.
        tourist.ScrollTo(tourist.Card("chest_gold"));
        // A tap on the card itself shows the odds; buying goes through the button named buy, which
        // Choose taps.
        tourist.Tap(tourist.Card("chest_gold"));
        tourist.Pass(0.5f);
        tourist.Stop("shop-chest-odds");
        tourist.Back();

        tourist.ScrollTo(tourist.Card("runes_few"));
        tourist.Stop("shop-shop-goods");
        tourist.Choose("runes_few");
        tourist.SeeRewards();

        tourist.ScrollTo("wall");
        tourist.Tap("wall");
        tourist.WaitForPopup<GiftWallPopupHandler>();
        tourist.Stop("shop-gift");
        tourist.Tap("button");
        // The refresh took 10 of the 5000 runes, runes_few brought 10 and the gift wall 3, which
        // makes 5003. The walk waits for the sum, as the gift needn't have arrived right after the
        // tap.
        tourist.Until(() => Tourist.Player.GetResourceAmount(ResourceType.Rune) == 5000 - 10 + 10 + 3);

        tourist.Choose("energy_flask");
        tourist.SeeRewards();
        tourist.Stop("shop-cooling");

        // Unlike the goods above, a chest is paid for only after a question in a popup. OnConfirm
        // answers it directly.
        tourist.Choose("chest_gold");
        tourist.WaitForPopup<RuneConfirmationPopupHandler>().OnConfirm();
        tourist.WaitFor<RewardSequenceView>();
        // The film has to be taken before SeeRewards, which leads through the rewards to their
        // end.
        tourist.Film("shop-chest-opens", 2, count: 12);
        tourist.SeeRewards();
    }

    [Walk("veteran", "shop-offer", "shop-runes-missing", "shop-film")]
    public static void Offers(Tourist tourist)
    {
        // The offer is activated by hand so that there is one to tap. The 20 runes make the later
        // spending of 300 fall short, which is what calls up the upsell popup.
        tourist.Change(player =>
        {
            player.Shop.Triggered.Activate("old_hoard");
            player.Wallet[ResourceType.Rune] = 20;
        });
        tourist.Tap("offer");
        tourist.WaitForPopup<NewOfferPopupHandler>();
        tourist.Stop("shop-offer");
        tourist.ClosePopups();

        Spend.Runes(300);
        tourist.WaitForPopup<UpsellPopupHandler>();
        tourist.Stop("shop-runes-missing");
        tourist.ClosePopups();

        tourist.Tap("film");
        tourist.WaitForPopup<RewardVideoHomeViewPopupHandler>();
        tourist.Stop("shop-film");
    }

    [Walk("veteran", "shop-energy-missing", "shop-coins-missing", "shop-dragons-missing", "shop-medals-missing", "shop-eggs-full", "shop-roster-full", "shop-coins-full", "shop-runes-asked", "shop-medals-asked")]
    public static void Shortages(Tourist tourist)
    {
        // One less than is asked for below: 3 energy and 501 medals. The 500 medals still cover
        // the 300 of the last question.
        tourist.Change(static player => (player.Wallet[ResourceType.PuzzleEnergy], player.Wallet[ResourceType.Medal]) = (2, 500));
        var checks = ApplicationFacade.GetEventBus<UpsellEventBus>();
        See<UpsellPopupHandler>("shop-energy-missing", () => Spend.Some(ResourceType.PuzzleEnergy, 3));
        // Asked before the coins are filled up to their storage further down, as a full storage
        // might cover the sum.
        See<UpsellPopupHandler>("shop-coins-missing", () => Spend.Some(ResourceType.Coin, 100_000));
        See<UpsellPopupHandler>("shop-dragons-missing", () => Spend.CopiesOf(Tourist.Player.Dragons.First().Key, 3));
        // Missing medals bring a plain confirmation popup, where the other shortages bring the
        // upsell.
        See<ConfirmationPopupHandler>("shop-medals-missing", () => Spend.Some(ResourceType.Medal, 501));
        tourist.Change(static player =>
        {
            (player.Wallet[ResourceType.Egg], player.Wallet[ResourceType.Coin]) = (Tourist.Player.GetEggCapacity(), Tourist.Player.GetStorage(ResourceType.Coin));
            // Fills the roster to its last place with sheep. With no place left the range is empty
            // and nothing is given; were the roster already over its capacity, the negative count
            // would make Range throw.
            Enumerable.Range(0, Tourist.Player.GetRosterCapacity() - player.Game.Dragons.Count).ToList().ForEach(_ => player.Rewards.GiveDragon("sheep_1"));
        });
        See<UpsellPopupHandler>("shop-eggs-full", () => checks.CheckHasEnoughCapacity.Invoke("egg", 3, new()));
        See<UpsellPopupHandler>("shop-roster-full", () => Spend.RoomForDragons(2));
        See<UpsellPopupHandler>("shop-coins-full", () => checks.CheckHasEnoughStorageCapacity.Invoke(ResourceType.Coin, 20_000, new()));
        // The runes suffice here, and so do the medals below. With a title and a picture given,
        // the player is asked whether to spend them on the goods.
        See<RuneConfirmationPopupHandler>("shop-runes-asked", () => Spend.Some(ResourceType.Rune, 300, LocalizationManager.GetLocalizedValue("shop_eggs_basket"), "shop/goods/eggs_3"));
        See<ConfirmationPopupHandler>("shop-medals-asked", () => Spend.Some(ResourceType.Medal, 300, LocalizationManager.GetLocalizedValue("shop_eggs_basket"), "shop/goods/eggs_3"));

        // The type names the popup that must come; another one would leave the wait unfulfilled.
        // Closing it at the end keeps it from being taken for the next one.
        void See<THandler>(string stop, Action ask) where THandler : class
        {
            ask();
            tourist.WaitForPopup<THandler>();
            tourist.Stop(stop);
            tourist.ClosePopups();
        }
    }

    [Walk("veteran", "shop-shop-arena", "shop-arena-info", "shop-arena-supplies")]
    public static void Medals(Tourist tourist)
    {
        tourist.Change(player => player.Wallet[ResourceType.Medal] = 700);
        tourist.OpenShop();
        tourist.Tap("arenaTab");
        tourist.Settle();
        var card = tourist.FindAll<ShopItemArenaUI>()[2];
        // Read before the tap, so that the popup can be checked for naming the very goods of this
        // card.
        var goods = card.GetComponentsInChildren<Label>().First(static label => label.GameObject.Name == "title").Text;
        tourist.Tap(card.GetComponentsInChildren<Button>().First(static button => button.GameObject.Name == "buy"));
        tourist.WaitForPopup<ConfirmationPopupHandler>();
        Assert.Contains(goods, tourist.Read(), StringComparison.Ordinal);
        tourist.Tap("button");
        tourist.SeeRewards();
        // Comes after the purchase, so the colours must have followed the smaller balance and not
        // the 700 medals from the start.
        AssertOnlyPayablePricesAreGreen(tourist);
        tourist.Stop("shop-shop-arena");
        tourist.Tap(tourist.FindAll("about")[0].Transform);
        tourist.WaitForPopup<ShopInfoPopupHandler>();
        tourist.Stop("shop-arena-info");
        tourist.ClosePopups();
        tourist.Tap(tourist.FindAll("about")[1].Transform);
        tourist.WaitForPopup<ShopInfoPopupHandler>();
        tourist.Stop("shop-arena-supplies");
    }

    private static void AssertOnlyPayablePricesAreGreen(Tourist tourist)
    {
        var medals = Tourist.Player.GetResourceAmount(ResourceType.Medal);
        // Keeps the buttons that show an amount after the sprite. The price is what follows the
        // last bracket: "<sprite=28>120" gives 120. Anything but digits there would make int.Parse
        // throw.
        var prices = tourist.FindAll<ShopItemArenaUI>().SelectMany(static card => card.GetComponentsInChildren<Button>())
            .Where(static button => button.GameObject.Name == "buy" && VillageGame.Read(button.GameObject).StartsWith("<sprite=28>", StringComparison.Ordinal))
            .Select(static button => (Amount: int.Parse(VillageGame.Read(button.GameObject).Split('>')[^1]), Face: button.GetComponent<Picture>()!.Art!.Name)).ToList();
        // At least one price must be too high, or the blue face would go untested. It also rules
        // out an empty list, on which Assert.All would pass. A price equal to the balance counts
        // as payable and is green.
        Assert.Contains(prices, price => price.Amount > medals);
        Assert.All(prices, price => Assert.Equal(price.Amount > medals ? "ui/button_blue" : "ui/button_green", price.Face));
    }

    /// <summary>Both amounts have to find room on the card.</summary>
    [Walk("veteran", "shop-sale")]
    public static void Sale(Tourist tourist)
    {
        // Restart takes a span, so the fixed moment is turned into its distance from the stage's
        // clock.
        tourist.Restart(new DateTimeOffset(2030, 5, 11, 15, 0, 0, TimeSpan.Zero) - tourist.Stage.Clock.GetUtcNow());
        tourist.ClosePopups();
        tourist.OpenShop();
        // Fails when no offer shows an old amount, so the chosen moment has to lie within a sale.
        tourist.ScrollTo(tourist.FindAll("extras/oldAmount")[0].Transform);
        tourist.Settle();
        tourist.Stop("shop-sale");
    }

    [Walk("veteran", "shop-over-battle")]
    public static void RunesForAnotherTry(Tourist tourist)
    {
        BattleWalks.OpenTeamScreen(tourist, 5, 1, 3, player =>
        {
            // Dragons of level 1, and of tier 1 at most, are meant to lose this fight: tier 3
            // becomes 1, tier 0 stays 0. With no runes, going on can't be paid for, and the way
            // leads into the shop.
            player.Game.Dragons.ForEach(dragon => (dragon.Level, dragon.Tier) = (1, Math.Min(dragon.Tier, 1)));
            player.Wallet[ResourceType.Rune] = 0;
        });
        var fight = BattleWalks.Begin(tourist);
        fight.Play();
        BattleWalks.WaitForResult<BattleDefeatScreen>(tourist);
        tourist.Tap("continue");
        tourist.WaitForPopup<UpsellPopupHandler>();
        tourist.Tap("button");
        tourist.WaitFor<ShopView>();
        tourist.Choose("runes_few");
        // From 0 runes, runes_few leads to exactly 10.
        tourist.Until(() => Tourist.Player.GetResourceAmount(ResourceType.Rune) == 10);
        tourist.Settle();
        tourist.Stop("shop-over-battle");

        // Here nobody could see whom a draw brings.
        var tooltips = ApplicationFacade.GetEventBus<TooltipEventBus>();
        tooltips.ShowResourceTooltip.Invoke(ResourceType.DragonTokenPremium, false);
        tourist.Stage.Run();
        // Checked first, because the missing draw button would prove nothing if the tooltip hadn't
        // come up at all.
        Assert.NotEmpty(tourist.FindAll("TooltipView/uses"));
        Assert.Empty(tourist.FindAll("TooltipView/draw"));
        tooltips.HideTooltip.Invoke();
        tourist.Settle();

        // He has what he wanted them for, and is led back to it.
        tourist.Back();
        tourist.WaitForPopup<RuneConfirmationPopupHandler>().OnConfirm();
        tourist.WaitFor<BattleView>();
        tourist.Until(() => fight.Battle.Interactable);
        // The price of going on is read from the content and must fit into the 10 runes just
        // bought.
        Assert.Equal(10 - Fight.Content.BattleConfig.ContinueCost, Tourist.Player.GetResourceAmount(ResourceType.Rune));
    }

    [Walk("veteran", "shop-bundle")]
    public static void Panels(Tourist tourist)
    {
        // With one member already bought, the panel has to show a bundle that is partly sold.
        tourist.Change(player => player.Shop.Buy("bundle_3147_small", "bundle_3147", isPaid: true));
        NewOfferPopupHandler.ShowInSequence(ShopUtil.GetBannerableOffer("bundle_3147")!);
        tourist.WaitForPopup<NewOfferPopupHandler>();
        tourist.Pass(0.5f);
        tourist.Stop("shop-bundle");
        tourist.ClosePopups();
    }

    public static void OpenShop(this Tourist tourist)
    {
        // No scrolling to the runes, since the walks scroll to what they need themselves.
        ShopView.OpenRuneShop(scrollToRunesSection: false);
        tourist.WaitFor<ShopView>();
    }

    /// <summary>
    /// Needs the shop to be open. Single throws when no card has the id, and also when two have it.
    /// </summary>
    public static ShopItemUI Card(this Tourist tourist, string offerId) => tourist.FindAll<ShopItemUI>().Single(card => card.GetOfferId() == offerId);

    /// <summary>Taps the price of an offer.</summary>
    public static void Choose(this Tourist tourist, string offerId)
    {
        // Lets the view come to rest before the card is looked up, then brings the button into
        // view before it is tapped.
        tourist.Settle();
        var button = tourist.Card(offerId).GetComponentsInChildren<Button>().First(button => button.GameObject.Name == "buy");
        tourist.ScrollTo(button);
        tourist.Tap(button);
    }
}
