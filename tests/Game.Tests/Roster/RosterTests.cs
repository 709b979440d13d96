/*
 * Plays the roster, the teams, the Book of Dragons and the reward screen the way a player does,
 * through a Tourist that taps, waits and reads. Each test gets its own tourist, which arrives in
 * the constructor and leaves in Dispose. A test usually alters the player with Change, opens a
 * screen, acts, lets time pass, and then compares what is on the screen with what the model behind
 * Owner holds. Waiting matters: taps start popups, flights and server commands that end some
 * frames later, so a check made too early reads the state before.
 */
using System.Numerics;
using Kelvar.Data;
using Kelvar.Engine;
using Kelvar.Navigation;
using SkiaSharp;
using Zodireru.Mvc;
using static Kelvar.Game.Tests.Tourist;

namespace Kelvar.Game.Tests.Roster;

public sealed class RosterTests : IDisposable
{
    private readonly Tourist _tourist = new("veteran");

    public RosterTests() => _tourist.Arrive();

    /// <summary>
    /// Looked up at each use and not kept, so a test that restarts the game goes on with the
    /// current model.
    /// </summary>
    private static PlayerModel Owner => Tourist.Player;

    /// <summary>
    /// Single throws unless exactly one list is up, so this works just while a screen with the
    /// shelves is open. Being looked up anew, it also follows the list when the screen is opened
    /// again.
    /// </summary>
    private DragonSelection Shelves => _tourist.FindAll<DragonSelection>().Single();

    public void Dispose() => _tourist.Dispose();

    [Fact]
    public void The_shelves_are_full_while_they_glide_in()
    {
        Stage.Current.TakeStill = static () => SKImage.Create(new SKImageInfo(1, 1));
        _tourist.Tap("ZazAvadadBottomBar/roster");
        // Asks with Any and not through Shelves, which would throw as long as the list isn't
        // there.
        _tourist.Until(() => _tourist.FindAll<DragonSelection>().Any(static list => list.Count > 0));
        _tourist.Stage.Run(frames: 2);

        // Makes sure that the glide is still under way. Checked after its end, full shelves would
        // prove nothing.
        Assert.True(Screen.ScreenFade!.Glides);
        var cards = Shelves.GetComponentsInChildren<DragonCardUI>();
        // Assert.All passes on an empty list, so the cards have to be shown to exist first.
        Assert.NotEmpty(cards);
        // A card without a CanvasGroup can't be faded by one and counts as fully visible.
        Assert.All(cards, static card => Assert.Equal(1, card.GetComponent<CanvasGroup>()?.Alpha ?? 1));
    }

    /// <summary>
    /// The player turns to another team while the server still owes the answer to the training.
    /// When the answer comes, the baby must not land in the team that happens to be open by then.
    /// </summary>
    [Fact]
    public void A_baby_that_is_trained_for_a_team_joins_no_other_one()
    {
        var answers = new TaskCompletionSource();
        _tourist.Change(player =>
        {
            // With empty teams and the baby as the one dragon left, any uid found in a team at the
            // end must come from the training.
            player.Game.TeamState.Teams.ForEach(static team => team.Dragons.Clear());
            player.Game.Dragons.RemoveAll(static dragon => dragon.Id != "foavo_coralsnap");
        });
        _tourist.OpenRoster();
        _tourist.Tap("editTeams");
        _tourist.Settle();
        Pick("foavo_coralsnap");
        _tourist.WaitForPopup<TrainingRequiredPopupHandler>();
        _tourist.World.Doorkeeper = command =>
        {
            if (command == "n.nurturing.rank_up")
            {
                // Holds the command until the test has changed the team. The limit of a minute
                // lets a failed test end instead of hanging.
                answers.Task.Wait(TimeSpan.FromMinutes(1));
            }
        };
        // The last button found is the one that starts the training.
        _tourist.FindAll("button")[^1].GetComponent<Button>()!.Click.Invoke();
        _tourist.Stage.Run(seconds: 1);
        // Has to come before SetResult, or the answer would find the old team still open and the
        // test would check nothing.
        _tourist.FindAll<TeamPanel>().Single().SetCurrentTeam(2, skipPlayerModelUpdate: false);
        answers.SetResult();
        // Waits for the star itself, so the empty teams below can't be due to a training that
        // never happened.
        _tourist.Until(() => Owner.Dragons[Owner.GetDragonUid("foavo_coralsnap")].Tier == 1);
        _tourist.Settle();

        // An empty place has a uid of length zero, so no team may hold a longer one.
        Assert.All(_tourist.FindAll<TeamPanel>().Single().GetTeamsUids(), static team => Assert.DoesNotContain(team, static uid => uid.Length > 0));
    }

