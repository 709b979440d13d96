/*
 * Plays through the quest screens the way a player does and checks the quest model after the
 * important taps. A walk first prepares the player's state with Change or Restart, then goes from
 * the home view into the quests and passes its Stop names in the order in which its Walk attribute
 * lists them. The extension methods at the end carry the common route: OpenQuests leads to the
 * quest view, Choose from there to the team screen, and Win through the battle and back. They
 * depend on the view that the one before leaves open, so a walk has to call them in that order.
 */
using Kelvar.Battle;
using Kelvar.Data;
using Kelvar.Engine;
using Kelvar.Game.Tests.Battles;
using Kelvar.Game.Tests.Missions;
using Kelvar.Game.Tests.Roster;
using Kelvar.Game.Tests.Shop;
using Kelvar.LocalServices.Features;
using Kelvar.Navigation;
using OmbrelNet.Localization;
using Zodireru.Mvc;

namespace Kelvar.Game.Tests.Quests;

internal static class QuestWalks
{
    /// <summary>
    /// The same id finds the line in the model and its panel on the screen, so both lookups depend
    /// on this spelling.
    /// </summary>
    private const string Lantern = "lantern_night";

    /// <summary>
    /// Looked up anew on each use, so no walk holds on to an instance across a Restart.
    /// </summary>
    private static TieredQuestsModel Quests => ApplicationFacade.GetModel<TieredQuestsModel>();

    /// <summary>
    /// Takes the event from its start through one won battle to a paid reset. What is asserted
    /// after the win depends on nothing having been won in this line before.
    /// </summary>
    [Walk("veteran", "nursery-quests-village", "nursery-quests-more", "nursery-quests-dragon", "nursery-quests-guest", "nursery-quests-won", "nursery-quests-reset")]
    public static void PlayTheEvent(Tourist tourist)
    {
        tourist.Pass(1.5f);
        tourist.Stop("nursery-quests-village");
        tourist.OpenQuests();
        tourist.Stop("nursery-quests-more", "lines");
        tourist.Tap("lines/info");
        tourist.WaitForPopup<QuestEventInfoPopupHandler>();
        tourist.Stop("nursery-quests-dragon");
        tourist.Back();

        tourist.Tap("lines/start");
        tourist.Film("nursery-quests-starting", 0.8f, count: 6);
        tourist.Hear("lantern_night_start");
        // The label counts the battle that comes next, not those already won: with 0 completions
        // it ends in 1/3, and after the win below, with 1 completion, in 2/3.
        Assert.EndsWith("1/3", Village.VillageGame.Read(tourist.FindAll("lines/battle")[0]), StringComparison.Ordinal);
        tourist.Choose(Lantern, 0);
        // Counting from 1 leaves one place that this loop doesn't fill, so TeamSize - 1 cards are
        // tapped. The cards are searched again each time, and Settle lets the last tap show in
        // IsSelected, or First could pick the same card twice.
        for (var place = 1; place < PlayerTeamData.TeamSize; place++)
        {
            tourist.Tap(tourist.FindAll<DragonSelection>().Single().GetComponentsInChildren<DragonCardUI>().First(card => !card.IsSelected));
            tourist.Settle();
        }

        BattleWalks.WaitForOutlook(tourist);
        tourist.Stop("nursery-quests-guest");
        tourist.Win();
        // Both numbers are exact, so a victory counted twice would fail here just as one not
        // counted at all.
        Assert.Equal((1, 5), (Quests.GetTieredQuestStateById(Lantern)!.TierStates[0].CompletionCount, Tourist.Player.GetTrustPoints("twisw_gloamtail")));
        Assert.Equal(0, Quests.GetNewQuestCount());
        Assert.EndsWith("2/3", Village.VillageGame.Read(tourist.FindAll("lines/battle")[0]), StringComparison.Ordinal);
        // The expected hearts come from the model, so a change of balance doesn't break the walk
        // as long as the label follows it.
        Assert.Contains($"{Quests.GetHeartsOfOneRun("twisw_gloamtail")}", Village.VillageGame.Read(tourist.FindAll("lines/story")[0]), StringComparison.Ordinal);
        tourist.Stop("nursery-quests-won", "lines");

        // Balance and price are both read before the tap, because the reset changes the state from
        // which they come.
        var (runes, cost) = (Tourist.Player.GetResourceAmount(ResourceType.Rune), Quests.GetQuestEventResetCost(Quests.GetTieredQuestStateById(Lantern)!));
        tourist.Tap("lines/reset");
        tourist.WaitForPopup<ConfirmationPopupHandler>();
        tourist.Stop("nursery-quests-reset");
        tourist.Tap("button");
        // Both popups are answered through a control called "button". Waiting for the second one
        // keeps the next tap from going to the first again.
        tourist.WaitForPopup<RuneConfirmationPopupHandler>();
        tourist.Tap("button");
        // The reset button going away is the sign that the reset has gone through. Before that the
        // runes might not have been taken yet.
        tourist.Until(() => tourist.FindAll("lines/reset").Count == 0);
        Assert.Equal(runes - cost, Tourist.Player.GetResourceAmount(ResourceType.Rune));
        tourist.Back();
        tourist.WaitFor<HomeView>();
    }

