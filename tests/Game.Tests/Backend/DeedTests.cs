/*
 * Plays through taps, purchases and claims while the connection is cut or an answer comes late,
 * and compares what the server holds with what the game shows. A cable stands between the two: it
 * is told at which command to break and whether that command still reaches the server, and is
 * later plugged in or resumed. The cable's port must be set before the tourist arrives, because
 * the game connects on arrival. The later tests follow the floating notes that tell the player
 * about results, and check when they appear, wait and vanish.
 */
using Kelvar.Data;
using Kelvar.Engine;
using Kelvar.Game.Tests.Battles;
using Kelvar.Game.Tests.Draws;
using Kelvar.Game.Tests.People;
using Kelvar.Game.Tests.Village;
using Kelvar.LocalServices.GameServer;
using OmbrelNet.Framework;
using Zodireru.Mvc;

namespace Kelvar.Game.Tests.Backend;

/// <summary>Nothing is paid twice and nothing paid is lost, whatever the fingers and the connection do.</summary>
public sealed class DeedTests : IDisposable
{
    private readonly Tourist _tourist = new("beginner");

    public void Dispose() => _tourist.Dispose();

    /// <summary>
    /// The rows are a command lost on its way, one carried out whose answer is lost, and one
    /// carried out whose answer is merely late. The last flag has a meaning only when the server
    /// has acted.
    /// </summary>
    [Theory]
    [InlineData(false, false)]
    [InlineData(true, false)]
    [InlineData(true, true)]
    public void A_purchase_counts_once_when_the_connection_is_cut(bool afterTheServerHasActed, bool onlyTheAnswerIsLate)
    {
        using var cable = new Cable(_tourist.Game.Services.GameServer.Port);
        ConfigurationOverrides.Set("GameServerPort", cable.Port);
        _tourist.Arrive();
        var fish = Tourist.Player.GetResourceAmount(ResourceType.Fish);
        var outcomes = new List<string>();

        cable.PullAt("n.upsell.resource", afterTheServerHasActed);
        Buy();
        // When the command is to arrive, a broken cable is not enough: the server must also have
        // booked the fish and the answer must be lost. Reconnecting earlier would test a different
        // case.
        _tourist.Game.RunUntil(() => cable.IsPulled && (!afterTheServerHasActed || (OnServer(ResourceType.Fish) > fish && cable.HasLostAnswer)));
        if (onlyTheAnswerIsLate)
        {
            cable.Resume();
            // The cable lets data through again, but the game first has to give up waiting for the
            // answer, or there would be nothing to retry.
            _tourist.OutlastAnswers();
        }
        else
        {
            cable.PlugIn();
        }

        // TakeOffer returns false each time, so the loop goes on pressing the offered button until
        // an outcome is noted.
        _tourist.Game.RunUntil(() => outcomes.Count > 0 || TakeOffer());
        // Leaves time for a second outcome, which the comparison with a list of one would then
        // reveal.
        _tourist.Pass(1);

        Assert.Equal([afterTheServerHasActed ? "found done" : "answered"], outcomes);
        // A purchase booked twice would show as 200 more on the server; one that the game missed
        // would show as a difference between the two numbers.
        Assert.Equal((fish + 100, fish + 100), (OnServer(ResourceType.Fish), Tourist.Player.GetResourceAmount(ResourceType.Fish)));

        // Hands itself over as the retry. If the retry learns that the first attempt was carried
        // out, whenDone runs instead of the fulfilled handler, so the new amount must reach the
        // model without the SetResources call below.
        void Buy() => ApplicationFacade.GetManager<IBackend>()
            .SendRequest(new UpsellBuyResourceRequest { ResourceID = nameof(ResourceType.Fish), ResourceAmount = "100" })
            .AddFailed(error => NetworkUtil.HandleErrorWithRetry(error, Buy, inBootstrap: false, whenDone: () => outcomes.Add("found done")))
            .AddFulfilled(answer =>
            {
                Tourist.Player.SetResources(answer.UpdatedResources);
                outcomes.Add("answered");
            });
    }