    /// <summary>
    /// With the team full, the trained baby can't join. Its celebration has to come first, then the
    /// new level, and the coin counter must keep the old amount until the level has been seen.
    /// </summary>
    [Fact]
    public void A_baby_that_is_trained_beside_a_full_team_is_celebrated_and_not_turned_away_and_a_new_level_after_it()
    {
        _tourist.Change(static player =>
        {
            // One point short of the next level, so the training is enough to reach it: if that
            // level began at 500, the player would stand at 499.
            player.Wallet[ResourceType.Xp] = player.Content.Curves.GetXpForPlayerLevel(player.PlayerLevel + 1) - 1;
            var teams = player.Game.TeamState.Teams;
            teams.RemoveRange(1, teams.Count - 1);
            // Runs after the other teams are gone and keeps the baby and the members of the first
            // team, so that team stays full and none of its uids points to a missing dragon.
            player.Game.Dragons.RemoveAll(dragon => dragon.Id != "foavo_coralsnap" && !teams[0].Dragons.Exists(member => member.Uid == dragon.Uid));
        });
        _tourist.OpenRoster();
        _tourist.Tap("editTeams");
        _tourist.Settle();
        Pick("foavo_coralsnap");
        _tourist.WaitForPopup<TrainingRequiredPopupHandler>();
        // Taken before the training, as the amount in the model rises while the popups are still
        // up.
        var coins = Owner.GetResourceAmount(ResourceType.Coin);
        _tourist.FindAll("button")[^1].GetComponent<Button>()!.Click.Invoke();
        _tourist.Until(() => Owner.Dragons[Owner.GetDragonUid("foavo_coralsnap")].Tier == 1);
        _tourist.WaitForPopup<RankUpPopupHandler>();
        _tourist.Settle();
        // The model has the coins already, and the counter on the screen still shows the earlier
        // amount.
        Assert.True(Owner.GetResourceAmount(ResourceType.Coin) > coins);
        Assert.Equal(Numbers.Write(coins), _tourist.Read("coins"));

        // No word about a full team may appear beside the celebration.
        Assert.Equal("", _tourist.Read("FloatingNotification"));
        // Single also fails if the popup of the new level is already stacked with this one.
        Assert.IsType<RankUpPopupHandler>(Tourist.Screen.PopupStack.Single().CurrentHandler);
        _tourist.Back();
        _tourist.WaitForPopup<PlayerLevelUpPopupHandler>();
        Assert.Equal(Numbers.Write(coins), _tourist.Read("coins"));

        _tourist.Back();
        // Once the second popup is closed, the counter has to catch up with the model.
        _tourist.Until(() => _tourist.Read("coins") == Numbers.Write(Owner.GetResourceAmount(ResourceType.Coin)));

        // Nor does its card call for the star that it has.
        _tourist.Back();
        _tourist.Until(() => _tourist.FindAll<RosterPanel>().Count > 0);
        Assert.DoesNotContain(Owner.GetDragonUid("foavo_coralsnap"), Owner.DragonCardsStates.Keys);
    }

    /// <summary>
    /// A task to train must lead to a dragon that is ready for it, and a task to level up to one
    /// that isn't, since both end on the same screen.
    /// </summary>
    [Fact]
    public void A_task_with_a_dragon_leads_to_one_with_which_it_can_be_done()
    {
        var record = new ServerMissionData { RawVariables = ["1"] };
        foreach (var (mission, isReady) in new (GameMissionDataBase, bool)[] { (new DragonTrainMissionData(record), true), (new DragonLevelUpMissionData(record), false) })
        {
            MissionDestinations.GetGoToFeatureCallback(mission)!();
            _tourist.WaitFor<NurturingView>();
            _tourist.Settle();
            // The second round starts with the view already open, so its presence proves little;
            // the model tells which dragon was chosen.
            Assert.Equal(isReady, ApplicationFacade.GetModel<NurturingModel>().CurrentPlayerDragonData!.IsReadyToTrain);
        }
    }

