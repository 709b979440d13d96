/*
 * Plays the real game through a Tourist, who taps, drags, waits and restarts, and checks what the
 * screen, the models and the player's account say afterwards. Many tests first put the account at
 * a place on the map with GoTo, tap "play" and wait for a talk, the map or a battle; Visit and the
 * BattleWalks helpers shorten the way to the map or the team screen. Map, Tourist.Screen and
 * Tourist.Player are static views of the running game. Waiting is part of what is tested: many
 * rules hold only during a talk, a flight or the first moments of a screen, so taps and pauses
 * cannot be reordered freely.
 */
using System.Numerics;
using Kelvar.Battle;
using Kelvar.Data;
using Kelvar.Engine;
using Kelvar.Game.Tests.Battles;
using Kelvar.Game.Tests.Draws;
using Kelvar.Game.Tests.Quests;
using Kelvar.Navigation;
using Zodireru.Mvc;
using static Kelvar.Game.Tests.Exploration.MapWalks;

namespace Kelvar.Game.Tests.Exploration;

/// <summary>The map in the real game, by taps.</summary>
public sealed class MapTests : IDisposable
{
    /// <summary>
    /// Several tests rely on what this account owns, such as the five dragons of its first team,
    /// which they name by their ids.
    /// </summary>
    private readonly Tourist _tourist = new("veteran");

    public MapTests() => _tourist.Arrive();

    /// <summary>
    /// Taps the second node while the player is still on his way to it from the first, which has
    /// been won. What becomes of that early tap is left to the caller.
    /// </summary>
    private void TapNodeAhead()
    {
        GoTo(_tourist, 3, 1, 1, Win);
        _tourist.Tap("play");
        // Being within reach is not enough: the node's button must also be older than 0.3 before
        // it is tapped.
        _tourist.Until(() => _tourist.FindAll("node2").Exists(node => _tourist.IsWithinReach(node) && node.GetComponentInChildren<Button>() is { Age: > 0.3 }));
        _tourist.TapAt(Inspection.MiddleOf(_tourist.FindAll("node2")[0].Transform));
        // Guards the scene itself. Had the player arrived already, the tap would be an ordinary
        // one and the callers would prove nothing.
        Assert.NotEqual(NodeState.PreBattleDialogueSeen, Map.ExplorationState!.CurrentNodeState);
    }

    /// <summary>
    /// Counts chapters and nodes from 1, as GoTo and the names of the nodes do, so (3, 1, 2) is the
    /// node R3C1N2.
    /// </summary>
    private static (int Region, int Chapter, int Node) Place =>
        (Map.ExplorationState!.CurrentRegionNumber, Map.ExplorationState.CurrentChapterIndex + 1, Map.ExplorationState.CurrentNodeIndex + 1);

    /// <summary>
    /// Looked up at each use, since one test visits two regions and must not read the light of the
    /// first land in the second.
    /// </summary>
    private CanvasGroup Land => _tourist.FindAll("landscape")[0].GetComponent<CanvasGroup>()!;

    public void Dispose() => _tourist.Dispose();

    [Fact]
    public void Speakers_take_sides_in_turn_and_a_dialogue_ends_once_however_often_it_is_skipped()
    {
        GoTo(_tourist, 5, 2, 6);
        _tourist.Tap("play");
        var dialogue = _tourist.WaitFor<DialogueView>();
        _tourist.Settle();
        var sides = new List<(string Name, bool IsRight, bool CanSkip)>();
        // Three lines are read but only two taps made, so that the last line stays open for the
        // check of its text and for the two ways of closing it below.
        for (var line = 0; line < 3; line++)
        {
            var plate = dialogue.Transform.Find("plate")!;
            // The sign of the plate's X tells the side. The last line offers no skip, which is why
            // the third entry expects false.
            sides.Add((_tourist.Read("plate"), plate.Position.X > 0, _tourist.FindAll("skip").Count > 0));
            if (line < 2)
            {
                _tourist.Tap("goOn");
                _tourist.Settle();
            }
        }

        Assert.Equal([("Harbour Master Maren", false, true), ("General Mire", true, true), ("General Mire", true, false)], sides);
        Assert.Contains("not getting past", _tourist.Read("line"));

        var ends = 0;
        ApplicationFacade.GetEventBus<DialogueEventBus>().DialogueOver.Connect(() => ends++);
        // Skipping and backing out 0.1 seconds later both ask for the end. The second request
        // falls into the closing of the dialogue and must not raise DialogueOver again, nor move
        // the player.
        dialogue.OnSkipPressed();
        _tourist.Pass(0.1f);
        dialogue.OnBackOut();
        _tourist.WaitFor<RootExplorationView>();
        Assert.Equal((1, NodeState.PreBattleDialogueSeen, (5, 2, 6)), (ends, Map.ExplorationState!.CurrentNodeState, Place));

        // Nor does it begin anew when the game does.
        _tourist.Restart();
        _tourist.Tap("play");
        _tourist.Until(() => Map is { IsInExplorationView: true, ExplorationState.CurrentNodeState: NodeState.PreBattleDialogueSeen });
    }

    [Fact]
    public void Who_quits_on_his_way_home_from_the_last_region_hears_once_how_it_goes_on()
    {
        GoTo(_tourist, 6, 3, 6, Win);
        _tourist.Tap("play");
        _tourist.WaitFor<DialogueView>();
        _tourist.Back();
        // The account has reached the second mode, but the home screen is not there yet. The
        // restart has to fall into this gap.
        _tourist.Until(static () => Map.ExplorationState!.CurrentExplorationMode == ExplorationMode.Vuzezovid);
        Assert.IsNotType<HomeView>(Tourist.Screen.CurrentView);

        // The tourist must not arrive by himself here, because the talk that comes up at the start
        // is the very thing to be caught.
        _tourist.Restart(arrives: false);
        _tourist.Game.Start();
        _tourist.WaitFor<DialogueView>();
        Assert.Equal("FTUEA", Map.CurrentDialogueData?.Id);
        SkipDialogue(_tourist);

        _tourist.Restart();
        Assert.IsType<HomeView>(Tourist.Screen.CurrentView);
        // The second start shows that hearing the talk has used it up.
        Assert.Null(Map.CurrentDialogueData);
    }

    /// <summary>Who wanted to leave by a tab would turn a page of the talk that opens a moment later.</summary>
    [Fact]
    public void Between_two_talks_there_is_no_tab_to_leave_by()
    {
        GoTo(_tourist, 1, 3, 5, Win);
        _tourist.Tap("play");
        _tourist.WaitFor<DialogueView>();
        _tourist.Settle();
        // The id tells the second talk from the first, as both are shown by the same kind of view.
        var first = Map.CurrentDialogueData!.Id;

        _tourist.Back();
        _tourist.Until(() =>
        {
            // Asserted inside the condition, so that it is checked whenever the wait looks again
            // and a tab that appears briefly between the talks is caught as well.
            Assert.False(IsTabWithinReach());
            return Tourist.Screen.CurrentView is DialogueView && Map.CurrentDialogueData?.Id != first;
        });

        SkipDialogue(_tourist);
        _tourist.Until(IsTabWithinReach);

        bool IsTabWithinReach() => _tourist.FindAll<BottomBarTab>().Exists(tab => _tourist.IsWithinReach(tab.GameObject));
    }

    [Fact]
    public void News_of_a_victory_wait_on_the_map_until_the_people_of_the_story_have_spoken()
    {
        GoTo(_tourist, 1, 3, 5, Win);
        // Connected before "play", because the news has to be told in the middle of the
        // transition, when the talks are still to come. ConnectOnce keeps it to a single message.
        ApplicationFacade.GetEventBus<ExplorationEventBus>().ChapterTransition.ConnectOnce(static (_, _) => ApplicationFacade.GetEventBus<FloatingNotificationEventBus>().Tell("News"));
        _tourist.Tap("play");
        // The won battle has a talk after it and the next node one before it. The news has to stay
        // silent through both and through the gaps between them.
        for (var talks = 0; talks < 2; talks++)
        {
            _tourist.Until(() =>
            {
                Assert.Empty(_tourist.Read("FloatingNotification"));
                return Tourist.Screen.CurrentView is DialogueView;
            });
            _tourist.Settle();
            Assert.Empty(_tourist.Read("FloatingNotification"));
            SkipDialogue(_tourist);
        }

        _tourist.Until(() => _tourist.Read("FloatingNotification") == "News");
    }

