/*
 * Plays purchases through a veteran's running game and checks what the player sees, what the
 * wallet holds and what is kept as bought. A test orders either by tapping at the screen or by
 * raising BuyOffer and BuyChest on the shop's event bus; from there come a question, an error or
 * the reward cards, and the test waits for each before it goes on. Change prepares the player of
 * the running game, while World.ChangePlayer alters the server's player 1, of which the game
 * learns with a later answer. The constructor arrives anew for each test, as xUnit makes an
 * instance per test, and Dispose ends that game.
 */
using System.Numerics;
using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Kelvar.Engine;
using Kelvar.Game.Tests.Breeding;
using Kelvar.Game.Tests.Roster;
using Kelvar.Game.Tests.Village;
using Kelvar.LocalServices.GameServer;
using Kelvar.Navigation;
using Kelvar.Shop;
using OmbrelNet.Framework;
using OmbrelNet.GameServer;
using OmbrelNet.Store;
using Zodireru.Mvc;
using KeptPlayer = Kelvar.LocalServices.Features.Player;

namespace Kelvar.Game.Tests.Shop;

/// <summary>Buying, from the tap to the server and back.</summary>
public sealed class PurchaseTests : IDisposable
{
    /// <summary>
    /// Sums below count from this player's start, such as 5000 runes and three waiting gifts, so
    /// another kind of start would upset them.
    /// </summary>
    private readonly Tourist _tourist = new("veteran");

    public PurchaseTests() => _tourist.Arrive();

    /// <summary>
    /// Asks the game's player afresh at each use. That lets Until wait for a change of it, and it
    /// means that an amount from before a purchase has to be kept in a local to be compared.
    /// </summary>
    private static int Runes => Tourist.Player.GetResourceAmount(ResourceType.Rune);

    /// <summary>
    /// Looked up at each use like the event bus below, because some tests restart the game halfway
    /// and must go on with what the facade gives them then.
    /// </summary>
    private static ShopModel Shop => ApplicationFacade.GetModel<ShopModel>();

    private static ShopEventBus Events => ApplicationFacade.GetEventBus<ShopEventBus>();

    public void Dispose() => _tourist.Dispose();

    /// <summary>
    /// Nothing is bought here: the goods are asked directly for their words. The hint belongs to
    /// the text alone, and the title stays the bare name.
    /// </summary>
    [Fact]
    public void Who_buys_a_dragon_of_a_kind_that_he_knows_is_told_before()
    {
        Assert.Equal(("Goldstay", "Goldstay. One more of its kind: one can nest while another fights!"), (Goods.Of("saiwi_goldstay").Title, Goods.Of("saiwi_goldstay").Text));
    }

    [Fact]
    public void Taking_the_last_gift_calls_for_no_look_at_goods_that_the_player_has_before_his_eyes()
    {
        _tourist.Tap("runes/more");
        _tourist.WaitFor<ShopView>();
        // Takes one gift per round until the count is zero. The filter has to agree with that
        // count: were a gift counted that no offer matches, First would throw. The gift wall is
        // passed over, since it is visited through a popup of its own.
        while (Shop.GetWaitingGiftCount() > 0)
        {
            Events.BuyOffer.Invoke(Shop.Sections.SelectMany(static section => section.Offers!).First(static offer => ShopUtil.IsGift(offer) && !offer.IsOfferwall && !ShopUtil.IsSoldOut(offer)).Id!, null, false, PurchaseEntryPoint.RuneShop);
            _tourist.SeeRewards();
        }

        // Makes sure that there are unseen chests, which could have put a number on the shop's
        // sign. Without them the missing badge below would prove nothing.
        Assert.True(Shop.GetUnseenChestsCount() > 0);
        Assert.Empty(_tourist.FindAll<ShopIconView>().Single().GetComponentsInChildren<CountBadge>());
    }

    [Fact]
    public void A_price_that_the_player_has_not_got_is_no_green_button()
    {
        const int Left = 30;
        _tourist.Change(static player => player.Wallet[ResourceType.Rune] = Left);
        _tourist.Tap("runes/more");
        _tourist.WaitFor<ShopView>();
        // Splits the chests at 30 runes, a cost of exactly 30 counting as affordable, and notes
        // the art of each buy button right away. A lookup gives an empty group for a missing key,
        // so the first check below also demands at least one chest that is too dear.
        var chests = Shop.DirectChests.Where(static chest => !chest.IsVip).ToLookup(static chest => Shop.GetChestCost(chest) <= Left, FaceOf);
        Assert.Equal(["ui/button_blue"], chests[false].Distinct());
        Assert.DoesNotContain("ui/button_blue", chests[true]);

        // Finds the one card that carries the chest's id and reads the picture on its button named
        // "buy". Single throws if a chest has no card or two.
        string FaceOf(DirectChestData chest) => _tourist.FindAll<ShopItemChestUI>().Single(card => card.GetOfferId() == chest.Id)
            .GetComponentsInChildren<Button>().Find(static button => button.GameObject.Name == "buy")!.GameObject.GetComponent<Picture>()!.Art!.Name;
    }

    [Fact]
    public void A_purchase_counts_once_wherever_it_was_broken_off()
    {
        var (heard, unheard) = (new StorePurchaseRequest { ProductKey = "runes_few", TransactionId = "a" }, new StorePurchaseRequest { ProductKey = "runes_pouch", TransactionId = "b" });
        // Transaction "a" is really sent and its reward seen, so the server has already given
        // these 10 runes before the same purchase is saved once more below.
        _ = ApplicationFacade.GetService<IGameServer>()!.SendAsync(heard);
        _tourist.SeeRewards();

        // The game ends before it has the answer to the one, and before it has sent the other.
        var unanswered = ApplicationFacade.GetService<ISfcCriticalRetry>()!;
        // A new request object with the same product and transaction id, as the game would find it
        // in its store after a break. It goes out a second time after the restart.
        unanswered.Save(new StorePurchaseRequest { ProductKey = heard.ProductKey, TransactionId = heard.TransactionId });
        unanswered.Save(unheard);
        unanswered.Save(new StorePurchaseRequest { ProductKey = "bundle_3147_grand", TransactionId = "c" });
        _tourist.Restart();

        // The third is no longer on sale, which he has to hear.
        Assert.Contains("on the shelf any more", VillageGame.Read(_tourist.FindAll<ErrorPopupHandler>().Single(static popup => popup.IsOpen).GameObject), StringComparison.Ordinal);
        CloseError();
        // 10 for runes_few and 15 for runes_pouch. If transaction "a" counted twice, this would be
        // 5035; if "b" were forgotten, 5010.
        Assert.Equal(5000 + 10 + 15, Runes);
        Assert.DoesNotContain(Tourist.Player.ShopState!.Offers, entry => entry.OfferID == "bundle_3147");

        // One that is settled while the player does something else leaves him at that.
        var movedOn = false;
        // Listens for the one signal that would lead the player onward. It is connected after the
        // restart, on the bus of the game that now runs.
        Events.MoveSequence.ConnectOnce(() => movedOn = true);
        var late = new StorePurchaseRequest { ProductKey = "runes_bowl", TransactionId = "d" };
        unanswered = ApplicationFacade.GetService<ISfcCriticalRetry>()!;
        unanswered.Save(late);
        unanswered.Release(late);
        _ = unanswered.RetryAsync();
        _tourist.Until(() => Runes == 5025 + 20);
        // The runes can arrive before the game has finished with the purchase. Settling first
        // gives a late signal the time to show itself before its absence is checked.
        _tourist.Settle();
        Assert.False(movedOn);
    }

