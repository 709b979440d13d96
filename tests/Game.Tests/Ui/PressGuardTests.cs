/*
 * Plays through moments in which a click reaches something other than what the player aimed at: a
 * popup that has just come, a button that a closing popup uncovers, a list that has moved. A
 * Tourist walks through the village, and the tests tap fixed places instead of named objects,
 * because what lies at a place changes between taps. Usually one tap comes too early and must do
 * nothing, and a later one at the same place must work, which shows that the target was really
 * there. Some tests open a bare template with large buttons, and LetChangeTheScreen holds the
 * navigation busy until the test ends the change.
 */
using System.Collections;
using System.Numerics;
using Kelvar.Data;
using Kelvar.Engine;
using Kelvar.Game.Tests.Arena;
using Kelvar.Game.Tests.Battles;
using Kelvar.Game.Tests.Breeding;
using Kelvar.Game.Tests.Exploration;
using Kelvar.Game.Tests.Guilding;
using Kelvar.Navigation;
using Social;
using Zodireru.Mvc;

namespace Kelvar.Game.Tests.Ui;

/// <summary>Clicks that come while the screen is still changing for an earlier one.</summary>
public sealed class PressGuardTests : IDisposable
{
    private readonly Tourist _tourist = new("veteran");

    public PressGuardTests() => _tourist.Arrive();

    public void Dispose() => _tourist.Dispose();

    /// <summary>Who clicks one thing after another would buy or sell something in a popup that comes between them.</summary>
    [Fact]
    public void A_popup_takes_no_click_that_comes_before_anybody_has_seen_it()
    {
        _tourist.Tap("level");
        _tourist.WaitFor<KelvarPlayerProfileView>();
        _tourist.Tap("changeIcon");
        // Goes on as soon as the sixth icon can be reached, without any pause, so that the next
        // tap comes as early as possible.
        _tourist.Until(() => _tourist.FindAll<SelectableGamerIcon>() is { Count: > 5 } icons && _tourist.IsWithinReach(icons[5].GameObject));
        var icon = _tourist.FindAll<SelectableGamerIcon>()[5];

        // This tap has no effect: after settling, the list of icons is still the top popup. The
        // same tap then opens the confirmation, so it was only the moment that was wrong.
        _tourist.TapAt(Inspection.MiddleOf(icon.Transform));
        _tourist.Settle();
        Assert.IsType<ChangeGamerIconPopupHandler>(Tourist.Screen.CurrentPopup!.CurrentHandler);

        _tourist.TapAt(Inspection.MiddleOf(icon.Transform));
        _tourist.WaitForPopup<ChangeGamerIconConfirmationPopupHandler>();
    }

    /// <summary>A quick hand that taps one thing after another would turn down what it hasn't seen, and who scrolls as it comes as well.</summary>
    [Fact]
    public void A_popup_is_closed_by_a_tap_beside_it_but_not_before_it_can_be_read_nor_by_a_drag()
    {
        // A point 880 above the middle, outside the popup. ShowClose is set below because a
        // question without a cross can't be closed from beside it at all.
        var besideIt = new Vector2(0, 880);
        ApplicationFacade.GetManager<KelvarNavigationManager>().ShowPopup<ConfirmationPopupHandler>(out var popup);
        (popup.TitleLocalizationKey, popup.MessageLocalizationKey, popup.ButtonLocalizationKey, popup.ShowClose) =
            ("hatch_not_enough_egg_title", "hatch_not_enough_egg_content", "popup_continue_btn", true);
        _tourist.Until(static () => Tourist.Screen.CurrentPopup != null);
        _tourist.Pass(0.35f);

        // Counts the sounds of widgets, so that a tap that is ignored is also shown to be silent.
        var sounds = 0;
        Widget.Sounded += Count;
        _tourist.TapAt(besideIt);
        _tourist.Pass(0.75f);
        Assert.Equal(0, sounds);
        // Starts at the very place where a tap closes the popup and moves 60 down. By now the
        // popup has been open long enough for a tap to count, so only the movement keeps it open.
        _tourist.Drag(besideIt, besideIt + new Vector2(0, -60));
        _tourist.Pass(0.5f);
        Assert.NotNull(Tourist.Screen.CurrentPopup);

        _tourist.TapAt(besideIt);
        _tourist.Until(static () => Tourist.Screen.CurrentPopup == null);
        // The event is static and would go on calling the counter after this test.
        Widget.Sounded -= Count;
        Assert.Equal(1, sounds);

        void Count(SoundClip sound) => sounds++;
    }