    [Fact]
    public void What_scales_are_for_is_told_once_but_again_to_who_closed_the_game_during_the_talk_before_it()
    {
        GoTo(_tourist, 1, 2, 2, Win);
        _tourist.Tap("play");
        _tourist.WaitFor<DialogueView>();
        WinScales();
        _tourist.Settle();
        // The hint is due but held back by the talk. Closing the game now must not count as having
        // told it.
        Assert.Empty(_tourist.Read("FloatingNotification"));

        // Who draws looks at what he may win.
        _tourist.Restart();
        _tourist.OpenMarket();
        WinScales();
        _tourist.Settle();
        Assert.Empty(_tourist.Read("FloatingNotification"));
        // Leaving the market lets the waiting hint out, and from then on it counts as told: the
        // third win of scales, even after a restart, brings nothing.
        _tourist.Back();
        _tourist.Until(() => _tourist.Read("FloatingNotification").Contains("need scales", StringComparison.Ordinal));

        _tourist.Restart();
        WinScales();
        _tourist.Settle();
        Assert.DoesNotContain("need scales", _tourist.Read("FloatingNotification"), StringComparison.Ordinal);

        static void WinScales() => NewResources.Explain([new(ResourceType.ScaleCunningStandard, 8)]);
    }

    /// <summary>The first tap may have been meant for something else, and the second is for what the player sees.</summary>
    [Fact]
    public void A_talk_turns_its_page_as_soon_as_the_player_can_have_seen_it()
    {
        GoTo(_tourist, 5, 2, 6);
        _tourist.Tap("play");
        _tourist.Until(() => Tourist.Screen.CurrentView is DialogueView);
        // Read before any tap, to tell whether the page has turned.
        var line = _tourist.Read("line");

        _tourist.Stage.Run(frames: 15);
        _tourist.TapAt(Vector2.Zero);
        _tourist.Stage.Run(frames: 18);
        // The first tap comes 15 frames after the talk has opened and is too early to count. The
        // second comes 18 or more frames later and turns the page.
        Assert.Equal(line, _tourist.Read("line"));

        _tourist.TapAt(Vector2.Zero);
        _tourist.Stage.Run(frames: 18);
        Assert.NotEqual(line, _tourist.Read("line"));
    }

    [Fact]
    public void Who_was_on_his_way_to_a_tab_skips_no_talk_that_has_come_up_there()
    {
        GoTo(_tourist, 5, 2, 6);
        _tourist.Tap("play");
        _tourist.Until(() => Tourist.Screen.CurrentView is DialogueView);
        _tourist.Pass(0.7f);
        // The place is measured once, because both taps have to hit the same point, as a finger on
        // its way to a tab would.
        var skip = Inspection.MiddleOf(_tourist.FindAll("skip")[0].Transform);

        _tourist.TapAt(skip);
        _tourist.Pass(1);
        // After 0.7 seconds the skip button can be seen, but its first tap must not end the talk.
        // The one a second later does.
        Assert.IsType<DialogueView>(Tourist.Screen.CurrentView);

        _tourist.TapAt(skip);
        _tourist.Until(() => Tourist.Screen.CurrentView is not DialogueView);
    }

    [Fact]
    public void The_way_back_from_the_map_leads_to_the_village()
    {
        GoTo(_tourist, 1, 3, 6);

        ApplicationFacade.GetEventBus<NavigationEventBus>().Back.Invoke();

        _tourist.WaitFor<HomeView>();
    }

    /// <summary>The window comes back by itself, with its button where the eggs were sent away.</summary>
    [Fact]
    public void Nobody_gathers_more_eggs_who_only_sends_the_last_ones_away()
    {
        // With no eggs and 30 energy there is enough for more than one errand, so a second one is
        // not refused for want of energy.
        GoTo(_tourist, 3, 1, 2, player => (player.Wallet[ResourceType.Egg], player.Wallet[ResourceType.PuzzleEnergy]) = (0, 30));
        _tourist.Tap("play");
        WaitForBattle(_tourist);
        _tourist.Tap(_tourist.FindAll<InfiniteQuestNodeUI>().Single());
        _tourist.WaitForPopup<ExplorationQuestAutoCompletePopupHandler>();
        _tourist.Tap("button");
        _tourist.SeeRewards();
        _tourist.Until(() => Tourist.Screen.CurrentPopup?.CurrentHandler is ExplorationQuestAutoCompletePopupHandler);
        // Taken after the first errand has been paid, so that any further loss comes from the taps
        // below.
        var energy = Tourist.Player.GetResourceAmount(ResourceType.PuzzleEnergy);

        var button = Inspection.MiddleOf(_tourist.FindAll("button").Single().Transform);
        // This tap falls on the window as soon as it has returned and must cost nothing. After 1.5
        // seconds the same point works again, which shows that the button was held back and not
        // broken.
        _tourist.TapAt(button);
        _tourist.Pass(1.5f);
        Assert.Equal(energy, Tourist.Player.GetResourceAmount(ResourceType.PuzzleEnergy));

        _tourist.TapAt(button);
        _tourist.Until(() => Tourist.Player.GetResourceAmount(ResourceType.PuzzleEnergy) < energy);
    }

    [Fact]
    public void Who_taps_what_waits_at_a_later_node_is_told_what_it_is()
    {
        Visit(_tourist, 5, 2, 3);
        _tourist.Settle();
        var bubbles = _tourist.FindAll("question");
        foreach (var bubble in bubbles)
        {
            _tourist.TapAt(Inspection.MiddleOf(bubble.Transform));
            _tourist.Settle();
            // The parent's name is the message of the assertion, so a failure tells which node's
            // bubble stayed silent.
            Assert.True(ApplicationFacade.GetModel<KelvarNavigationModel>().TooltipView!.IsVisible(), bubble.Transform.Parent!.GameObject.Name);
            _tourist.Back();
        }

        // Without the count, the loop would pass with no bubbles at all.
        Assert.Equal(3, bubbles.Count);
    }

    /// <summary>The bubble over a node has room for one of them.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(2)]
    public void Who_holds_a_node_or_its_bubble_is_told_all_that_its_battle_brings(int ahead)
    {
        Visit(_tourist, 5, 2, 2);
        _tourist.Settle();
        var map = ApplicationFacade.GetModel<ExplorationModelV2>();
        var node = map.ExplorationState!.CurrentNodeIndex + ahead;
        // behind is the number of battles done in the region, so the current one is number behind
        // + 1, and a node two ahead has behind + 3. The names of the nodes count within the
        // chapter instead.
        map.GetRegionProgress(out var behind, out _);
        var rewards = RewardsDatabase.Get().SplitFlattenReward(map.GetNodeRewardData(node).Select(static reward => reward.Guid!));
        foreach (var part in new[] { $"node{node + 1}", $"node{node + 1}/bubble" })
        {
            // Held for a second instead of tapped: a tap on the current node would open its
            // battle, which the last assertion rules out.
            _tourist.TapAt(Inspection.MiddleOf(_tourist.FindAll(part)[0].Transform), seconds: 1);
            var panel = _tourist.FindAll<ChestPreviewPanel>().Single();
            Assert.Contains($"Battle {behind + 1 + ahead}", _tourist.Read("ChestPreviewPanel"));
            // The panel needs one icon for each resource, dragon and trust. The check for more
            // than one resource below makes sure that the battle brings more than the bubble can
            // show.
            Assert.Equal(rewards.Resources.Count + rewards.Dragons.Count + rewards.Trusts.Count, panel.GetComponentsInChildren<RewardIconUI>().Count);
            Assert.True(rewards.Resources.Count > 1);
            Assert.All(rewards.Resources, reward => Assert.Contains(LocalizationUtils.GetShortNameOfAmount(reward.Key, reward.Value), _tourist.Read("ChestPreviewPanel")));
            Assert.Equal(rewards.Trusts.Count > 0, _tourist.Read("ChestPreviewPanel").Contains("Hearts"));
            // The panel has to go before the next part is held, or a leftover from the first could
            // satisfy the checks for the second.
            ApplicationFacade.GetEventBus<TooltipEventBus>().HideTooltip.Invoke();
        }

        Assert.IsNotType<BattleInfoView>(Tourist.Screen.CurrentView);
    }