    [Fact]
    public void What_is_in_a_chest_that_is_the_same_for_everybody_is_told_before_it_is_bought()
    {
        // The popup is opened without a purchase and gets its contents by hand, before the wait
        // lets it appear. The amounts are then looked for as the player reads them, with a comma
        // for the thousands.
        ApplicationFacade.GetManager<KelvarNavigationManager>().ShowPopup<ShopPopupHandler>(out var details);
        details.RewardGuids = [RewardsDatabase.Get().GetEntityByName("captains_chest")!.Guid!];
        _tourist.WaitForPopup<ShopPopupHandler>();

        Assert.All(["8,000", "3,000", "5"], amount => Assert.Contains($"×{amount}", _tourist.Read(), StringComparison.Ordinal));
    }

    /// <summary>The next ones cost as much again.</summary>
    [Fact]
    public void New_goods_are_paid_for_only_after_the_last_ones_could_be_seen()
    {
        // Without the question each tap that counts pays at once, so the number of runes tells how
        // many taps have counted.
        GameSettings.Settings.RuneConfirmationEnabled = false;
        _tourist.OpenShop();
        _tourist.ScrollTo("refresh");
        _tourist.Settle();
        // The point is measured before the first tap and used for both, just as a finger stays
        // where it is while the goods under it change.
        var (place, runes) = (Inspection.MiddleOf(_tourist.FindAll("refresh")[0].Transform), Runes);

        _tourist.TapAt(place);
        _tourist.Pass(0.55f);
        // This tap comes while the new goods are still arriving and must go for nothing: 10 runes
        // are paid by then, not 20.
        _tourist.TapAt(place);
        _tourist.Settle();
        Assert.Equal(runes - 10, Runes);

        // Once all has settled the same button works again, which shows that the tap before was
        // held back for the moment and not for good.
        _tourist.Tap("refresh");
        _tourist.Until(() => Runes == runes - 20);
    }

    /// <summary>The shop has made its goods anew by then.</summary>
    [Fact]
    public void Who_taps_through_the_cards_of_a_purchase_doesnt_pay_for_the_same_again()
    {
        GameSettings.Settings.RuneConfirmationEnabled = false;
        _tourist.OpenShop();
        _tourist.ScrollTo("ShopItemChest");
        _tourist.Settle();
        var place = Inspection.MiddleOf(_tourist.FindAll("ShopItemChest/buy")[0].Transform);
        _tourist.TapAt(place);
        _tourist.WaitFor<RewardSequenceView>();
        // Read while the reward cards are up, when the first chest is paid and its contents are in
        // the wallet. Any later difference comes from another purchase.
        var runes = Runes;
        while (Tourist.Screen.CurrentView is RewardSequenceView)
        {
            // Taps on at the point of the buy button, now covered by the cards. The last of these
            // taps is the one that could fall through to the shop when the cards go.
            _tourist.TapAt(place);
            _tourist.Pass(0.15f);
        }

        _tourist.Pass(0.3f);
        // One more tap shortly after the cards have gone, which must still be ignored. After the
        // longer pause that follows, the same tap has to buy.
        _tourist.TapAt(place);
        _tourist.Pass(1);
        var runesLeft = Runes;
        _tourist.TapAt(place);
        _tourist.WaitFor<RewardSequenceView>();
        // The setting is reached through a static and not through this test's game. It is put back
        // before the checks, since a failed one would end the method here.
        GameSettings.Settings.RuneConfirmationEnabled = true;

        // A cheap chest may hold more runes than it costs.
        Assert.Equal(runes, runesLeft);
        Assert.NotEqual(runesLeft, Runes);
    }

    [Fact]
    public void The_gift_from_afar_says_when_the_next_one_comes_also_after_a_new_start()
    {
        _tourist.OpenShop();
        _tourist.ScrollTo("ShopItemWide/wall");
        _tourist.Tap("ShopItemWide/wall");
        _tourist.WaitForPopup<GiftWallPopupHandler>();
        _tourist.Tap("ConfirmationButtonBlock/button");
        // The card of the gift wall goes once the gift is collected, and a waiting card stands in
        // its place. After the restart the same is expected from what the server has kept.
        _tourist.Until(() => _tourist.FindAll("ShopItemWide/wall").Count == 0);
        _tourist.Restart();

        _tourist.OpenShop();
        // Waits instead of checking at once, as the shop may be open before it has heard of the
        // gift taken earlier.
        _tourist.Until(() => _tourist.FindAll("ShopItemWide/wall").Count == 0);
        Assert.Contains("6h", _tourist.Read("ShopItemWide/waiting"), StringComparison.Ordinal);
    }

    [Fact]
    public void Both_merchants_move_while_they_wait()
    {
        _tourist.OpenShop();
        foreach (var tab in new[] { "runeTab", "arenaTab" })
        {
            _tourist.Tap(tab);
            // Gives the chosen tab time to put up its stall, of which Single allows just one at a
            // time. The tail is then measured twice, and a different angle shows that the puppet
            // is being moved.
            _tourist.Pass(2);
            var merchant = _tourist.FindAll<ShopStall>().Single().GetComponentInChildren<Puppet>()!;
            var angle = merchant.AngleOf("tail");
            _tourist.Pass(1);
            Assert.NotEqual(angle, merchant.AngleOf("tail"));
        }
    }

    [Fact]
    public void The_other_shelves_begin_at_their_top_though_the_list_was_still_gliding()
    {
        ShopView.OpenRuneShop(scrollToRunesSection: false);
        var list = _tourist.WaitFor<ShopView>().GetComponentInChildren<ScrollView>()!;
        _tourist.Settle();
        // A long way in four frames leaves the list with speed when the finger lets go. The check
        // after it makes sure that the list is still gliding when the tab is tapped; from a
        // resting list the test would show little.
        _tourist.Drag(new(0, -400), new(0, 300), frames: 4);
        Assert.True(list.Velocity.Y > 500);
        _tourist.Tap("arenaTab");
        _tourist.Pass(1);
        // Exactly zero: a glide that went on after the change of tab would have carried the new
        // shelves away from their top.
        Assert.Equal(0, list.Content.AnchoredPosition.Y);
    }