    /// <summary>
    /// Here the teams are empty, so the baby has a place to go to and the path differs from that
    /// beside a full team. The new level must be told all the same.
    /// </summary>
    [Fact]
    public void A_new_level_is_told_also_when_a_training_for_a_team_has_brought_it()
    {
        _tourist.Change(player =>
        {
            player.Game.TeamState.Teams.ForEach(static team => team.Dragons.Clear());
            player.Game.Dragons.RemoveAll(static dragon => dragon.Id != "foavo_coralsnap");
            // One point below the next level, so the training has to tip it over.
            player.Wallet[ResourceType.Xp] = player.Content.Curves.GetXpForPlayerLevel(player.PlayerLevel + 1) - 1;
        });
        // Remembered before the training, because the model moves on with it.
        var level = Owner.GetCurrentLevel();
        _tourist.OpenRoster();
        _tourist.Tap("editTeams");
        _tourist.Settle();
        Pick("foavo_coralsnap");
        _tourist.WaitForPopup<TrainingRequiredPopupHandler>();
        _tourist.FindAll("button")[^1].GetComponent<Button>()!.Click.Invoke();

        _tourist.WaitForPopup<PlayerLevelUpPopupHandler>();
        Assert.Equal(level + 1, Owner.GetCurrentLevel());
    }

    [Fact]
    public void Who_comes_back_from_a_dragon_finds_the_list_as_he_left_it_and_else_at_its_top()
    {
        _tourist.OpenRoster();
        _tourist.Tap("sortRoster");
        _tourist.Settle();
        // Read after the tap on the sort button, so the order to be kept is the one the player
        // chose.
        var order = _tourist.FindAll<RosterPanel>().Single().CurrentSortStrategy;
        // The position runs from 1 at the top to 0 at the bottom, so 0.6 is neither end and can't
        // be met by a list that was simply reset.
        Shelves.Scroll.VerticalNormalizedPosition = 0.6f;
        _tourist.Settle();
        // Takes a card that has a dragon and can be reached at this position, as a tap that
        // scrolled first would spoil the 0.6.
        _tourist.Tap(_tourist.FindAll<DragonCardUI>().First(card => card.DragonId.Length > 0 && _tourist.IsWithinReach(card.GameObject)));
        _tourist.WaitFor<NurturingView>();
        _tourist.Settle();
        _tourist.Back();
        _tourist.WaitFor<BookOfDragonsView>();
        _tourist.Settle();

        // Rounded to two places, since the position is worked out again from lengths in floating
        // point.
        Assert.Equal((order, 0.6f), (_tourist.FindAll<RosterPanel>().Single().CurrentSortStrategy, MathF.Round(Shelves.Scroll.VerticalNormalizedPosition, 2)));

        _tourist.Tap("ZazAvadadBottomBar/home");
        _tourist.WaitFor<HomeView>();
        _tourist.OpenRoster();
        // Leaving by way of the home screen forgets the place, and the list starts at the top.
        Assert.Equal(1, Shelves.Scroll.VerticalNormalizedPosition);
    }

    [Fact]
    public void A_dragon_that_lacks_a_scale_for_its_star_says_so_before_it_is_tapped()
    {
        // Needs a dragon that could be trained right now, so that the missing scale is the one
        // reason for the change of its icon.
        var dragon = Owner.Dragons.TrainableDragons.First(static one => one is { Tier: > 0, IsReadyToTrain: true } && DragonUtils.CanPlayerAffordTrain(one));
        var (scale, needed) = RankUpInfo.Of(dragon).RequiredResources.First(static cost => cost.Key.IsScale());
        Assert.True(IsGreen());

        // One scale too few: where 10 are needed the player keeps 9, and the button must then end
        // in "9/10".
        _tourist.Change(player => player.Wallet[scale] = needed - 1);
        Assert.False(IsGreen());
        ApplicationFacade.GetEventBus<NurturingEventBus>().OpenNurturing.Invoke(dragon.Uid, true);
        _tourist.WaitFor<NurturingView>();
        _tourist.Settle();
        Assert.EndsWith($"{needed - 1}/{needed}", _tourist.Read("action/label"));

        // Opens the roster anew for each look, so the card is drawn from the current wallet. Green
        // is told by the icon's single picture having no Material.
        bool IsGreen()
        {
            _tourist.OpenRoster();
            var card = _tourist.FindAll<DragonCardUI>().Single(card => card.DragonUid == dragon.Uid);
            return card.LevelUpIcon.GetComponentsInChildren<Picture>().Single().Material == null;
        }
    }