    [Fact]
    public void A_bubble_has_a_sign_for_scales_and_sheep_that_it_doesnt_hold_itself()
    {
        Visit(_tourist, 3, 2, 2);
        _tourist.Settle();
        // Range(2, 5) runs from node 2 to node 6. A node without a sign gives null instead of
        // failing, so the gaps in the row are checked too.
        var signs = Enumerable.Range(2, 5).Select(node => _tourist.FindAll($"node{node}/besides").SingleOrDefault()?.GetComponent<Picture>()?.Art?.Name);
        Assert.Equal(["map/nodes/sheep", null, null, null, "roster/signs/all_scales_polished"], signs);

        var sheep = Inspection.MiddleOf(_tourist.FindAll("node2/besides")[0].Transform);
        // One sign answers in two ways: held, it tells the rewards, and tapped, it explains the
        // sheep.
        _tourist.TapAt(sheep, seconds: 1);
        Assert.Contains("Sheep", _tourist.Read("ChestPreviewPanel"));
        _tourist.Back();

        _tourist.TapAt(sheep);
        Assert.Contains(_tourist.FindAll<BattleAbilityPreviewPanel>().Single().GetComponentsInChildren<Label>(), static label => label.Text.StartsWith("Sheep don't fight.", StringComparison.Ordinal));
    }

    [Theory]
    [InlineData(3, false)]
    [InlineData(4, true)]
    public void The_signs_beside_the_bubbles_come_with_the_quests(int level, bool areThere)
    {
        // The experience is set to the exact threshold of the level, so levels 3 and 4 mark the
        // edge at which the signs appear.
        GoTo(_tourist, 1, 3, 1, player => player.Wallet[ResourceType.Xp] = player.Content.Curves.GetXpForPlayerLevel(level));
        _tourist.Tap("play");
        _tourist.Until(() => Map.IsInExplorationView);
        WaitForBattle(_tourist);
        _tourist.Settle();

        Assert.Equal(areThere, _tourist.FindAll("besides").Count > 0);
    }

    [Fact]
    public void The_land_lies_in_the_light_of_the_hour_where_it_has_none_of_its_own()
    {
        // The leap of five hours brings the game to a time of night, without which the first land
        // would have no light to show.
        _tourist.Restart(TimeSpan.FromHours(5));

        Visit(_tourist, 1, 1, 3);
        Assert.NotEmpty(_tourist.FindAll("night"));
        Assert.NotNull(Land.Light);

        Visit(_tourist, 6, 1, 3);
        // This land has its own dusk, so the light of the hour must neither add the night nor tint
        // the landscape.
        Assert.NotEmpty(_tourist.FindAll("dusk"));
        Assert.Empty(_tourist.FindAll("night"));
        Assert.Null(Land.Light);
    }

    [Fact]
    public void A_won_node_goes_on_wherever_the_player_left_and_pays_nothing_again()
    {
        // The victory is entered in the account alone: the battle is won and paid, but the player
        // still stands at the node.
        GoTo(_tourist, 1, 3, 6, player => player.Map.EndBattle("R1C3N6", isVictory: true, alphaDamage: 0));
        var runes = Tourist.Player.GetResourceAmount(ResourceType.Rune);
        // Read after the payment, so the same number at the end proves that neither the restart
        // nor the way on has paid again.
        Assert.Equal(5050, runes);

        // The game is closed in the dialogue after the battle, and the map left in the flight to the next region.
        _tourist.Tap("play");
        _tourist.WaitFor<DialogueView>();
        _tourist.Restart();
        _tourist.Tap("play");
        _tourist.WaitFor<DialogueView>();
        _tourist.Back();
        // Waits for the moment when the chapter counts as current, then leaves a second later, so
        // that the way on is broken off on the map and has to be resumed from home.
        _tourist.Until(() => Map.SceneTransitionState == ChapterTransitionState.InCurrentChapter);
        _tourist.Pass(1);
        _tourist.Back();
        _tourist.WaitFor<HomeView>();
        _tourist.Tap("play");
        WaitForBattle(_tourist);

        Assert.Equal(((2, 1, 1), runes), (Place, Tourist.Player.GetResourceAmount(ResourceType.Rune)));
        Assert.Contains("Bottleneck Bay", _tourist.Read("chapter"));
        Assert.True(_tourist.IsWithinReach(_tourist.FindAll("node1").Single()));
    }

    [Fact]
    public void Nothing_but_clouds_is_seen_between_two_chapters()
    {
        GoTo(_tourist, 3, 2, 6, Win);
        _tourist.Tap("play");
        // The cover has to be fully opaque first. While it still fades, the land may shine through
        // by right.
        _tourist.Until(() => _tourist.FindAll("fade").Exists(static fade => fade.GetComponent<CanvasGroup>() is { Alpha: >= 1 }));

        using var picture = _tourist.Stage.TakePicture(18, 32);

        // The picture is shrunk to 18 by 32 points, of which rows 3 to 22 are checked in full
        // width. Clouds are bright, so a red value of 130 or less means that something else shows
        // through.
        Assert.All(from x in Enumerable.Range(0, 18) from y in Enumerable.Range(3, 20) select picture.GetPixel(x, y), static color => Assert.True(color.Red > 130, $"{color}"));
    }

    [Fact]
    public void A_node_that_is_tapped_on_the_way_there_opens_when_the_player_has_arrived()
    {
        TapNodeAhead();

        // No further tap is made: the battle has to open from the one that came too early.
        _tourist.WaitFor<BattleInfoView>();
        Assert.Equal((3, 1, 2), Place);
    }

    [Fact]
    public void A_node_that_is_tapped_on_the_way_there_stays_closed_when_the_player_has_turned_to_something_else()
    {
        TapNodeAhead();

        // Three frames of dragging stand for the change of mind. The next assertion makes sure
        // that it, too, happened before the arrival.
        _tourist.Drag(Vector2.Zero, new Vector2(0, 100), frames: 3);

        Assert.NotEqual(NodeState.PreBattleDialogueSeen, Map.ExplorationState!.CurrentNodeState);
        WaitForBattle(_tourist);
        Assert.IsType<RootExplorationView>(Tourist.Screen.CurrentView);
    }

    [Fact]
    public void A_node_that_is_tapped_before_a_talk_opens_after_it()
    {
        GoTo(_tourist, 1, 3, 5, Win);
        _tourist.Tap("play");
        _tourist.WaitFor<DialogueView>();
        _tourist.Settle();
        _tourist.Back();
        // Position and reach are both needed: the account stands at node 6 and the node can be
        // tapped, while the talk before it has not yet come up.
        _tourist.Until(() => Place == (1, 3, 6) && _tourist.FindAll("node6").Exists(_tourist.IsWithinReach));
        _tourist.TapAt(Inspection.MiddleOf(_tourist.FindAll("node6")[0].Transform));

        // The talk takes precedence over the tap, and the battle opens after it without another
        // one.
        _tourist.WaitFor<DialogueView>();
        SkipDialogue(_tourist);

        _tourist.WaitFor<BattleInfoView>();
    }

    [Fact]
    public void A_talk_that_was_heard_stays_heard_after_one_of_the_quests_and_a_restart()
    {
        GoTo(_tourist, 5, 2, 6);
        _tourist.Tap("play");
        _tourist.WaitFor<DialogueView>();
        SkipDialogue(_tourist);
        WaitForBattle(_tourist);
        // The quest's talk uses the same view as the map's. It must not wipe out the note that the
        // talk of this node has been heard.
        QuestTalk.PlanBeginning("ember_trail");
        QuestTalk.TellIfDue();
        _tourist.WaitFor<DialogueView>();
        SkipDialogue(_tourist);

        _tourist.Restart();
        _tourist.Tap("play");
        // Waits for either outcome, so that a talk told again fails at the assertion below instead
        // of in a long wait.
        _tourist.Until(() => Tourist.Screen.CurrentView is DialogueView || Map.ExplorationState!.CurrentNodeState == NodeState.PreBattleDialogueSeen);
        Assert.IsNotType<DialogueView>(Tourist.Screen.CurrentView);
    }