    /// <summary>
    /// Who clicks again because nothing seems to happen doesn't mean what has come there meanwhile, and who does something else after his click no
    /// longer means that.
    /// </summary>
    [Theory]
    [InlineData(0, "nothing", 0)]
    [InlineData(60, "nothing", 0)]
    [InlineData(300, "nothing", 1)]
    [InlineData(300, "drag", 0)]
    [InlineData(300, "back", 0)]
    [InlineData(300, "wheel", 0)]
    [InlineData(300, "long wait", 0)]
    public void A_click_in_the_middle_of_a_change_waits_for_its_end_unless_the_player_means_something_else(int distance, string then, int clicks)
    {
        var heard = 0;
        // Both buttons lie around the middle. The door reaches 100 to each side and the room 450,
        // so taps at distances 0 and 60 fall where the door was, and one at 300 falls on the room
        // alone. Only that last one can have been meant for the room.
        var room = _tourist.Stage.Open("<template name='Room'><button id='room' size='900 900'><touch fill='0'/></button><button id='door' size='200 200'><touch fill='0'/></button></template>");
        room.GetComponentInParent<Canvas>()!.SortingLayer = SortingLayer.ErrorMessages;
        _tourist.Stage.Find<Button>("room").Click.AddListener(() => heard++);
        // The first tap hides the door and starts a change that lasts until endChange is called,
        // so the second tap comes in the middle of it.
        var endChange = LetChangeTheScreen(_tourist.Stage.Find<Button>("door"));
        _tourist.Pass(0.3f);

        _tourist.TapAt(Vector2.Zero);
        _tourist.Stage.Run(frames: 24);
        _tourist.TapAt(new Vector2(distance, 0));
        // The value "nothing" matches no case and leaves the waiting click alone.
        switch (then)
        {
            case "drag":
                // Runs from 900 to 800 above the middle, outside the room, whose upper edge is at
                // 450. It can therefore cancel the waiting click but not click the room itself.
                _tourist.Drag(new Vector2(0, 900), new Vector2(0, 800), frames: 3);
                break;
            case "back":
                _tourist.Stage.Press(Key.Back);
                break;
            case "long wait":
                _tourist.Pass(1.5f);
                break;
            case "wheel":
                _tourist.Stage.Hands.TurnWheel(-Vector2.UnitY);
                break;
        }

        _tourist.Stage.Run();
        // Up to here no click may have got through, whatever the case; a click that still stands
        // is delivered only after the change has ended.
        Assert.Equal(0, heard);
        endChange();
        _tourist.Stage.Run(frames: 3);

        Assert.Equal(clicks, heard);
    }

    [Fact]
    public void No_letter_is_thrown_away_before_anybody_can_have_looked_at_it()
    {
        var letter = new TestMail { Type = MailboxItemType.NoAction };
        letter.Show(ApplicationFacade.GetManager<KelvarNavigationManager>());
        _tourist.Until(() => _tourist.FindAll<Label>().Exists(static label => label.Text == "Delete"));
        // The first tap comes 0.4 seconds after the button's label appeared and must leave the
        // story empty. The second comes 1.5 seconds later and deletes the mail.
        foreach (var (seconds, story) in new[] { (0.4f, Array.Empty<string>()), (1.5f, ["deleted"]) })
        {
            _tourist.Pass(seconds);
            _tourist.TapAt(Inspection.MiddleOf(_tourist.FindAll<Label>().Single(static label => label.Text == "Delete").Transform));
            Assert.Equal(story, letter.Story);
        }
    }

