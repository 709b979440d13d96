/*
 * Drives the exploration map through scripted walks, each halting at the stops named in its
 * attribute, in the same order. A walk first puts the player at a chosen node with GoTo, which
 * restarts the game, then taps "play" and acts on whatever the map shows. Visit bundles that path
 * for walks that only need a node ready for battle, while WaitForBattle and SkipDialogue clear the
 * talks in between. Progress is judged by the live model behind Map and by the current screen, so
 * the waits must come before the stops and asserts that rely on them.
 */
using Kelvar.Data;
using Kelvar.Game.Tests.Roster;
using KeptPlayer = Kelvar.LocalServices.Features.Player;

namespace Kelvar.Game.Tests.Exploration;

internal static class MapWalks
{
    /// <summary>
    /// Asked of the facade at each read instead of being kept in a field, so a walk that restarts
    /// the game does not go on with a model fetched earlier.
    /// </summary>
    public static ExplorationModelV2 Map => Zodireru.Mvc.ApplicationFacade.GetModel<ExplorationModelV2>();

    [Walk("veteran", "map-map", "map-dialogue", "map-alpha")]
    public static void FirstAlpha(Tourist tourist)
    {
        Visit(tourist, 1, 3, 4);
        tourist.Stop("map-map");
        // Visit would not do here, since its WaitForBattle would skip the very dialogue that this
        // walk stops at.
        GoTo(tourist, 1, 3, 6, player => player.State.Exploration.AlphaDamageDealt = 2280);
        tourist.Tap("play");
        tourist.WaitFor<DialogueView>();
        tourist.Settle();
        tourist.Tap("goOn");
        tourist.Settle();
        tourist.Stop("map-dialogue");
        SkipDialogue(tourist);
        tourist.Stop("map-alpha");
    }

    [Walk("veteran", "map-first", "map-tundra", "map-volcanic", "map-wild", "map-swamp", "map-dusk", "map-night")]
    public static void Regions(Tourist tourist)
    {
        // Each name completes a stop listed in the attribute, so the two must change together.
        // Night's region of -2 means region 2 of the second mode.
        foreach (var (name, region, chapter, node) in new[]
        {
            ("first", 1, 1, 1), ("tundra", 2, 4, 6), ("volcanic", 3, 1, 3), ("wild", 4, 1, 3), ("swamp", 5, 1, 4), ("dusk", 6, 3, 3), ("night", -2, 2, 4),
        })
        {
            Visit(tourist, region, chapter, node);
            tourist.Stop($"map-{name}");
        }
    }

    [Walk("veteran", "map-arrived")]
    public static void NextChapter(Tourist tourist)
    {
        GoTo(tourist, 3, 2, 5, Win);
        tourist.Tap("play");
        tourist.Film("map-step", 2.4f);
        // Starts afresh from a won node 6, so the flight does not depend on where the step before
        // it ended.
        GoTo(tourist, 3, 2, 6, Win);
        tourist.Tap("play");
        tourist.Film("map-flight", 7, count: 24);
        WaitForBattle(tourist);
        tourist.Stop("map-arrived");
    }

    [Walk("veteran", "map-second-mode", "map-closed", "map-countdown", "map-night-alpha")]
    public static void SecondMode(Tourist tourist)
    {
        GoTo(tourist, 6, 3, 6, Win);
        tourist.Tap("play");
        tourist.WaitFor<DialogueView>();
        tourist.Back();
        // The id is awaited before the view, because the dialogue just left could otherwise still
        // satisfy the wait for a DialogueView.
        tourist.Until(() => Map.CurrentDialogueData?.Id == "FTUEA");
        tourist.WaitFor<DialogueView>();
        tourist.Stop("map-second-mode");
        SkipDialogue(tourist);
        tourist.Stop("map-closed");
        tourist.TapAt(Inspection.MiddleOf(tourist.FindAll("play").Last().Transform));
        tourist.WaitForPopup<VuzezovidTimerOngoingPopupHandler>();
        tourist.Stop("map-countdown");

        // The dialogue at home has not taken the place of the first node's own.
        tourist.Restart(TimeSpan.FromHours(25));
        // A day and an hour later, the tap leads to a dialogue instead of the countdown popup.
        tourist.Tap("play");
        tourist.WaitFor<DialogueView>();
        Assert.Equal("R1C1N1_Z_Before_Dial", Map.CurrentDialogueData?.Id);
        Visit(tourist, -1, 3, 5);
        tourist.Stop("map-night-alpha");
    }