    [Fact]
    public void A_talk_of_the_quests_comes_again_when_the_game_was_closed_in_the_middle_of_it_and_once_heard_no_more()
    {
        _tourist.OpenQuests();
        QuestTalk.PlanBeginning("ember_trail");
        QuestTalk.TellIfDue();
        _tourist.WaitFor<DialogueView>();
        _tourist.Restart();

        // The talk is not planned a second time. It has to come from what was kept when the game
        // was closed.
        _tourist.OpenQuests();
        _tourist.WaitFor<DialogueView>();
        SkipDialogue(_tourist);
        _tourist.WaitFor<TieredQuestView>();
        Assert.IsType<TieredQuestView>(Tourist.Screen.CurrentView);
    }

    [Fact]
    public void A_tap_hurries_the_flight_to_the_next_chapter()
    {
        // Both flights start from the same place and are timed by the stage's clock. A tap should
        // save at least a quarter of the time, but a ratio below 0.4 would mean that the flight is
        // nearly left out.
        Assert.InRange(FlyToNextChapter(taps: true) / FlyToNextChapter(taps: false), 0.4, 0.75);

        double FlyToNextChapter(bool taps)
        {
            GoTo(_tourist, 3, 2, 6, Win);
            _tourist.Tap("play");
            _tourist.Until(() => Tourist.Screen.CurrentView is RootExplorationView);
            _tourist.Pass(0.2f);
            if (taps)
            {
                _tourist.TapAt(Vector2.Zero);
            }

            // The clock starts after the optional tap, so the frames of the tap itself are not
            // counted in either run.
            var start = _tourist.Stage.Clock.GetTimestamp();
            // The flight is over when the node of chapter index 2 is ready or a talk opens there,
            // whichever comes first.
            _tourist.Until(() => Map.ExplorationState is { CurrentChapterIndex: 2, CurrentNodeState: NodeState.PreBattleDialogueSeen } || Tourist.Screen.CurrentView is DialogueView);
            return _tourist.Stage.Clock.GetElapsedTime(start).TotalSeconds;
        }
    }

    [Fact]
    public void A_beaten_alpha_leads_through_its_rewards_to_the_next_region()
    {
        BattleWalks.OpenTeamScreen(_tourist, 1, 3, 6);
        var fight = BattleWalks.Begin(_tourist);
        _tourist.WaitForPopup<AlphaRulePopupHandler>();
        _tourist.Back();
        // Kept while the battle is on the screen, to be compared with the land behind the victory
        // later.
        var land = _tourist.FindAll<BattleLandscape>().Single().GetComponent<Picture>()!.Art!.Name;
        fight.Play();
        BattleWalks.WaitForResult<BattleVictoryScreen>(_tourist);
        var landOfCheers = _tourist.FindAll<BattleVictoryScreen>().Single().GetComponentsInChildren<Picture>().Single(static picture => picture.GameObject.Name == "land").Art!.Name;
        BattleWalks.Collect(_tourist);

        Assert.Equal(("battle/scenes/forest_crooked_tower", land), (land, landOfCheers));

        // The alpha's damage belongs to its node and has to be back at 0 when the next region
        // begins.
        Assert.Equal(((2, 1, 1), 0), (Place, Map.ExplorationState!.AlphaDamageDealt));
        Assert.True(_tourist.IsWithinReach(_tourist.FindAll("node1").Single()));
    }

    [Theory]
    [InlineData(false, "idle_fight")]
    [InlineData(true, "idle_content")]
    public void A_great_dragon_on_the_map_scowls_until_it_has_been_won_over(bool isWon, string expected)
    {
        GoTo(_tourist, 1, 3, 6, player =>
        {
            // Won or not, the node shows a talk next, either after its battle or before it. So the
            // same wait serves both cases.
            if (isWon)
            {
                player.Map.EndBattle("R1C3N6", isVictory: true, alphaDamage: 0);
            }
        });
        _tourist.Tap("play");
        _tourist.WaitFor<DialogueView>();

        // Intersect drops the states of other animators and repetitions, so exactly one of the two
        // moods may remain.
        Assert.Equal([expected], _tourist.FindAll<Animator>().Select(static animator => animator.Timeline.GetState().Name).Intersect(["idle_fight", "idle_content"]));
    }

    [Fact]
    public void A_defeat_brings_advice_and_leaves_the_node_open()
    {
        // All dragons fall to level 1, which makes the defeat certain enough and gives the advice
        // its wording.
        BattleWalks.OpenTeamScreen(_tourist, 6, 1, 3, player => player.Game.Dragons.ForEach(dragon => dragon.Level = 1));
        var fight = BattleWalks.Begin(_tourist);
        fight.Battle.Model.PlayerTeam.OfType<PlayerDragonData>().First().IsGuest = true;
        fight.Play();
        BattleWalks.WaitForResult<BattleDefeatScreen>(_tourist);
        _tourist.Tap("giveUp");

        _tourist.WaitForPopup<DefeatRedirectionRosterPopupHandler>();
        Assert.Contains("far too hard for your team. You can draw a dragon for free!", _tourist.Read(), StringComparison.Ordinal);
        _tourist.Back();
        _tourist.Settle();
        // The node must open its battle again without a way round by another screen.
        _tourist.Tap("node3");
        _tourist.WaitFor<BattleInfoView>();
    }

    [Fact]
    public void A_lost_quest_battle_can_be_tried_again_at_once()
    {
        var hardest = 0;
        _tourist.Change(player =>
        {
            BattleWalks.Weaken(player);
            var tiers = player.Quests.Find("quest_xp")!.TierStates;
            hardest = tiers.Count - 1;
            // All tiers but the last are marked as completed, which leaves the hardest one to
            // choose. SkipLast yields no list, hence ToList before ForEach.
            tiers.SkipLast(1).ToList().ForEach(static tier => tier.CompletionCount = tier.CompletionStates.Count);
        });
        _tourist.OpenQuests();
        _tourist.Choose("quest_xp", hardest);
        var lost = ApplicationFacade.GetModel<BattleModel>().SetupInfo.BattleId;
        BattleWalks.WaitForOutlook(_tourist);
        _tourist.Tap("action");
        _tourist.WaitForPopup<ConfirmationPopupHandler>();
        _tourist.Tap("button");
        new Fight(_tourist).Play();
        BattleWalks.WaitForResult<BattleDefeatScreen>(_tourist);
        _tourist.Tap("giveUp");

        _tourist.WaitForPopup<DefeatRedirectionRosterPopupHandler>();
        _tourist.Settle();
        _tourist.Tap("no");
        _tourist.WaitFor<BattleInfoView>();
        // "No" refuses the advice and has to lead back to the same battle, not merely to some team
        // screen.
        Assert.Equal(lost, ApplicationFacade.GetModel<BattleModel>().SetupInfo.BattleId);

        // For its sheep he is sent to easier ones.
        var (quests, line) = (ApplicationFacade.GetModel<TieredQuestsModel>(), ApplicationFacade.GetModel<TieredQuestsModel>().ChosenLine!);
        // With the easier tiers used up, no line has sheep to offer. The reset two steps on opens
        // them again, and with the map barred the way to sheep has to lead to the easy tier.
        Assert.Null(quests.FindLineWithSheep());
        MapWalks.Map.IsBarred = true;
        _tourist.Change(static player => player.Quests.Find("quest_xp")!.TierStates.ForEach(static tier => tier.CompletionCount = 0));
        Assert.Contains("“Practice Flight – Easy”", WayToSheep.Find()!.Text, StringComparison.Ordinal);

        // Once its line has ended, there is nothing to try.
        _tourist.Back();
        _tourist.WaitFor<TieredQuestView>();
        _tourist.Leap(TimeSpan.FromMilliseconds(quests.GetTimeLeft(line)));
        _tourist.Until(() => quests.GetTimeLeft(line) <= 0);
        // The event is raised directly, as by a request from before the end. It has to be refused
        // with a message and leave the player in the list of quests.
        ApplicationFacade.GetEventBus<TieredQuestsEventBus>().GoToQuestBattle.Invoke(line, lost, quests.CurrentQuestSetup!.CompletionId);
        _tourist.Until(() => _tourist.Shows("FloatingNotification", "too late"));
        Assert.IsType<TieredQuestView>(Tourist.Screen.CurrentView);
    }

