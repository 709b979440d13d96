/*
 * Puts a Cable between the game and its server and breaks it at chosen commands, to see that a
 * deed is neither lost nor done twice. Most tests go through Break, which arms the cable, sends
 * the deed, waits for the break and plugs the cable in again; the test then waits for the effect
 * in the player's state. A break can swallow the command itself or, with arrives set, the answer
 * to a command that the server has carried out. Tests that need a longer or second outage handle
 * the cable directly.
 */
using Kelvar.Data;
using Kelvar.Engine;
using Kelvar.Game.Tests.Breeding;
using Kelvar.Game.Tests.Draws;
using Kelvar.Game.Tests.People;
using Kelvar.Game.Tests.Village;
using Kelvar.LocalServices.Features;
using OmbrelNet.Framework;
using Kelvar.Shop;
using Social;
using Zodireru.Mvc;
using KeptPlayer = Kelvar.LocalServices.Features.Player;

namespace Kelvar.Game.Tests.Backend;

/// <summary>What the player wanted is done after all, and once, where the connection broke before the server heard of it.</summary>
public sealed class LostDeedTests : IDisposable
{
    private readonly Tourist _tourist = new("veteran");
    private readonly Cable _cable;

    /// <summary>
    /// The cable needs the port of the running server, and the game has to be given the cable's
    /// port before Arrive, or its connection would bypass the cable and no break would touch it.
    /// </summary>
    public LostDeedTests()
    {
        _cable = new Cable(_tourist.Game.Services.GameServer.Port);
        ConfigurationOverrides.Set("GameServerPort", _cable.Port);
        _tourist.Arrive();
    }

    private static ShopEventBus Shop => ApplicationFacade.GetEventBus<ShopEventBus>();

    public void Dispose()
    {
        _tourist.Dispose();
        _cable.Dispose();
    }

    [Fact]
    public void What_has_a_price_is_bought_once_the_player_has_agreed_again()
    {
        const string chest = "chest_gold";
        // The price is the upper bound for the check below. With a price of 100 and 10 runes in
        // the chest the difference is 90, while paying twice would make it 190.
        var (runes, price) = (Amount(ResourceType.Rune), ApplicationFacade.GetModel<ShopModel>().GetChestCost(DirectChestsDatabase.Get().GetDirectChestDataById(chest)!));
        Shop.BuyChest.Invoke(chest, PurchaseEntryPoint.RuneShop);
        // This first consent is lost with the command. The question has to come up a second time,
        // and the purchase waits for the consent given on the next line.
        Break("n.shop.chest", _tourist.WaitForPopup<RuneConfirmationPopupHandler>().OnConfirm);
        _tourist.WaitForPopup<RuneConfirmationPopupHandler>().OnConfirm();
        _tourist.TakeRewards();

        // A few runes may have been in it.
        Assert.InRange(runes - Amount(ResourceType.Rune), 1, price);

        Shop.BuyChest.Invoke(chest, PurchaseEntryPoint.RuneShop);
        // The second purchase is declined when the question returns. The flag shows that the
        // shop's sequence stays open while the question stands and ends once the popups are
        // closed.
        var isOver = false;
        Shop.MoveSequence.ConnectOnce(() => isOver = true);
        Break("n.shop.chest", _tourist.WaitForPopup<RuneConfirmationPopupHandler>().OnConfirm);
        _tourist.WaitForPopup<RuneConfirmationPopupHandler>();
        Assert.False(isOver);
        _tourist.ClosePopups();
        Assert.True(isOver);
    }

