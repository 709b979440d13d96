/*
 * Plays the hatchery, the breeding house and dragon care through the real screens, as a player
 * would. A tourist taps elements by path, waits for the view or popup that should follow, and
 * halts at named stops, while the asserts read the client's own player model. Restart moves the
 * clock on between visits, and Change prepares what the veteran lacks. The extension methods at
 * the end hold the steps that several walks share, such as opening a building or picking a dragon
 * from the strip.
 */
using System.Numerics;
using Kelvar.Data;
using Kelvar.Engine;
using Kelvar.Game.Tests.Roster;
using Kelvar.Navigation;
using Zodireru.Mvc;

namespace Kelvar.Game.Tests.Breeding;

/// <summary>
/// The attribute of a walk lists its stops in the order the body reaches them, so adding, renaming
/// or moving a Stop means changing the list too. Films are not listed.
/// </summary>
internal static class NurseryWalks
{
    /// <summary>
    /// Looked up at each use, so code after a Restart does not hold on to an earlier model. Walks
    /// keep plain numbers such as the herd's size for comparison.
    /// </summary>
    private static PlayerModel Player => Tourist.Player;

    private static KelvarNavigationManager Navigation => ApplicationFacade.GetManager<KelvarNavigationManager>();

    [Walk("veteran", "nursery-hatchery-confirm", "nursery-hatchery-village", "nursery-hatchery", "nursery-hatchery-locked")]
    public static void Hatch(Tourist tourist)
    {
        var dragons = Player.Dragons.Count;
        tourist.EnterHatchery();
        tourist.Tap("nests/hatch");
        tourist.WaitForPopup<HatchingPopupHandler>();
        tourist.Stop("nursery-hatchery-confirm");
        tourist.Tap("button");
        // The hatch must be in the model before the restart, or the three hours would pass without
        // an egg.
        tourist.Until(Player.Hatchery.HasPendingHatch);

        tourist.Restart(TimeSpan.FromHours(3));
        tourist.Pass(1);
        tourist.Stop("nursery-hatchery-village");
        // The restart ends in the village, so the view is loaded directly here instead of by
        // tapping the nest again.
        Navigation.LoadMenuViewsWith<HatcheryView>(true);
        tourist.WaitFor<HatcheryView>();
        tourist.Tap("nests/hatch");
        tourist.Tap("button");
        tourist.Tap("queue/add");
        // Three eggs in all: the finished one still lying in its nest, the one just started and
        // the one added to the queue.
        tourist.Until(() => Player.Hatchery.Slots.Sum(slot => slot.Rewards.Count) == 3);
        tourist.Settle();
        tourist.Stop("nursery-hatchery", "nests");
        tourist.Tap("nests/collect");
        tourist.Film("nursery-hatchery-opening", 5.4f, count: 36);
        tourist.SeeRewards();
        // The rewards cover the hatchery, so its view must be back before the next tap.
        tourist.WaitFor<HatcheryView>();
        tourist.Tap("speedUp/runes");
        tourist.SeeRewards();
        tourist.WaitFor<HatcheryView>();
        // Collecting brought the finished egg and the runes brought the two others.
        Assert.Equal(dragons + 3, Player.Dragons.Count);
        tourist.ScrollTo("nests/chains");
        tourist.Stop("nursery-hatchery-locked", "nests");
    }

    /// <summary>
    /// Follows one pair from the empty house to its child and on to a second try.
    /// </summary>
    [Walk("veteran", "nursery-breeding-empty", "nursery-breeding", "nursery-breeding-boost", "nursery-breeding-waiting", "nursery-breeding-ready", "nursery-breeding-again")]
    public static void Breed(Tourist tourist)
    {
        var dragons = Player.Dragons.Count;
        tourist.EnterBreedery();
        tourist.Stop("nursery-breeding-empty");
        tourist.Pick("twivo_scorchkin");
        tourist.Pick("saisw_duskpennant");
        tourist.Stop("nursery-breeding");
        tourist.Tap("gauge/info");
        tourist.Settle();
        tourist.Stop("nursery-breeding-boost");
        tourist.Back();
        tourist.Tap("panel/main");
        // Waits until the model knows of the breeding, so that the restart below finds it under
        // way.
        tourist.Until(Player.IsBreeding);
        tourist.Pass(2);
        tourist.Stop("nursery-breeding-waiting");

        // A day is enough for this pair's child to be ready on return.
        tourist.Restart(TimeSpan.FromDays(1));
        Navigation.LoadMenuViewsWith<BreedingView>(true);
        tourist.WaitFor<BreedingView>();
        tourist.Stop("nursery-breeding-ready");
        // The same button that started the breeding now collects the child.
        tourist.Tap("panel/main");
        tourist.SeeRewards();
        tourist.WaitFor<BreedingView>();
        tourist.ClosePopups();
        tourist.Pass(1.5f);
        Assert.Equal(dragons + 1, Player.Dragons.Count);
        tourist.Stop("nursery-breeding-again");
        // Trying again brings the pair back without new picks, so the panel is at once ready to
        // breed.
        tourist.Tap("retry");
        Assert.Equal(BreederyState.ReadyToBreed, tourist.FindAll<BreedingSelectPanel>()[0].State);
    }