    [Fact]
    public void A_defeat_is_explained_by_what_the_player_can_change()
    {
        var battle = ApplicationFacade.GetModel<BattleModel>();
        battle.Data.SetRawData(new BattleData { Bosses = [new() { EnemyGuid = "saitu_merrymast" }] });
        string[] team = ["vansw_nightvane", "skytu_bobbin", "saivo_cinderjib", "belfo_mosschime", "ramwi_butterhoof"];

        // This team is full and lacks no colour that matters against this enemy, so there is
        // nothing to explain. Each case below changes one thing about the team, the enemies or a
        // level.
        Assert.Null(Explain(team));
        Assert.StartsWith("Your team still had room", Explain(team[..4]), StringComparison.Ordinal);
        // The fifth place is taken again but not by the same colour, so the advice moves on from
        // the free place to the missing colour.
        Assert.StartsWith("Your team had no <sprite", Explain([.. team[..4], "saisw_duskpennant"]), StringComparison.Ordinal);
        battle.Data.SetRawData(new BattleData { Bosses = [new() { EnemyGuid = "beltu_hushbell" }, new() { EnemyGuid = "vansw_nightvane" }, new() { EnemyGuid = "kitsw_violetwhirl" }] });
        Assert.EndsWith("will hit it hard!", Explain([.. team[..4], "saisw_duskpennant"]), StringComparison.Ordinal);
        battle.Data.SetRawData(new BattleData { Bosses = [new() { EnemyGuid = "saitu_merrymast" }] });
        // One member at level 200 shifts the blame: the team is the same as in the first case,
        // which had no explanation.
        Tourist.Player.Dragons.AllDragons.First(static dragon => dragon.Id == "saivo_cinderjib").Level = 200;
        Assert.Contains("\u00A0gems hardly hurt their leader. Hit it with <sprite", Explain(team), StringComparison.Ordinal);

        // Puts the team into the shared battle model, from which DefeatReason reads it together
        // with the enemies set before. First throws if the account has no dragon of a kind.
        string? Explain(string[] kinds)
        {
            battle.PlayerTeam = [.. kinds.Select(static kind => Tourist.Player.Dragons.AllDragons.First(dragon => dragon.Id == kind))];
            return DefeatReason.Find(battle);
        }
    }

    [Fact]
    public void A_lost_battle_tells_what_has_decided_it()
    {
        var random = new RandomBattle(ApplicationFacade.GetModel<BattleModel>().Content);
        // The seeds are tried in turn until a battle has at least three kinds of enemies.
        // Enumeration is lazy, so no battle is built beyond the first that fits.
        var battle = Enumerable.Range(1, 100).Select(Begin).First(static battle => battle.BattleSystem.AllEnemyDragons.DistinctBy(static enemy => enemy.DragonId).Count() > 2);
        var (statistics, enemy, own) = (battle.BattleSystem.TrackedDataStats, battle.BattleSystem.AllEnemyDragons[0], battle.BattleSystem.AllPlayerDragons[0]);
        var others = battle.BattleSystem.AllEnemyDragons.DistinctBy(static enemy => enemy.DragonId).Skip(1).Take(2).ToList();
        Assert.Null(DecisiveDeeds.TellWhoWon(statistics));

        statistics.RegisterBasicDamage(1, own, 1000);
        statistics.RegisterLoss(enemy, 300);
        others.ForEach(other => statistics.RegisterLoss(other, 300));
        // Three enemies with 300 each are even, so nobody has decided the battle.
        Assert.Null(DecisiveDeeds.TellWhoWon(statistics));
        statistics.RegisterLoss(enemy, 900);
        statistics.RegisterHelp(enemy, 150);
        // Now the enemy stands at 1200 of 1800 in all, far ahead of the others, while its 150 of
        // help is not yet worth telling.
        Assert.Contains($"{LocalizationUtils.GetDragonName(enemy.DragonId)} hit hardest", DecisiveDeeds.TellWhoWon(statistics), StringComparison.Ordinal);

        // An enemy has the name of its kind, and answers for it.
        var twin = new BattleDragonModel(enemy.Data, isPlayer: false, battle, initialDamage: 0, initialTurnCountdown: 1);
        // The twin shares the enemy's DragonId, so its 600 is added to the same name and the
        // sentence says ×2.
        statistics.RegisterLoss(twin, 600);
        Assert.Contains($"{LocalizationUtils.GetDragonName(enemy.DragonId)} ×2 hit hardest", DecisiveDeeds.TellWhoWon(statistics), StringComparison.Ordinal);

        statistics.RegisterHelp(enemy, 100);
        // Help has grown from 150 to 250, and that outweighs the same losses as before. The 800
        // struck back next take over in turn, so the order of these calls matters.
        Assert.Contains("healed the others", DecisiveDeeds.TellWhoWon(statistics), StringComparison.Ordinal);

        statistics.RegisterStrikeBack(enemy, 800);
        Assert.Contains("struck back", DecisiveDeeds.TellWhoWon(statistics), StringComparison.Ordinal);

        // Who waits for the right moment does nothing wrong, however often.
        foreach (var isReady in new[] { true, true, true, true, false, true, true, true, true })
        {
            statistics.RegisterReadiness(own, isReady);
        }

        // One false splits the row into four and four, which is too short to tell, although eight
        // moves were ready in all. The next true makes the last run five long.
        Assert.Null(DecisiveDeeds.TellWhatWaited(statistics));
        statistics.RegisterReadiness(own, isReady: true);
        Assert.Contains($"{LocalizationUtils.GetDragonName(own.DragonId)} stood ready for 5 moves", DecisiveDeeds.TellWhatWaited(statistics), StringComparison.Ordinal);

        // The seed makes both the model and the battle, so a chosen battle comes out the same on
        // every run.
        BattleManager Begin(int seed)
        {
            var battle = new BattleManager(random.CreateModel(seed), seed);
            battle.StartBattle();
            return battle;
        }
    }

    [Fact]
    public void A_defeat_leads_to_what_helps_right_now()
    {
        // FindAll makes a new list, but of the same resources, so setting the amounts changes the
        // account.
        _tourist.Change(player => player.Game.Resources.FindAll(resource => resource.Type.IsScale()).ForEach(resource => resource.Amount = 0));
        DefeatAdvice.Show(new LostBattle([]), static () => { });
        _tourist.WaitForPopup<DefeatRedirectionRosterPopupHandler>();
        Assert.Contains("Nightvane can reach level", _tourist.Read(), StringComparison.Ordinal);
        _tourist.Pass(0.4f);
        _tourist.Tap("yes");
        _tourist.WaitFor<NurturingView>();
        Assert.Equal("vansw_nightvane", ApplicationFacade.GetModel<NurturingModel>().CurrentPlayerDragonData!.Id);
        _tourist.Settle();

        // Without sheep the lesson advised before is no longer within reach, and the free draw is
        // the next best advice.
        _tourist.Change(player => player.Game.Dragons.RemoveAll(dragon => dragon.Data!.Species == DragonSpecies.Sheep));
        DefeatAdvice.Show(new LostBattle([]), static () => { });
        _tourist.WaitForPopup<DefeatRedirectionRosterPopupHandler>();
        Assert.Contains("You can draw a dragon for free", _tourist.Read(), StringComparison.Ordinal);
        _tourist.Pass(0.4f);
        _tourist.Tap("yes");
        _tourist.WaitFor<ShopGachaView>();
        _tourist.Settle();

        // Another team is of no use where the battle had chosen it.
        _tourist.Change(player => player.Game.Dragons.Find(dragon => dragon.Id == "vansw_nightvane")!.Level = 1);
        // The restriction alone separates this call from the one below: with the same weak
        // Nightvane, an exchange is proposed there and not here.
        DefeatAdvice.Show(new LostBattle([], Restriction: new()), static () => { });
        _tourist.WaitForPopup<DefeatRedirectionRosterPopupHandler>();
        Assert.DoesNotContain("instead of", _tourist.Read(), StringComparison.Ordinal);
        _tourist.ClosePopups();
        var triesAgain = false;
        DefeatAdvice.Show(new LostBattle([]), () => triesAgain = true);
        _tourist.WaitForPopup<DefeatRedirectionRosterPopupHandler>();
        Assert.Contains("instead of", _tourist.Read(), StringComparison.Ordinal);
        _tourist.Pass(0.4f);
        _tourist.Tap("yes");
        // A proposed exchange needs the battle again, so "yes" runs the caller's action here,
        // where the earlier cases opened a screen.
        Assert.True(triesAgain);
    }

