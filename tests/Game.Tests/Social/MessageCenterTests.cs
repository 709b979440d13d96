/*
 * Plays the message centre in a running game as account 1 and compares what the client shows with
 * what the world has stored. Tests change the player's mail in the world, then act by taps or
 * through event buses, and SeeRewards passes the reward screens before anything is counted. Where
 * the order of answers matters, World.Doorkeeper gets the name of each command and can hold it up
 * or refuse it, and SpinWait lets the world work while the client gets no frame. Row and
 * ClaimButton find a mail by its type among the rows on the screen.
 */
using Kelvar.Data;
using Kelvar.Engine;
using Kelvar.Game.Tests.SettingsTab;
using Kelvar.LocalServices.Features;
using Kelvar.LocalServices.GameServer;
using Kelvar.Navigation;
using OmbrelNet.Authentication;
using OmbrelNet.GameServer;
using OmbrelNet.WebServices;
using Social;
using Zodireru.Mvc;

namespace Kelvar.Game.Tests.People;

public sealed class MessageCenterTests : IDisposable
{
    private readonly Tourist _tourist = new("veteran");

    public MessageCenterTests() => _tourist.Arrive();

    /// <summary>
    /// Looked up at each use, since tests go on reading it after a restart.
    /// </summary>
    private static MessageCenterModel Model => SocialManager.Instance.GetModel<MessageCenterModel>();

    private static List<MailboxItemModelBase> Mails => Model.MailboxModel.Mails;

    /// <summary>
    /// The client's count. What the world has stored is read through World.Accounts and can be
    /// ahead of it.
    /// </summary>
    private static int Runes => Tourist.Player.GetResourceAmount(ResourceType.Rune);

    public void Dispose() => _tourist.Dispose();

    [Fact]
    public void A_gift_counts_until_it_is_claimed_and_what_was_read_stays_read()
    {
        var (runes, news) = (Runes, Model.NewsModel.NewsItems.Count);
        // Four mails and each piece of news count towards the number on the icon.
        Assert.Equal($"{4 + news}", _tourist.Read("postCount"));

        _tourist.OpenMailbox();
        _tourist.Tap(Row(MailboxItemType.GiveRunes));
        _tourist.WaitForPopup<MessagePopupHandler>();
        _tourist.Back();
        // Reading the letter and going back must not claim it.
        Assert.Equal(runes, Runes);
        _tourist.Tap(ClaimButton(MailboxItemType.GiveRunes));
        _tourist.SeeRewards();
        _tourist.Tap("news");
        _tourist.Back();
        _tourist.WaitFor<HomeView>();
        Assert.Equal((runes + 50, "ui/dot_quiet"), (Runes, LookOfBadge()));

        _tourist.Restart();
        // The same again after a restart, so the read marks and the claim don't live in the
        // client's memory alone.
        Assert.Equal((runes + 50, "ui/dot_quiet"), (Runes, LookOfBadge()));
        Assert.DoesNotContain(Mails, mail => mail.Status == MessageStatus.Unread);

        // One that comes is news, also when others have gone.
        _tourist.World.ChangePlayer(1, static player => player.State.Mail.Mails.Clear());
        _tourist.ChangeMail(static mail => mail.Send("almanac"));
        // The new letter alone counts, not the ones that have gone.
        Assert.Equal("1", _tourist.Read("postCount"));

        string LookOfBadge() => _tourist.FindAll<MessageCenterIconPanel>().Single().GetComponentInChildren<CountBadge>()!.GetComponentInChildren<Picture>()!.Art!.Name;
    }

    [Fact]
    public void Where_there_are_no_news_the_mailbox_opens_also_for_a_gift_that_the_player_has_left_there()
    {
        Mails.ForEach(static mail => mail.MarkMailAsSeen());
        Model.NewsModel.NewsItems.ForEach(static item => item.Status = MessageStatus.Read);
        // The gift is seen but not claimed, and the news are read. As long as there are news, they
        // still come first.
        Assert.True(Model.OpenNewsOnFirstOpen());

        Model.NewsModel.NewsItems.Clear();
        Assert.False(Model.OpenNewsOnFirstOpen());
        // The override wins even with no news at all.
        Model.OpenNewsOverride = true;
        Assert.True(Model.OpenNewsOnFirstOpen());
    }