    [Fact]
    public void What_lies_in_the_dark_while_the_server_decides_hears_neither_taps_nor_the_back_key()
    {
        Shop.BuyChest.Invoke("chest_gold", PurchaseEntryPoint.RuneShop);
        var question = _tourist.WaitForPopup<RuneConfirmationPopupHandler>();
        // The dam goes up before the consent, so the purchase stays undecided throughout the
        // frames in which the key and the tap are tried.
        _cable.Dam();
        question.OnConfirm();
        _tourist.Stage.Run(frames: 15);
        var screen = Tourist.Screen.CurrentView;
        _tourist.Stage.Press(Key.Back);
        _tourist.TapAt(Inspection.MiddleOf(_tourist.FindAll("shop").Last().Transform));
        _tourist.Stage.Run(frames: 5);
        // The same view, an empty navigation queue and no open popup together show that neither
        // input was acted on or stored for later.
        Assert.Equal((screen, 0, 0), (Tourist.Screen.CurrentView, Tourist.Screen.NavigationQueue.Count, CorePopup.OpenCount));

        _cable.Undam();
        _tourist.TakeRewards();
    }

    [Fact]
    public void What_the_player_collects_or_changes_needs_no_second_tap()
    {
        // Makes the deeds below possible: the daily runes are due because the last collection lies
        // at time 0, there is one token for each of the two videos, and a pair is breeding that
        // can be sped up.
        _tourist.Change(static player =>
        {
            player.Membership.Join();
            player.Membership.State.LastCollectTime = 0;
            player.Wallet[ResourceType.VideoRwdBreedSpeed] = 1;
            player.Wallet[ResourceType.VideoRwdHomeView] = 1;
            Breed(player);
        });
        var (runes, rerolled) = (Amount(ResourceType.Rune), ApplicationFacade.GetModel<MissionsModel>().LastRerollTimestamp);

        Break("n.subscription.collectrunes", ApplicationFacade.GetEventBus<SubscriptionEventBus>().CollectDailyRunes.Invoke);
        // No input follows Break, so the runes can rise just by the game sending the lost command
        // again. The steps below work the same way.
        _tourist.Until(() => Amount(ResourceType.Rune) > runes);
        Break("n.missions.reroll", () => ApplicationFacade.GetEventBus<MissionsEventBus>().RerollMission.Invoke(0));
        _tourist.Until(() => ApplicationFacade.GetModel<MissionsModel>().LastRerollTimestamp > rerolled);
        Break("n.breeding.speedupvideo", () => ApplicationFacade.GetEventBus<BreedingEventBus>().SpeedUpBreedingVideo.Invoke(BreedingPair.SpotId));
        // The token is the evidence here: it falls from 1 to 0 when the speed-up is carried out.
        _tourist.Until(() => Amount(ResourceType.VideoRwdBreedSpeed) == 0);
        Break("n.rewardvideo.consumeresource", () => ApplicationFacade.GetManager<RewardVideoManager>().ConsumeRewardForPlacement(PlacementCategory.HomeView));
        _tourist.TakeRewards();
        Assert.Equal(0, Amount(ResourceType.VideoRwdHomeView));

        _tourist.ChangeMail(static mail => mail.Send("end of the trail"));
        _tourist.OpenMailbox();
        Break("n.msgcenter.consume_all", () => _tourist.Tap("claimAll"));
        _tourist.TakeRewards();
    }

    [Fact]
    public void All_that_was_lost_in_the_same_moment_is_done()
    {
        _tourist.Change(static player =>
        {
            player.Membership.Join();
            player.Membership.State.LastCollectTime = 0;
            Breed(player);
            // Ending the breeding now makes the egg ready to collect in the same moment as the
            // coins and the runes.
            player.Breeding.FindSpot(BreedingPair.SpotId).ExpectedEndTime = player.Now;
        });
        var (coins, runes, dragons) = (Amount(ResourceType.Coin), Amount(ResourceType.Rune), Tourist.Player.Dragons.Count);

        // The cable is armed for the first of the three commands, and all three are invoked before
        // Break looks at the cable, so the outage meets them together.
        Break("n.meadhall.collect", () =>
        {
            ApplicationFacade.GetEventBus<ResourcesEventBus>().CollectResource.Invoke(ResourceType.Coin);
            ApplicationFacade.GetEventBus<BreedingEventBus>().CollectEgg.Invoke(BreedingPair.SpotId);
            ApplicationFacade.GetEventBus<SubscriptionEventBus>().CollectDailyRunes.Invoke();
        });

        // Joined in one condition because the three gains may come in any order; one deed left
        // undone keeps the wait from ending.
        _tourist.Until(() => Amount(ResourceType.Coin) > coins && Amount(ResourceType.Rune) > runes && Tourist.Player.Dragons.Count > dragons);
    }