    /// <summary>
    /// Looks at the scale quests and wins one of them, with the event almost done beside them, then
    /// lets a line run out while its team is being chosen.
    /// </summary>
    [Walk("veteran", "nursery-quests", "nursery-quests-week", "nursery-quests-challenge", "nursery-quests-banners", "nursery-quests-last")]
    public static void HuntScales(Tourist tourist)
    {
        tourist.Restart(TimeSpan.FromDays(4), player =>
        {
            player.Quests.Start(Lantern);
            player.Rewards.Give(new Gift { Trust = "twisw_gloamtail", Amount = 160 });
            var tiers = player.Quests.Find(Lantern)!.TierStates;
            // The slice holds the same tier objects as the line, so counts set through it reach
            // the player's own state. The first four tiers become complete, whatever number of
            // battles they have.
            tiers[..4].ForEach(tier => tier.CompletionCount = tier.CompletionStates.Count);
            player.Quests.Find("scales_red")!.TierStates[0].CompletionCount = 2;
        });
        tourist.OpenQuests();
        tourist.Stop("nursery-quests", "lines");
        // Drags from x -300 to x 300, after which the pages have to stand at the first one, index
        // 0. ReachTheEnd drags the other way to get to the late tiers.
        tourist.Drag(new(-300, 250), new(300, 250));
        tourist.Settle();
        Assert.Equal(0, tourist.FindAll<PageView>()[0].SelectedIndex);

        // Other lines can have an info button too, so the search stays inside this line's panel.
        // Single also fails the walk if the panel has none or two.
        tourist.Tap(tourist.Line("scales_red").GetComponentsInChildren<Button>().Single(button => button.GameObject.Name == "info"));
        tourist.WaitForPopup<ScaleQuestInfoPopupHandler>();
        tourist.Stop("nursery-quests-week");
        tourist.Back();

        tourist.ScrollTo(tourist.Line("scales_red"));
        tourist.Tap(tourist.Line("scales_red").GetComponentsInChildren<Button>().First(button => button.GameObject.Name == "markers"));
        Assert.StartsWith(LocalizationManager.GetLocalizedValue("quest_markers"), tourist.Read("FloatingNotification"), StringComparison.Ordinal);
        // Waits until the notification has no text left, so that it can't be taken for a later one
        // or get into the next picture.
        tourist.Until(() => !tourist.Shows("FloatingNotification", static text => text != ""));

        tourist.Choose("scales_red", 0);
        BattleWalks.WaitForOutlook(tourist);
        tourist.Stop("nursery-quests-challenge");
        // Read after the team screen has come and before the battle, so the difference is what
        // this victory brought. The check below asks for at least 3 more and lets a richer reward
        // pass.
        var scales = Tourist.Player.GetResourceAmount(ResourceType.ScaleSavageStandard);
        tourist.Win();
        Assert.True(Tourist.Player.GetResourceAmount(ResourceType.ScaleSavageStandard) >= scales + 3);
        tourist.ScrollTo(tourist.Line("quest_coins"));
        tourist.Stop("nursery-quests-banners", "lines");
        tourist.ScrollTo(tourist.Line("quest_xp"));
        tourist.Stop("nursery-quests-last", "lines");

        // The line ends while the team is being chosen.
        tourist.Choose("quest_xp", 0);
        // Leaps by exactly the time the line has left, with the team screen still open. Nothing is
        // tapped afterwards, so the game itself has to lead back to the quest view.
        tourist.Leap(TimeSpan.FromMilliseconds(Quests.GetTimeLeft(Quests.GetTieredQuestStateById("quest_xp")!)));
        tourist.WaitFor<TieredQuestView>();
        // Time left is in milliseconds, so the bound is three hours. A line that has ended, or is
        // about to, doesn't count towards the four, which means the one that just ran out can't
        // help to reach the number.
        Assert.Equal(4, Quests.GetTieredQuestState().Count(line => line.QuestType == 0 && Quests.GetTimeLeft(line) > 3 * TimeModel.HoursToMsLong));
    }