    [Theory]
    [InlineData(2)]
    [InlineData(3)]
    public void A_weak_team_is_told_before_every_battle_who_can_learn(int node)
    {
        BattleWalks.OpenTeamScreen(_tourist, 5, 1, node, static player =>
        {
            BattleWalks.Weaken(player);
            player.Game.Resources.FindAll(static resource => resource.Type.IsScale()).ForEach(static resource => resource.Amount = 0);
        });

        BattleWalks.WaitForAdvice(_tourist, "can reach level");
    }

    [Fact]
    public void The_way_to_a_stronger_team_calls_nobody_back_from_a_battle_that_he_has_begun()
    {
        BattleWalks.OpenTeamScreen(_tourist, 5, 1, 3, BattleWalks.Weaken);
        BattleWalks.WaitForAdvice(_tourist);
        // Measured before the battle is begun, so that the later tap hits the place even if the
        // hint can no longer be found.
        var way = Inspection.MiddleOf(Assert.Single(_tourist.FindAll("growth")).Transform);
        using var answer = new ManualResetEventSlim();
        // Holds back the answer to the start of the battle and so stretches the moment in which
        // the player could still tap something else. The limit of a minute keeps a failing run
        // from hanging.
        _tourist.World.Doorkeeper = command =>
        {
            if (command == "n.battle.start")
            {
                answer.Wait(TimeSpan.FromMinutes(1));
            }
        };
        _tourist.Tap("action");
        _tourist.Stage.Run(frames: 30);
        _tourist.TapAt(way);
        _tourist.Stage.Run(frames: 30);
        Assert.IsType<BattleInfoView>(Tourist.Screen.CurrentView);
        // The answer may come now, and the battle has to begin as if the tap in between had not
        // been made.
        _tourist.Release(answer);
        _tourist.WaitFor<BattleView>();
    }

    [Fact]
    public void Who_follows_the_advice_on_the_team_screen_comes_back_to_his_battle()
    {
        BattleWalks.OpenTeamScreen(_tourist, 5, 1, 3, BattleWalks.Weaken);
        BattleWalks.WaitForAdvice(_tourist);
        _tourist.Tap("growth");
        _tourist.WaitFor<NurturingView>();
        _tourist.Settle();

        // Energy grows meanwhile, and the battle below has a button that depends on it.
        var button = _tourist.Read("ZazAvadadBottomBar");
        ApplicationFacade.GetEventBus<RefillEventBus>().EnergiesUpdated.Invoke();
        // The team screen lies beneath this one, and its button must not write into the bar that
        // now belongs to the lesson.
        Assert.Equal(button, _tourist.Read("ZazAvadadBottomBar"));

        _tourist.Back();

        _tourist.WaitFor<BattleInfoView>();
        _tourist.Settle();
        // A second way out and back, this time not by the hint, to show that the team screen
        // outlives both.
        HatcheryView.Visit();
        _tourist.WaitFor<HatcheryView>();
        _tourist.Settle();
        _tourist.Back();
        _tourist.WaitFor<BattleInfoView>();
        _tourist.Settle();
        // Tapping a card in the team takes the dragon out, which frees the place for the new hint.
        // With a place free, "action" asks first instead of beginning the battle.
        _tourist.Tap("TeamPage/DragonCard");
        BattleWalks.WaitForAdvice(_tourist, "a place is free");
        _tourist.Tap("action");
        _tourist.WaitForPopup<ConfirmationPopupHandler>();
    }

    [Fact]
    public void The_hint_about_free_places_fills_them_one_by_one_with_a_colour_each()
    {
        BattleWalks.OpenTeamScreen(_tourist, 5, 1, 3, BattleWalks.Weaken);
        var team = _tourist.FindAll<TeamPanel>().Single();
        // ToList fixes the three cards before the first tap, since each tap changes the team that
        // they are read from.
        foreach (var member in team.Cards.Take(3).ToList())
        {
            _tourist.Tap(member);
            _tourist.Settle();
        }

        for (var joined = 0; joined < 3; joined++)
        {
            BattleWalks.WaitForAdvice(_tourist, "a place is free");
            _tourist.Tap("growth");
            _tourist.Settle();
        }

        // Five different classes among the members mean both that all places are filled and that
        // no colour comes twice.
        Assert.Equal(5, team.GetCurrentlySelectedTeamDragons().OfType<PlayerDragonData>().Select(static member => member.Data!.ClassType).Distinct().Count());
    }

    /// <summary>By the hint alone, the place would go to another blue dragon.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Who_was_tapped_beside_a_full_team_is_proposed_for_the_place_that_the_player_then_clears_unless_he_has_turned_to_another_team(bool hasTurned)
    {
        BattleWalks.OpenTeamScreen(_tourist, 5, 1, 3, BattleWalks.Weaken);
        var newcomer = _tourist.FindAll<DragonSelection>().Single().ButtonDatas.First(static entry => entry.Dragon!.Id == "kitsw_violetwhirl").Button!;
        _tourist.ScrollTo(newcomer);
        _tourist.Tap(newcomer);
        // The tap on a full team changes nothing but is remembered, which the hint below depends
        // on.
        Assert.StartsWith("Your team is full.", _tourist.Read("FloatingNotification"), StringComparison.Ordinal);

        var teams = _tourist.FindAll<TeamPanel>().Single();
        if (hasTurned)
        {
            // The first team is shown again at the end, so the cards are the same in both cases
            // and only the wish for the newcomer is lost.
            teams.ShowTeam(1);
            teams.ShowTeam(0);
        }

        _tourist.Tap(teams.Cards.First(static card => card.DragonId == "skytu_bobbin"));
        BattleWalks.WaitForAdvice(_tourist, "a place is free");
        Assert.Equal(!hasTurned, _tourist.Read("growth").Contains("Violetwhirl", StringComparison.Ordinal));
    }

    /// <summary>Below the place lies only the way to a draw, so that the hint has better advice.</summary>
    [Fact]
    public void Nobody_is_told_to_fill_a_place_that_none_of_his_dragons_fits()
    {
        BattleWalks.OpenTeamScreen(_tourist, 4, 1, 4, static player =>
        {
            BattleWalks.Weaken(player);
            // Takes away all the dragons whose ids begin with "kit", so that nobody is left to
            // propose for the free place.
            player.Game.Dragons.RemoveAll(static dragon => dragon.Id.StartsWith("kit", StringComparison.Ordinal));
        });
        Assert.False(_tourist.Shows("growth", "a place is free"));
    }

    [Fact]
    public void A_stronger_dragon_is_proposed_for_the_place_of_its_own_colour_when_any_other_would_cost_the_team_one()
    {
        BattleWalks.OpenTeamScreen(_tourist, 5, 1, 3, static player =>
        {
            BattleWalks.Weaken(player);
            // Mosschime is made the weak one and Glowfern the strong one of the same colour. An
            // exchange with anyone else would leave the team without a colour.
            player.Game.Dragons.Find(static dragon => dragon.Id == "belfo_mosschime")!.Level = 5;
            var waiting = player.Game.Dragons.Find(static dragon => dragon.Id == "lamfo_glowfern")!;
            (waiting.Tier, waiting.Level) = (2, 20);
        });
        BattleWalks.WaitForAdvice(_tourist);
        Assert.Matches("Glowfern instead of .*Mosschime", _tourist.Read("growth"));
    }