    [Fact]
    public void What_was_free_and_has_brought_only_energy_is_not_bought_again_when_its_answer_was_lost()
    {
        _tourist.Change(static player =>
        {
            // Empties the box of all but energy, one copy at a time: an item with quantity 3 is
            // taken three times. The draw can then bring nothing but energy, which is the gain
            // that LoseAnswer looks for.
            foreach (var (key, item) in player.Content.Drafts.GetEntityByName(DrawWalks.Box)!.GetComponent<DraftBoxData>()!.ItemList!.Where(static item => item.Key != "box_energy"))
            {
                for (var copies = item.Quantity; copies > 0; copies--)
                {
                    player.Draws.Boxes.Take(DrawWalks.Box, key);
                }
            }

            // One free pull makes the draw cost nothing, so a second draw would show as spent
            // runes or as a question about the price.
            player.Draws.Boxes.StateOf(DrawWalks.Box).FreePullsCount = 1;
            player.State.Mail.Mails.Clear();
        });
        var runes = Amount(ResourceType.Rune);

        LoseAnswer("n.drafts.buydraftbox", static () => Shop.BuyDraftBox.Invoke(DrawWalks.Box, 0));
        LoseAnswer("n.shop.offer", static () => Shop.BuyOffer.Invoke("energy_flask", null, false, PurchaseEntryPoint.RuneShop));
        _tourist.ChangeMail(static mail => mail.Send("provisions"));
        _tourist.OpenMailbox();
        LoseAnswer("n.msgcenter.consume_all", () => _tourist.Tap("claimAll"));

        // Unchanged runes rule out a paid repetition, and no open popup rules out that the game is
        // asking for one.
        Assert.Equal((runes, 0), (Amount(ResourceType.Rune), CorePopup.OpenCount));

        // The server carries out the command and its answer is lost, so the energy has to show up
        // by another way than that answer. The amount is read afresh for each command, as the
        // earlier ones have raised it.
        void LoseAnswer(string command, Action send)
        {
            var energy = Amount(ResourceType.PuzzleEnergy);
            Break(command, send, arrives: true);
            _tourist.Until(() => Amount(ResourceType.PuzzleEnergy) > energy);
            _tourist.Settle();
        }
    }

    /// <summary>Before the claim gets through at last, the server tells the game of a letter that it still has.</summary>
    [Fact]
    public void A_collected_letter_does_not_come_back_after_its_gifts()
    {
        _tourist.ChangeMail(static mail => mail.Send("end of the trail"));
        _tourist.OpenMailbox();
        Break("n.msgcenter.consume_all", () => _tourist.Tap("claimAll"));

        // By this point the claim has brought its gifts, so a letter with resources still in the
        // model would be one that came back with the news from the server.
        _tourist.Until(static () => ApplicationFacade.GetModel<RewardSequenceModel>().SequenceWillPlay);
        Assert.DoesNotContain(SocialManager.Instance.GetModel<MailboxModel>().Mails, static mail => mail.MailGivesResources());
    }