    [Fact]
    public void Every_letter_makes_a_mail_and_claiming_all_leaves_those_that_bring_nothing()
    {
        _tourist.World.ChangePlayer(1, player => player.State.Mail.Mails.Clear());
        _tourist.ChangeMail(mail => Letter.All.Keys.ToList().ForEach(letter => mail.Send(letter)));
        Assert.Equal(Letter.All.Count, Mails.OfType<PirroMailboxItemModelBase>().Count());
        // Titles first and texts after them, each sorted, so every letter has to have both in
        // exactly these two languages.
        Assert.All(Letter.All.Values, letter => Assert.Equal(["de", "en", "de", "en"], [.. letter.Title.Keys.Order(), .. letter.Text.Keys.Order()]));

        _tourist.OpenMailbox();
        Assert.Equal(MessagePanelBase.MaxMessageDisplayed, _tourist.FindAll<MailboxItemPanel>().Count);
        // The list starts with MaxMessageDisplayed rows, and the button goes once the rest is
        // shown. It lies below the visible part, so it has to be scrolled to before the tap.
        while (_tourist.FindAll("loadMore").Count > 0)
        {
            _tourist.ScrollTo("loadMore");
            _tourist.Tap("loadMore");
        }

        Assert.Equal(Mails.Count, _tourist.FindAll<MailboxItemPanel>().Count);
        // Text that is more than 1 higher than its label would run out of the row.
        Assert.DoesNotContain(
            _tourist.FindAll<MailboxItemPanel>().SelectMany(static mail => mail.GameObject.GetComponentsInChildren<Label>()),
            static label => label.Layout.Size.Y > label.Transform.Size.Y + 1);

        Assert.Contains(Mails, static mail => mail is ResourceEventMailItemModel);
        _tourist.Tap("claimAll");
        _tourist.SeeRewards();
        // Letters that give something go with the claim, the others stay to be read.
        Assert.Equal(Letter.All.Values.Count(letter => !letter.GivesSomething), Mails.OfType<PirroMailboxItemModelBase>().Count());
        Assert.DoesNotContain(Mails, static mail => mail is ResourceEventMailItemModel);
        Assert.Contains(Tourist.Player.Dragons.AllDragons, dragon => dragon.Id == Letter.All["a stray"].Gift!.Dragon);
    }

    /// <summary>Whoever reads how many runes he has got looks whether his counter agrees.</summary>
    [Fact]
    public void All_that_is_collected_together_is_shown_in_one_sum_with_the_gifts_of_events()
    {
        // From Tuesday on the letter of the week has runes.
        _tourist.Leap(TimeSpan.FromDays(4));
        Assert.Contains(Mails, static mail => mail is ResourceEventMailItemModel);
        var (runes, shown) = (Runes, new List<int>());
        // Notes the runes of each reward sequence, 0 where it has none. The comparison with a list
        // of one number therefore also fails if the rewards come in two sequences.
        ApplicationFacade.GetEventBus<RewardSequenceEventBus>().Play.Connect((payload, _) =>
        {
            if (payload != null)
            {
                shown.Add(payload.Rewards.RawResourcesGiven.GetValueOrDefault((int)ResourceType.Rune));
            }
        });
        _tourist.OpenMailbox();
        _tourist.Tap("claimAll");
        _tourist.SeeRewards();

        var kept = _tourist.World.Accounts.Find(1)!.Player!.Game.Resources.Find(static held => held.Type == ResourceType.Rune)!.Amount;
        // More than the 50 of the gift alone, so the runes of the event's letter are in the sum.
        Assert.True(kept > runes + 50);
        Assert.Equal([kept - runes], shown);
        Assert.Equal(kept, Runes);
    }

    /// <summary>The list shows only the chest.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void What_was_in_a_letters_chest_stays_until_it_has_been_seen(bool isAlone)
    {
        _tourist.ChangeMail(static mail => mail.Send("a chest from the guildhall"));
        _tourist.OpenMailbox();
        // Claiming the single row and claiming everything take different ways to the same screen.
        _tourist.Tap(isAlone ? ClaimButton(MailboxItemType.GiveReward) : _tourist.FindAll("claimAll").Single().GetComponent<Button>()!);
        _tourist.Until(static () => Tourist.Screen.CurrentView is RewardSequenceView);
        // Nobody taps during this time, so the screen must not close by itself.
        _tourist.Pass(20);
        // The chest is shown only when it was claimed by itself. Together with others there is no
        // single chest to show.
        Assert.Equal(isAlone ? "chest_silver" : null, ApplicationFacade.GetModel<RewardSequenceModel>().ChestId);
        Assert.IsType<RewardSequenceView>(Tourist.Screen.CurrentView);
    }