    /// <summary>
    /// Goes from a kind's page in the book to the breeding house with its parents filled in, then
    /// trains a baby through the popup that asks for it.
    /// </summary>
    [Walk("veteran", "nursery-breeding-pair", "nursery-breeding-baby")]
    public static void BreedFromTheBook(Tourist tourist)
    {
        // Needs a cross-species kind whose parents the player has both grown; First throws if the
        // veteran's herd no longer offers one.
        var kind = Player.DragonBreedingCache.First(entry => entry.Value.Status == DragonBreeding.BreedingStatus.BothAdult && entry.Key.Species.IsCrossSpecies()).Key;
        var pair = BreedingProposal.For(kind);
        tourist.OpenRoster();
        BookBreedingPath.ShowPopup(kind);
        tourist.WaitForPopup<BookOfDragonsPopupHandler>();
        tourist.Stop("nursery-breeding-pair");
        // Formatted once and looked for in both places, so the book and the breeding house must
        // show the same chance.
        var promised = Numbers.Percent(BreedingProposal.GetChance(pair));
        Assert.Contains(promised, tourist.Read("BreedingBlock"), StringComparison.Ordinal);
        tourist.AskAbout(tourist.CardOf(pair.Dragon1!.Id, "BreedingBlock"));
        tourist.Tap("button");
        tourist.WaitFor<BreedingView>();
        // The proposed dragon must arrive in the spot itself, not just lead to the right view.
        Assert.Equal(pair.Dragon1!.Uid, Player.BreedSpots[BreedingController.BreedSpotId].CurrentDragonAId);
        Assert.Contains(tourist.FindAll<DragonCardUI>(), card => card.DragonId == kind.Id && Village.VillageGame.Read(card.GameObject).Contains(promised, StringComparison.Ordinal));

        var isTrained = false;
        // Shown directly, without a screen that would ask for it. The flag is set when the popup's
        // promise resolves, which the walk awaits before reading the tier.
        TrainingRequiredPopupHandler.Show(Owned("foavo_coralsnap")).Then(() => isTrained = true);
        tourist.WaitForPopup<TrainingRequiredPopupHandler>();
        tourist.Stop("nursery-breeding-baby");
        tourist.Tap("button");
        tourist.Until(() => isTrained);
        Assert.Equal(1, Owned("foavo_coralsnap").Tier);
        // No level-up news may stay behind in the model after training from a popup.
        Assert.False(ApplicationFacade.GetModel<NurturingModel>().IsLevelUpInfoSet());
    }