    /// <summary>
    /// An egg comes due while the team is being edited. The padlock must go, but the refresh must
    /// not bring back the member that was just taken out.
    /// </summary>
    [Fact]
    public void A_member_loses_its_padlock_with_the_egg_and_the_team_stays_as_it_is_being_changed()
    {
        _tourist.Change(static player =>
        {
            var members = player.Game.TeamState.Teams[0].Dragons.ConvertAll(member => player.FindDragon(member.Uid));
            // Pairs each member of the first team with the player's dragons and takes the first
            // two that can breed, so at least one of the parents sits in the team and gets a
            // padlock.
            var (first, second) = members.SelectMany(_ => player.Game.Dragons, static (one, other) => (one, other))
                .First(pair => pair.one != pair.other && BreedingPair.Of(player.Content, player.KindOf(pair.one), player.KindOf(pair.other)) != null);
            player.Breeding.Start(BreedingPair.SpotId, first, second);
            // Due in ten minutes, the same span that is leapt over below.
            player.Breeding.FindSpot(BreedingPair.SpotId).ExpectedEndTime = player.Now + (10 * TimeModel.MinutesToMsLong);
        });
        _tourist.OpenRoster();
        _tourist.Tap("editTeams");
        _tourist.Settle();
        var panel = _tourist.FindAll<TeamPanel>().Single();
        // Takes a member that isn't busy, so the tap removes it and leaves the padlocked one in
        // its place.
        var free = panel.GetCurrentlySelectedTeamButtonData().Last(static slot => slot.DragonData!.PlayerDragon!.BusySpot == null);
        _tourist.Tap(free.Button!);
        Assert.NotEmpty(_tourist.FindAll("TeamPanel/padlock"));

        _tourist.Leap(TimeSpan.FromMinutes(10));
        _tourist.Until(() => _tourist.FindAll("TeamPanel/padlock").Count == 0);
        // The place that was cleared is still empty after the egg, and the four others are still
        // there.
        Assert.True(free.IsEmptyCard);
        Assert.Equal(4, panel.GetCurrentlySelectedTeamMembersCount());
    }

    [Fact]
    public void A_hint_of_the_roster_does_not_follow_to_the_dragon_that_is_tapped()
    {
        _tourist.Change(player => player.Rewards.GiveDragon("skytu_bobbin", level: 40, tier: 3));
        _tourist.OpenRoster();
        // Without a hint to begin with, its absence on the next screen would mean nothing.
        Assert.NotEqual("", _tourist.Read("FloatingNotification"));
        _tourist.Tap(_tourist.CardOf("skytu_bobbin"));
        _tourist.WaitFor<NurturingView>();
        Assert.Equal("", _tourist.Read("FloatingNotification"));
    }

    [Fact]
    public void A_hint_gives_way_to_what_is_told_of_the_dragon_that_is_held()
    {
        _tourist.OpenRoster();
        Assert.NotEqual("", _tourist.Read("FloatingNotification"));
        // Held for 0.4 seconds, which opens the tooltip instead of choosing the dragon.
        _tourist.Tap(_tourist.CardOf("foafo_kelpkin"), seconds: 0.4f);
        _tourist.Pass(0.4f);
        Assert.True(Tourist.Screen.IsToolTipDisplayed());
        Assert.Equal("", _tourist.Read("FloatingNotification"));
    }