    [Fact]
    public void Gifts_that_find_no_room_are_not_said_to_have_arrived()
    {
        _tourist.Change(static player =>
        {
            player.State.Mail.Mails.Clear();
            player.Mail.ClaimAll();
            // The gift is bigger than the room by 500: a wallet with room for 200 coins is given
            // 700.
            player.Rewards.Give(new Gift { Resource = ResourceType.Coin, Amount = player.Wallet.RoomFor(ResourceType.Coin) + 500 });
        });
        _tourist.ChangeMail(static _ => { });
        _tourist.OpenMailbox();
        Break("n.msgcenter.consume_all", () => _tourist.Tap("claimAll"));

        // Several popups of this type may exist, so the wait looks for one that is open and bears
        // the text.
        _tourist.Until(() => _tourist.FindAll<ErrorPopupHandler>().Exists(static popup => popup.IsOpen && VillageGame.Read(popup.GameObject).Contains("None of it fits", StringComparison.Ordinal)));
    }

    /// <summary>What the steps before it have brought is no sign that the lost one has arrived.</summary>
    [Theory]
    [InlineData(false, false)]
    [InlineData(false, true)]
    [InlineData(true, true)]
    public void All_gifts_of_the_book_come_also_when_the_connection_breaks_between_them(bool areOfWholeBook, bool arrives)
    {
        _tourist.Change(static player =>
        {
            player.Wallet[ResourceType.Coin] = 0;
            player.Game.BookState["kitetail"] = [];
        });
        // The Doorkeeper serves as a trigger here and refuses nothing. When it sees the first
        // claim, that command has already come through the cable, so the break is armed for a
        // later one. It removes itself first, or each further claim would arm the cable anew.
        _tourist.World.Doorkeeper = command =>
        {
            if (command == "n.book.claim")
            {
                _tourist.World.Doorkeeper = null;
                _cable.PullAt(command, arrives);
            }
        };
        var book = ApplicationFacade.GetEventBus<BookEventBus>();
        (areOfWholeBook ? book.ClaimAllRewards.Invoke : (Action)(() => book.ClaimReward.Invoke("sailwing", 1)))();
        // Where the command is to arrive, being pulled is not enough: plugging in before the
        // answer is lost would let the game receive it.
        _tourist.Until(() => _cable.IsPulled && (!arrives || _cable.HasLostAnswer));
        _cable.PlugIn();

        // Success is judged by what is left to claim and not by coins gained, because the steps
        // before the break bring gifts too.
        _tourist.Until(() => areOfWholeBook ? !Tourist.Player.GetClaimableFamilies().Any() : !Tourist.Player.CanClaim("sailwing"));
    }

    [Fact]
    public void A_video_keeps_its_token_when_the_egg_hatches_before_the_server_hears_of_it()
    {
        _tourist.Change(static player =>
        {
            player.Wallet[ResourceType.VideoRwdHatchSpeed] = 1;
            player.Nests.AddEgg(player.Content.Slots.GetTable<SlotData>()[0].Guid!);
        });
        var dragons = Tourist.Player.Dragons.Count;

        // The speed-up is lost first, and then the egg's time runs out in the server's world while
        // the game is cut off. When the game is connected again, the egg needs no speed-up any
        // more.
        Break("n.hatchery.speedupvideo", () =>
        {
            ApplicationFacade.GetEventBus<HatcheryEventBus>().SpeedUpHatchingVideo.Invoke(Tourist.Player.Hatchery.Slots[0].Id);
            _tourist.Until(() => _cable.IsPulled);
            _tourist.World.ChangePlayer(1, static player => player.Nests.State.Slots[0].Rewards[0].EndTime = player.Now);
        });

        _tourist.Until(() => Tourist.Player.Dragons.Count > dragons);
        // The egg hatched by its own time, so the token must still be there; 0 would mean that it
        // was spent on nothing.
        Assert.Equal(1, Amount(ResourceType.VideoRwdHatchSpeed));
    }