    [Fact]
    public void A_list_that_was_asked_for_before_a_claim_brings_nothing_claimed_back()
    {
        // The list is asked for first and the claim follows without a frame between them. The
        // answer to the first request may still hold the gifts, and they must not come back with
        // it.
        SocialManager.Instance.GetManager<MessageCenterManager>().GetMessageCenter();
        SocialManager.Instance.GetEventBus<MessageCenterEventBus>().ConsumeAllMail.Invoke();
        _tourist.SeeRewards();
        Assert.DoesNotContain(Mails, mail => mail is GiftMailItemModelBase);
    }

    [Fact]
    public void A_letter_that_is_answered_after_the_rewards_of_a_purchase_shows_its_own()
    {
        GameSettings.Settings.RuneConfirmationEnabled = false;
        var (runes, answers) = (Runes, new TaskCompletionSource());
        _tourist.World.Doorkeeper = command =>
        {
            if (command == "n.msgcenter.consume_all")
            {
                // Holds the answer to the claim until the test lets it go. The limit of a minute
                // keeps a failing test from blocking the world for good.
                answers.Task.Wait(TimeSpan.FromMinutes(1));
            }
        };
        ApplicationFacade.GetEventBus<ShopEventBus>().BuyOffer.Invoke("coins_small", null, false, PurchaseEntryPoint.RuneShop);
        SocialManager.Instance.GetEventBus<MessageCenterEventBus>().ConsumeAllMail.Invoke();
        // The runes fall when the purchase is answered, which shows that it has overtaken the
        // claim.
        _tourist.Until(() => Runes < runes);
        // Taps through the rewards of the purchase until the home view is back, so that the
        // claim's own rewards need a screen of their own.
        _tourist.Until(() =>
        {
            (Tourist.Screen.CurrentView as RewardSequenceView)?.OnTap();
            return Tourist.Screen.CurrentView is HomeView;
        });

        answers.SetResult();
        _tourist.SeeRewards();
        // The purchase costs 10 and the gift brings 50, so 100 runes would become 140.
        Assert.Equal(runes - 10 + 50, Runes);
        Assert.IsType<HomeView>(Tourist.Screen.CurrentView);
    }

    [Fact]
    public void A_letter_and_a_purchase_that_are_answered_at_once_both_count()
    {
        GameSettings.Settings.RuneConfirmationEnabled = false;
        SocialManager.Instance.GetEventBus<MessageCenterEventBus>().ConsumeAllMail.Invoke();
        ApplicationFacade.GetEventBus<ShopEventBus>().BuyOffer.Invoke("coins_small", null, false, PurchaseEntryPoint.RuneShop);

        // No frame passes until both answers are there.
        var runes = Runes + 50 - 10;
        SpinWait.SpinUntil(
            () => _tourist.World.Accounts.Find(1)!.Player!.Game.Resources.Find(static held => held.Type == ResourceType.Rune)!.Amount == runes, TimeSpan.FromMinutes(1));
        // The world stores the amount before its answer is with the client, so a little more time
        // is left without a frame.
        SpinWait.SpinUntil(static () => false, TimeSpan.FromMilliseconds(200));
        _tourist.SeeRewards();
        Assert.Equal(runes, Runes);
    }

    [Fact]
    public void A_gift_whose_time_runs_out_before_the_players_eyes_is_offered_no_more_and_goes_without_an_error()
    {
        _tourist.OpenMailbox();
        var gifts = Mails.FindAll(static mail => mail.MailGivesResources());
        // Leaps to one second after the last of the gifts has run out: with 5,000 ms left, it
        // leaps 6,000.
        _tourist.Leap(TimeSpan.FromMilliseconds(gifts.Max(static mail => mail.ExpirationTime) - SocialUtil.Now + 1000));
        _tourist.Until(() => _tourist.FindAll("MailboxItem/claim").Count + _tourist.FindAll("claimAll").Count == 0, "the buttons to go");

        // New letters may have come meanwhile, and then the old ones have left.
        _tourist.Until(() => Model.MailboxModel.NotificationCount == Mails.Count(static mail => mail.IsValid() && mail.Status == MessageStatus.Unread));
        // The button has gone, so the action is called directly, as by a tap that comes too late.
        // The row itself may be gone as well, and then there is nothing to call.
        _tourist.FindAll<MailboxItemPanel>().Find(row => row.Mail == gifts[0])?.OnMailAction();
        _tourist.Settle();
        Assert.DoesNotContain(gifts[0], Mails);
        Assert.DoesNotContain(_tourist.FindAll<ErrorPopupHandler>(), static popup => popup.IsOpen);
    }