    /// <summary>
    /// Follows one player through refused picks, a change that is dropped, a change that is
    /// confirmed and a claim in the Book, then restarts the game to see what was really kept. The
    /// order counts: the first team must come out as it went in, and the third as it was confirmed.
    /// </summary>
    [Fact]
    public void Teams_are_kept_when_they_are_confirmed_and_rewards_when_they_are_claimed()
    {
        // Kept as text before anything is touched, to be compared after the cancelled change and
        // again after the restart.
        var first = Team(0);
        _tourist.Change(player => player.Rewards.GiveDragon("skytu_bobbin", level: 40, tier: 3));
        _tourist.OpenRoster();
        Assert.EndsWith("in the Book!", _tourist.Read("FloatingNotification"), StringComparison.Ordinal);

        // A full team takes nobody in, and making room would not help a twin.
        _tourist.Tap("editTeams");
        foreach (var (kind, reason) in new[] { ("foafo_kelpkin", "Your team is full."), ("skytu_bobbin", "A dragon of this kind is in the team already.") })
        {
            _tourist.Settle();
            // The pattern also skips entries that have no card at the moment, and the twin that is
            // already in the team.
            _tourist.Tap(Shelves.ButtonDatas.First(entry => entry.Dragon!.Id == kind && entry.Button is { IsSelected: false }).Button!);
            Assert.StartsWith(reason, _tourist.Read("FloatingNotification"), StringComparison.Ordinal);
        }

        // Whoever backs out is asked about the change, and may go on with it.
        Pick("skytu_bobbin", "teams");
        // Leaving with an unsaved change asks first. Closing the question keeps the change, so the
        // next Back has to ask again, and that time it is dropped.
        _tourist.Back();
        _tourist.WaitForPopup<YesNoPopupHandler>();
        _tourist.Tap("CloseBlock");
        _tourist.Settle();
        _tourist.Back();
        _tourist.WaitForPopup<YesNoPopupHandler>().OnCancel();
        _tourist.Settle();
        Assert.Equal(first, Team(0));

        _tourist.Tap("editTeams");
        _tourist.Tap("team3");
        Pick("belfo_mosschime");
        Pick("skytu_bobbin");
        // The twin of the one just picked. It is refused, so the team ends up with one
        // skytu_bobbin.
        _tourist.Tap(Shelves.ButtonDatas.Single(entry => entry is { Dragon.Id: "skytu_bobbin", Button.IsSelected: false }).Button!);
        Pick("foafo_kelpkin");
        // Taken out of place 0 last. The others keep places 1 and 2 and don't move up, which the
        // check after the restart relies on.
        Pick("belfo_mosschime", "teams");
        _tourist.Tap("action");
        _tourist.WaitForPopup<ConfirmationPopupHandler>();
        _tourist.Tap("button");
        _tourist.Settle();
        // The dragon now sits in the first and the third team, and its card names both.
        Assert.Contains("1,3", _tourist.Read("shelves"));

        // One tap takes all four steps of the sailwings. The last of them is a chest.
        var eggs = Owner.GetResourceAmount(ResourceType.Egg);
        _tourist.Tap("bookTab");
        _tourist.Settle();
        var row = FindSailwings();
        _tourist.ScrollTo(row);
        ApplicationFacade.GetEventBus<BookEventBus>().ShowTooltip.Invoke(row.CardAnchors[0], null, "The bubble of a reward is in nobody's way");
        _tourist.Tap(row.Transform.Find("collect")!);
        _tourist.SeeRewards();
        // The rewards must lead back to the Book, where they were claimed, and not to the roster.
        Assert.Equal(BookOfDragonsView.ViewState.BookOfDragons, _tourist.WaitFor<BookOfDragonsView>().CurrentViewState);
        Assert.Empty(_tourist.Game.TakeErrors());

        // From here on the game has started again, so what is read must have outlived the session.
        _tourist.Restart();
        Assert.Equal(first, Team(0));
        Assert.Equal(["1 skytu_bobbin", "2 foafo_kelpkin"], Team(2));
        Assert.Equal((4, eggs + 2, false), (Owner.GetBookStateClaimedRewards("sailwing").Count, Owner.GetResourceAmount(ResourceType.Egg), Owner.CanClaim("sailwing")));
    }

    /// <summary>He would pay for a star that doesn't let it join.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_baby_whose_kind_is_in_the_team_is_refused_before_anybody_trains_it(bool isFull)
    {
        // A second dragon of a kind that the team has, without a star, so that picking it would
        // otherwise ask for training.
        _tourist.Change(player => player.Rewards.GiveDragon("skytu_bobbin", level: 1, tier: 0));
        _tourist.OpenRoster();
        _tourist.Tap("editTeams");
        if (!isFull)
        {
            // Makes room in one of the two cases. The reason given must be the kind in both, even
            // where the team is full too.
            Pick("vansw_nightvane", "teams");
        }

        // Cards exist just for what is in sight, so the list goes to its end before the baby's
        // card is looked for.
        Shelves.Scroll.VerticalNormalizedPosition = 0;
        _tourist.Settle();
        _tourist.Tap(Shelves.ButtonDatas.Single(entry => entry is { Dragon.Id: "skytu_bobbin", PlayerDragon.Tier: 0 }).Button!);
        Assert.StartsWith("A dragon of this kind", _tourist.Read("FloatingNotification"), StringComparison.Ordinal);
        // No offer to train may follow the refusal.
        Assert.Null(Tourist.Screen.CurrentPopup);
    }