    [Fact]
    public void A_purchase_that_the_server_gets_round_to_after_the_next_login_is_dropped()
    {
        _tourist.Arrive();
        var (server, fish) = (_tourist.Game.Services.GameServer, OnServer(ResourceType.Fish));
        List<Session> sessions = [new(server, new()), new(server, new())];
        // Both sessions log in to the same account, one after the other, which makes the first one
        // outdated.
        sessions.ForEach(static session => session.LogIn(1, deviceUid: null));
        var purchase = new ReceivedCommand("n.upsell.resource", [], new UpsellBuyResourceRequest { ResourceID = nameof(ResourceType.Fish), ResourceAmount = "100" });

        // The old session runs the purchase first and the current one after it. Only 100 fish are
        // added in all, so one of the two runs had no effect.
        sessions.ForEach(session => server.Commands.Run(purchase, session));

        Assert.Equal(fish + 100, OnServer(ResourceType.Fish));
        sessions.ForEach(static session => session.OnClosed());
    }

    [Fact]
    public void What_runes_were_spent_on_is_used_though_the_answer_is_late()
    {
        using var cable = new Cable(_tourist.Game.Services.GameServer.Port);
        ConfigurationOverrides.Set("GameServerPort", cable.Port);
        _tourist.Arrive();
        var (fish, goesOn) = (Tourist.Player.GetResourceAmount(ResourceType.Fish), 0);
        // Asks for 100 fish more than the player has, which brings up the offer to buy the missing
        // ones with runes. The counter goes up once the spending may continue.
        Spend.Fish(fish + 100).Then(() => goesOn++);
        var offer = _tourist.WaitForPopup<UpsellPopupHandler>();

        cable.PullAt("n.upsell.resource", arrives: true);
        offer.OnConfirm();
        _tourist.Game.RunUntil(() => cable.IsPulled && OnServer(ResourceType.Fish) > fish && cable.HasLostAnswer);
        cable.Resume();
        _tourist.OutlastAnswers();
        // Nobody presses a button here, so the game has to find out by itself that the purchase
        // went through and then carry on.
        _tourist.Game.RunUntil(() => goesOn > 0);

        Assert.Equal((fish + 100, fish + 100), (OnServer(ResourceType.Fish), Tourist.Player.GetResourceAmount(ResourceType.Fish)));
        // The runes are compared too, since the price was taken on the server while the answer
        // that tells of it was late.
        Assert.Equal(OnServer(ResourceType.Rune), Tourist.Player.GetResourceAmount(ResourceType.Rune));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void What_waits_for_a_new_building_goes_on_when_the_connection_is_cut(bool afterTheServerHasActed)
    {
        using var cable = new Cable(_tourist.Game.Services.GameServer.Port);
        ConfigurationOverrides.Set("GameServerPort", cable.Port);
        _tourist.Arrive();
        var isBuilt = false;

        cable.PullAt("n.hatchery.build", afterTheServerHasActed);
        // The callback stands for whatever waits for the building. It has to run whether the
        // command was lost or only its answer.
        ApplicationFacade.GetEventBus<BuildingEventBus>().BuildBuilding.Invoke(BuildingType.Hatchery, () => isBuilt = true);
        _tourist.Game.RunUntil(() => cable.IsPulled && (!afterTheServerHasActed || cable.HasLostAnswer));
        cable.PlugIn();
        // No retry is pressed, so a game that stopped at an error popup would never get past this
        // line.
        _tourist.Game.RunUntil(() => isBuilt);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Letters_are_claimed_once_when_the_answer_is_late(bool all)
    {
        using var cable = new Cable(_tourist.Game.Services.GameServer.Port);
        ConfigurationOverrides.Set("GameServerPort", cable.Port);
        _tourist.Arrive();
        // The letter is sent after the arrival and before the mailbox is opened, so that it is
        // there to be claimed.
        _tourist.ChangeMail(mail => mail.Send("end of the trail"));
        _tourist.OpenMailbox();
        var (runes, errors) = (Tourist.Player.GetResourceAmount(ResourceType.Rune), new HashSet<string>());

        cable.PullAt("n.msgcenter.consume", arrives: true);
        _tourist.Tap(all ? _tourist.FindAll("claimAll")[0].Transform : _tourist.FindAll("MailboxItem/claim")[0].Transform);
        // The server must have paid the runes and the answer must be lost before the cable
        // resumes, otherwise the claim might simply succeed at the first try.
        _tourist.Game.RunUntil(() => cable.IsPulled && OnServer(ResourceType.Rune) > runes && cable.HasLostAnswer);
        cable.Resume();
        _tourist.OutlastAnswers();
        _tourist.Game.RunUntil(() =>
        {
            // Collects the text of every error popup at each step, as one that opens and closes
            // again would be missed by a single look at the end.
            errors.UnionWith(_tourist.FindAll<ErrorPopupHandler>().Where(popup => popup.IsOpen).Select(popup => VillageGame.Read(popup.GameObject)));
            // Stops at the first error, or once the runes are in the model and the reward sequence
            // has left the screen.
            return errors.Count > 0 || (Tourist.Player.GetResourceAmount(ResourceType.Rune) > runes && Tourist.Screen.CurrentView is not RewardSequenceView);
        });

        // Comparing with an empty set makes a failure print the text that the player would have
        // read.
        Assert.Empty(errors);
        Assert.Equal(OnServer(ResourceType.Rune), Tourist.Player.GetResourceAmount(ResourceType.Rune));
    }

    [Fact]
    public void A_meter_whose_claim_was_answered_in_vain_begins_anew_in_sight()
    {
        using var cable = new Cable(_tourist.Game.Services.GameServer.Port);
        ConfigurationOverrides.Set("GameServerPort", cable.Port);
        _tourist.Arrive();
        // Fills the meter on the server far enough for the claim button to appear in the market.
        _tourist.Change(player => player.Draws.Meter.Fill(1000));
        _tourist.OpenMarket();
        _tourist.Tap("claim");
        _tourist.WaitForPopup<DraftMeterUpsellHandler>();

        cable.PullAt("n.drafts.claimmeter", arrives: true);
        _tourist.Tap("standard");
        _tourist.Game.RunUntil(() => cable.IsPulled && cable.HasLostAnswer);
        cable.PlugIn();
        // The claim was carried out but its answer is lost. The screen must still lose the button
        // and show a meter at zero, without any further tap.
        _tourist.Game.RunUntil(() => _tourist.FindAll("claim").Count == 0 && _tourist.Shows("meter", " 0 / "));
    }

    [Fact]
    public void A_box_whose_refill_was_answered_in_vain_is_full_in_sight()
    {
        using var cable = new Cable(_tourist.Game.Services.GameServer.Port);
        ConfigurationOverrides.Set("GameServerPort", cable.Port);
        _tourist.Arrive();
        _tourist.Change(static player =>
        {
            player.Wallet[ResourceType.Xp] = player.Content.Curves.GetXpForPlayerLevel(7);
            // Takes something out of the box beforehand. A full box would meet the last condition
            // before any refill.
            player.Draws.Boxes.Take(DrawWalks.Box);
        });
        _tourist.OpenMarket();
        _tourist.ScrollTo(DrawWalks.Box);
        _tourist.Tap(DrawWalks.Box);
        _tourist.WaitFor<DraftBoxView>();

        cable.PullAt("n.drafts.refreshdraftbox", arrives: true);
        _tourist.Tap("refill");
        _tourist.WaitForPopup<DraftBoxRefreshConfirmationPopupHandler>();
        _tourist.TapAndAgree("button");
        _tourist.Game.RunUntil(() => cable.IsPulled && cable.HasLostAnswer);
        cable.PlugIn();
        // The quantities of all items shown are added up; 40 is the full box.
        _tourist.Game.RunUntil(() => _tourist.FindAll<DraftBoxItemUI>().Sum(item => item.RemainingQuantity) == 40);
    }

    /// <summary>
    /// Covers a second tap that follows without a frame between, one frame later, and after several
    /// frames, when the popup may already be moving.
    /// </summary>
    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    [InlineData(6)]
    public void A_double_click_opens_one_popup_and_pays_once(int framesBetween)
    {
        _tourist.Arrive();
        _tourist.Tap("coinHall");
        _tourist.Pass(2);
        _tourist.Tap("coinHall");
        _tourist.WaitFor<MeadeHallView>();
        var coins = Tourist.Player.GetResourceAmount(ResourceType.Coin);

        _tourist.TapTwice("action", framesBetween);
        // The first double tap may open only one popup, and the second one must close it without
        // opening another.
        Assert.Single(Tourist.Screen.PopupStack);
        _tourist.TapTwice("button", framesBetween);
        Assert.Empty(Tourist.Screen.PopupStack);
        Assert.True(BuildingUtil.IsBuildingUpgrading(BuildingType.Meadery));
        // The upgrade costs 150 coins; paying for both taps would take 300.
        Assert.Equal(coins - 150, Tourist.Player.GetResourceAmount(ResourceType.Coin));
    }

    [Fact]
    public void Floating_notes_play_side_by_side_unless_one_interrupts_and_all_go_back_to_their_pool()
    {
        _tourist.Arrive();
        var bus = ApplicationFacade.GetEventBus<FloatingNotificationEventBus>();
        // Show interrupts what is playing, so "first" pushes this note away before it is ever
        // drawn. "second" goes through ShowNotification without interrupting and stands beside
        // "first".
        bus.Show("never seen");
        bus.Show("first");
        bus.ShowNotification.Invoke(new FloatingNotification.Parameters { Text = "second" });
        _tourist.Pass(0.5f);
        Assert.Equal("first | second", _tourist.Read("FloatingNotification"));

        _tourist.Pass(3);
        Assert.Equal("", _tourist.Read("FloatingNotification"));
        // Three notes were asked for but no more than two stood at once, and both are back in the
        // pool.
        Assert.Equal(2, ApplicationFacade.GetModel<FloatingNotificationModel>().NotificationPool!.Count);

        // A note of 28 words stays longer than a short one: it can still be read after 7 but is
        // gone after 10, while the short ones above were gone after 3.5.
        bus.Show(string.Join(' ', Enumerable.Repeat("word", 28)));
        _tourist.Pass(7);
        Assert.NotEqual("", _tourist.Read("FloatingNotification"));
        _tourist.Pass(3);
        Assert.Equal("", _tourist.Read("FloatingNotification"));
    }

    [Fact]
    public void An_answer_to_a_tap_leaves_with_its_screen_while_news_can_still_be_read()
    {
        _tourist.Arrive();
        _tourist.Tap("coinHall");
        _tourist.Pass(2);
        _tourist.Tap("coinHall");
        _tourist.WaitFor<MeadeHallView>();
        _tourist.Pass(8);
        _tourist.Back();
        var bus = ApplicationFacade.GetEventBus<FloatingNotificationEventBus>();
        // Both notes are shown on the village screen and differ only in IsNews, so that flag alone
        // decides which one survives the change of screen.
        bus.ShowNotification.Invoke(new FloatingNotification.Parameters { Text = "news", IsNews = true });
        bus.ShowNotification.Invoke(new FloatingNotification.Parameters { Text = "answer" });
        _tourist.Pass(0.2f);
        _tourist.Tap("coinHall");
        _tourist.WaitFor<MeadeHallView>();
        _tourist.Pass(0.3f);
        Assert.Equal("news", _tourist.Read("FloatingNotification"));

        // The same rule for a popup: the answer can be read in the hall, then vanishes when the
        // upgrade popup opens over it.
        bus.Show("answer");
        _tourist.Pass(0.3f);
        Assert.Equal("answer", _tourist.Read("FloatingNotification"));
        _tourist.Tap("action");
        _tourist.Pass(0.4f);
        Assert.Single(Tourist.Screen.PopupStack);
        Assert.Equal("", _tourist.Read("FloatingNotification"));

        // Nor does it lie on the question whether to leave the game.
        _tourist.ClosePopups();
        _tourist.Back();
        _tourist.WaitFor<HomeView>();
        _tourist.Pass(1);
        bus.Show("answer");
        _tourist.Pass(0.3f);
        _tourist.Stage.Press(Key.Back);
        _tourist.Pass(0.6f);
        Assert.IsType<QuitPopupHandler>(CorePopup.Topmost);
        Assert.Equal("", _tourist.Read("FloatingNotification"));
    }

    [Fact]
    public void News_wait_while_the_player_chooses_his_team()
    {
        _tourist.Arrive();
        BattleWalks.OpenTeamScreen(_tourist, 6, 1, 3);
        // The note is held back while the team screen is open and not dropped, as it appears below
        // after going back to the exploration view.
        ApplicationFacade.GetEventBus<FloatingNotificationEventBus>().Tell("news");
        _tourist.Pass(0.5f);
        Assert.Equal("", _tourist.Read("FloatingNotification"));

        _tourist.Back();
        _tourist.WaitFor<RootExplorationView>();
        _tourist.Pass(0.5f);
        Assert.Equal("news", _tourist.Read("FloatingNotification"));
    }

    [Fact]
    public void News_stay_for_who_has_minimised_the_window()
    {
        _tourist.Arrive();
        Stage.Current.ChangePause(true);
        ApplicationFacade.GetEventBus<FloatingNotificationEventBus>().Tell("news");
        // Long enough for a note to run out, as the same span after the pause shows. Here it must
        // not count, because the stage is paused.
        _tourist.Pass(15);
        Stage.Current.ChangePause(false);
        _tourist.Pass(0.5f);
        Assert.Equal("news", _tourist.Read("FloatingNotification"));

        _tourist.Pass(15);
        Assert.Equal("", _tourist.Read("FloatingNotification"));
    }

    [Fact]
    public void News_that_come_along_to_the_village_leave_room_for_the_signs_in_its_sky()
    {
        _tourist.Arrive();
        _tourist.Tap("coinHall");
        _tourist.Pass(2);
        _tourist.Tap("coinHall");
        _tourist.WaitFor<MeadeHallView>();
        // Twenty words make a note wider than 1000 in the hall, which is more than the village can
        // spare.
        ApplicationFacade.GetEventBus<FloatingNotificationEventBus>().Tell(string.Join(' ', Enumerable.Repeat("news", 20)));
        _tourist.Pass(0.2f);
        Assert.True(GetWidth() > 1000);

        _tourist.Back();
        _tourist.WaitFor<HomeView>();
        _tourist.Pass(0.2f);
        // The very note that came along from the hall must have become narrower. The lower bound
        // makes sure that it has not shrunk to nothing.
        Assert.InRange(GetWidth(), 300, 780);

        float GetWidth() => Assert.Single(_tourist.FindAll<FloatingNotification>()).GetComponentInChildren<Picture>()!.Transform.Size.X;
    }

    /// <summary>
    /// Reads the account straight from the server's world and not through the connection, so it
    /// works while the cable is cut. Throws if the player holds no entry of that type.
    /// </summary>
    private int OnServer(ResourceType type) => _tourist.World.Accounts.Find(1)!.Player!.Game.Resources.Find(held => held.Type == type)!.Amount;

    /// <summary>Tries again where the game offers it.</summary>
    private bool TakeOffer()
    {
        // Does nothing while no error popup is open. Otherwise it presses the first button that
        // can be pressed.
        _tourist.FindAll<ErrorPopupHandler>().Find(popup => popup.IsOpen)?.GetComponentsInChildren<Button>().First(static button => button.Interactable).Click.Invoke();
        // Always false, so that the call can stand in a RunUntil condition without ending it.
        return false;
    }
}