    [Walk("veteran", "map-egg-quest")]
    public static void EggQuest(Tourist tourist)
    {
        // Starting from no eggs makes the final amount equal to the gain, and 20 energy with 2
        // left at the end means that 18 were spent.
        GoTo(tourist, 3, 1, 2, player => (player.Wallet[ResourceType.Egg], player.Wallet[ResourceType.PuzzleEnergy]) = (0, 20));
        tourist.Tap("play");
        WaitForBattle(tourist);
        tourist.Tap(tourist.FindAll<InfiniteQuestNodeUI>().Single());
        tourist.WaitForPopup<ExplorationQuestAutoCompletePopupHandler>();
        for (var press = 0; press < 3; press++)
        {
            tourist.Tap("AutoCompletionQuestBlock/plus");
            tourist.Pass(0.4f);
        }

        tourist.Stop("map-egg-quest");
        Assert.Matches(">3<.*>9<", tourist.Read("AutoCompletionQuestBlock/eggs"));
        tourist.Tap("button");
        tourist.SeeRewards();

        // No panel has told before how many there are, so the cards have stayed to be read.
        Assert.False(Zodireru.Mvc.ApplicationFacade.GetModel<RewardSequenceModel>().WasListed);
        tourist.WaitFor<RootExplorationView>();
        Assert.Null(Tourist.Screen.CurrentPopup);
        // Both bounds are inclusive and repeat the 3 and 9 read from the panel, as the exact
        // reward may vary between them.
        Assert.InRange(Tourist.Player.GetResourceAmount(ResourceType.Egg), 3, 9);
        Assert.Equal(2, Tourist.Player.GetResourceAmount(ResourceType.PuzzleEnergy));
    }

    /// <summary>Has the game start anew with the player before a node, counted from 1. A region below 0 is one of the second mode.</summary>
    public static void GoTo(Tourist tourist, int region, int chapter, int node, Action<KeptPlayer>? then = null) => tourist.Restart(meanwhile: player =>
    {
        // Chapter and node become zero-based while the region stays as counted: (-2, 2, 4) moves
        // to Vuzezovid, region 2, chapter 1, node 3. The extra change runs after the move, so it
        // applies to the player already standing there.
        player.Map.MoveTo(region < 0 ? ExplorationMode.Vuzezovid : ExplorationMode.Normal, Math.Abs(region), chapter - 1, node - 1);
        then?.Invoke(player);
    });

    /// <summary>Opens the map there and lets everybody have their say.</summary>
    public static void Visit(Tourist tourist, int region, int chapter, int node)
    {
        GoTo(tourist, region, chapter, node);
        tourist.Tap("play");
        tourist.Until(() => Map.IsInExplorationView);
        WaitForBattle(tourist);
    }

    public static void Win(KeptPlayer player) => player.State.Exploration.CurrentNodeState = NodeState.BattleWon;

    /// <summary>Skips what is said until a node waits for its battle.</summary>
    public static void WaitForBattle(Tourist tourist)
    {
        // A node may have several talks, so each round leaves one and checks the state again. If
        // the state is already reached, only the settling remains.
        while (Map.ExplorationState!.CurrentNodeState != NodeState.PreBattleDialogueSeen)
        {
            tourist.Until(() => Tourist.Screen.CurrentView is DialogueView || Map.ExplorationState.CurrentNodeState == NodeState.PreBattleDialogueSeen);
            if (Tourist.Screen.CurrentView is DialogueView)
            {
                // The next talk may have opened by then.
                tourist.Back();
            }
        }

        tourist.Settle();
    }

    /// <summary>
    /// Needs an open dialogue and goes back just once, so a further talk opening at once would keep
    /// the wait going; WaitForBattle handles a series.
    /// </summary>
    public static void SkipDialogue(Tourist tourist)
    {
        tourist.Back();
        tourist.Until(() => Tourist.Screen.CurrentView is not DialogueView);
        tourist.Settle();
    }
}