    [Fact]
    public void What_an_event_still_owes_the_player_is_in_the_mailbox_as_soon_as_it_is_over()
    {
        _tourist.Change(player => player.Draws.Boxes.Take("moonlight_box", "box_eggs"));
        // The mailbox isn't opened and nothing is fetched by hand: the leap alone has to end the
        // event and bring the letter.
        _tourist.Leap(TimeSpan.FromDays(3));
        _tourist.Until(static () => Mails.Exists(static mail => mail.Title == "Your free draw"));
    }

    [Fact]
    public void A_claim_that_is_refused_before_its_screen_has_come_leaves_nobody_there()
    {
        var isRefused = false;
        _tourist.World.Doorkeeper = command =>
        {
            if (command == "n.msgcenter.consume_all")
            {
                // Set before the throw, as it is what the test waits for.
                isRefused = true;
                throw new CommandException("Not now.", 243);
            }
        };

        // The popup has to go first.
        ApplicationFacade.GetManager<KelvarNavigationManager>().ShowPopup<ConfirmationPopupHandler>(out var popup);
        popup.MessageLocalizationKey = "global_ok";
        _tourist.WaitForPopup<ConfirmationPopupHandler>();
        SocialManager.Instance.GetEventBus<MessageCenterEventBus>().ConsumeAllMail.Invoke();
        // No frame runs in these two waits, so the refusal is there before the client has got
        // round to showing the reward screen.
        SpinWait.SpinUntil(() => isRefused, TimeSpan.FromMinutes(1));
        SpinWait.SpinUntil(static () => false, TimeSpan.FromMilliseconds(200));
        _tourist.Until(static () => Stage.Current.FindComponent<ErrorPopupHandler>() is { IsOpen: true });
        Stage.Current.FindComponent<ErrorPopupHandler>()!.ClosePopup();
        _tourist.Settle();
        // The player must not be left on a reward screen that has no rewards to show.
        Assert.IsType<HomeView>(Tourist.Screen.CurrentView);
    }

    [Fact]
    public void What_finds_no_room_waits_and_comes_as_room_is_made()
    {
        _tourist.Change(player =>
        {
            player.State.Mail.Mails.Clear();
            // Gives 500 more than fits. The wallet is full afterwards, and the 500 wait as a mail.
            player.Rewards.Give(new Gift { Resource = ResourceType.Coin, Amount = player.Wallet.RoomFor(ResourceType.Coin) + 500 });
        });
        _tourist.ChangeMail(_ => { });
        _tourist.OpenMailbox();
        // Three vain tries, so that the check after them finds an amount that is neither lost nor
        // doubled.
        for (var tries = 0; tries < 3; tries++)
        {
            _tourist.Tap(ClaimButton(MailboxItemType.PendingResources));
            _tourist.Until(static () => Stage.Current.FindComponent<ErrorPopupHandler>() is { IsOpen: true });
            _tourist.Settle();
            Stage.Current.FindComponent<ErrorPopupHandler>()!.ClosePopup();
            _tourist.WaitFor<MessageCenterView>();
        }

        Assert.Equal(500, Mails.OfType<PendingResourcesMailItemModel>().Single().RewardAmount);

        // Room for 200 is made, so the claim takes 200 of the 500 and leaves 300 in the mail.
        _tourist.Change(player => player.Wallet[ResourceType.Coin] -= 200);
        _tourist.Tap(ClaimButton(MailboxItemType.PendingResources));
        _tourist.SeeRewards();
        Assert.Equal(300, Mails.OfType<PendingResourcesMailItemModel>().Single().RewardAmount);
    }

    [Fact]
    public void Nobody_hears_that_nothing_fits_while_the_gift_of_the_week_comes_with_it()
    {
        _tourist.Change(player =>
        {
            player.State.Mail.Mails.Clear();
            player.Rewards.Give(new Gift { Resource = ResourceType.Coin, Amount = player.Wallet.RoomFor(ResourceType.Coin) + 500 });
        });
        _tourist.ChangeMail(_ => { });
        _tourist.OpenMailbox();
        // This gift does fit, so claiming everything brings something even though the coins stay
        // behind.
        Assert.Single(Mails.OfType<ResourceEventMailItemModel>());
        _tourist.Tap("claimAll");
        _tourist.SeeRewards();
        _tourist.Settle();
        Assert.Empty(Mails.OfType<ResourceEventMailItemModel>());
        Assert.DoesNotContain(_tourist.FindAll<ErrorPopupHandler>(), static popup => popup.IsOpen);
        // The coins are still waiting. They were passed over without a message.
        Assert.NotEmpty(Mails.OfType<PendingResourcesMailItemModel>());
    }