    [Walk("veteran", "nursery-care", "roster-info", "roster-info-role", "roster-info-more", "nursery-care-train", "nursery-care-trained")]
    public static void PetAndTrain(Tourist tourist)
    {
        // Training uses up another dragon of the same kind, so a copy is given first.
        tourist.Change(player => player.Rewards.GiveDragon("saivo_cinderjib"));
        tourist.OpenRoster();
        tourist.Tap(tourist.CardOf("saivo_cinderjib"));
        tourist.WaitFor<NurturingView>();
        // The stop is made inside the stroke, while the pointer is still down, since the petting
        // is over once it is released.
        tourist.Stroke(new(-200, 330), new(-130, 250), () => tourist.Stop("nursery-care"));
        Assert.Single(ApplicationFacade.GetModel<NurturingModel>().PetDragonUids);
        tourist.ScrollTo("requirements");
        tourist.Stop("roster-info", "board");
        tourist.Tap("nameBoard");
        tourist.Settle();
        tourist.Stop("roster-info-role");
        // The earlier tooltip is hidden first; otherwise the wait after the next tap could be
        // satisfied by it.
        ApplicationFacade.GetEventBus<TooltipEventBus>().HideTooltip.Invoke();
        tourist.Tap("skills/head");
        tourist.Until(Tourist.Screen.IsToolTipDisplayed);
        Assert.True(tourist.FindAll<BattleAbilityPreviewPanel>()[0].Ability.GameObject.ActiveInHierarchy);
        tourist.Back();
        tourist.ScrollTo("biography/story");
        tourist.Stop("roster-info-more", "board");
        tourist.AskAbout(tourist.CardOf("saivo_cinderjib", "biography"));
        // Cards of dragons the player owns carry a uid and the others an empty one. One of each
        // sort is asked about, and First fails if either is missing.
        var partners = tourist.FindAll("partners").SelectMany(static part => part.GetComponentsInChildren<DragonCardUI>()).ToList();
        tourist.AskAbout(partners.First(static card => card.DragonUid.Length > 0));
        tourist.AskAbout(partners.First(static card => card.DragonUid.Length == 0));

        // Read before training, so the check at the end does not depend on the tier the veteran
        // happens to start with.
        var tier = Owned("saivo_cinderjib").Tier;
        tourist.Tap("action");
        tourist.WaitForPopup<TrainPopupHandler>();
        tourist.Stop("nursery-care-train");
        tourist.FindAll<RankUpComponentBlock>()[0].GetComponentsInChildren<DragonCardUI>().ForEach(card => tourist.AskAbout(card));
        tourist.Tap("button");
        tourist.Film("nursery-care-growing", 3.6f, count: 18);
        tourist.WaitForPopup<RankUpPopupHandler>();
        tourist.Pass(1.2f);
        tourist.Stop("nursery-care-trained");
        tourist.Back();
        Assert.Equal(tier + 1, Owned("saivo_cinderjib").Tier);
        tourist.ClosePopups();
        tourist.Tap("leave");
        // Leaving must lead back to the book, from which this dragon was opened.
        tourist.WaitFor<BookOfDragonsView>();
    }

    /// <summary>
    /// Releases three dragons for one pupil, passing two separate confirmations on the way.
    /// </summary>
    [Walk("veteran", "nursery-care-choose", "nursery-care-release", "roster-info-release", "nursery-care-level")]
    public static void Release(Tourist tourist)
    {
        var dragons = Player.Dragons.Count;
        tourist.CareFor("foatu_brinebell");
        tourist.Tap("action");
        tourist.Settle();
        tourist.Stop("nursery-care-choose");
        tourist.Pick("sheep_1");
        tourist.Pick("sheep_3");
        tourist.Stop("nursery-care-release");
        var (chance, count) = (FindLetters("%"), FindLetters("/10"));
        // The percentage must end before the count begins, so that the two texts do not overlap.
        // The lower bound only says that its width is not negative.
        Assert.InRange(chance.Max.X, chance.Min.X, count.Min.X);
        // This pick raises a question at once, unlike the two sheep. It is answered here, and the
        // release as a whole is confirmed again further down.
        tourist.Pick("lamtu_moonwick");
        tourist.WaitForPopup<ConfirmationPopupHandler>();
        tourist.Stop("roster-info-release");
        tourist.Tap("button");
        tourist.Settle();
        tourist.Tap("action");
        tourist.WaitForPopup<ConfirmationPopupHandler>();
        tourist.Tap("yes");
        tourist.Film("nursery-care-levelling", 3.3f, count: 18);
        tourist.WaitForPopup<LevelUpPopupHandler>();
        tourist.Stop("nursery-care-level");
        tourist.Tap("button");
        // The two sheep and the moonwick are gone.
        Assert.Equal(dragons - 3, Player.Dragons.Count);

        // Exactly one label may contain the text, or Single throws. Both rectangles are brought
        // into stage coordinates, so they can be compared although they belong to different
        // labels.
        Rect FindLetters(string part)
        {
            var label = tourist.FindAll("selection/chance")[0].GetComponentsInChildren<Label>().Single(label => label.Text.Contains(part, StringComparison.Ordinal));
            return StageSpace.ToStage(label.Transform, label.Letters);
        }
    }