    /// <summary>
    /// A weakened team makes the game ask before the battle begins. Going back from that question
    /// has to leave the player on the team screen.
    /// </summary>
    [Walk("veteran", "nursery-quests-lost-cause")]
    public static void ThinkTwiceAboutALostCause(Tourist tourist)
    {
        tourist.Change(BattleWalks.Weaken);
        tourist.OpenQuests();
        tourist.Choose("quest_coins", 0);
        BattleWalks.WaitForOutlook(tourist);
        // Read before the tap on "action", so the comparison at the end shows that asking alone
        // costs no energy.
        var energy = Tourist.Player.GetResourceAmount(ResourceType.PuzzleEnergy);
        tourist.Tap("action");
        tourist.WaitForPopup<ConfirmationPopupHandler>();
        tourist.Stop("nursery-quests-lost-cause");
        tourist.Back();
        Assert.IsType<BattleInfoView>(Tourist.Screen.CurrentView);
        Assert.Equal(energy, Tourist.Player.GetResourceAmount(ResourceType.PuzzleEnergy));
    }

    /// <summary>
    /// Sets the event just before its last open battle, wins it and expects the closing dialogue.
    /// </summary>
    [Walk("veteran", "nursery-quests-end")]
    public static void ReachTheEnd(Tourist tourist)
    {
        tourist.Change(player =>
        {
            player.Quests.Start(Lantern);

            // A walk makes any moves, so it needs the weakest enemies.
            var content = player.Content.TieredQuests;
            // The new tier states have to be in place before any counts are set, since the counts
            // belong to these objects and not to those that Start made.
            var tiers = player.Quests.Find(Lantern)!.TierStates = QuestRules.CreateLine(content, content.GetTieredQuestById(Lantern)!, withVip: true, new(1)).TierStates;
            tiers[..^1].ForEach(tier => tier.CompletionCount = tier.CompletionStates.Count);

            // The third of the last tier is for members only.
            tiers[^1].CompletionCount = 1;
        });
        tourist.OpenQuests();
        tourist.Drag(new(300, 250), new(-300, 250));
        tourist.Settle();
        // Tiers count from 0, so 5 is the sixth. It has to be the last tier, the one whose count
        // was set to 1 above, as the others are already complete.
        tourist.Choose(Lantern, 5);
        // Win would wait for the quest view, but here the dialogue comes up first, so the walk
        // collects and then waits for that itself.
        tourist.WinAndCollect();
        tourist.WaitFor<DialogueView>();
        tourist.Stop("nursery-quests-end");
        tourist.Hear("lantern_night_end");
    }