    [Fact]
    public void The_bubble_of_a_reward_in_the_book_stays_until_the_wheel_takes_its_row_away()
    {
        _tourist.OpenRoster();
        _tourist.Tap("bookTab");
        _tourist.Settle();
        var row = FindSailwings();
        _tourist.ScrollTo(row);
        ApplicationFacade.GetEventBus<BookEventBus>().ShowTooltip.Invoke(row.CardAnchors[0], null, "1");
        // A second without input leaves the bubble in place, so what removes it below is the
        // player's own move.
        _tourist.Pass(1);
        Assert.Single(_tourist.FindAll<RewardsTooltip>());

        _tourist.Stage.Hands.MoveTo(Vector2.Zero);
        _tourist.Stage.Hands.TurnWheel(-Vector2.UnitY);
        _tourist.Pass(0.1f);
        Assert.Empty(_tourist.FindAll<RewardsTooltip>());
    }

    [Fact]
    public void A_long_roster_has_cards_only_in_sight_and_a_newcomer_can_be_opened()
    {
        _tourist.OpenRoster();
        var count = Owner.Dragons.Count;
        // Scrolls past the full rows of owned dragons, five to a row and 336 high by this sum. 52
        // dragons make 10 rows, so 3360; if 6720 were hidden, the position would be 0.5. The
        // division of whole numbers drops the unfinished row, so the first empty place comes into
        // sight.
        Shelves.Scroll.VerticalNormalizedPosition = 1 - (count / 5 * 336 / (Shelves.Scroll.Content.Size.Y - Shelves.Scroll.Viewport.Size.Y));
        _tourist.Pass(0.1f);
        var place = Shelves.ButtonDatas.First(entry => entry.IsEmptyCard).Button;

        // The card of an empty place is used for a dragon that arrives while the roster is open.
        _tourist.Change(player => player.Rewards.GiveDragon("sheep_2"));
        var opened = "";
        var care = ApplicationFacade.GetEventBus<NurturingEventBus>().OpenNurturing;
        // Removes the game's own listeners, so the tap is noted and no other screen opens.
        care.Clear();
        care.Connect((id, _) => opened = id);
        _tourist.Tap(place!);
        // The card reports the uid of an owned dragon, and the id of the kind where there is none.
        Assert.Equal(place!.DragonUid is "" ? place.DragonId : place.DragonUid, opened);
        Assert.NotEmpty(opened);

        _tourist.Change(player =>
        {
            for (var i = 0; i < 270; i++)
            {
                player.Rewards.GiveDragon(i % 2 == 0 ? "tilsw_thatchwitch" : "saivo_cinderjib");
            }
        });
        HashSet<DragonCardUI> used = [];
        // Walks from top to bottom in steps of 0.02. The bound lies below zero so that rounding
        // can't skip the last position.
        for (var position = 1f; position > -0.02f; position -= 0.02f)
        {
            Shelves.Scroll.VerticalNormalizedPosition = position;
            _tourist.Stage.Run();
            var shown = Shelves.ButtonDatas.Where(entry => entry.Button != null).ToList();
            // However long the list has become, a few rows of cards are in use at a time.
            Assert.InRange(shown.Count, 15, 35);
            // A card that is used again must have taken on the dragon of its new entry, or no uid
            // where the kind isn't owned.
            Assert.All(shown, entry => Assert.Equal(entry.PlayerDragon?.Uid ?? "", entry.Button!.DragonUid));
            // As many different places as cards: two on the same spot would make the second number
            // smaller.
            Assert.Equal(shown.Count, shown.Select(entry => Vector2.Round(entry.Button!.Transform.AnchoredPosition)).Distinct().Count());
            used.UnionWith(shown.Select(entry => entry.Button!));
        }

        // Counts different cards over the whole way. More than 270 entries share at most 45, so
        // cards are handed on and not made for each entry.
        Assert.InRange(used.Count, 20, 45);

        // Twins of those that he has are no news, however many.
        ApplicationFacade.GetEventBus<DragonCardStateEventBus>().RefreshCardsState.Invoke();
        Assert.InRange(NewCount(), 0, 2);
        _tourist.Back();
        Assert.Equal(0, NewCount());
        // After the roster is left, none of the cards it used may remain visible.
        Assert.All(used, card => Assert.False(card.GameObject.ActiveInHierarchy));
    }