    [Fact]
    public void The_arena_hears_a_click_that_comes_while_it_shows_what_a_duel_has_changed()
    {
        _tourist.OpenArena();
        var isShowing = ApplicationFacade.GetEventBus<ArenaEventBus>().SetArenaLockStateForRewardSequence;
        isShowing.Invoke(true);

        _tourist.TapAt(Inspection.MiddleOf(_tourist.FindAll("find")[0].Transform));
        // Twice as long as the 1.5 seconds after which a waiting click is dropped in the test of
        // the room and the door. Here the click is kept and opens the battle screen once the lock
        // is lifted.
        _tourist.Pass(3);
        Assert.IsType<ArenaView>(Tourist.Screen.CurrentView);
        isShowing.Invoke(false);

        _tourist.WaitFor<BattleInfoView>();
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_click_that_waits_is_not_for_another_entry_that_its_row_shows_meanwhile(bool isRefilled)
    {
        _tourist.OpenGuildHall();
        _tourist.Pass(1);
        // The door lies 900 below the middle, away from the member rows, and hides itself when
        // tapped, so that one tap starts the change and the next can go to a row.
        var door = _tourist.Stage.Open("<template name='Door'><button id='door' size='200 200' at='0 -900'><touch fill='0'/></button></template>").GetComponentInChildren<Button>()!;
        door.GetComponentInParent<Canvas>()!.SortingLayer = SortingLayer.ErrorMessages;
        var endChange = LetChangeTheScreen(door);
        _tourist.Pass(0.3f);
        var members = _tourist.FindAll<GuildMemberGroupPanel>()[0];
        var rows = _tourist.FindAll<GuildMemberEntryPanel>();

        _tourist.TapAt(new Vector2(0, -900));
        _tourist.TapAt(Inspection.MiddleOf(rows[1].Transform));
        // Remembers whose row was clicked, since the same row object may show another member after
        // the list has been filled again.
        var clicked = rows[1].Data;
        if (isRefilled)
        {
            members.Fill([.. rows.Select(row => row.Data)]);
            _tourist.Stage.Run();
            // Makes sure that filling the list has really put another member into the clicked row.
            // Otherwise the refilled case would prove nothing.
            Assert.NotEqual(clicked, rows[1].Data);
        }

        _tourist.Stage.Run(frames: 3);
        endChange();
        _tourist.Settle();

        // If the row still shows the same member, the waiting click opens a popup when the change
        // ends. If it shows another, the click is dropped and no popup comes.
        Assert.Equal(isRefilled, Tourist.Screen.CurrentPopup == null);
    }

    /// <summary>The tabs are dark while the trophies of the last duel are counted.</summary>
    [Fact]
    public void Who_taps_a_tab_while_the_result_of_a_duel_is_shown_leaves_when_it_has_been()
    {
        _tourist.OpenArena();
        ArenaWalks.Rest(_tourist);
        var showResult = ApplicationFacade.GetEventBus<ArenaEventBus>().SetArenaLockStateForRewardSequence;
        showResult.Invoke(true);
        _tourist.Pass(0.3f);

        _tourist.TapAt(Inspection.MiddleOf(_tourist.FindAll("board/home")[0].Transform));
        _tourist.Pass(1.5f);
        // The tap on the tab isn't lost during these 1.5 seconds; it waits for the lock to be
        // lifted and then leads home.
        Assert.IsType<ArenaView>(Tourist.Screen.CurrentView);

        showResult.Invoke(false);
        _tourist.WaitFor<HomeView>();
    }

    [Fact]
    public void Who_closes_a_screen_and_goes_on_to_a_tab_is_heard_at_once()
    {
        // Taken while the tab is visible, so that it can be tapped later without looking for it
        // again.
        var arena = Inspection.MiddleOf(_tourist.FindAll("board/arena")[0].Transform);
        _tourist.Tap("post");
        _tourist.WaitFor<MessageCenterView>();

        _tourist.TapAt(Inspection.MiddleOf(_tourist.FindAll("board/back")[0].Transform));
        // Waits only until the tab can be reached and adds no pause. The tap before it was on the
        // back button, so this one is no repetition in the same place and has to count.
        _tourist.Until(() => Tourist.Screen.CurrentView is HomeView && _tourist.FindAll("board/arena").Exists(_tourist.IsWithinReach));
        _tourist.TapAt(arena);

        _tourist.WaitFor<ArenaView>();
    }

    [Fact]
    public void A_second_parent_is_not_chosen_by_a_click_that_was_for_the_dragon_there_before()
    {
        ApplicationFacade.GetManager<KelvarNavigationManager>().LoadMenuViewsWith<BreedingView>(removeLoadScreen: true);
        _tourist.WaitFor<BreedingView>();
        _tourist.ClosePopups();
        // Keeps the places as they are before the first choice, because the cards move afterwards
        // while the taps go on aiming at the old places.
        var cards = _tourist.FindAll("grid/cards/DragonCard").ConvertAll(card => (Shown: card.GetComponent<DragonCardUI>()!, Place: Inspection.MiddleOf(card.Transform)));
        // Sorted from left to right, so that the indexes below mean the second and the fourth card
        // on the screen.
        cards.Sort(static (one, other) => one.Place.X.CompareTo(other.Place.X));
        var (first, second) = (cards[1].Place, cards[3].Place);
        var (spot, aimedAt) = (Tourist.Player.BreedSpots[BreedingController.BreedSpotId], cards[3].Shown.DragonUid);

        _tourist.TapAt(first);
        _tourist.TapAt(second);
        // Confirms that the cards have moved up and another dragon now lies within one unit of the
        // second place. That is the situation in which the click must choose nobody.
        Assert.NotEqual(aimedAt, _tourist.FindAll<DragonCardUI>().Find(card => Vector2.Distance(Inspection.MiddleOf(card.Transform), second) < 1)!.DragonUid);
        Assert.Equal("", spot.CurrentDragonBId ?? "");

        // The others slide to their new places first, and count when they have lain there for a moment.
        _tourist.Settle();
        _tourist.TapAt(second);
        Assert.NotEqual("", spot.CurrentDragonBId ?? "");
    }

    /// <summary>The next nest would take eggs and coins, and then runes to be done at once.</summary>
    [Fact]
    public void Who_clicks_on_and_on_has_time_to_stop_before_anything_counts_that_a_closing_popup_uncovers()
    {
        _tourist.EnterHatchery();
        _tourist.Tap("nests/hatch");
        _tourist.WaitForPopup<HatchingPopupHandler>();
        // Lies on the button of the popup that starts the hatching and, once that popup has
        // closed, on another nest.
        var aboveAnotherNest = new Vector2(190, -481);

        // The first click confirms and closes the popup, and the later ones fall on the nest that
        // it uncovers. They must neither open the next popup nor put in a second egg.
        ClickOnAndOn(aboveAnotherNest);
        Assert.Null(Tourist.Screen.CurrentPopup);
        Assert.Equal(1, Tourist.Player.Hatchery.Slots.Sum(slot => slot.Rewards.Count));

        // After a rest the same place opens the popup for the next nest, so the clicks before did
        // reach a nest that could answer.
        _tourist.TapAt(aboveAnotherNest);
        _tourist.WaitForPopup<HatchingPopupHandler>();
    }

    /// <summary>Who clicks a second time to get rid of a box, at his leisure, would be led away by what it has covered.</summary>
    [Theory]
    [InlineData(0, 0)]
    [InlineData(300, 1)]
    public void What_a_popup_has_covered_is_not_meant_by_the_next_click_in_its_place(int distance, int clicks)
    {
        var led = 0;
        // The button goes on the default layer so that the popup covers it, unlike the templates
        // in other tests that are put on the layer of error messages.
        _tourist.Stage.Open("<template name='Home'><button id='below' size='900 900'><touch fill='0'/></button></template>").GetComponentInParent<Canvas>()!.SortingLayer = SortingLayer.Default;
        _tourist.Stage.Find<Button>("below").Click.AddListener(() => led++);
        ApplicationFacade.GetManager<KelvarNavigationManager>().ShowPopup<ConfirmationPopupHandler>(out var box);
        (box.TitleLocalizationKey, box.MessageLocalizationKey, box.ButtonLocalizationKey) = ("hatch_not_enough_egg_title", "hatch_not_enough_egg_content", "popup_continue_btn");
        _tourist.WaitForPopup<ConfirmationPopupHandler>();
        _tourist.Pass(0.6f);
        var button = Inspection.MiddleOf(((GenericPopupView)Tourist.Screen.CurrentPopup!).ConfirmationButton.ButtonGroups[0].Button.Transform);

        _tourist.TapAt(button);
        _tourist.Until(() => Tourist.Screen.CurrentPopup == null);
        _tourist.Pass(0.4f);
        // 0.4 seconds after the popup has gone, a tap in the very place of its button is ignored,
        // while one 300 higher counts at once.
        _tourist.TapAt(button with { Y = button.Y + distance });
        Assert.Equal(clicks, led);

        // After another 0.6 seconds the same place counts as well, which adds one to either case:
        // 0 becomes 1 and 1 becomes 2.
        _tourist.Pass(0.6f);
        _tourist.TapAt(button);
        Assert.Equal(clicks + 1, led);
    }

    /// <summary>The market's tab comes back where one talk after another is skipped, and below the finger that taps rewards away and slips to a side.</summary>
    [Theory]
    [InlineData(false, 0)]
    [InlineData(false, 35)]
    [InlineData(true, 0)]
    public void One_tap_too_many_on_a_talk_or_a_reward_opens_no_tab_below_it(bool isReward, int slip)
    {
        MapWalks.GoTo(_tourist, 1, 3, 6);
        _tourist.Tap("play");
        _tourist.WaitFor<DialogueView>();
        _tourist.Pass(1);
        // The place of the skip button is kept because the shop tab lies there once the talk or
        // the reward is gone.
        var place = Inspection.MiddleOf(_tourist.FindAll("skip")[0].Transform);
        if (isReward)
        {
            MapWalks.WaitForBattle(_tourist);
            var gain = new RewardPayload { PlayerDragonsGiven = [Tourist.Player.Dragons.First().Value] };
            // Plays the reward sequence directly through the event bus, with a dragon the player
            // already owns as the gain, so no battle has to be won for it.
            ApplicationFacade.GetEventBus<RewardSequenceEventBus>().Play.Invoke(new RewardSequencePayload(gain, [], new Dictionary<string, int>()), RewardSequenceStep.PlayAllSteps);
            _tourist.WaitFor<RewardSequenceView>();
            _tourist.Until(() => _tourist.FindAll("titles").Count > 0);
            _tourist.Pass(1);
        }

        _tourist.TapAt(place);
        _tourist.Until(() => _tourist.FindAll("board/shop").Exists(_tourist.IsWithinReach));
        // Two more taps, 0.6 seconds apart, go to the same place or 35 beside it, and neither may
        // open the shop. The tap after the loop comes after the same pause and does, so the tab
        // isn't shut for good.
        for (var tap = 0; tap < 2; tap++)
        {
            _tourist.Pass(0.6f);
            _tourist.TapAt(place with { X = place.X + slip });
        }

        _tourist.Pass(0.6f);
        Assert.IsType<RootExplorationView>(Tourist.Screen.CurrentView);

        _tourist.TapAt(place);
        _tourist.WaitFor<ShopGachaView>();
    }

    [Fact]
    public void One_tap_too_many_on_a_battle_of_the_map_sends_away_nobody_whose_card_comes_there()
    {
        BattleWalks.OpenTeamScreen(_tourist, 5, 1, 3);
        // Learns from the real team screen where its first card lies, then leaves it again, so
        // that the tap on the map can be placed exactly there.
        var place = Inspection.MiddleOf(_tourist.FindAll<TeamPanel>().Single().Cards.First().Transform);
        _tourist.Back();
        _tourist.WaitFor<RootExplorationView>();
        // A button of 1100 by 1900 takes the place of the battle on the map, so that the tap lands
        // on it wherever the card will be. Its click removes it and opens the team screen.
        var battle = _tourist.Stage.Open("<template name='Node'><button id='node' size='1100 1900'><touch fill='0'/></button></template>");
        _tourist.Stage.Find<Button>("node").Click.AddListener(() =>
        {
            battle.Destroy();
            ApplicationFacade.GetManager<KelvarNavigationManager>().AddView<BattleInfoView>();
        });

        _tourist.Pass(1);
        _tourist.TapAt(place);
        _tourist.Until(() => Tourist.Screen.CurrentView is BattleInfoView);
        _tourist.Pass(1);
        // A full second after the team screen has come, this tap still counts as one too many and
        // all five members stay. The one after another 0.8 seconds sends a member away.
        _tourist.TapAt(place);
        Assert.Equal(5, CountMembers());

        _tourist.Pass(0.8f);
        _tourist.TapAt(place);
        Assert.Equal(4, CountMembers());

        // An empty place in the team is null, so only the filled ones are counted.
        int CountMembers() => _tourist.FindAll<BattleTeamSelection>().Single().Dragons.Count(static member => member != null);
    }

    /// <summary>He looks at one reward a second, and couldn't give the chest back.</summary>
    [Fact]
    public void Who_taps_rewards_away_has_not_chosen_the_next_chest_whose_button_comes_there()
    {
        // This first question only serves to find out where its button lies. It is answered and
        // gone before the reward is opened.
        Ask();
        _tourist.Pass(2);
        var place = Inspection.MiddleOf(_tourist.FindAll("easier")[0].Transform);
        _tourist.TapAt(place);
        _tourist.Until(() => !IsAsked());
        // Covers the screen, so the tap that dismisses the reward can be made exactly where the
        // button of the next question will appear.
        var reward = _tourist.Stage.Open("<template name='Reward'><button id='reward' size='1100 1900'><touch fill='0'/></button></template>");
        _tourist.Stage.Find<Button>("reward").Click.AddListener(() =>
        {
            reward.Destroy();
            Ask();
        });

        _tourist.Pass(1);
        _tourist.TapAt(place);
        _tourist.Until(IsAsked);
        _tourist.Pass(1);
        _tourist.TapAt(place);
        _tourist.Pass(0.7f);
        // The tap came a second after the question and was ignored. The extra 0.7 seconds make
        // sure that the question isn't merely slow to close, and they are the rest after which the
        // next tap counts.
        Assert.True(IsAsked());

        _tourist.TapAt(place);
        _tourist.Until(() => !IsAsked());

        static bool IsAsked() => Tourist.Screen.CurrentPopup?.CurrentHandler is ChallengePopupHandler;

        static void Ask()
        {
            ApplicationFacade.GetManager<KelvarNavigationManager>().ShowPopup<ChallengePopupHandler>(out var question);
            (question.DifficultyA, question.DifficultyB) = (MissionDifficulty.Easy, MissionDifficulty.Medium);
        }
    }

    /// <summary>The button that closes a victory or a talk lies so close above the tabs that the way from one to the other is short.</summary>
    [Fact]
    public void Who_goes_on_to_a_tab_after_a_talk_is_heard_as_soon_as_he_can_see_it()
    {
        MapWalks.GoTo(_tourist, 1, 3, 6);
        _tourist.Tap("play");
        _tourist.WaitFor<DialogueView>();
        _tourist.Pass(1);
        var place = Inspection.MiddleOf(_tourist.FindAll("skip")[0].Transform);
        _tourist.TapAt(place);
        _tourist.Until(() => _tourist.FindAll("board/shop").Exists(_tourist.IsWithinReach));
        _tourist.Pass(0.4f);
        // Only 0.4 seconds after the tab can be reached, but 40 lower than the skip button. That
        // counts as a new aim, whereas a slip of 35 to the side in the test of talks and rewards
        // doesn't, even after 0.6 seconds.
        _tourist.TapAt(place with { Y = place.Y - 40 });
        _tourist.WaitFor<ShopGachaView>();
    }

    [Fact]
    public void Who_taps_a_tab_before_it_has_come_back_after_a_talk_is_heard_when_he_tries_again()
    {
        MapWalks.GoTo(_tourist, 1, 3, 6);
        _tourist.Tap("play");
        _tourist.WaitFor<DialogueView>();
        _tourist.Pass(1);
        // Takes the tab's position across the screen but a fixed height of 930 below the middle.
        var tab = Inspection.MiddleOf(_tourist.FindAll("board/roster")[0].Transform) with { Y = -930 };
        _tourist.TapAt(Inspection.MiddleOf(_tourist.FindAll("skip")[0].Transform));
        _tourist.Stage.Run(frames: 10);
        // Ten frames after the skip the tab isn't back yet, so this tap leads nowhere. It must not
        // count as a first click that makes the next one in the same place look like a repetition.
        _tourist.TapAt(tab);
        _tourist.Pass(0.3f);
        Assert.IsType<RootExplorationView>(Tourist.Screen.CurrentView);

        _tourist.TapAt(tab);
        _tourist.WaitFor<BookOfDragonsView>();
    }

    /// <summary>What the list brings there has not been covered by the popup.</summary>
    [Fact]
    public void Who_scrolls_after_a_popup_is_heard_at_once_where_he_has_closed_it()
    {
        var heard = 0;
        // Thirty rows at least 200 high make 6000 in a window of 1600, so the list has enough left
        // to scroll.
        var rows = string.Concat(Enumerable.Repeat("<button name='line' min='900 200'><touch fill='0'/></button>", 30));
        _tourist.Stage.Open($"<template name='Rows'><scroll size='900 1600'><column anchor='top' size='900 0'>{rows}</column></scroll></template>")
            .GetComponentInParent<Canvas>()!.SortingLayer = SortingLayer.Default;
        // The rows share one counter, since it matters only that a row hears the click and not
        // which one.
        _tourist.FindAll("line").ForEach(row => row.GetComponent<Button>()!.Click.AddListener(() => heard++));
        ApplicationFacade.GetManager<KelvarNavigationManager>().ShowPopup<ConfirmationPopupHandler>(out var box);
        (box.TitleLocalizationKey, box.MessageLocalizationKey, box.ButtonLocalizationKey) = ("hatch_not_enough_egg_title", "hatch_not_enough_egg_content", "popup_continue_btn");
        _tourist.WaitForPopup<ConfirmationPopupHandler>();
        _tourist.Pass(0.6f);
        var button = Inspection.MiddleOf(((GenericPopupView)Tourist.Screen.CurrentPopup!).ConfirmationButton.ButtonGroups[0].Button.Transform);

        _tourist.TapAt(button);
        _tourist.Until(() => Tourist.Screen.CurrentPopup == null);
        _tourist.Pass(0.5f);
        // Moves the list by up to 700, so another row comes to lie where the popup's button was.
        // After that the tap in the old place counts without a longer rest.
        _tourist.Drag(new Vector2(200, -200), new Vector2(200, 500), frames: 15);
        _tourist.Pass(0.3f);
        _tourist.TapAt(button);
        Assert.Equal(1, heard);
    }

    [Fact]
    public void Who_reads_about_one_dragon_after_another_chooses_the_last_by_a_click()
    {
        ApplicationFacade.GetManager<KelvarNavigationManager>().LoadMenuViewsWith<BreedingView>(removeLoadScreen: true);
        _tourist.WaitFor<BreedingView>();
        _tourist.ClosePopups();
        _tourist.Pass(1);
        var places = _tourist.FindAll("grid/cards/DragonCard").ConvertAll(card => Inspection.MiddleOf(card.Transform));
        places.Sort(static (one, other) => one.X.CompareTo(other.X));
        var spot = Tourist.Player.BreedSpots[BreedingController.BreedSpotId];

        // Held for 0.6 seconds, a card shows its tooltip instead of being chosen. The tap at (0,
        // 100) then closes the tooltip again.
        _tourist.TapAt(places[1], seconds: 0.6f);
        _tourist.Pass(1);
        _tourist.TapAt(new Vector2(0, 100));
        _tourist.Pass(1);
        Assert.False(Tourist.Screen.IsToolTipDisplayed());

        _tourist.TapAt(places[3], seconds: 0.6f);
        _tourist.Pass(1);
        Assert.True(Tourist.Screen.IsToolTipDisplayed());
        // A short tap on the card that was just held has to do two things at once: close the
        // tooltip and choose a dragon as the first parent.
        _tourist.TapAt(places[3]);
        _tourist.Settle();
        Assert.False(Tourist.Screen.IsToolTipDisplayed());
        Assert.NotEqual("", spot.CurrentDragonAId ?? "");
    }

    /// <summary>The price for a baby at once comes where the pair was put together.</summary>
    [Theory]
    [InlineData(3, 12)]
    [InlineData(2, 33)]
    [InlineData(2, 75)]
    public void Who_clicks_on_and_on_pays_for_nothing_that_has_only_come_there_meanwhile(int clicks, int framesBetween)
    {
        _tourist.EnterBreedery();
        _tourist.Pick("twivo_scorchkin");
        _tourist.Pick("saisw_duskpennant");
        _tourist.Until(() => _tourist.FindAll("panel/main").Exists(_tourist.IsWithinReach));
        _tourist.Pass(0.6f);
        // The main button's place is where the price appears once breeding has begun. The runes
        // are noted beforehand to show that nothing was paid.
        var (place, runes) = (Inspection.MiddleOf(_tourist.FindAll("panel/main")[0].Transform), Tourist.Player.GetResourceAmount(ResourceType.Rune));

        // The first click starts the breeding and the others fall on the price. The pauses range
        // from 12 to 75 frames, so both hurried and slower repetitions are covered.
        ClickOnAndOn(place, clicks, framesBetween);
        Assert.Null(Tourist.Screen.CurrentPopup);
        Assert.Equal(runes, Tourist.Player.GetResourceAmount(ResourceType.Rune));

        _tourist.Pass(2);
        // After two seconds without a click the same place asks whether to spend runes, which
        // shows that the price was there to be hit.
        _tourist.TapAt(place);
        _tourist.WaitForPopup<RuneConfirmationPopupHandler>();
    }

    /// <summary>On a slow machine a screen may take long to be drawn, and who clicks again meanwhile can't know what that brings.</summary>
    [Fact]
    public void Who_clicks_while_the_picture_stands_still_pays_for_nothing_that_he_sees_only_afterwards()
    {
        _tourist.EnterBreedery();
        _tourist.Pick("twivo_scorchkin");
        _tourist.Pick("saisw_duskpennant");
        _tourist.Until(() => _tourist.FindAll("panel/main").Exists(_tourist.IsWithinReach));
        _tourist.Pass(0.6f);
        var (place, runes) = (Inspection.MiddleOf(_tourist.FindAll("panel/main")[0].Transform), Tourist.Player.GetResourceAmount(ResourceType.Rune));

        _tourist.TapAt(place);
        _tourist.Until(() => _tourist.FindAll("speedUp/runes").Exists(_tourist.IsWithinReach));
        // Moves the clock on by a second without running frames, so time has passed but nothing
        // new was drawn. A rest measured by the clock alone would let the next tap through.
        _tourist.Stage.Clock.Advance(TimeSpan.FromSeconds(1));
        _tourist.TapAt(place);
        _tourist.Settle();

        Assert.Null(Tourist.Screen.CurrentPopup);
        Assert.Equal(runes, Tourist.Player.GetResourceAmount(ResourceType.Rune));
    }

    /// <summary>Only who clicks on and on needs time to see the price. Whoever has gone to it knows it.</summary>
    [Fact]
    public void A_price_hears_at_once_who_comes_to_it_from_elsewhere()
    {
        _tourist.EnterHatchery();
        _tourist.Tap("nests/hatch");
        _tourist.Tap("button");
        _tourist.Until(() => _tourist.FindAll("speedUp/runes").Count > 0);
        _tourist.Settle();
        // The first visit only serves to learn where the price lies, so that it can be tapped on
        // the second without a search.
        var (place, dragons) = (Inspection.MiddleOf(_tourist.FindAll("speedUp/runes")[0].Transform), Tourist.Player.Dragons.Count);
        _tourist.Back();

        _tourist.Tap("HomeView/nest");
        _tourist.Until(() => _tourist.FindAll("speedUp/runes").Exists(_tourist.IsWithinReach));
        // Twenty frames after the price can be reached, the tap already counts, because the click
        // before it was made elsewhere, on the nest in the home view. The dragon hatched at once
        // shows that it was heard.
        _tourist.Stage.Run(frames: 20);
        _tourist.TapAt(place);
        _tourist.Until(() => Tourist.Player.Dragons.Count > dragons);
    }

    /// <summary>A report would be sent by a double click on its reason. Who has dragged or turned the wheel there meant something else by it.</summary>
    [Theory]
    [InlineData("click", 0)]
    [InlineData("click and wheel", 1)]
    [InlineData("drag", 1)]
    public void Who_clicks_on_and_on_has_time_to_stop_before_anything_counts_that_a_closing_list_uncovers(string first, int clicks)
    {
        var sent = 0;
        // Both buttons lie around the middle, and the list, being later in the template, covers
        // the other one. It reaches 450 up and down, so a tap at zero hits the list first.
        _tourist.Stage.Open("<template name='Report'><button id='send' size='400 200'><touch fill='0'/></button><button id='list' size='300 900'><touch fill='0'/></button></template>")
            .GetComponentInParent<Canvas>()!.SortingLayer = SortingLayer.ErrorMessages;
        var list = _tourist.Stage.Find<Button>("list");
        list.Click.AddListener(() => list.GameObject.Active = false);
        _tourist.Stage.Find<Button>("send").Click.AddListener(() => sent++);
        _tourist.Pass(0.3f);

        if (first == "drag")
        {
            // Begins 700 above the middle, outside the list, and ends on it, so it makes no click.
            // The list therefore has to be hidden by hand on the next line.
            _tourist.Drag(new Vector2(0, 700), Vector2.Zero);
            list.GameObject.Active = false;
        }
        else
        {
            _tourist.TapAt(Vector2.Zero);
        }

        _tourist.Stage.Run(frames: 3);
        if (first == "click and wheel")
        {
            _tourist.Stage.Hands.TurnWheel(-Vector2.UnitY);
        }

        _tourist.Stage.Run(frames: 20);
        // Comes 23 frames after the list has gone. After a plain click it is taken for a
        // repetition and ignored; after a drag or a turn of the wheel it counts.
        _tourist.TapAt(Vector2.Zero);
        Assert.Equal(clicks, sent);

        _tourist.Pass(0.6f);
        _tourist.TapAt(Vector2.Zero);
        // A further 0.6 seconds of rest make the tap count in any case, so the total rises by one:
        // from 0 to 1, or from 1 to 2.
        Assert.Equal(clicks + 1, sent);
    }

    [Fact]
    public void A_button_goes_on_hearing_clicks_while_its_screen_shows_again_and_again_what_they_have_done()
    {
        ApplicationFacade.GetManager<KelvarNavigationManager>().LoadMenuViewsWith<HatcheryView>(removeLoadScreen: true);
        _tourist.WaitFor<HatcheryView>();
        _tourist.Tap("nests/hatch");
        _tourist.Tap("button");
        _tourist.Tap("queue/add");
        var more = Inspection.MiddleOf(_tourist.FindAll("queue/add")[0].Transform);

        // Hatching has put in one egg and the first tap on the add button a second. The loop waits
        // for 2, 3 and 4 eggs and taps as soon as each number is reached, so the fifth egg comes
        // only if no tap was swallowed while the queue was redrawn.
        for (var eggs = 2; eggs < 5; eggs++)
        {
            _tourist.Until(() => Tourist.Player.Hatchery.Slots.Sum(slot => slot.Rewards.Count) == eggs);
            _tourist.TapAt(more);
        }

        _tourist.Until(() => Tourist.Player.Hatchery.Slots.Sum(slot => slot.Rewards.Count) == 5);
    }

    private void ClickOnAndOn(Vector2 place, int clicks = 3, int framesBetween = 12)
    {
        for (var click = 0; click < clicks; click++)
        {
            _tourist.TapAt(place);
            // The pause also follows the last click, before everything settles.
            _tourist.Stage.Run(framesBetween);
        }

        _tourist.Settle();
    }

    /// <returns>Ends the change that the button begins.</returns>
    private static Action LetChangeTheScreen(Button door)
    {
        // Shared by the routine below and the returned action: the routine looks at it in each
        // step, and the action sets it.
        var isOver = false;
        door.Click.AddListener(() =>
        {
            // Hiding the door keeps it from starting a second change and leaves its place free for
            // what lies below.
            door.GameObject.Active = false;
            // The queued routine goes on yielding until the returned action is called, so the
            // navigation counts as busy for as long as the test wants. A test that never calls it
            // leaves the change running.
            ApplicationFacade.GetManager<KelvarNavigationManager>().PrimeAndQueue(Change(), "", recursive: true, addFirst: false);
        });
        return () => isOver = true;

        IEnumerator Change()
        {
            while (!isOver)
            {
                yield return null;
            }
        }
    }
}
