using Kelvar.Data;
using KeptPlayer = Kelvar.LocalServices.Features.Player;

namespace Kelvar.Game.Tests.Exploration;

internal static class MapWalks
{
    public static ExplorationModelV2 Map => Zodireru.Mvc.ApplicationFacade.GetModel<ExplorationModelV2>();

    [Walk("veteran", "map-map", "map-dialogue", "map-alpha")]
    public static void FirstAlpha(Tourist tourist)
    {
        Visit(tourist, 1, 3, 4);
        tourist.Stop("map-map");
        GoTo(tourist, 1, 3, 6, player => player.State.Exploration.AlphaDamageDealt = 2280);
        tourist.Tap("play");
        tourist.WaitFor<DialogueView>();
        tourist.Tap("goOn");
        tourist.Settle();
        tourist.Stop("map-dialogue");
        SkipDialogue(tourist);
        tourist.Stop("map-alpha");
    }

    [Walk("veteran", "map-first", "map-tundra", "map-volcanic", "map-wild", "map-swamp", "map-dusk", "map-night")]
    public static void Regions(Tourist tourist)
    {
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
        GoTo(tourist, 3, 2, 6, Win);
        tourist.Tap("play");
        tourist.Film("map-flight", 7, count: 24);
        WaitForBattle(tourist);
        tourist.Stop("map-arrived");
    }

    /// <summary>Has the game start anew with the player before a node, counted from 1. A region below 0 is one of the second mode.</summary>
    public static void GoTo(Tourist tourist, int region, int chapter, int node, Action<KeptPlayer>? then = null) => tourist.Restart(meanwhile: player =>
    {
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
        while (Map.ExplorationState!.CurrentNodeState != NodeState.PreBattleDialogueSeen)
        {
            tourist.Until(() => Tourist.Screen.CurrentView is DialogueView || Map.ExplorationState.CurrentNodeState == NodeState.PreBattleDialogueSeen);
            if (Tourist.Screen.CurrentView is DialogueView)
            {
                SkipDialogue(tourist);
            }
        }

        tourist.Settle();
    }

    public static void SkipDialogue(Tourist tourist)
    {
        tourist.Back();
        tourist.Until(() => Tourist.Screen.CurrentView is not DialogueView);
        tourist.Settle();
    }
}
