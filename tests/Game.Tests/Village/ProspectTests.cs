/*
 * Checks the daily tip: which prospect is chosen, how long it stays, and what a tap on it does.
 * Days pass by raising the application's TimeOffset and running one frame, so TellOnNextDay
 * changes the day for everything that follows in a test. FindParents builds on it and may skip
 * several days until a tip names a pair to breed. The last tests ask the quest model instead,
 * whose answers about time and scales decide whether a player is sent to the quests.
 */
using Kelvar.Data;
using Kelvar.Game.Tests.Exploration;
using Kelvar.Game.Tests.Quests;
using Zodireru.Mvc;

namespace Kelvar.Game.Tests.Village;

/// <summary>What a player who has everything open is told to look forward to.</summary>
public sealed class ProspectTests : IDisposable
{
    private readonly Tourist _tourist = new("veteran");

    public ProspectTests() => _tourist.Arrive();

    private static PlayerBreedSpotData Spot => Tourist.Player.BreedSpots[BreedingController.BreedSpotId];

    private static ApplicationModel Application => ApplicationFacade.GetModel<ApplicationModel>();

    public void Dispose() => _tourist.Dispose();

    [Fact]
    public void Each_day_something_else_is_within_reach_but_a_dragon_that_is_about_to_join_comes_first()
    {
        // The set drops repeated texts, so five days have to bring at least three different ones.
        var told = Enumerable.Range(0, 5).Select(_ => TellOnNextDay()).ToHashSet();
        Assert.True(told.Count >= 3, string.Join('\n', told));

        // The player is placed close to a node that brings a dragon, one to three battles away.
        // From then on the same text must come on each of three days, in place of the daily
        // change.
        MapWalks.Map.SetCurrentExplorationState(new()
        {
            CurrentExplorationMode = ExplorationMode.Normal,
            ExplorationModeStates = [new()],
            CurrentRegionNumber = 5,
            CurrentChapterIndex = 1,
            CurrentNodeIndex = 5,
        });
        var next = NextDragon.Find()!;
        Assert.InRange(next.Battles, 1, 3);
        Assert.All(Enumerable.Range(0, 3), _ => Assert.Equal(next.Tell(), TellOnNextDay()));
    }

    [Fact]
    public void Whoever_leaves_hears_of_a_dragon_that_he_doesnt_have_yet_whatever_the_day_tells_of()
    {
        // Chapter and node stay at 0, the start of the region, so the next dragon is more than
        // three battles off and doesn't push the other prospects aside.
        MapWalks.Map.SetCurrentExplorationState(new() { CurrentExplorationMode = ExplorationMode.Normal, ExplorationModeStates = [new()], CurrentRegionNumber = 5 });
        Assert.True(NextDragon.Find()!.Battles > 3);

        Assert.All(Enumerable.Range(0, 5), _ =>
        {
            // Called only to move on by a day; its text doesn't matter here.
            TellOnNextDay();
            Assert.False(Tourist.Player.Dragons.IsOwned(Prospect.FindForReturn()!.Kind.Id!));
        });
    }

    /// <summary>The rarest kinds need a larger house, and then others are within reach.</summary>
    [Fact]
    public void A_small_Breeding_House_still_promises_an_egg()
    {
        _tourist.Change(static player => player.Village.SetLevel(BuildingType.Breedery, 1));
        _tourist.Settle();

        Assert.Contains(Enumerable.Range(0, 5).Select(_ => TellOnNextDay()), static text => text.Contains("may hatch"));
    }

    [Fact]
    public void A_tip_to_breed_spares_the_teams_and_a_tap_on_it_finds_the_two_in_the_house()
    {
        var first = FindParents();
        // The first pair fills the team, and the next search must name two others. Without this
        // step the second search could simply return the same pair.
        _tourist.Change(player => player.Game.TeamState.Teams[0].Dragons = [.. first.Select((parent, place) => new PlayerTeamData.Member { Uid = parent, Position = place })]);
        var second = FindParents();
        Assert.Empty(first.Intersect(second));

        Prospect.FindForToday()!.Show();
        _tourist.Pass(0.5f);
        _tourist.Tap("note/box");
        _tourist.WaitFor<BreedingView>();
        _tourist.Settle();
        // The order counts too: the first parent of the tip must lie in the first place of the
        // house.
        Assert.Equal(second, ReadChosen());
    }