    /// <summary>Who wants to send the card away may be a moment late, and finds the shelves below his finger. Who goes to a button first means that.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_tap_for_a_card_that_has_just_gone_by_itself_buys_nothing_but_one_that_goes_elsewhere_counts_at_once(bool rests)
    {
        GameSettings.Settings.RuneConfirmationEnabled = false;
        _tourist.OpenShop();
        _tourist.ScrollTo("ShopItemChest");
        _tourist.Settle();
        // Raises the order directly, so the pointer has not been near the button yet. A gift costs
        // nothing, which leaves the runes for the purchase that follows.
        Events.BuyOffer.Invoke("fish_gift", null, false, PurchaseEntryPoint.RuneShop);
        // The button is measured before the reward cards cover the shop, and the runes are noted
        // for the last check.
        var (place, runes) = (Inspection.MiddleOf(_tourist.FindAll("ShopItemChest/buy")[0].Transform), Runes);
        _tourist.WaitFor<RewardSequenceView>();
        // The two cases differ here alone: either the pointer lies on the button already while the
        // card is up, or it is elsewhere and has to travel there for the tap.
        _tourist.MoveTo(rests ? place : Vector2.Zero);
        // Nobody taps the card, so this waits until it leaves by itself. The queue has to be empty
        // as well, or another view could follow and take the tap.
        _tourist.Until(static () => Tourist.Screen is { CurrentView: ShopView, NavigationQueue.Count: 0 });

        _tourist.Pass(0.3f);
        _tourist.TapAt(place);
        // With a resting pointer the first tap must have done nothing, so the shop is still the
        // view, and a second tap after a pause buys. With a pointer that has moved, the first tap
        // itself has to bring the rewards awaited below.
        if (rests)
        {
            _tourist.Pass(1);
            Assert.IsType<ShopView>(Tourist.Screen.CurrentView);
            _tourist.TapAt(place);
        }

        _tourist.WaitFor<RewardSequenceView>();
        GameSettings.Settings.RuneConfirmationEnabled = true;
        Assert.NotEqual(runes, Runes);
    }

    [Fact]
    public void Nothing_in_the_shop_is_bought_for_runes_by_a_single_touch()
    {
        // The least price at which the game asks before it spends runes. A price equal to it is
        // asked about too, so every rune price has to reach it; goods at zero are left out, having
        // nothing to confirm.
        var asked = OrvaneConfig.LoadedConfig!.GeneralConfig!.MinPurchaseConfirmationCost;
        Assert.All(Shop.Sections.SelectMany(static section => section.Offers ?? []).Where(static offer => offer.Price is { Currency: Currency.HardCash, Amount: > 0 }),
            offer => Assert.True(offer.Price!.Amount >= asked, offer.Id));
        Assert.All(Shop.DirectChests, chest => Assert.True(Shop.GetChestCost(chest) >= asked, chest.Id));

        // The picture of a chest tells what is in it.
        _tourist.OpenShop();
        _tourist.ScrollTo("ShopItemChest");
        _tourist.Settle();
        // Aims at the picture on the card and not at its button. The contents open in a panel, and
        // no popup may come up, as that would be the question of a purchase.
        _tourist.TapAt(Inspection.MiddleOf(_tourist.FindAll("ShopItemChest/goods")[0].Transform));
        _tourist.Until(() => _tourist.FindAll<ChestPreviewPanel>().Count > 0);
        Assert.Null(Tourist.Screen.CurrentPopup);
    }