    [Fact]
    public void Nobody_hears_that_nothing_fits_when_his_gifts_were_claimed_on_another_device()
    {
        _tourist.OpenMailbox();
        var runes = Runes;
        // Claims everything in the world while the client still shows the old list, as another
        // device would.
        _tourist.World.ChangePlayer(1, static player =>
        {
            player.State.Mail.Mails.RemoveAll(static mail => mail.Kept != null);
            player.Mail.ClaimAll();
        });
        _tourist.Tap("claimAll");
        // The runes rise although this claim finds nothing more to give: the client takes over the
        // new state and stays in the mailbox.
        _tourist.Until(() => Runes > runes && Tourist.Screen.CurrentView is MessageCenterView);
        _tourist.Settle();
        Assert.DoesNotContain(_tourist.FindAll<ErrorPopupHandler>(), static popup => popup.IsOpen);
        Assert.DoesNotContain(Mails, static mail => mail.CanBeClaimed());
    }

    [Theory]
    [InlineData(4)]
    [InlineData(12)]
    [InlineData(24)]
    public void A_second_click_on_a_letter_that_goes_opens_nothing_that_slides_into_its_place(int framesBetween)
    {
        _tourist.ReturnWithSignIn(TestUserProof.FacebookUserKey);
        _tourist.OpenMailbox();
        // The mail after this one moves up when it goes. It has to be one with a gift, or a wrong
        // second tap would do no visible harm.
        var next = Mails[Mails.FindIndex(static mail => mail.Type == MailboxItemType.Facebook) + 1];
        Assert.True(next.MailGivesResources());
        // The place is kept as a point, because the row there is another one after the first tap.
        var place = Inspection.MiddleOf(Row(MailboxItemType.Facebook).Transform);
        _tourist.TapAt(place);
        _tourist.Until(() => !Mails.Exists(static mail => mail.Type == MailboxItemType.Facebook));
        // The frame counts put the second tap at different moments of the rows' movement.
        _tourist.Stage.Run(framesBetween);
        _tourist.TapAt(place);
        _tourist.Settle();

        Assert.NotNull(Model.MailboxModel.GetMailFromId(next.MailId));
        Assert.Equal(next.MailId, _tourist.FindAll<MailboxItemPanel>()[0].Mail!.MailId);
        // Once the list has settled, the same place has to react again, so taps are ignored for a
        // while and not for good.
        _tourist.TapAt(place);
        _tourist.WaitForPopup<MessagePopupHandler>();
    }

    [Fact]
    public void A_purchase_that_the_mailbox_has_led_to_and_that_finds_no_room_is_there_when_the_player_is_back()
    {
        _tourist.OpenMailbox();
        ShopView.OpenRuneShop(scrollToRunesSection: false);
        _tourist.WaitFor<ShopView>();
        // Happens in the world while the shop is open, so the mailbox has to learn of it on the
        // way back.
        _tourist.World.ChangePlayer(1, player => player.Rewards.Give(new Gift { Resource = ResourceType.Coin, Amount = player.Wallet.RoomFor(ResourceType.Coin) + 777 }));
        _tourist.Back();
        _tourist.WaitFor<MessageCenterView>();
        // At least 777, since coins that were already waiting may be in the same mail.
        Assert.Contains(_tourist.FindAll<MailboxItemPanel>(), row => row.Mail is PendingResourcesMailItemModel { RewardAmount: >= 777 });
    }

    [Fact]
    public void Only_an_own_gift_can_be_claimed_once_and_in_time()
    {
        var (gift, letter) = (Mails.Single(mail => mail.Type == MailboxItemType.GiveRunes), Mails.Single(mail => mail.Type == MailboxItemType.NoAction));
        var late = Mails.Single(mail => mail.Type == MailboxItemType.GiveResource);
        Assert.Throws<CommandException>(() => _tourist.World.ChangePlayer(_tourist.World.Neighbours.All[0].Id, other => other.Mail.Claim(gift.MailId)));
        _tourist.World.ChangePlayer(1, player =>
        {
            // A gift that hasn't been claimed can't be deleted.
            Assert.False(player.Mail.Delete(gift.MailId));
            player.Mail.Claim(gift.MailId);
            // Ended one millisecond ago, which is already too late.
            player.State.Mail.Mails.Single(mail => mail.Key == late.MailId).Expires = player.Now - 1;
            // Three reasons for the same refusal: claimed before, nothing to claim, and out of
            // time.
            Assert.All([gift, letter, late], mail => Assert.Throws<CommandException>(() => player.Mail.Claim(mail.MailId)));
        });
    }