    /// <summary>
    /// Buys two events before their time. On the sixth day it is ember_trail, which is then played
    /// up to its team screen; on the seventh it is the lantern event, bought after its price has
    /// dropped.
    /// </summary>
    [Walk("veteran", "nursery-quests-early-store", "nursery-quests-ember", "nursery-quests-promise", "nursery-quests-limit", "nursery-quests-early")]
    public static void BuyEarlyAccess(Tourist tourist)
    {
        tourist.Restart(TimeSpan.FromDays(6));
        tourist.OpenQuests();
        tourist.Stop("nursery-quests-early-store", "lines");
        // Until it is bought the event has no quest panel of its own, so Line and Choose would
        // fail for it here.
        Assert.DoesNotContain(tourist.FindAll<TieredQuestPanel>(), panel => panel.QuestId == "ember_trail");
        tourist.Tap("lines/regular");
        tourist.SeeRewards();
        tourist.ClosePopups();
        tourist.Tap("lines/start");
        tourist.Hear("ember_trail_start");
        tourist.Stop("nursery-quests-ember", "lines");

        // The next victory brings the dragon.
        tourist.Change(static player => player.Quests.Find("ember_trail")!.TierStates[0].CompletionCount = 2);
        tourist.Until(() => tourist.Line("ember_trail").GetComponentsInChildren<Label>().Exists(static label => label.Text.EndsWith("3/3", StringComparison.Ordinal)));
        tourist.Stop("nursery-quests-promise", "lines");

        // Whoever may not come stands last, and says why.
        tourist.Choose("ember_trail", 2);
        BattleWalks.WaitForOutlook(tourist);
        Assert.Single(tourist.FindAll("ruleMet"));
        tourist.Stop("nursery-quests-limit");
        tourist.Drag(new(0, -800), new(0, 800));
        tourist.Settle();
        // The list was dragged first so that its end is in reach. Tapping a locked card has to
        // bring up the very text that the rule on the screen shows.
        tourist.Tap(tourist.FindAll<DragonCardUI>().Last(static card => card.LockIcon.GameObject.Active));
        tourist.Until(() => tourist.Shows("FloatingNotification", text => text == tourist.Read("ruleText")));

        tourist.Restart(TimeSpan.FromDays(7));
        tourist.OpenQuests();

        // Who hasn't got the runes is still invited to become a member.
        var runes = Tourist.Player.GetResourceAmount(ResourceType.Rune);
        // The colour of the button tells whether the price can be paid: blue with 1 rune, green
        // once the old balance is back. The member button has to stay purple meanwhile.
        tourist.Change(static player => player.Wallet[ResourceType.Rune] = 1);
        tourist.Until(() => FaceOf("regular") == "ui/button_blue");
        Assert.Equal("ui/button_purple", FaceOf("member"));
        tourist.Change(player => player.Wallet[ResourceType.Rune] = runes);
        tourist.Until(() => FaceOf("regular") == "ui/button_green");
        tourist.Stop("nursery-quests-early", "lines");

        // It gets cheaper before the player's eyes.
        tourist.Leap(TimeSpan.FromMilliseconds(Quests.GetEarlyAccessTimeLeft(Quests.BrimloEarlyAccessEvents[0]) - (9 * TimeModel.HoursToMsLong) - 20_000));
        tourist.Settle();
        // Read after the leap has settled, so what changes next is the drop at nine hours and not
        // an effect of the leap.
        var price = tourist.Read("lines/regular");
        tourist.Until(() => tourist.Shows("lines/regular", text => text != price));
        tourist.Tap("lines/regular");
        tourist.WaitForPopup<RuneConfirmationPopupHandler>();
        tourist.Tap("button");
        tourist.SeeRewards();
        tourist.ClosePopups();
        tourist.Tap("lines/start");
        // The pattern is false for null as well, so this waits both for the line to appear and for
        // it to be started.
        tourist.Until(() => Quests.GetTieredQuestStateById(Lantern) is { Started: true });

        // Gives the name of the picture on the first button found under that name. It fails if the
        // button or its art is missing, so the quest view has to be showing it.
        string FaceOf(string button) => tourist.FindAll($"lines/{button}")[0].GetComponent<Picture>()!.Art!.Name;
    }