    [Fact]
    public void A_purchase_whose_answer_is_lost_is_promised_and_comes_with_the_next_login()
    {
        using var cable = RestartWithCable();
        // The order reaches the server and the line goes dead before the answer is back, so the
        // server has a purchase of which the game knows nothing.
        cable.PullAt("c.store.purchase", arrives: true);
        // The third argument is true for goods that go through the store, as this pack does, and
        // false for gifts and for goods priced in runes.
        Events.BuyOffer.Invoke("runes_few", null, true, PurchaseEntryPoint.RuneShop);
        // The line may be mended only after it has really been cut. Otherwise the purchase would
        // simply go through and the test would see no loss.
        _tourist.Until(() => cable.IsPulled);
        cable.PlugIn();

        _tourist.Until(() => _tourist.FindAll<ErrorPopupHandler>().Exists(popup => popup.IsOpen));
        Assert.Contains("It will be delivered", VillageGame.Read(_tourist.FindAll<ErrorPopupHandler>().Single().GameObject));
        CloseError();
        // The pack's 10 runes come once, although the game has to bring up the purchase again
        // after it is back.
        _tourist.Until(() => Runes == 5010);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_membership_that_is_settled_with_the_next_login_is_celebrated_then(bool arrives)
    {
        using var cable = RestartWithCable();
        _tourist.Tap("towerKeep");
        _tourist.WaitForPopup<VipSubscriptionOfferPopupHandler>();
        // With true the server has the order and the answer is lost; with false the order itself
        // is lost. The player must see the same welcome either way.
        cable.PullAt("c.store.purchase", arrives);
        _tourist.Tap("button");
        // Gives the server's player a dragon meanwhile, so that the next login brings news of its
        // own besides the membership. SeeRewards at the end goes through what there is to show.
        _tourist.World.ChangePlayer(1, static player => player.Rewards.GiveDragon("coptu_towerlight"));
        _tourist.Until(() => cable.IsPulled);
        cable.PlugIn();

        var welcome = _tourist.WaitForPopup<VipSubscribedPopupHandler>();
        Assert.Equal(10, welcome.ExtraRosterSlots);
        // The error about the broken line is open along with the welcome and has to go first;
        // after that the welcome is confirmed.
        CloseError();
        welcome.OnConfirm();
        _tourist.SeeRewards();
    }

    [Fact]
    public void What_a_new_name_or_guild_has_cost_is_known_though_the_game_server_refuses_to_tell()
    {
        List<string> refused = [];
        // Sees each command before the server carries it out, and an exception from here becomes
        // its refusal. Other commands pass untouched.
        _tourist.World.Doorkeeper = command =>
        {
            if (command is "n.guild.create" or "n.player.rename_gamerid")
            {
                refused.Add(command);
                throw new CommandException("The player could not be read.", CommandException.ServerError);
            }
        };
        // Stands for the cost: the server's player has fewer runes while the game still believes
        // in 5000. Only a fresh look at the player can bring it to 400, since the command itself
        // fails.
        _tourist.World.ChangePlayer(1, static player => player.Wallet[ResourceType.Rune] = 400);
        new GuildImplementation().OnPaidCreateGuild();
        _tourist.Until(() => Runes == 400);
        _tourist.World.ChangePlayer(1, static player => player.Wallet[ResourceType.Rune] = 300);
        new GamerIdImplementation().OnPaidRenameGamerId();
        _tourist.Until(() => Runes == 300);
        // Shows that both commands were sent and refused. A command that was never sent, or one
        // that was tried again, would change the count.
        Assert.Equal(2, refused.Count);
    }

    [Fact]
    public void A_new_member_has_his_room_though_the_game_server_refuses_to_tell_at_first()
    {
        var (room, refused) = (Tourist.Player.GetRosterCapacity(), 0);
        _tourist.Tap("towerKeep");
        _tourist.WaitForPopup<VipSubscriptionOfferPopupHandler>();
        _tourist.World.Doorkeeper = command =>
        {
            // The counter moves for n.player.get alone, as the right side is skipped for other
            // commands. The first such request fails and the later ones go through.
            if (command == "n.player.get" && refused++ == 0)
            {
                throw new CommandException("The player could not be read.", CommandException.ServerError);
            }
        };
        _tourist.Tap("button");
        // The refused request shows as an error first. The welcome must follow all the same, with
        // ten places more than were counted before the purchase.
        CloseError();
        _tourist.WaitForPopup<VipSubscribedPopupHandler>();
        Assert.Equal(room + 10, Tourist.Player.GetRosterCapacity());
    }

    [Fact]
    public void Missing_runes_lead_to_a_pack_and_back_and_whoever_declines_it_has_none()
    {
        var (proceeded, wentBack) = (0, 0);
        // 5015 is 15 more than the player has, just what runes_pouch gives. Each call ends in one
        // of the two counters: proceeded when the runes are there and confirmed, wentBack when he
        // declines.
        void Want() => Spend.Runes(5015).Then(() => proceeded++).Otherwise(() => wentBack++);

        Want();
        _tourist.WaitForPopup<UpsellPopupHandler>();
        Assert.Equal(["runes_pouch", "rune_sale_3147"], _tourist.FindAll<ShopItemUI>().Select(card => card.GetOfferId()));
        _tourist.Back();
        // Going back counts as a refusal, once, and takes no runes.
        Assert.Equal((1, 5000), (wentBack, Runes));

        Want();
        _tourist.WaitForPopup<UpsellPopupHandler>();
        _tourist.Tap("button");
        _tourist.WaitFor<ShopView>();
        _tourist.Pass(1);
        // The popup's button opens the shop at the pack that was proposed, so its card has to be
        // within reach without scrolling.
        Assert.True(_tourist.IsWithinReach(_tourist.Card("runes_pouch").GameObject));
        _tourist.Choose("runes_pouch");
        _tourist.SeeRewards();
        _tourist.Back();
        _tourist.WaitFor<HomeView>();
        // Back home the earlier wish is taken up again by itself, now with enough runes, and asks
        // for the usual consent.
        _tourist.WaitForPopup<RuneConfirmationPopupHandler>().OnConfirm();

        // The runes stay at 5015, for Spend asks and reports but leaves the paying to its caller.
        // wentBack is still 1 from the first round.
        Assert.Equal((5015, 1, 1), (Runes, proceeded, wentBack));
        Assert.Equal(0, Shop.GetNewOfferCount() + Shop.GetUnseenChestsCount());
    }

    [Fact]
    public void Who_lacks_more_runes_than_a_pack_holds_is_told_whether_several_are_enough()
    {
        // All runes that the packs on sale hold together. A lack of exactly this much can be met
        // by taking several, and one rune more cannot.
        var forSale = Shop.GetRunesForSale();
        Assert.Contains("take several packs", AskFor(forSale), StringComparison.Ordinal);
        Assert.Contains("Free packs bring", AskFor(forSale + 1), StringComparison.Ordinal);

        _tourist.Change(static player => Array.ForEach(["runes_few", "runes_pouch"], pack => player.Shop.Buy(pack, isPaid: true)));
        // The lack is the same as at first, but two packs are gone. The difference between then
        // and now is what the packs no longer cover, and the player is sent to the map for it.
        Assert.Contains($"{forSale - Shop.GetRunesForSale()} on the map", AskFor(forSale), StringComparison.Ordinal);
        _tourist.Change(static player => player.Shop.Buy("rune_sale_3147", isPaid: true));
        Assert.Contains("Free packs bring", AskFor(forSale), StringComparison.Ordinal);
        // With the sale gone too, there is no button that would lead on to a fitting pack, though
        // runes_bowl can still be chosen in the popup.
        Assert.Empty(_tourist.FindAll("ConfirmationButtonBlock/button"));

        _tourist.Choose("runes_bowl");
        _tourist.SeeRewards();
        // The pack was not enough, so the wish is still open and the popup returns by itself with
        // other advice.
        _tourist.WaitForPopup<UpsellPopupHandler>();
        Assert.Contains("free ones are waiting in the shop", _tourist.Read(), StringComparison.Ordinal);
        _tourist.Tap("button");
        _tourist.WaitFor<ShopView>();
        _tourist.Pass(1);
        Assert.True(_tourist.IsWithinReach(_tourist.Card("offer_wall").GetComponentInChildren<Button>()!.GameObject));
        // Collects from the gift wall, the last source of free runes. Once FindFreeRunes has
        // nothing left, going home must not bring the popup up again.
        GiftWall.Visit(collect: true);
        _tourist.Until(() => Shop.FindFreeRunes() == null);
        _tourist.Back();
        _tourist.WaitFor<HomeView>();
        _tourist.Pass(1);
        Assert.Null(Tourist.Screen.CurrentPopup);
        Assert.Matches("you have taken all packs. The shop gives you a few more in [0-9]+[hm]", AskFor(1));

        string AskFor(int missing)
        {
            // An earlier popup has to go first, or the wait below would find that one and read its
            // old words. The lack is counted on top of the runes of the moment, so purchases in
            // between don't shift it.
            _tourist.ClosePopups();
            Spend.Runes(Runes + missing);
            _tourist.WaitForPopup<UpsellPopupHandler>();
            return _tourist.Read();
        }
    }

    [Fact]
    public void The_question_whether_to_spend_runes_shows_what_they_buy()
    {
        AssertShown("shop/goods/eggs_4", () => Events.BuyOffer.Invoke("eggs_welcome", null, false, PurchaseEntryPoint.RuneShop));

        // Empties the stores, as a lack of room would bring up a different question than the one
        // about runes, without the picture that is looked for.
        _tourist.Change(static player => Array.ForEach([ResourceType.Coin, ResourceType.Fish, ResourceType.Egg], goods => player.Wallet[goods] = 0));
        AssertShown("shop/chests/royal_closed", () => Events.BuyOffer.Invoke("hoard_3147", null, false, PurchaseEntryPoint.RuneShop));
        AssertShown("shop/chests/crystal_closed", () => Events.BuyChest.Invoke("chest_crystal", PurchaseEntryPoint.RuneShop));

        void AssertShown(string art, Action buy)
        {
            // The order gets no further than its question. The popup is closed without consent, so
            // nothing is paid and the next call starts with a clear screen.
            buy();
            _tourist.Until(() => Tourist.Screen.CurrentPopup != null);
            _tourist.Settle();
            Assert.Contains(Tourist.Screen.CurrentPopup!.GameObject.GetComponentsInChildren<Picture>(), picture => picture.Art?.Name == art);
            _tourist.ClosePopups();
        }
    }

    [Fact]
    public void Only_what_gives_clearly_more_for_the_money_is_called_great_value()
    {
        var offers = Shop.Sections.SelectMany(static section => section.Offers ?? []);
        // The ids are joined to one string, so the check allows this one offer and no other, and a
        // failure names those that carry the tag wrongly.
        Assert.Equal("eggs_welcome", string.Join(' ', offers.Where(static offer => ((Tag)offer.Tag).HasFlag(Tag.BestValue)).Select(static offer => offer.Id)));
    }

    [Fact]
    public void A_sale_is_proposed_for_the_runes_that_it_gives()
    {
        // Three runes less than the sale gives, so it covers the lack with little to spare and has
        // to stand first among the proposals.
        var missing = ApplicationFacade.GetModel<IapModel>().RunePerOfferCache["rune_sale_3147"] - 3;
        Assert.Equal("rune_sale_3147", Shop.GetUpsellRuneOffers(missing)[0].Shown.Id);
    }

    [Fact]
    public void What_is_sold_out_is_neither_proposed_nor_promoted()
    {
        _tourist.Change(static player => Array.ForEach(["runes_pouch", "rune_sale_3147"], pack => player.Shop.Buy(pack, isPaid: true)));

        // The promotion ends with the sale bought, and runes_bowl is the single proposal left,
        // though its 20 runes are far from the 300 that are missing.
        Assert.Equal((false, "runes_bowl"), (Shop.PlayerCanSeeARunePromo(), string.Join(' ', Shop.GetUpsellRuneOffers(300).Select(static pack => pack.Shown.Id))));
    }

    [Fact]
    public void Who_has_no_room_for_a_part_of_a_whole_bundle_hears_so_before_he_pays()
    {
        // Fills the store up to the last two places: with 10 eggs and room for 50 more, 48 are
        // added. The bundle holds more eggs than that, so a part of it would be lost.
        _tourist.Change(static player => player.Wallet[ResourceType.Egg] += player.Wallet.RoomFor(ResourceType.Egg) - 2);

        Events.BuyOffer.Invoke("bundle_3147", null, true, PurchaseEntryPoint.RuneShop);

        _tourist.WaitForPopup<ConfirmationPopupHandler>();
    }

    [Fact]
    public void Who_buys_a_chest_on_the_way_is_told_what_was_in_it()
    {
        // Puts the player at the care of a dragon and not at home. A purchase on such a detour
        // leaves him in the shop and tells the contents in a passing note instead of the reward
        // cards.
        _tourist.CareFor("foatu_brinebell");
        ShopView.OpenRuneShop(scrollToRunesSection: false);
        _tourist.WaitFor<ShopView>();
        var chest = Shop.DirectChests.First(chest => chest is { CostResourceType: ResourceType.Rune, IsVip: false });
        Events.BuyChest.Invoke(chest.Id!, PurchaseEntryPoint.RuneShop);
        _tourist.WaitForPopup<RuneConfirmationPopupHandler>().OnConfirm();
        // The note may exist before it has words, so the wait is for a text that isn't empty.
        _tourist.Until(() => _tourist.Shows("FloatingNotification", static text => text != ""));

        Assert.Matches(@"\w+ ×\d+", _tourist.Read("FloatingNotification"));
        Assert.IsType<ShopView>(Tourist.Screen.CurrentView);
    }

    [Fact]
    public void Who_wants_a_chest_that_has_gone_while_he_was_asked_is_told_that_and_not_to_try_again()
    {
        Events.BuyChest.Invoke(Shop.DirectChests.First(chest => chest is { CostResourceType: ResourceType.Rune, IsVip: false }).Id!, PurchaseEntryPoint.RuneShop);
        var question = _tourist.WaitForPopup<RuneConfirmationPopupHandler>();
        // Takes the chests away between the question and the consent. The id that was asked about
        // then leads to nothing, and the answer has to say that the offer is over.
        _tourist.Change(static player => player.Game.ShopState.DirectChestStateData.Chests.Clear());
        question.OnConfirm();

        _tourist.Until(() => CorePopup.OpenCount > 0);
        Assert.Contains("This offer has ended.", _tourist.Read());
    }

    [Fact]
    public void Who_has_no_room_for_what_is_surely_in_a_chest_hears_so_before_he_pays()
    {
        // Fills the store of fish to the brim. The gold chest is sure to hold fish, so the warning
        // must come before the runes are taken; going back leaves all 5000 and no further
        // question.
        _tourist.Change(player => player.Wallet[ResourceType.Fish] += player.Wallet.RoomFor(ResourceType.Fish));

        Events.BuyChest.Invoke("chest_gold", PurchaseEntryPoint.RuneShop);
        _tourist.WaitForPopup<ConfirmationPopupHandler>();
        _tourist.Back();

        Assert.Equal((5000, null), (Runes, Tourist.Screen.CurrentPopup));
    }

    [Fact]
    public void Gifts_are_counted_until_the_last_is_taken()
    {
        // The gifts are taken one after the other in the same game, so the second number builds on
        // the first: two are left, then one. The counter of the runes carries that number at the
        // end of its text.
        foreach (var (gift, left) in new[] { ("fish_gift", 2), ("egg_gift", 1) })
        {
            _tourist.Change(player => player.Shop.Buy(gift));
            Assert.EndsWith($" | {left}", _tourist.Read("runes"));
        }
    }

    /// <summary>Special offers stand above them.</summary>
    [Fact]
    public void The_parcel_leads_to_the_gifts_and_the_tag_of_a_sale_to_the_runes()
    {
        // While a sale of runes runs, the sign beside the runes stands for it and leads to the
        // packs. After three days the sale is over, and the same tap has to end at the gifts.
        Assert.True(Shop.PlayerCanSeeARunePromo());
        TapTheSignBesideTheRunes();
        Assert.True(IsInSight("runes_few"));

        _tourist.Restart(absence: TimeSpan.FromDays(3));
        Assert.False(Shop.PlayerCanSeeARunePromo());
        TapTheSignBesideTheRunes();
        Assert.True(IsInSight("fish_gift"));

        void TapTheSignBesideTheRunes()
        {
            _tourist.Tap("runes/more");
            _tourist.WaitFor<ShopView>();
            _tourist.Pass(1);
        }
    }

    [Fact]
    public void Who_hasnt_found_the_gifts_is_led_to_them_once()
    {
        // Three days later no sale of runes is on, which would otherwise claim the way into the
        // shop.
        _tourist.Restart(absence: TimeSpan.FromDays(3));
        _tourist.Pass(1);
        ShopIconView.TellOfGifts();
        _tourist.Until(IsTold);
        _tourist.Tap("note/box");
        _tourist.WaitFor<ShopView>();
        _tourist.Pass(1);
        Assert.True(IsInSight("fish_gift"));

        _tourist.Back();
        _tourist.WaitFor<HomeView>();
        ShopIconView.TellOfGifts();
        // Leaves a second note the time to appear. Checked at once, its absence would say nothing.
        _tourist.Pass(1);
        Assert.False(IsTold());

        bool IsTold() => _tourist.Shows("FloatingNotification", static text => text.StartsWith("Gifts are waiting", StringComparison.Ordinal));
    }

    [Fact]
    public void The_sign_of_the_shop_is_the_same_while_rewards_arrive_in_the_dark()
    {
        // With both a sale and waiting gifts there are two things that the sign could show, so a
        // change of mind would be visible.
        Assert.True(Shop.PlayerCanSeeARunePromo() && Shop.GetWaitingGiftCount() > 0);
        var sign = Sign();
        // Hold keeps the top bar dimmed until the end of the block, and the sign is read once
        // before and once within it.
        using (ApplicationFacade.GetEventBus<NavigationEventBus>().SetTopBarResourcesDimmed.Hold())
        {
            Assert.Equal(sign, Sign());
        }

        string Sign() => _tourist.FindAll<ShopIconView>().Single().GetComponentsInChildren<Picture>().Find(static picture => picture.GameObject.Name == "icon")!.Art!.Name;
    }

    [Fact]
    public void Who_has_bought_all_packs_of_runes_is_led_to_the_one_on_sale()
    {
        var (bought, now) = (Tourist.Player.ShopState!.Offers, ApplicationFacade.GetModel<TimeModel>().ServerUnixMillisecondTimestamp);
        // Clears older entries of the packs, so that each has a single one, bought just now. The
        // sale's id begins with "rune_" and not "runes_", so its entry would stay.
        bought.RemoveAll(static entry => entry.OfferID.StartsWith("runes_", StringComparison.Ordinal));
        Array.ForEach(["runes_few", "runes_pouch", "runes_bowl"], pack => bought.Add(new() { OfferID = pack, BuyCount = 1, LastBuyTime = now }));
        _tourist.Tap("runes");
        _tourist.Tap("FromShop");
        _tourist.WaitFor<ShopView>();
        _tourist.Pass(1);

        Assert.True(IsInSight(Shop.GetPromoRuneOffer()!.Offer.Id!));
    }

    [Fact]
    public void The_plus_of_the_runes_leads_to_them_also_in_the_shop()
    {
        Shop.RunePromoOffers.Clear();
        Events.RefreshRunePromos.Invoke();
        _tourist.Tap("runes/more");
        _tourist.WaitFor<ShopView>();
        _tourist.Drag(new(0, -700), new(0, 800));
        _tourist.Drag(new(0, -700), new(0, 800));
        _tourist.Pass(1);
        // Makes sure that the two drags have carried the packs out of sight. If they were still
        // there, the next tap could do nothing and the test would pass.
        Assert.False(IsInSight("runes_few"));

        // The shop is already the current view here, so the same button has to move the list
        // instead of opening anything.
        _tourist.Tap("runes/more");
        _tourist.Pass(1);
        Assert.True(IsInSight("runes_few"));
    }

    [Theory]
    [InlineData("runes", "runes_few")]
    [InlineData("eggs", "egg_gift")]
    [InlineData("coins", "coins_large")]
    public void A_counter_leads_to_the_shelf_that_has_more_of_it(string counter, string goods)
    {
        _tourist.Tap(counter);
        // The counter opens a choice of where to get more, and its "FromShop" leads to the shelf.
        // The check is that the goods named above can be seen there without scrolling.
        _tourist.Tap("FromShop");
        _tourist.WaitFor<ShopView>();
        _tourist.Pass(1);

        Assert.True(IsInSight(goods));
    }

    [Fact]
    public void What_is_free_is_never_said_to_be_bought_or_sold()
    {
        // With no room for eggs even the gift raises a question. Its words matter here: it speaks
        // of taking, as nothing is paid for.
        _tourist.Change(player => player.Wallet[ResourceType.Egg] += player.Wallet.RoomFor(ResourceType.Egg));
        ShopView.OpenRuneShop(scrollToRunesSection: false);
        _tourist.WaitFor<ShopView>();

        _tourist.Choose("egg_gift");
        _tourist.WaitForPopup<ConfirmationPopupHandler>();
        Assert.Contains("Take it anyway", _tourist.Read());
        _tourist.Tap("button");
        _tourist.SeeRewards();

        Assert.Contains("Collected", VillageGame.Read(_tourist.Card("egg_gift").GameObject));
        // A pack goes through the store and not through the gifts, yet its card must end with the
        // same word.
        _tourist.Choose("runes_few");
        _tourist.SeeRewards();
        Assert.Contains("Collected", VillageGame.Read(_tourist.Card("runes_few").GameObject));
    }

    [Fact]
    public void What_goes_on_sale_weeks_after_the_start_has_its_price_and_can_be_bought()
    {
        // A constant, because the pattern in the last check compares with it.
        const string offer = "weekly_3150";
        _tourist.Change(static player => player.Wallet[ResourceType.Coin] = 108_000);
        // Before its week the offer has no price text. That makes the text a sign, further down,
        // that the price has arrived.
        Assert.Equal("", ShopUtil.GetPriceTextRealCash(offer));
        _tourist.Stage.Clock.Advance(TimeSpan.FromDays(21));
        _tourist.Until(() =>
        {
            // A leap of the clock can make an answer late, and the game would ask again only after half an hour.
            if (Shop.BannerableOffers.Count == 0 && !ApplicationFacade.GetModel<BrimloModel>().IsFetching)
            {
                ApplicationFacade.GetModel<GameSyncModel>().ForceSync(GameSyncType.Brimlo);
            }

            return ShopUtil.GetPriceTextRealCash(offer) != "";
        });

        // Who has no room for it hears so before he pays.
        _tourist.Change(player => Array.ForEach([ResourceType.Coin, ResourceType.Fish, ResourceType.Egg], resource => player.Wallet[resource] += player.Wallet.RoomFor(resource)));
        Events.BuyOffer.Invoke(offer, null, true, PurchaseEntryPoint.RuneShop);
        _tourist.WaitForPopup<ConfirmationPopupHandler>();
        Assert.Contains("Take it anyway", _tourist.Read());
        _tourist.Tap("button");
        _tourist.SeeRewards();
        Assert.Contains(Tourist.Player.ShopState!.Offers, entry => entry is { OfferID: offer, BuyCount: 1 });
    }

    [Fact]
    public void What_the_server_has_no_more_is_not_charged_and_the_shop_goes_on()
    {
        // The server's player has taken both goods already, while the game still shows them for
        // sale. The runes are set last, which undoes whatever the two purchases did to them.
        _tourist.World.ChangePlayer(1, player =>
        {
            player.Shop.Buy("bundle_3147", isPaid: true);
            player.Shop.Buy("energy_flask");
            player.Wallet[ResourceType.Rune] = 5000;
        });

        Events.BuyOffer.Invoke("bundle_3147_large", "bundle_3147", true, PurchaseEntryPoint.RuneShop);
        CloseError();
        Events.BuyOffer.Invoke("energy_flask", null, false, PurchaseEntryPoint.RuneShop);
        CloseError();
        // The refusals also bring the game up to date: the bundle has to vanish from the shop
        // without a restart.
        _tourist.Until(() => !ShopUtil.IsOfferVisible("bundle_3147"));

        GameSettings.Settings.RuneConfirmationEnabled = false;
        // Two orders in one go, with the question off. Together they may take 10 of the 5000
        // runes, and the refused ones before them none.
        Events.BuyOffer.Invoke("coins_small", null, false, PurchaseEntryPoint.RuneShop);
        Events.BuyOffer.Invoke("coins_small", null, false, PurchaseEntryPoint.RuneShop);
        GameSettings.Settings.RuneConfirmationEnabled = true;
        _tourist.SeeRewards();
        Assert.Equal(4990, Runes);
    }

    [Fact]
    public void Cooldowns_and_offers_end_while_the_player_looks_on()
    {
        var (flask, now) = (Shop.FindSectionOffer("energy_flask")!, _tourist.World.Now);
        _tourist.Change(player =>
        {
            player.Shop.Buy("energy_flask");
            // Bought 19 hours and 55 minutes ago with a pause of 20 hours, so the flask is back in
            // five minutes. The kit's 24 hours are set to run out at the same moment.
            player.Shop.State.Offers.Find(entry => entry.OfferID == flask.Id)!.LastBuyTime = now - (20 * TimeModel.HoursToMsLong) + (5 * TimeModel.MinutesToMsLong);
            player.Shop.State.DynamicOffers.Add(new() { OfferID = "riders_kit", ActivationTime = now - (24 * TimeModel.HoursToMsLong) + (5 * TimeModel.MinutesToMsLong) });
        });
        _tourist.OpenShop();
        // Both must still be in their old state before the clock moves, or the change after it
        // would prove nothing.
        Assert.True(ShopUtil.IsSoldOut(flask) && ShopUtil.IsOfferVisible("riders_kit"));

        _tourist.Stage.Clock.Advance(TimeSpan.FromMinutes(5));
        // The snack takes the place of the kit when that ends. Waiting for its card, with the shop
        // open all the while, shows that the shelves are renewed without leaving it.
        _tourist.Until(() => _tourist.FindAll<ShopItemUI>().Exists(card => card.GetOfferId() == "riders_snack"));

        Assert.False(ShopUtil.IsSoldOut(flask) || ShopUtil.IsOfferVisible("riders_kit"));
        Events.ConsumeAndShowNewOffers.Invoke(null);
        Assert.Equal("riders_snack", _tourist.WaitForPopup<NewOfferPopupHandler>().OfferId);
    }

    [Fact]
    public void An_offer_shows_heaps_of_what_it_gives_and_goes_with_a_tap_beside_it_but_not_on_it()
    {
        _tourist.Change(static player => player.Shop.Triggered.Activate("riders_kit"));
        Events.ConsumeAndShowNewOffers.Invoke(null);
        _tourist.WaitForPopup<NewOfferPopupHandler>();
        _tourist.Settle();

        // The card in the popup is told from those on the shelves by its close button.
        var card = _tourist.FindAll<ShopItemOfferUI>().Single(static card => card.CloseButton != null);
        var heaps = card.GetComponentsInChildren<Picture>().Select(static picture => picture.Art?.Name).Where(static art => art?.StartsWith("shop/goods/", StringComparison.Ordinal) == true);
        Assert.Equal(["shop/goods/runes_1", "shop/goods/coins_2"], heaps);

        // The tap that must change nothing comes first, while the popup is still there to be
        // checked. The one beside the card then has to close it.
        _tourist.TapAt(Inspection.MiddleOf(card.Transform));
        _tourist.Settle();
        Assert.IsType<NewOfferPopupHandler>(Tourist.Screen.CurrentPopup?.CurrentHandler);
        _tourist.TapAt(new(0, -950));
        _tourist.Until(static () => Tourist.Screen.CurrentPopup == null);
    }

    [Fact]
    public void Offers_that_come_up_together_are_seen_one_after_the_other_also_by_who_buys_the_first()
    {
        _tourist.CareFor("foatu_brinebell");
        _tourist.Change(static player =>
        {
            // Offers whose contents don't fit the stores are held back, so without room one of the
            // three could be missing from the row.
            MakeRoom(player);
            Array.ForEach(["travel_pack", "training_pack", "riders_kit"], player.Shop.Triggered.Activate);
        });

        Events.ConsumeAndShowNewOffers.Invoke(null);
        // The stack holds one popup: the other offers wait their turn and don't lie open beneath
        // the first.
        Assert.Equal(("travel_pack", 1), (_tourist.WaitForPopup<NewOfferPopupHandler>().OfferId, Tourist.Screen.PopupStack.Count));
        _tourist.Tap("buy");
        _tourist.WaitForPopup<RuneConfirmationPopupHandler>().OnConfirm();
        // The next offer may come only after the rewards of the first have been seen. The other
        // two are declined, and each time the following one appears until none is left.
        _tourist.SeeRewards();

        Assert.Equal("training_pack", _tourist.WaitForPopup<NewOfferPopupHandler>().OfferId);
        _tourist.Back();
        Assert.Equal("riders_kit", _tourist.WaitForPopup<NewOfferPopupHandler>().OfferId);
        _tourist.Back();
        Assert.Null(Tourist.Screen.CurrentPopup);
    }

    [Fact]
    public void What_the_player_s_stores_are_full_of_doesn_t_come_by_itself()
    {
        _tourist.CareFor("foatu_brinebell");
        _tourist.Change(static player =>
        {
            // More fish than fits. The training pack brings fish and therefore stays back, while
            // the feast is shown.
            player.Wallet[ResourceType.Fish] = 1_000_000;
            Array.ForEach(["training_pack", "victory_feast"], player.Shop.Triggered.Activate);
        });

        Events.ConsumeAndShowNewOffers.Invoke(null);
        Assert.Equal("victory_feast", _tourist.WaitForPopup<NewOfferPopupHandler>().OfferId);
        _tourist.Back();

        Assert.Null(Tourist.Screen.CurrentPopup);
        // Held back is not withdrawn: the pack can still be found in the shop.
        Assert.True(ShopUtil.IsOfferVisible("training_pack"));
    }

    [Fact]
    public void A_gift_that_is_taken_on_the_way_for_runes_is_not_what_the_next_offer_waits_for()
    {
        _tourist.CareFor("foatu_brinebell");
        _tourist.Change(static player =>
        {
            MakeRoom(player);
            Array.ForEach(["travel_pack", "training_pack"], player.Shop.Triggered.Activate);
            // With no runes at all, "buy" leads to the missing runes and from there to the shop,
            // which is the detour that this test needs.
            player.Wallet[ResourceType.Rune] = 0;
        });
        Events.ConsumeAndShowNewOffers.Invoke(null);
        _tourist.WaitForPopup<NewOfferPopupHandler>();
        _tourist.Tap("buy");
        _tourist.WaitForPopup<UpsellPopupHandler>();
        _tourist.Tap("ConfirmationButtonBlock/button");
        _tourist.WaitFor<ShopView>();
        // Something free is taken on the detour. It must not pass for the purchase of travel_pack,
        // so on the way back the question of the missing runes is still open, and declining it
        // brings the next offer.
        _tourist.Choose("energy_flask");
        _tourist.Settle();

        _tourist.Back();
        _tourist.WaitForPopup<UpsellPopupHandler>();
        _tourist.Back();
        Assert.Equal("training_pack", _tourist.WaitForPopup<NewOfferPopupHandler>().OfferId);
    }

    [Fact]
    public void Who_buys_an_offer_on_his_way_for_its_price_isn_t_asked_for_it_again()
    {
        _tourist.CareFor("foatu_brinebell");
        _tourist.Change(static player =>
        {
            Array.ForEach(["travel_pack", "training_pack"], player.Shop.Triggered.Activate);
            player.Wallet[ResourceType.Rune] = 0;
        });
        Events.ConsumeAndShowNewOffers.Invoke(null);
        _tourist.WaitForPopup<NewOfferPopupHandler>();
        _tourist.Tap("buy");
        _tourist.WaitForPopup<UpsellPopupHandler>();
        _tourist.Tap("ConfirmationButtonBlock/button");
        _tourist.WaitFor<ShopView>();
        // Gives him enough for the pack while he is in the shop. He buys it there himself: 100
        // less its price of 60 leaves 40.
        _tourist.Change(static player => player.Wallet[ResourceType.Rune] = 100);
        _tourist.Choose("travel_pack");
        _tourist.WaitForPopup<RuneConfirmationPopupHandler>().OnConfirm();
        _tourist.Until(static () => Tourist.Player.GetResourceAmount(ResourceType.Rune) == 40);
        _tourist.Settle();

        _tourist.Back();
        // The wish behind the detour is fulfilled, so going back ends at the dragon's care, with
        // no question about a pack that he has.
        Assert.IsType<NurturingView>(Tourist.Screen.CurrentView);
        Assert.Null(Tourist.Screen.CurrentPopup);
    }

    [Fact]
    public void A_film_brings_a_gift_and_then_a_pause()
    {
        _tourist.Tap("film");
        _tourist.WaitForPopup<RewardVideoHomeViewPopupHandler>();
        _tourist.Tap("button");
        // Both have to be true: the film's screen is gone and its token is in the wallet. The
        // second tap on the button then turns it into the gift.
        _tourist.Until(() => Tourist.Screen.OutsideScreen == null && Tourist.Player.GetResourceAmount(ResourceType.VideoRwdHomeView) == 1);
        _tourist.Settle();
        _tourist.Tap("button");
        _tourist.SeeRewards();

        // The pause is four hours, of which a few minutes at most have gone by: 3h 50m to 3h 59m
        // fit.
        Assert.Matches(@"\b3h 5\dm", _tourist.Read("film"));
    }

    /// <summary>The game's next connections go through it.</summary>
    private Cable RestartWithCable()
    {
        // The game is started but not yet connected. The port has to be changed in this gap,
        // before Arrive, or the game would speak to the server directly. The caller disposes of
        // the cable.
        _tourist.Restart(arrives: false);
        var cable = new Cable(_tourist.Game.Services.GameServer.Port);
        ConfigurationOverrides.Set("GameServerPort", cable.Port);
        _tourist.Arrive();
        return cable;
    }

    /// <summary>
    /// Here "is var" just gives the two areas names within the expression. The card has to lie
    /// wholly between the upper and lower edge of the list: in a window from 0 to 1000, a card from
    /// 950 to 1050 is not in sight. The sides are not looked at.
    /// </summary>
    private bool IsInSight(string offer) => _tourist.FindAll<ShopView>()[0].GetComponentInChildren<ScrollView>()!.Viewport.WorldRect is var window
        && _tourist.Card(offer).Transform.WorldRect is var card && card.Min.Y >= window.Min.Y && card.Max.Y <= window.Max.Y;

    private void CloseError()
    {
        // Waits by itself, so it can be called right after the step that fails. Closed error
        // popups can be among those found, hence the look at IsOpen.
        _tourist.Until(() => _tourist.FindAll<ErrorPopupHandler>().Exists(popup => popup.IsOpen));
        _tourist.Settle();
        // Clicks the first button that can be pressed, directly and not by a tap on the screen, so
        // it works with another popup open as well.
        _tourist.FindAll<ErrorPopupHandler>().Find(popup => popup.IsOpen)!.GetComponentsInChildren<Kelvar.Engine.Button>().First(static button => button.Interactable).Click.Invoke();
        _tourist.Settle();
    }

    /// <summary>
    /// Raises the two buildings so that the stores can take what the offers bring. It must run
    /// within Change, which hands over the player that it alters.
    /// </summary>
    private static void MakeRoom(KeptPlayer player) => Array.ForEach([BuildingType.Meadery, BuildingType.Fishery], building => player.Village.SetLevel(building, 8));
}
