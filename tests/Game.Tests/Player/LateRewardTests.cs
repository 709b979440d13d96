/*
 * Holds back the server's answer to a wish, puts something else before the player, and checks that
 * the reward cards neither push it aside nor get lost. Wishes prepares each feature and hands back
 * its last touch, so that WishInVain can set up the block after the preparation and before the
 * request. The block lasts until _answers is completed, by the test or at the latest by Dispose.
 * _shows counts the sequences that have ended. Other tests let the wish through at once, or claim
 * a reward for which there is no room.
 */
using Kelvar.Data;
using Kelvar.Game.Tests.Breeding;
using Kelvar.Game.Tests.Draws;
using Kelvar.Game.Tests.Missions;
using Kelvar.Game.Tests.Roster;
using Kelvar.Navigation;
using Social;
using Zodireru.Mvc;

namespace Kelvar.Game.Tests.Player;

/// <summary>What the player has won comes when he is being asked something else already.</summary>
public sealed class LateRewardTests : IDisposable
{
    /// <summary>Each leads up to something that can be won, and returns the last touch.</summary>
    private static readonly Dictionary<string, Func<Tourist, Action>> Wishes = new()
    {
        ["eggs"] = static tourist =>
        {
            tourist.EnterHatchery();
            tourist.Tap("nests/hatch");
            tourist.WaitForPopup<HatchingPopupHandler>();
            tourist.Tap("button");
            // The hatch must be pending before the last touch, because that touch speeds it up.
            tourist.Until(Tourist.Player.Hatchery.HasPendingHatch);
            tourist.Settle();
            return () => tourist.Tap("speedUp/runes");
        },
        ["book"] = static tourist =>
        {
            var (family, book) = (BookDatabase.Get().GetFamilyById("sailwing")!, ApplicationFacade.GetEventBus<BookEventBus>());
            tourist.Change(player =>
            {
                // Except reads the owned kinds into a set before it yields anything, so the same
                // list can grow meanwhile. Kinds already owned are not added twice.
                player.Game.OwnedDragons.AddRange(family.Dragons!.Except(player.Game.OwnedDragons));
                player.Game.BookState[family.Id!] = [0, 1, 2, 3];
            });
            return () => book.ClaimReward.Invoke(family.Id!, 5);
        },
        ["video"] = WatchVideo,
        ["lodge"] = static tourist =>
        {
            tourist.Change(static player => player.Wallet[ResourceType.HallrimKeys] = 7);
            tourist.EnterLodge();
            return () => tourist.Tap("notes/open");
        },
        ["raid"] = static tourist =>
        {
            tourist.Change(static player => player.Wallet[ResourceType.AlphaKeys] = 250);
            return ApplicationFacade.GetEventBus<WorldAlphaEventBus>().ClaimAlphaChest.Invoke;
        },
        ["road"] = static tourist =>
        {
            // Taking 1600 out of the claimed rewards makes it claimable again; the last touch then
            // claims exactly this one.
            tourist.Change(static player => player.Arena.Own.ClaimedSeasonRewards.Remove(1600));
            ApplicationFacade.GetManager<KelvarNavigationManager>().GoToView<PathOfGloryView>();
            tourist.WaitFor<PathOfGloryView>();
            return static () => ApplicationFacade.GetEventBus<ArenaEventBus>().ClaimReward.Invoke(1600);
        },
        ["chest"] = static tourist => ChooseChest(tourist).OnConfirm,
        ["hoard"] = static tourist =>
        {
            tourist.Change(static player => Array.ForEach([ResourceType.Coin, ResourceType.Fish, ResourceType.Egg], goods => player.Wallet[goods] = 0));
            ApplicationFacade.GetEventBus<ShopEventBus>().BuyOffer.Invoke("hoard_3147", null, false, PurchaseEntryPoint.RuneShop);
            // The purchase asks for a confirmation first, so the last touch is the popup's
            // OnConfirm and not the order itself.
            return tourist.WaitForPopup<RuneConfirmationPopupHandler>().OnConfirm;
        },
        ["draw"] = static tourist =>
        {
            tourist.OpenMarket();
            tourist.OpenDraw("draw_epic");
            return () => tourist.Tap("single");
        },
        ["meter"] = static tourist =>
        {
            // The claim button answers with an upsell, and choosing "standard" there is the last
            // touch.
            tourist.Change(static player => player.Draws.Meter.Fill(1000));
            tourist.OpenMarket();
            tourist.Tap("claim");
            tourist.WaitForPopup<DraftMeterUpsellHandler>();
            return () => tourist.Tap("standard");
        },
        ["box"] = static tourist =>
        {
            tourist.OpenMarket();
            tourist.ScrollTo(DrawWalks.Box);
            tourist.Tap(DrawWalks.Box);
            tourist.WaitFor<DraftBoxView>();
            tourist.Tap("draft");
            return tourist.WaitForPopup<RuneConfirmationPopupHandler>().OnConfirm;
        },
    };