    [Walk("veteran", "nursery-care-spare")]
    public static void ChooseTooMany(Tourist tourist)
    {
        tourist.CareFor("foatu_brinebell");
        tourist.Tap("action");
        tourist.Settle();
        tourist.Pick("sheep_3");
        // Twelve more are written straight into the model, which together with the picked sheep
        // goes beyond the ten that the label counts to. The pupil and dragons busy in a spot are
        // left out.
        ApplicationFacade.GetModel<NurturingModel>().ConsumedDragons.AddRange(Player.Dragons.TrainableDragons
            .Where(static dragon => dragon is { Id: not "foatu_brinebell", BusySpot: null }).Take(12).Select(static dragon => new ConsumedDragonIds(dragon.Uid, dragon.Id)));
        tourist.Tap("action");
        tourist.WaitForPopup<ConfirmationPopupHandler>();
        tourist.Stop("nursery-care-spare");
    }

    /// <summary>
    /// Visits a baby, a sheep and a dragon the player does not own, each of which makes the view
    /// offer something different.
    /// </summary>
    [Walk("veteran", "nursery-care-baby", "nursery-care-sheep", "nursery-care-stranger", "nursery-care-trust")]
    public static void Visit(Tourist tourist)
    {
        tourist.CareFor("sairamvo_woolsail");
        tourist.Stop("nursery-care-baby");
        tourist.Tap("action");
        tourist.Tap("button");
        tourist.Film("nursery-care-first-training", 3.6f, count: 18);
        tourist.WaitForPopup<RankUpPopupHandler>();
        tourist.ClosePopups();
        tourist.CareFor("sheep_3");
        tourist.Stop("nursery-care-sheep");
        // Tapping the pupil's place leads away from the sheep to a dragon that is in the team.
        tourist.Tap("pupil");
        tourist.Until(static () => ApplicationFacade.GetModel<NurturingModel>().CurrentPlayerDragonData is { IsInTeam: true });
        // Gives the stranger some trust but too little: with 64 points the action must end in the
        // popup about missing trust.
        Player.SetTrusts([new() { DragonId = "mosfo_waymark", Points = 64 }]);
        tourist.CareFor("mosfo_waymark");
        tourist.Stop("nursery-care-stranger");
        tourist.Tap("action");
        tourist.WaitForPopup<NotEnoughTrustPopupHandler>();
        tourist.Stop("nursery-care-trust");
    }

    [Walk("veteran", "nursery-hatchery-upgrade", "nursery-hatchery-upgrading", "nursery-hatchery-upgraded", "nursery-hatchery-new-nest")]
    public static void WatchAndUpgrade(Tourist tourist)
    {
        var dragons = Player.Dragons.Count;
        tourist.EnterHatchery();
        tourist.Tap("nests/hatch");
        tourist.Tap("button");
        tourist.Tap("speedUp/video");
        // The egg has to be out before the upgrade below, because the hatchery cannot be upgraded
        // while eggs are waited for.
        tourist.Until(() => Player.Dragons.Count > dragons);
        tourist.SeeRewards();
        tourist.WaitFor<HatcheryView>();

        tourist.Tap("action");
        tourist.WaitForPopup<BuildingUpgradePopupHandler>();
        tourist.Stop("nursery-hatchery-upgrade");
        tourist.Tap("button");
        tourist.Until(() => BuildingUtil.IsBuildingUpgrading(BuildingType.Hatchery));
        tourist.Settle();
        tourist.Stop("nursery-hatchery-upgrading");
        // Counted while building, as the starting point for both checks below.
        var chained = tourist.FindAll("nests/chains").Count;
        tourist.Tap("action");
        tourist.Until(() => Tourist.Screen.CurrentPopup != null);
        // Either the summary comes at once or another popup stands before it and needs one more
        // tap. Both ways meet at the summary.
        if (Tourist.Screen.CurrentPopup!.CurrentHandler is not BuildingUpgradeSummaryPopupHandler)
        {
            tourist.Tap("button");
        }

        tourist.WaitForPopup<BuildingUpgradeSummaryPopupHandler>();
        tourist.Stop("nursery-hatchery-upgraded");
        // The new nest stays chained while the summary is open; just one chain falls, and only
        // after it is closed.
        Assert.Equal(chained, tourist.FindAll("nests/chains").Count);
        tourist.Tap("button");
        tourist.Film("nursery-hatchery-unchaining", 2.4f);
        tourist.Stop("nursery-hatchery-new-nest", "nests");
        Assert.Equal(chained - 1, tourist.FindAll("nests/chains").Count);
    }