    /// <summary>
    /// Follows a member from the mission chest to the quests, to see the battle and the lower price
    /// that membership brings.
    /// </summary>
    [Walk("veteran", "nursery-missions-member", "nursery-missions-ready", "nursery-missions-member-choice", "nursery-quests-member", "nursery-quests-member-price")]
    public static void BeMember(Tourist tourist)
    {
        tourist.Restart(TimeSpan.FromDays(13), player =>
        {
            // Joining comes before Renew, so the quests are renewed for a member. The completion
            // count is set last, on the line as Renew leaves it.
            player.Membership.Join();
            player.Wallet[ResourceType.HallrimKeys] = 5;
            player.Quests.Renew();
            player.Quests.Find("quest_coins")!.TierStates[0].CompletionCount = 2;
        });
        tourist.EnterLodge();
        tourist.Stop("nursery-missions-member");

        // What tells of the full chest leaves room for opening it.
        tourist.Tap(tourist.FindAll<MissionChest>().Single().GetComponentInChildren<Button>()!);
        tourist.Until(Tourist.Screen.IsToolTipDisplayed);
        tourist.Settle();
        tourist.Stop("nursery-missions-ready");
        // Taps the point in the middle of the button. If the tooltip lay over it, the tap would go
        // elsewhere and no rewards would come.
        tourist.TapAt(Inspection.MiddleOf(tourist.FindAll("notes/open").Single().Transform));
        tourist.SeeRewards();
        tourist.WaitForPopup<ChallengePopupHandler>();
        tourist.Stop("nursery-missions-member-choice");
        tourist.Tap("easier");
        tourist.Settle();
        tourist.Back();
        tourist.WaitFor<HomeView>();

        // The last battle of a tier is for members only.
        tourist.OpenQuests();
        tourist.ScrollTo(tourist.Line("quest_coins"));
        tourist.Stop("nursery-quests-member", "lines");
        // Two battles of the tier are done, so this opens the third. Reaching the team screen is
        // the proof, and the walk goes back without fighting.
        tourist.Choose("quest_coins", 0);
        tourist.Back();
        tourist.WaitFor<TieredQuestView>();

        var (runes, cost) = (Tourist.Player.GetResourceAmount(ResourceType.Rune), Quests.GetEarlyAccessUnlockCost(Quests.GetTieredQuestStateById(Lantern)!, isVip: true));
        // The price has to be at least 1 and truly below the regular one: against a regular price
        // of 100, 99 passes and 100 fails.
        Assert.InRange(cost, 1, Quests.GetEarlyAccessUnlockCost(Quests.GetTieredQuestStateById(Lantern)!, isVip: false) - 1);
        tourist.ScrollTo(tourist.FindAll<EarlyAccessPanel>()[0]);
        tourist.Stop("nursery-quests-member-price", "lines");
        tourist.TapAndAgree("lines/member");
        // The purchase is known to be done once the list holds the event, and after that the
        // balance can be compared.
        tourist.Until(() => Quests.GetPlayerEarlyAccessList().Contains(Lantern));
        Assert.Equal(runes - cost, Tourist.Player.GetResourceAmount(ResourceType.Rune));
    }