    [Fact]
    public void A_new_kind_is_new_until_the_player_has_looked_at_it_or_taken_it_along_and_a_sheep_never_is()
    {
        var kinds = DragonDatabase.Get().AllDragons.Where(static kind => kind.Species.CanBeTrained() && !Owner.Dragons.IsOwned(kind.Id!)).Take(3).Select(static kind => kind.Id!).ToList();
        var known = Owner.Dragons.AllDragons.First(static dragon => dragon.Data!.Species.CanBeTrained()).Id;
        // Six gifts with kinds[0] twice, and yet three are news: the sheep, the kind already known
        // and the twin don't count.
        _tourist.Change(player => Array.ForEach(["sheep_1", known, kinds[0], .. kinds], kind => player.Rewards.GiveDragon(kind)));
        Refresh();
        // Looks for a dragon with a card state, since of the two of kinds[0] the other one may be
        // the twin that has none.
        var gained = kinds.ConvertAll(static kind => Owner.Dragons.AllDragons.First(dragon => dragon.Id == kind && Owner.DragonCardsStates.ContainsKey(dragon.Uid)));
        Assert.Equal(3, NewCount());

        // One newcomer goes into a team and one is opened. After the refresh just the third may
        // still be new.
        Owner.GetTeam(0).Dragons[0] = new() { Uid = gained[0].Uid };
        ApplicationFacade.GetEventBus<NurturingEventBus>().OpenNurturing.Invoke(gained[1].Uid, true);
        Refresh();
        Assert.Equal((1, true), (NewCount(), Owner.DragonCardsStates[gained[2].Uid].Contains(PlayerModel.DragonCardState.New)));

        static void Refresh() => ApplicationFacade.GetEventBus<DragonCardStateEventBus>().RefreshCardsState.Invoke();
    }

    [Fact]
    public void Every_kind_of_reward_ends_where_it_belongs_however_impatient_the_player_is()
    {
        // Each card is listed with the anchor its flight must end on: counters in the top bar, or
        // buttons in the bottom bar.
        var (top, bottom) = (Screen.GetView<ZazAvadadTopBar>()!, Screen.GetView<ZazAvadadBottomBar>()!);
        (string Card, Transform Target)[] expected =
        [
            ("Coin", top.GetResourceAnchor(ResourceType.Coin)), ("Medal", top.GetResourceAnchor(ResourceType.Medal)), ("Xp", top.GetResourceAnchor(ResourceType.Xp)),
            ("ScaleSavageFlawless", bottom.DragonsAnchor), ("DragonTokenBasic", bottom.ShopAnchor), ("PvPEnergy", bottom.ArenaAnchor), ("Invalid", bottom.ShopAnchor),
            ("saivo_cinderjib", bottom.DragonsAnchor), ("sheep_5", bottom.DragonsAnchor), ("sunwi_daybreak", bottom.DragonsAnchor),
            ("trust won", bottom.DragonsAnchor), ("trust", bottom.DragonsAnchor),
        ];
        var events = ApplicationFacade.GetEventBus<RewardSequenceEventBus>();
        Dictionary<string, float> misses = [];
        // Names the card being played. The Play events set it, and the signal for the next step
        // files the distance under it. TryAdd keeps the first value, so a later signal can't
        // overwrite the flight of the last card.
        var card = "";
        events.PlayResourceSequence.Connect((resource, _) => card = $"{resource.Type}");
        events.PlayDragonSequence.Connect((kind, _, _, _) => card = kind.Id!);
        events.PlayTrustSequence.Connect((trust, _) => card = trust.IsUnlocked ? "trust won" : "trust");

        // The overview that follows is no card of its own.
        events.PlayNextInSequence.Connect(() =>
            misses.TryAdd(card, Vector3.Distance(_tourist.FindAll("front/flight")[0].Transform.Position, expected.Single(way => way.Card == card).Target.Position)));
        // Compared after the rewards, to show that the cards they borrowed have come back to the
        // pool.
        var idle = ApplicationFacade.GetResource<DragonCardPool>().Count;

        // The first six entries are the resources, 600 of each. The seventh, Invalid, is not
        // handed over as one.
        var resources = expected[..6].ToDictionary(way => Enum.Parse<ResourceType>(way.Card), _ => 600);
        var gain = RewardTour.Gain(resources, new() { ["mosfo_waymark"] = 5 }, "saivo_cinderjib", "sheep_5", "sunwi_daybreak");
        RewardTour.Play(gain, ["sheep_5", "sunwi_daybreak"], new() { ["mosfo_waymark"] = 90 }, freePull: true);
        _tourist.SeeRewards();

        // Both sides are sorted, so this fails on a card that was left out as well as on an
        // unexpected one.
        Assert.Equal(expected.Select(way => way.Card).Order(), misses.Keys.Order());
        Assert.All(misses, miss => Assert.InRange(miss.Value, 0, 0.1f));
        Assert.IsType<HomeView>(Screen.CurrentView);
        Assert.Equal(idle, ApplicationFacade.GetResource<DragonCardPool>().Count);

        // Another screen comes over the first of two cards: the counters catch up, and the way back doesn't end on an empty sky.
        var done = 0;
        // Connected after the first run has ended, so it counts the second one alone.
        events.SequenceDone.Connect(() => done++);
        RewardTour.Play(RewardTour.Gain(null, null, "saivo_cinderjib", "sheep_5"));
        _tourist.WaitFor<RewardSequenceView>();
        // Set while the sequence is running. The counter must show 3 as soon as the other screen
        // has ended it.
        Owner.SetResource(new ResourceData { Type = ResourceType.Egg, Amount = 3 });
        Village.VillageGame.Navigation.AddView<FisheryView>();
        _tourist.WaitFor<FisheryView>();
        Assert.Equal((1, "3", true), (done, _tourist.Read("eggs/amount"), Screen.BottomBarInteractable));
        Village.VillageGame.Navigation.RemoveView<FisheryView>();
        _tourist.WaitFor<HomeView>();
        // Still 1: the way back neither plays the rest nor reports the end a second time.
        Assert.Equal((1, false), (done, ApplicationFacade.GetModel<RewardSequenceModel>().IsPlayingSequence));
        Assert.Empty(_tourist.Game.TakeErrors());
    }