    [Walk("veteran", "nursery-breeding-cold", "nursery-care-winter")]
    public static void ComeBackInWinter(Tourist tourist)
    {
        // Starts a boost of 3 at this very moment, so that the long absence lets it run out, a day
        // of waiting being the limit.
        tourist.Change(player => (player.Breeding.State.BreedingBoostIncrement, player.Breeding.State.BreedingBoostTimestamp) = (3, player.Now));
        // The 230 days serve both halves: they end the boost and move the calendar to the season
        // whose care scene has winter in its name.
        tourist.Restart(TimeSpan.FromDays(230));
        tourist.Tap("breedingHouse");
        tourist.WaitForPopup<BreedingOddsPopupHandler>();
        tourist.Stop("nursery-breeding-cold");
        tourist.ClosePopups();
        tourist.CareFor("beltu_hushbell");
        tourist.Stop("nursery-care-winter");
        Assert.Contains("winter", Tourist.Screen.NurturingScene!.Scene.Name);
    }

    /// <summary>
    /// Finds the dragon by way of its uid, so the player must own one of that kind.
    /// </summary>
    public static PlayerDragonData Owned(string kind) => Player.Dragons[Player.GetDragonUid(kind)];

    public static void EnterHatchery(this Tourist tourist)
    {
        tourist.Tap("HomeView/nest");
        tourist.WaitFor<HatcheryView>();
    }

    public static void EnterBreedery(this Tourist tourist)
    {
        tourist.Tap("breedingHouse");
        tourist.WaitFor<BreedingView>();
    }

    /// <summary>
    /// Opens the care view through the event bus. If the player owns none of the kind, the lookup
    /// gives no uid and the kind's id is passed instead, which is how a stranger can be visited.
    /// </summary>
    public static void CareFor(this Tourist tourist, string kind)
    {
        ApplicationFacade.GetEventBus<NurturingEventBus>().OpenNurturing.Invoke(Player.GetDragonUid(kind) is { Length: > 0 } uid ? uid : kind, true);
        tourist.WaitFor<NurturingView>();
    }

    /// <summary>Taps the first dragon of a kind in the strip, wherever it stands.</summary>
    /// <param name="dragon">Its kind, or its uid where one of several is meant.</param>
    public static void Pick(this Tourist tourist, string dragon)
    {
        // Takes the last strip found, since more than one may be on the stage.
        var strip = tourist.FindAll<DragonSelection>()[^1];
        var index = strip.ButtonDatas.ToList().FindIndex(entry => entry.Dragon!.Id == dragon || entry.PlayerDragon?.Uid == dragon);
        Assert.True(index >= 0, $"{dragon} is not offered.");
        // Scrolls so that about two entries stand before the wanted one. Of 25 entries, index 10
        // gives (10 - 2) / 20 = 0.4; index 1 would give -0.05 and is held at 0. With five entries
        // or fewer the divisor stays 1 instead of reaching zero.
        strip.Scroll.HorizontalNormalizedPosition = Math.Clamp((index - 2f) / Math.Max(strip.Count - 5, 1), 0, 1);
        // Lets the strip follow the scrolling before the entry's button is read and tapped.
        tourist.Pass(0.2f);
        tourist.Tap(strip.ButtonDatas[index].Button!);
        tourist.Settle();
    }

    /// <summary>
    /// Presses at the first point, drags to the second and holds for a while before calling back.
    /// The callback therefore runs in the middle of the gesture, and the pointer is released only
    /// after it returns.
    /// </summary>
    private static void Stroke(this Tourist tourist, Vector2 from, Vector2 to, Action meanwhile)
    {
        var input = tourist.Stage.Stage.Input;
        tourist.MoveTo(from);
        input.PressPointer();
        tourist.MoveTo(to);
        tourist.Pass(0.8f);
        meanwhile();
        input.ReleasePointer();
        tourist.Pass(0.1f);
    }
}