    /// <summary>
    /// Visits two hints that point to the quests: the advice after a defeat and the popup for
    /// missing dragon scales.
    /// </summary>
    [Walk("veteran", "nursery-quests-tip", "nursery-quests-scales")]
    public static void BeSentToTheQuests(Tourist tourist)
    {
        // Without scales and fish the advice after a defeat is the one about quests. The entries
        // are emptied in place, and no battle has to be lost, as the advice gets an empty one.
        tourist.Change(player => player.Game.Resources.FindAll(resource => resource.Type.IsScale() || resource.Type == ResourceType.Fish).ForEach(resource => resource.Amount = 0));
        DefeatAdvice.Show(new LostBattle([]), static () => { });
        tourist.WaitForPopup<DefeatRedirectionQuestsPopupHandler>();
        tourist.Stop("nursery-quests-tip");
        tourist.Tap("yes");
        tourist.WaitFor<TieredQuestView>();

        // The popup is handed out at once and filled in before the walk waits for it, so the
        // picture shows these scales.
        ApplicationFacade.GetManager<KelvarNavigationManager>().ShowPopup<UpsellPopupHandler>(out var popup);
        (popup.State, popup.TitleLocalizationKey) = (UpsellPopupHandler.PopupState.DragonScales, "popup_title_dragon_scales");
        popup.ResourceList = new Dictionary<ResourceType, int> { [ResourceType.ScaleSavagePolished] = 20, [ResourceType.ScaleSavageFlawless] = 5 };
        tourist.WaitForPopup<UpsellPopupHandler>();
        tourist.Stop("nursery-quests-scales");
        // The comma after the day means that another day has to follow it in the text.
        Assert.Contains(WeekDayField.GetDayText(DayOfWeek.Wednesday) + ", ", tourist.Read());
    }

    /// <summary>
    /// Starts from the home view. It returns when all quest panels have their banners, so that
    /// pictures don't catch them half loaded; with no panels at all this wait ends at once.
    /// </summary>
    public static void OpenQuests(this Tourist tourist)
    {
        tourist.Tap("HomeView/quests");
        tourist.WaitFor<TieredQuestView>();
        tourist.Until(() => tourist.FindAll<TieredQuestPanel>().TrueForAll(panel => panel.GetComponentsInChildren<Picture>().Exists(picture => picture.GameObject.Name == "banner")), "the banners");
    }

    /// <summary>
    /// Fails unless exactly one panel has this id, so the quest view has to be open and the line on
    /// it.
    /// </summary>
    public static TieredQuestPanel Line(this Tourist tourist, string questId) => tourist.FindAll<TieredQuestPanel>().Single(panel => panel.QuestId == questId);

    /// <summary>Goes to the team screen for the next battle of a tier.</summary>
    public static void Choose(this Tourist tourist, string questId, int tier)
    {
        // The tier counts from 0, so tier 2 needs three panels before its button can be tapped.
        // The line is looked up again after this wait and after scrolling.
        tourist.Until(() => tourist.Line(questId).GetComponentsInChildren<TieredQuestTierPanel>().Count > tier, "the tiers");
        tourist.ScrollTo(tourist.Line(questId));
        tourist.Tap(tourist.Line(questId).GetComponentsInChildren<TieredQuestTierPanel>()[tier].BattleButton!);
        tourist.WaitFor<BattleInfoView>();
    }

    /// <summary>
    /// Checks which dialogue is open, then leaves it and comes back to the quests. With no current
    /// dialogue the id is null and the assertion fails.
    /// </summary>
    private static void Hear(this Tourist tourist, string dialogue)
    {
        tourist.WaitFor<DialogueView>();
        Assert.Equal(dialogue, ApplicationFacade.GetModel<ExplorationModelV2>().CurrentDialogueData?.Id);
        tourist.Back();
        tourist.WaitFor<TieredQuestView>();
        tourist.Settle();
    }

    /// <summary>
    /// For victories that lead straight back to the quest view. It starts on the team screen and
    /// also closes what pops up afterwards.
    /// </summary>
    private static void Win(this Tourist tourist)
    {
        tourist.WinAndCollect();
        tourist.WaitFor<TieredQuestView>();
        tourist.ClosePopups();
    }

    /// <summary>
    /// Ends with the rewards and doesn't wait for a view, because what follows them differs between
    /// callers.
    /// </summary>
    private static void WinAndCollect(this Tourist tourist)
    {
        BattleWalks.Begin(tourist).Play(isCareful: true);
        BattleWalks.WaitForResult<BattleVictoryScreen>(tourist);
        // Any roll back counted by now fails the walk before the reward is collected.
        Assert.Equal(0, ApplicationFacade.GetManager<AuthorityManager>().RollBacks);
        tourist.Tap("collect");
        tourist.SeeRewards();
    }
}