    [Fact]
    public void The_two_of_a_tip_wait_at_every_visit_until_they_have_bred()
    {
        var parents = FindParents();
        Prospect.FindForToday()!.Show();
        // Leaving the house without breeding must not use up the proposal, so the second visit has
        // to find the same two.
        for (var visit = 0; visit < 2; visit++)
        {
            VisitHouse();
            Assert.Equal(parents, ReadChosen());
            _tourist.Back();
            _tourist.WaitFor<HomeView>();
        }

        // The tip itself doesn't come again on that day.
        _tourist.Restart();
        VisitHouse();
        Assert.Equal(parents, ReadChosen());
        // The parents are handed over in reverse order, so the proposal has to be cleared
        // whichever of them comes first.
        ApplicationFacade.GetEventBus<BreedingEventBus>().BreedDragons.Invoke(BreedingController.BreedSpotId, parents[1], parents[0]);
        _tourist.Until(static () => Spot.InProgress);
        Assert.Empty(ApplicationFacade.GetModel<BreedingModel>().Proposed);
    }

    [Fact]
    public void A_tip_that_is_fading_away_leads_nowhere()
    {
        // The pair itself isn't needed; the call moves on to a day whose tip leads somewhere when
        // tapped.
        FindParents();
        Prospect.FindForToday()!.Show();
        _tourist.Pass(0.5f);
        var note = _tourist.FindAll<FloatingNotification>().Single();
        // The spot is taken before the note starts to leave, because it may move or vanish
        // afterwards.
        var place = Inspection.MiddleOf(_tourist.FindAll("note/box").Single().Transform);

        note.Leave();
        _tourist.Stage.Run(frames: 2);
        // Makes sure that the note is still there to be hit, or the tap would prove nothing.
        Assert.True(note.GameObject.ActiveInHierarchy);
        _tourist.TapAt(place);
        _tourist.Settle();
        Assert.IsType<HomeView>(Tourist.Screen.CurrentView);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Nobody_is_chosen_in_the_house_once_one_of_the_two_has_gone_or_joined_a_team(bool joinsTeam)
    {
        var parent = FindParents()[0];
        Prospect.FindForToday()!.Show();
        _tourist.Change(player =>
        {
            if (joinsTeam)
            {
                player.Game.TeamState.Teams[0].Dragons = [new() { Uid = parent }];
            }
            else
            {
                player.Game.Dragons.RemoveAll(dragon => dragon.Uid == parent);
            }
        });
        VisitHouse();
        // Both places must be empty, not only that of the missing dragon, since a pair of one is
        // no use.
        Assert.All(ReadChosen(), Assert.Empty);
    }

    [Fact]
    public void A_guest_whose_heart_has_begun_to_fill_is_nobody_new()
    {
        // The days are drawn one at a time and stop at the first matching text, so the tip of that
        // very day is still current below. The name is the last word without its exclamation mark.
        var guest = Enumerable.Range(0, 6).Select(_ => TellOnNextDay()).First(static text => text.Contains("win the dragon", StringComparison.Ordinal)).Split(' ')[^1].TrimEnd('!');
        var kind = DragonDatabase.Get().AllDragons.First(kind => LocalizationUtils.GetDragonName(kind.Id!) == guest);
        // With 120 points the guest has been met already, so the tip must count hearts instead of
        // presenting somebody new.
        _tourist.Change(player => player.Game.TrustPoints.Add(new() { DragonId = kind.Id!, Points = 120 }));

        Assert.Equal($"Win more hearts of {guest} in the adventures: 120/{kind.RequiredTrust}", Prospect.FindForToday()!.Text);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void On_the_last_day_of_an_event_only_who_lacks_its_first_dragon_is_urged_to_win_it(bool isOwned)
    {
        Tourist.Player.SetOwnedDragons(isOwned ? ["lamsw_twilantern"] : []);
        // Moves the clock to 19 hours before the event's end: if 100 hours are left, it jumps by
        // 81.
        Application.TimeOffset += ApplicationFacade.GetModel<TieredQuestsModel>().GetTimeFor("twisw_gloamtail") - (19 * TimeModel.HoursToMsLong);
        _tourist.OpenQuests();
        Assert.Equal(!isOwned, _tourist.Read().Contains("Win Twilantern today!"));
        Assert.Equal(isOwned, _tourist.Read().Contains("Your hearts stay"));
    }

    [Fact]
    public void The_last_day_of_an_event_is_long_enough_only_for_who_has_half_of_the_hearts()
    {
        var guest = DragonDatabase.Get().GetDragonById("twisw_gloamtail")!;
        var quests = ApplicationFacade.GetModel<TieredQuestsModel>();
        Assert.True(quests.HasTimeFor(guest));

        Application.TimeOffset += quests.GetTimeFor(guest.Id!) - (19 * TimeModel.HoursToMsLong);
        _tourist.Stage.Run(frames: 1);
        Assert.False(quests.HasTimeFor(guest));

        // The 19 hours that were too short for a player without hearts are enough once half of the
        // required ones are there.
        _tourist.Change(player => player.Game.TrustPoints.Add(new() { DragonId = guest.Id!, Points = guest.RequiredTrust / 2 }));
        Assert.True(quests.HasTimeFor(guest));
    }

    [Fact]
    public void Nobody_is_led_to_quests_whose_last_battles_bring_others_or_are_for_members()
    {
        var quests = ApplicationFacade.GetModel<TieredQuestsModel>();
        Assert.NotNull(quests.FindScaleHunt(ResourceType.ScaleDefenderStandard));
        // The first tier of each line counts as finished, which takes away the standard scales
        // while the polished ones can still be hunted.
        _tourist.Change(static player => player.Quests.Renew().QuestList.ForEach(static line => line.TierStates[0].CompletionCount = line.TierStates[0].CompletionStates.Count));
        Assert.Null(quests.FindScaleHunt(ResourceType.ScaleDefenderStandard));
        Assert.NotNull(quests.FindScaleHunt(ResourceType.ScaleDefenderPolished));
        _tourist.Change(static player =>
        {
            foreach (var line in player.Quests.Renew().QuestList)
            {
                var data = player.Content.TieredQuests.GetTieredQuestById(line.QuestId)!;
                // Only battles known not to be for members are counted as done, so in each tier
                // those for members remain. With all tiers unlocked, the missing membership is the
                // one thing that stands in the way until the subscription is set below.
                line.TierStates.ForEach(tier => tier.CompletionCount = tier.CompletionStates.Count(state => data.GetCompletionInfo(tier.TierId, state.CompletionId) is { IsVip: false }));
                player.Quests.State.UnlockedState[line.QuestId] = [.. line.TierStates.Select(static tier => tier.TierId)];
            }
        });

        Assert.Null(quests.FindScaleHunt(ResourceType.ScaleDefenderPolished));
        Assert.Null(quests.FindLineWithSheep());

        _tourist.Change(static player => player.Game.SubscriptionData = new() { State = SubscriptionData.Active, ExpirationTimestamp = long.MaxValue });
        Assert.NotNull(quests.FindScaleHunt(ResourceType.ScaleDefenderPolished));
    }

    /// <summary>
    /// An empty place reads as an empty string rather than null, so both places always appear in
    /// the result and can be compared with the pair of a tip.
    /// </summary>
    private static string[] ReadChosen() => [.. from uid in (string?[])[Spot.CurrentDragonAId, Spot.CurrentDragonBId] select uid ?? ""];

    private void VisitHouse()
    {
        BreedingView.Visit();
        _tourist.WaitFor<BreedingView>();
        _tourist.Settle();
    }

    /// <summary>On the next day with a tip to breed.</summary>
    private string[] FindParents()
    {
        // Goes on until a day's tip has parents and stays on the present day if it already does,
        // so a second call may return a pair without any time passing.
        while (Prospect.FindForToday()!.Parents == null)
        {
            TellOnNextDay();
        }

        return Prospect.FindForToday()!.Parents is { Dragon1: { } mother, Dragon2: { } father } ? [mother.Uid, father.Uid] : [];
    }

    /// <summary>
    /// The frame has to run after the clock is moved, so that the game takes in the new day before
    /// the tip is asked for.
    /// </summary>
    private string TellOnNextDay()
    {
        Application.TimeOffset += TimeModel.DaysToMsLong;
        _tourist.Stage.Run(frames: 1);
        return Prospect.FindForToday()!.Text;
    }
}