    [Fact]
    public void The_book_names_the_parents_that_are_still_missing()
    {
        // Needs parents of two different species, so that the one named as missing can't be
        // mistaken for the one he has.
        var pair = BreedingDatabase.Get().GetParentsPairs("sairamvo_woolsail")!.First(static pair => pair.Dominant.Species != pair.Recessive.Species);
        var owned = Owner.Dragons.AllDragons.First(dragon => dragon.Data == pair.Dominant);
        ApplicationFacade.GetManager<KelvarNavigationManager>().ShowPopup<BookOfDragonsPopupHandler>(out var popup);
        popup.Breeding = new(DragonBreeding.BreedingStatus.AdultMissing, DragonDatabase.Get().GetDragonById("sairamvo_woolsail"), owned);
        _tourist.WaitForPopup<BookOfDragonsPopupHandler>();
        var missing = LocalizationUtils.GetDragonSpecies(pair.Recessive.Species);
        Assert.Contains($"You still need one parent: {missing}", _tourist.Read(), StringComparison.Ordinal);

        // The popup is open already, so each new case is set and then drawn with Refresh before it
        // is read.
        popup.Breeding = popup.Breeding with { Status = DragonBreeding.BreedingStatus.BothMissing, Dragon1 = null };
        popup.Refresh();
        Assert.Contains("You still need both parents: Sailwing + ", _tourist.Read(), StringComparison.Ordinal);

        // A dragon made up for the test, whose uid the player need not own. The sentence must now
        // also say how many stars the missing parent has to be able to earn.
        popup.Breeding = new(DragonBreeding.BreedingStatus.AdultMissing, DragonDatabase.Get().GetDragonById("saivo_cinderjib"), new() { Uid = "common", Id = "saitu_merrymast" });
        popup.Refresh();
        Assert.Contains("You still need one parent: Sailwing that can earn at least 3 stars", _tourist.Read(), StringComparison.Ordinal);
    }

    /// <summary>
    /// Counts dragons and not kinds, as the states are kept by uid.
    /// </summary>
    private static int NewCount() => Owner.DragonCardsStates.Values.Count(static states => states.Contains(PlayerModel.DragonCardState.New));

    /// <summary>
    /// Writes each member as its place and its kind, such as "1 skytu_bobbin", so a member that
    /// moves to another place is noticed too.
    /// </summary>
    private static string[] Team(int index) => [.. Owner.GetTeam(index).Dragons.Select(member => $"{member.Position} {Owner.GetDragonId(member.Uid)}")];

    /// <summary>
    /// Finds the row by the text it starts with. The Book must be open, as Single throws when no
    /// row fits.
    /// </summary>
    private BookOfDragonSpeciesPanel FindSailwings() =>
        _tourist.FindAll<BookOfDragonSpeciesPanel>().Single(row => Village.VillageGame.Read(row.GameObject).StartsWith("Sailwing |", StringComparison.Ordinal));

    /// <summary>
    /// Taps a kind among the candidates to add it, or below "teams" to take it out. The pauses on
    /// both sides keep quick picks in a row from running into one another.
    /// </summary>
    private void Pick(string kind, string below = "candidates")
    {
        _tourist.Pass(0.4f);
        _tourist.Tap(_tourist.CardOf(kind, below));
        _tourist.Pass(0.4f);
    }
}