    [Fact]
    public void A_film_whose_end_falls_into_an_outage_was_not_watched_in_vain()
    {
        _tourist.Tap("film");
        _tourist.WaitForPopup<RewardVideoHomeViewPopupHandler>();
        // Armed before the tap that starts the film, so that the report of its end is the command
        // that gets lost.
        _cable.PullAt("n.rewardvideo.videowatched", arrives: false);
        _tourist.Tap("button");
        _tourist.Until(() => _cable.IsPulled);
        _cable.Break();
        // Measured on the stage's clock, which the game runs by, so the outage lasts more than six
        // seconds of game time whatever the real time taken.
        var end = _tourist.Stage.Clock.GetUtcNow().AddSeconds(6);
        _tourist.Game.RunUntil(() => _tourist.Stage.Clock.GetUtcNow() > end, pace: 4);

        _cable.PlugIn();
        _tourist.Until(() => Amount(ResourceType.VideoRwdHomeView) == 1);
    }

    [Fact]
    public void Energy_that_has_come_while_the_connection_was_broken_is_not_bought()
    {
        // With 0 energy the demand for 5 cannot be met, which brings up the offer to buy the rest.
        _tourist.Change(static player => player.Wallet[ResourceType.PuzzleEnergy] = 0);
        var (runes, hasEnough) = (Amount(ResourceType.Rune), false);
        Spend.Some(ResourceType.PuzzleEnergy, 5).Then(() => hasEnough = true);
        _tourist.WaitForPopup<UpsellPopupHandler>().OnConfirm();

        Break("n.upsell.resource", () =>
        {
            _tourist.WaitForPopup<RuneConfirmationPopupHandler>().OnConfirm();
            _tourist.Until(() => _cable.IsPulled);
            // Two hours pass after the purchase is lost and before the cable is plugged in, enough
            // for the missing 5 energy to come by itself. Advancing earlier would remove the need
            // to buy.
            _tourist.Stage.Clock.Advance(TimeSpan.FromHours(2));
        });

        _tourist.Until(() => hasEnough);
        Assert.Equal(runes, Amount(ResourceType.Rune));
    }

    [Fact]
    public void New_chests_that_have_come_while_the_connection_was_broken_are_not_exchanged_unseen()
    {
        var (runes, isOver) = (Amount(ResourceType.Rune), false);
        Shop.MoveSequence.ConnectOnce(() => isOver = true);

        Break("n.shop.directchestsrefresh", () =>
        {
            Shop.RefreshDirectChests.Invoke();
            _tourist.WaitForPopup<RuneConfirmationPopupHandler>().OnConfirm();
            _tourist.Until(() => _cable.IsPulled);
            // More than a day passes during the outage, so the chests on offer are no longer those
            // that the player agreed to replace.
            _tourist.Stage.Clock.Advance(TimeSpan.FromHours(25));
        });

        // Waits for either outcome, so that a wrongly paid exchange ends the wait too and is
        // caught by the comparison below.
        _tourist.Until(() => isOver || Amount(ResourceType.Rune) != runes);
        Assert.Equal(runes, Amount(ResourceType.Rune));
    }

    [Fact]
    public void Medals_that_an_attacker_has_left_make_nothing_pass_for_done()
    {
        _tourist.Change(static player =>
        {
            player.Membership.Join();
            player.Membership.State.LastCollectTime = 0;
        });
        var runes = Amount(ResourceType.Rune);
        // The wallet changes on the server for a reason unrelated to the lost command. A game that
        // took any change as proof of success would drop the collection, and the runes would never
        // rise.
        _tourist.World.ChangePlayer(1, static player => player.Wallet[ResourceType.Medal] += 5);

        Break("n.subscription.collectrunes", ApplicationFacade.GetEventBus<SubscriptionEventBus>().CollectDailyRunes.Invoke);

        _tourist.Until(() => Amount(ResourceType.Rune) > runes);
    }