    [Fact]
    public void A_clearly_stronger_dragon_that_waits_is_proposed_before_any_lesson_and_joins_with_one_tap()
    {
        BattleWalks.OpenTeamScreen(_tourist, 5, 1, 3, static player =>
        {
            BattleWalks.Weaken(player);
            var waiting = player.Game.Dragons.Find(static dragon => dragon.Id == "kitsw_violetwhirl")!;
            (waiting.Tier, waiting.Level) = (2, 20);
        });
        BattleWalks.WaitForAdvice(_tourist, "Violetwhirl instead of");

        _tourist.Tap("growth");
        _tourist.Settle();
        var team = _tourist.FindAll<TeamPanel>().Single().GetCurrentlySelectedTeamDragons();
        // The newcomer takes over the place of the one who leaves, and the other four keep their
        // order. Once this is done, the next hint is a lesson.
        Assert.Equal(
            ["kitsw_violetwhirl", "skytu_bobbin", "saivo_cinderjib", "belfo_mosschime", "ramwi_butterhoof"],
            team.Select(static member => member?.Id));
        BattleWalks.WaitForAdvice(_tourist, "can reach level 15!");
    }

    /// <summary>The next proposal has come under the finger by then.</summary>
    [Fact]
    public void A_double_click_on_a_proposal_makes_one_exchange_also_between_two_of_a_kind()
    {
        BattleWalks.OpenTeamScreen(_tourist, 5, 1, 3, static player =>
        {
            BattleWalks.Weaken(player);
            // Two kinds get a stronger twin, so a second proposal stands ready at the same spot
            // once the first is accepted.
            foreach (var (kind, level) in new[] { ("skytu_bobbin", 20), ("ramwi_butterhoof", 15) })
            {
                var twin = player.Rewards.GiveDragon(kind);
                (twin.Tier, twin.Level) = (2, level);
            }
        });
        BattleWalks.WaitForAdvice(_tourist);
        Assert.Matches("Take your stronger .*Bobbin!", _tourist.Read("growth"));
        _tourist.Pass(2);

        _tourist.TapTwice("growth", framesBetween: 6);

        // The twins are the ones raised to tier 2, so a count of 1 shows that the second tap did
        // not make the other exchange. That proposal is still open afterwards.
        Assert.Equal(1, _tourist.FindAll<TeamPanel>().Single().GetCurrentlySelectedTeamDragons().Count(static member => member!.Tier == 2));
        BattleWalks.WaitForAdvice(_tourist);
        Assert.Matches("Take your stronger .*Butterhoof!", _tourist.Read("growth"));
    }

    [Fact]
    public void The_team_screen_warns_of_gems_that_nobody_fights_with()
    {
        BattleWalks.OpenTeamScreen(_tourist, 6, 1, 3, static player =>
        {
            var members = player.Game.TeamState.Teams[0].Dragons;
            var colors = player.Game.Dragons.ToDictionary(static dragon => dragon.Uid, dragon => player.KindOf(dragon).ClassType);
            var bench = player.Game.Dragons.Where(dragon => dragon.Tier > 0 && !members.Exists(member => member.Uid == dragon.Uid));
            // The first member is replaced by one from the bench that has the second member's
            // colour. One colour then comes twice and another is missing, so the first sign
            // appears and the second does not.
            members[0].Uid = bench.First(dragon => colors[dragon.Uid] == colors[members[1].Uid]).Uid;
        });

        Assert.Equal([1, 0], new[] { "missing/gem1", "missing/gem2" }.Select(gem => _tourist.FindAll(gem).Count));
    }

    /// <summary>Only one that waits is green. He is far weaker than the members, or than a blue one that waits with him.</summary>
    [Theory]
    [InlineData(60, 20)]
    [InlineData(20, 60)]
    public void The_warning_of_a_missing_colour_neither_repeats_nor_contradicts_the_hint_about_a_free_place(int levelOfMembers, int levelOfBlue)
    {
        OpenTeamScreenWithoutGreen((6, 1, 3), levelOfMembers, levelOfBlue);

        // Asserted before the hint has come and again after it, so that the warning neither
        // flashes up early nor joins it later.
        Assert.Empty(_tourist.FindAll<MissingColors>());
        BattleWalks.WaitForAdvice(_tourist, "a place is free");
        Assert.Empty(_tourist.FindAll<MissingColors>());
    }

    /// <summary>A team that does well gets no hint, nor is there room for one below a great dragon.</summary>
    [Theory]
    [InlineData(1, 2, 3)]
    [InlineData(4, 3, 6)]
    public void A_missing_colour_is_shown_where_no_hint_speaks_of_the_free_place(int region, int chapter, int node)
    {
        OpenTeamScreenWithoutGreen((region, chapter, node), levelOfMembers: 60, levelOfBlue: 20);

        // Waits for the forecast and lets the screen settle, because a hint that merely came late
        // would otherwise pass for none.
        BattleWalks.WaitForOutlook(_tourist);
        _tourist.Settle();
        Assert.Empty(_tourist.FindAll<GrowthHint>());
        Assert.Single(_tourist.FindAll<MissingColors>());
    }

    /// <summary>One green dragon and a blue one wait, and a place is free.</summary>
    private void OpenTeamScreenWithoutGreen((int Region, int Chapter, int Node) battle, int levelOfMembers, int levelOfBlue)
    {
        BattleWalks.OpenTeamScreen(_tourist, battle.Region, battle.Chapter, battle.Node, player =>
        {
            string[] members = ["vansw_nightvane", "skytu_bobbin", "saivo_cinderjib", "ramwi_butterhoof"];
            // Leaves the four members, one green dragon and one blue one, so that the hint has
            // just two candidates for the free place.
            player.Game.Dragons.RemoveAll(dragon => dragon.Id is not ("belfo_mosschime" or "twitu_coldspark") && !members.Contains(dragon.Id));
            foreach (var dragon in player.Game.Dragons)
            {
                dragon.Level = members.Contains(dragon.Id) ? levelOfMembers : dragon.Id == "twitu_coldspark" ? levelOfBlue : 15;
                // Whole-number division: level 60 gives tier 4, level 20 tier 2 and the green
                // dragon's level 15 tier 1.
                dragon.Tier = (dragon.Level / 20) + 1;
            }
        });
        // If the saved team holds the green dragon, a tap takes it out. Otherwise the place is
        // free already, and there is nothing to do.
        if (_tourist.FindAll<TeamPanel>().Single().Cards.FirstOrDefault(static card => card.DragonId == "belfo_mosschime") is { } green)
        {
            _tourist.Tap(green);
            _tourist.Settle();
        }
    }

    [Fact]
    public void A_baby_of_a_missing_colour_asks_to_be_raised_from_the_end_of_the_list()
    {
        BattleWalks.OpenTeamScreen(_tourist, 6, 1, 3, static player =>
        {
            var purple = player.Game.Dragons.FindAll(dragon => player.KindOf(dragon) is { ClassType: DragonClass.Cunning } kind && kind.Species.CanBeTrained());
            // Keeps the first purple dragon that can be trained and makes it a baby below. All the
            // teams lose their purple members, so that the colour is really missing.
            player.Game.Dragons.RemoveAll(purple[1..].Contains);
            (purple[0].Tier, purple[0].Level) = (0, 1);
            player.Game.TeamState.Teams.ForEach(team => team.Dragons.RemoveAll(member => purple.Exists(dragon => dragon.Uid == member.Uid)));
        });
        var baby = Tourist.Player.Dragons.TrainableDragons.First(static dragon => dragon.Data!.ClassType == DragonClass.Cunning).Uid;
        // The baby has no card at first. Without this check, its appearance after the tap would
        // prove nothing.
        Assert.DoesNotContain(_tourist.FindAll<DragonCardUI>(), card => card.DragonUid == baby);

        _tourist.Tap("missing");

        _tourist.Until(() => _tourist.FindAll<DragonCardUI>().Exists(card => card.DragonUid == baby));
        Assert.EndsWith("for your team!", _tourist.Read("FloatingNotification"), StringComparison.Ordinal);
    }