    [Fact]
    public void A_notice_that_is_put_away_once_more_is_just_gone()
    {
        var notice = "";
        _tourist.ChangeMail(mail => notice = mail.Notify(title: null, text: null).Key);
        for (var attempt = 0; attempt < 2; attempt++)
        {
            var answer = ApplicationFacade.GetManager<IBackend>().SendRequest(new ConsumeMailAcknowledged { MailId = notice });
            _tourist.Until(() => answer.IsDone);
            // An answer without a payload counts as a failure through the last operand. Putting
            // the notice away a second time must therefore succeed too, and not just change
            // nothing.
            Assert.False(answer.Payload?.MessageCenterData.PendingAcknowledgementMailData.ContainsKey(notice) ?? true);
        }
    }

    /// <summary>
    /// Type 52 needs a number in "param", so "25" makes a mail and "plenty" doesn't. Type 82 makes
    /// one without a known field, and type 77 makes none even with a readable number.
    /// </summary>
    [Theory]
    [InlineData(52, "param", "25", true)]
    [InlineData(52, "param", "plenty", false)]
    [InlineData(51, "shop_id", "no address", false)]
    [InlineData(82, "nothing", "", true)]
    [InlineData(77, "param", "25", false)]
    public void A_letter_that_cannot_be_read_makes_no_mail(int type, string key, string value, bool isShown)
    {
        var content = new GameServerMap { ["type"] = type, ["title"] = "Title", ["message"] = "Text", [key] = value };
        // The third argument holds entries of the wrong shape, a number and an empty map. They
        // must neither throw nor add to the count.
        Model.MailboxModel.UpdateMailsFromServer([new() { MsgId = 99, Content = content, DateExpires = long.MaxValue }], [], new() { ["1"] = 3, ["2"] = new GameServerMap() }, new());
        Model.MailboxModel.UpdateMailStatus(new() { ["99"] = (int)MessageStatus.Unread });

        Assert.Equal(isShown ? 1 : 0, Model.MailboxModel.NotificationCount);
    }

    [Fact]
    public void An_interstitial_comes_from_the_second_day_on_and_again_only_when_it_is_due()
    {
        Assert.Empty(Model.InterstitialModel.AllInterstitialItems);

        // The notice of breeding runs from Friday to Monday, and repeats every other day.
        (double Days, bool IsShown)[] visits = [(6, true), (1, false), (1.1, true)];
        foreach (var (days, isShown) in visits)
        {
            _tourist.Restart(TimeSpan.FromDays(days));
            var notice = Model.InterstitialModel.AllInterstitialItems.Single(item => item.InterstitialEvent.Type == InterstitialEventType.Breedery);
            var untilDue = DateTimeOffset.FromUnixTimeMilliseconds(notice.RepeatTimestamp) - _tourist.Stage.Clock.GetUtcNow();
            Assert.Equal(isShown ? 2 : 1, untilDue.TotalDays, tolerance: 0.01);
        }
    }

    [Fact]
    public void A_piece_of_news_leads_to_the_shop_and_the_way_home_is_free()
    {
        _tourist.Restart(TimeSpan.FromDays(7));
        _tourist.Tap("post");
        _tourist.Tap("news");
        _tourist.Settle();
        _tourist.Tap(_tourist.FindAll<NewsItemPanel>().Single(row => row.Item!.News.MainButtonAction == NewsButtonActionType.GoToRuneShopRunesSection));
        _tourist.WaitFor<ShopView>();
        // The first step leads from the shop back to the message centre, the second one home.
        _tourist.Back();
        _tourist.Back();
        _tourist.Until(() => !Model.MessageCenterDisplayed);
        Assert.Equal(0, Model.NewsModel.NotificationCount);
    }

    private Button ClaimButton(MailboxItemType type) => Row(type).GameObject.GetComponentsInChildren<Button>().Find(static button => button.GameObject.Name == "claim")!;

    /// <summary>
    /// Sees only rows that the list has made so far, and throws unless exactly one has this type.
    /// </summary>
    private MailboxItemPanel Row(MailboxItemType type) => _tourist.FindAll<MailboxItemPanel>().Single(row => row.Mail!.Type == type);
}