    private readonly Tourist _tourist = new("veteran");
    /// <summary>
    /// The gate for the server's answers: the doorkeeper waits on it, and once it is completed all
    /// later requests pass at once.
    /// </summary>
    private readonly TaskCompletionSource _answers = new();
    private int _shows;

    public LateRewardTests()
    {
        _tourist.Arrive();
        // Connected only after the arrival, so a sequence that ended on the way in is not counted.
        ApplicationFacade.GetEventBus<RewardSequenceEventBus>().SequenceDone.Connect(() => _shows++);
    }

    /// <summary>
    /// A new entry in Wishes is picked up here without further work. The second theory lists its
    /// cases by hand, since it needs the expected chest for each.
    /// </summary>
    public static TheoryData<string> Features => [.. Wishes.Keys];

    public void Dispose()
    {
        // Comes first, so that a request still held at the gate is let go before the game is torn
        // down. The test may have opened the gate already, and SetResult would throw then.
        _answers.TrySetResult();
        _tourist.Dispose();
    }

    [Theory]
    [MemberData(nameof(Features))]
    public void Cards_that_come_late_wait_until_the_player_has_answered(string feature)
    {
        WishInVain(Wishes[feature](_tourist));
        // Taken after the wish, as the preparation may have led away from home. The player must be
        // back on this view when the cards are done.
        var place = Tourist.Screen.CurrentView;
        ApplicationFacade.GetManager<KelvarNavigationManager>().ShowPopup<ConfirmationPopupHandler>(out var popup);
        _tourist.Stage.Run(seconds: 1);

        _answers.SetResult();
        _tourist.Pass(6);
        // The answer is in by now, yet the popup is still the same one, its question is open and
        // no sequence has ended.
        Assert.Equal((popup, false, 0), (Tourist.Screen.CurrentPopup?.CurrentHandler, popup.Question.IsDone, _shows));

        popup.OnConfirm();
        _tourist.SeeRewards();
        // A challenge can come up behind the rewards and has to be answered before the remaining
        // popups are closed.
        if (Tourist.Screen.CurrentPopup?.CurrentHandler is ChallengePopupHandler)
        {
            _tourist.Tap("tougher");
            _tourist.Settle();
        }

        _tourist.ClosePopups();
        Assert.Equal((place, 1), (Tourist.Screen.CurrentView, _shows));
        // Away from home the back button must still work, which shows that the cards have left no
        // lock on the navigation.
        if (place is not HomeView)
        {
            _tourist.Back();
            _tourist.Until(() => Tourist.Screen.CurrentView != place, "the way out");
        }
    }