    [Fact]
    public void Whoever_owns_nobody_of_a_missing_colour_is_told_where_to_find_one()
    {
        BattleWalks.OpenTeamScreen(_tourist, 6, 1, 3, static player =>
            player.Game.Dragons.RemoveAll(dragon => player.KindOf(dragon).ClassType == DragonClass.Cunning));

        _tourist.Tap("missing");

        _tourist.Pass(0.3f);
        Assert.EndsWith("Hatch one from an egg!", _tourist.Read("FloatingNotification"), StringComparison.Ordinal);
    }

    [Fact]
    public void A_question_that_has_outlived_the_team_screen_begins_no_battle()
    {
        BattleWalks.OpenTeamScreen(_tourist, 6, 1, 3);
        _tourist.Tap("TeamPage/DragonCard");
        _tourist.Tap("action");
        // The handler is kept, so that its button can still be pressed by code after the screen
        // that asked has gone.
        var question = _tourist.WaitForPopup<ConfirmationPopupHandler>();
        ApplicationFacade.GetManager<KelvarNavigationManager>().RemoveView<BattleInfoView>();
        _tourist.WaitFor<RootExplorationView>();

        // The answer comes too late, and the player has to stay on the map.
        question.OnConfirm();

        _tourist.Settle();
        Assert.IsType<RootExplorationView>(Tourist.Screen.CurrentView);
    }

    [Fact]
    public void A_victory_that_the_server_does_not_know_opens_the_node_again()
    {
        Visit(_tourist, 3, 1, 2);

        // The game is told of a victory that was not reported to the server, so the two disagree
        // when the map wants to go on. After the error has been closed, the server's position has
        // to prevail.
        ApplicationFacade.GetEventBus<AppFlowEventBus>().BattleOver.Invoke(true);
        ApplicationFacade.GetEventBus<ExplorationEventBus>().GoToExploration.Invoke();
        _tourist.Until(() => _tourist.FindAll<ErrorPopupHandler>().Exists(popup => popup.IsOpen));
        _tourist.Settle();
        _tourist.Tap(_tourist.FindAll<ErrorPopupHandler>().Single().GetComponentsInChildren<Button>()[^1]);
        WaitForBattle(_tourist);

        Assert.Equal((3, 1, 2), Place);
        Assert.Single(_tourist.FindAll("node2/basicActive"));
    }

    [Fact]
    public void Only_the_current_node_begins_its_battle()
    {
        GoTo(_tourist, 6, 3, 6, player => player.Map.EndBattle("R6C3N6", isVictory: false, alphaDamage: 1234));
        _tourist.Tap("play");
        _tourist.WaitFor<RootExplorationView>();
        var battle = ApplicationFacade.GetModel<BattleModel>();

        _tourist.Tap("node5");
        Assert.Equal("You have won here. Battle 18 comes next.", _tourist.Read("FloatingNotification"));

        // What is told in the sky leaves the names there alone.
        ApplicationFacade.GetEventBus<FloatingNotificationEventBus>().Tell("News");
        _tourist.Pass(0.5f);
        // The upper edge of the message has to stay below the lower edge of the chapter's name, so
        // that the two do not overlap.
        Assert.True(_tourist.FindAll<FloatingNotification>().Single().GetComponentInChildren<Label>()!.Transform.WorldRect.Max.Y < _tourist.FindAll("title/chapter").Single().Transform.WorldRect.Min.Y);
        _tourist.Settle();
        // The tap on the node already won has told something but chosen no battle. This has to be
        // asked before node 6 is tapped.
        Assert.Null(battle.CurrentBattleId);
        _tourist.Tap("node6");

        var setup = battle.SetupInfo;
        // The 1234 damage of the lost attempt comes from the account into the setup. Node 6 of the
        // third chapter is battle 18 of 18.
        Assert.Equal(("R6C3N6", BattleType.Alpha, 1234, "Evensong Coast"), (battle.CurrentBattleId, setup.Type, setup.AlphaDamageDealt, setup.BattleTitle));
        Assert.Equal((new BattleModel.BattleProgress(18, 18), BattleModel.DifficultyGraphicSetting.Dusk, 9), (setup.BattleProgress, setup.GraphicSetting, setup.EnergyCost.Cost));
    }

    [Fact]
    public void A_region_of_the_second_mode_leads_home_to_wait_for_the_next()
    {
        // A negative number means a region of the second mode, here its last, so that the way on
        // leads round to region 1.
        GoTo(_tourist, -ExplorationDatabase.Get().SortedVuzezovidRegionDatas.Count, 3, 6, Win);
        _tourist.Tap("play");
        _tourist.WaitFor<DialogueView>();
        _tourist.Back();

        // Ten hours are 36,000 seconds. The range allows for the time that the talk and the way
        // home have taken since the wait began.
        Assert.InRange(_tourist.WaitForPopup<VuzezovidTimerOngoingPopupHandler>().TimerDuration, 35_600, 36_001);
        Assert.IsType<HomeView>(Tourist.Screen.CurrentView);
        Assert.Equal((1, 1, 1), Place);
    }

    [Fact]
    public void Every_chapter_has_a_scene_with_its_nodes_and_every_region_a_picture()
    {
        foreach (var region in ExplorationDatabase.Get().GetAllRegions())
        {
            Assert.NotNull(AssetManager.GetAssetSync<GameObject>($"tex_transition_{region.LoadingImageName}", $"transition/{region.LoadingImageName}"));
            foreach (var chapter in region.Chapters!)
            {
                var (name, bundle) = Scenes.GetExplorationScene(chapter.Id!);
                var nodes = AssetManager.GetAssetSync<GameObject>(name, bundle)!.GetComponentsInChildren<ExplorationNode>(includeInactive: true);
                // The order counts: only the last node of the last chapter may be an alpha, and a
                // scene with too many or too few nodes fails as well. Inactive nodes are included,
                // since a scene may hide them at first.
                Assert.Equal(chapter.Nodes!.Select(node => node == region.Chapters[^1].Nodes![^1]), nodes.Select(node => node.IsAlphaNode));
            }
        }
    }

    [Theory]
    [InlineData(ExplorationMode.Normal, 1, 0, "forest/map_region_forest_chap102")]
    [InlineData(ExplorationMode.Normal, 1, 2, "tundra/map_region_tundra_chap201")]
    [InlineData(ExplorationMode.Normal, 6, 2, "wild/map_region_wild_night_chap101")]
    [InlineData(ExplorationMode.Vuzezovid, 2, 0, "tundra/map_region_tundra_night_chap202")]
    public void The_next_chapter_is_fetched_ahead_and_those_behind_are_given_up(ExplorationMode mode, int region, int chapter, string next)
    {
        // Works on a copy, so that the position of the running game stays as it is.
        var position = Map.ExplorationState!.GetCopy();
        position.CurrentExplorationMode = mode;
        (position.CurrentRegionNumber, position.CurrentChapterIndex) = (region, chapter);

        var needed = ExplorationBundles.GetNeeded(position);

        // The next chapter may lie beyond a border: after chapter index 2 of region 1 comes the
        // first of region 2, and after that of region 6 the first of the second mode.
        Assert.Contains($"scenes/exploration/{next}", needed);
        Assert.All(needed, bundle => Assert.True(AssetBundles.IsShipped(bundle)));
        string[] cached = ["scenes/exploration/swamp/map_region_swamp_chap501", "scenes/exploration/tundra/map_region_tundra_night_chap201", "dragons", .. needed];
        // Of all that is cached, only the swamp chapter may go. What is needed stays, and so do
        // the general "dragons" bundle and the night chapter of the second mode.
        Assert.Equal([cached[0]], cached.Where(bundle => ExplorationBundles.IsOutdated(bundle, needed)));
    }
}