    [Fact]
    public void Coins_that_came_before_the_connection_broke_make_nothing_pass_for_done()
    {
        _tourist.Change(static player =>
        {
            player.Membership.Join();
            player.Membership.State.LastCollectTime = 0;
        });
        var (coins, runes) = (Amount(ResourceType.Coin), Amount(ResourceType.Rune));

        // The coins are collected but their answer is lost, and the runes are asked for just after
        // that. On return the game finds a gain that belongs to the first deed, which must not be
        // credited to the second.
        Break("n.meadhall.collect", arrives: true, send: () =>
        {
            ApplicationFacade.GetEventBus<ResourcesEventBus>().CollectResource.Invoke(ResourceType.Coin);
            _tourist.Until(() => _cable.HasLostAnswer);
            ApplicationFacade.GetEventBus<SubscriptionEventBus>().CollectDailyRunes.Invoke();
        });

        _tourist.Until(() => Amount(ResourceType.Coin) > coins && Amount(ResourceType.Rune) > runes);
    }

    [Fact]
    public void Nothing_is_paid_twice_when_the_connection_breaks_again_while_the_game_asks_about_it()
    {
        var (coins, isBack) = (Amount(ResourceType.Coin), false);
        var login = ApplicationFacade.GetEventBus<LoginEventBus>();

        // The first break lets the purchase through and loses its answer, so the coins are already
        // paid when the game starts to wonder about them.
        _cable.PullAt("n.upsell.resource", arrives: true);
        BuyCoins();
        _tourist.Until(() => _cable.HasLostAnswer);
        // Connected before the cable is plugged in, so that the login succeeds but what follows it
        // is held up. This keeps the game in the state of finding out long enough for the second
        // break.
        login.PostLoginSuccess.ConnectOnce(_cable.Dam);
        _cable.PlugIn();
        _tourist.Until(() => ScreenGate.IsFindingOut);

        _cable.PullAt("n.missions.reroll", arrives: false);
        ApplicationFacade.GetEventBus<MissionsEventBus>().RerollMission.Invoke(0);
        _tourist.Until(() => _cable.IsPulled);
        // Connected after the second break, so the flag stands for the second login and not for
        // the first.
        login.PostLoginSuccess.ConnectOnce(() => isBack = true);
        _cable.PlugIn();
        _cable.Undam();
        // Both conditions are needed: the login may be over while the game is still finding out
        // what became of the purchase.
        _tourist.Until(() => isBack && !ScreenGate.IsFindingOut);
        _tourist.Settle();

        // An exact sum, as a lower bound would also accept a double payment: from 4000 coins the
        // result must be 5000, and 6000 would mean paid twice.
        Assert.Equal(coins + 1000, Amount(ResourceType.Coin));

        // On failure the purchase hands itself over as the thing to retry. Sending it again is
        // right when the server never heard of it, but pays a second time when just the answer was
        // lost.
        static void BuyCoins() => ApplicationFacade.GetManager<IBackend>().UpsellBuyResource(new() { ResourceID = $"{(int)ResourceType.Coin}", ResourceAmount = "1000" })
            .AddFulfilled(static answer => Tourist.Player.SetResources(answer.UpdatedResources))
            .AddFailed(static error => NetworkUtil.HandleErrorWithRetry(error, BuyCoins, inBootstrap: false));
    }

    /// <summary>
    /// Both dragons have to be among the player's own; the result of Find is used without a check
    /// for null.
    /// </summary>
    private static void Breed(KeptPlayer player) => player.Breeding.Start(
        BreedingPair.SpotId, player.Game.Dragons.Find(static dragon => dragon.Id == "twivo_scorchkin")!, player.Game.Dragons.Find(static dragon => dragon.Id == "saitu_merrymast")!);

    private static int Amount(ResourceType type) => Tourist.Player.GetResourceAmount(type);

    /// <summary>
    /// The send action may do more than send: some tests wait for the pull inside it and change the
    /// clock or the world during the outage, which ends when Break plugs the cable in.
    /// </summary>
    private void Break(string command, Action send, bool arrives = false)
    {
        // Lets earlier business finish first, so that it does not get caught in the outage. The
        // cable is then armed before sending, or the command could slip through.
        _tourist.Settle();
        _cable.PullAt(command, arrives);
        send();
        _tourist.Until(() => _cable.IsPulled && (!arrives || _cable.HasLostAnswer));
        _cable.PlugIn();
    }
}