    [Theory]
    [InlineData("video", null)]
    [InlineData("lodge", null)]
    [InlineData("raid", "DirectChest_Alpha_Large")]
    [InlineData("road", "chest_silver")]
    [InlineData("book", "chest_gold")]
    [InlineData("chest", "chest_gold")]
    [InlineData("hoard", "chest_royal")]
    [InlineData("meter", null)]
    [InlineData("box", null)]
    public void What_only_the_cards_tell_stays_until_it_has_been_seen(string feature, string? openingChest)
    {
        // No doorkeeper is set here, so the answer comes without delay and the cards may play at
        // once.
        Wishes[feature](_tourist)();
        _tourist.Until(static () => Tourist.Screen.CurrentView is RewardSequenceView);
        // Nobody taps during this time, so cards that closed by themselves would be noticed below.
        _tourist.Pass(20);
        Assert.Equal(openingChest, ApplicationFacade.GetModel<RewardSequenceModel>().ChestId);
        Assert.IsType<RewardSequenceView>(Tourist.Screen.CurrentView);
    }

    [Fact]
    public void What_waits_for_a_purchase_is_told_as_that_is_shown()
    {
        // The video's answer is held while the price of a chest is being asked. It arrives during
        // that question, and its reward has to wait until the purchase is confirmed.
        WishInVain(WatchVideo(_tourist));
        var price = ChooseChest(_tourist);
        _answers.SetResult();
        _tourist.Pass(2);

        price.OnConfirm();
        _tourist.SeeRewards();
        _tourist.Until(() => _tourist.Shows("FloatingNotification", static text => text != ""));
        // One sequence for two rewards: the chest gets the cards and the video's gain is told in a
        // notice.
        Assert.Equal(1, _shows);
    }

    [Fact]
    public void Who_has_left_the_arenas_road_is_told_what_it_gave_and_finds_the_rest_in_his_mailbox()
    {
        // Adds exactly the room that is left, so the eggs are at their limit and what the road
        // gives of them cannot go into the wallet.
        _tourist.Change(static player => player.Wallet[ResourceType.Egg] += player.Wallet.RoomFor(ResourceType.Egg));

        ApplicationFacade.GetEventBus<ArenaEventBus>().ClaimReward.Invoke(1800);

        _tourist.Until(() => _tourist.Shows("FloatingNotification", static text => text != ""), "the notice");
        _tourist.Until(static () => SocialManager.Instance.GetModel<MailboxModel>().Mails.Exists(static mail => mail is PendingResourcesMailItemModel), "the mail");
    }

    private static Action WatchVideo(Tourist tourist)
    {
        tourist.Change(static player => player.Wallet[ResourceType.VideoRwdHomeView] = 1);
        return static () => ApplicationFacade.GetManager<RewardVideoManager>().ConsumeRewardForPlacement(PlacementCategory.HomeView);
    }

    private static RuneConfirmationPopupHandler ChooseChest(Tourist tourist)
    {
        ApplicationFacade.GetEventBus<ShopEventBus>().BuyChest.Invoke("chest_gold", PurchaseEntryPoint.RuneShop);
        tourist.Until(() => Tourist.Screen.CurrentPopup?.CurrentHandler is RuneConfirmationPopupHandler);
        // Gives the popup time to settle before its handler is handed out and confirmed.
        tourist.Stage.Run(seconds: 1);
        return (RuneConfirmationPopupHandler)Tourist.Screen.CurrentPopup!.CurrentHandler!;
    }

    /// <summary>Nothing is answered for now.</summary>
    private void WishInVain(Action wish)
    {
        // Written by the thread that serves the request and read by the test's own, hence the
        // Volatile access on both sides.
        var isAsked = false;
        _tourist.World.Doorkeeper = _ =>
        {
            Volatile.Write(ref isAsked, true);
            // Blocks the serving thread. The limit of one minute keeps a test that never opens the
            // gate from hanging for good.
            _answers.Task.Wait(TimeSpan.FromMinutes(1));
        };
        wish();
        // Returns only when the request has reached the server, so whatever the caller does next
        // surely happens before the answer.
        _tourist.Until(() => Volatile.Read(ref isAsked));
        _tourist.Stage.Run(seconds: 1);
    }
}
