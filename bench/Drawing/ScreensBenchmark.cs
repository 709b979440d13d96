using System.Diagnostics;
using Kelvar.Desktop.Services;
using Kelvar.Engine;

namespace Kelvar.Benchmarks.Drawing;

/// <summary>
/// Starts the game and opens every main screen by a tap, twice round. Its goals, on a machine without a graphics card: a screen
/// within 300 ms, no frame over 100 ms, and less than 600 MB, which a second round doesn't add to.
/// </summary>
internal static class ScreensBenchmark
{
    /// <summary>How long a screen is watched after it has opened. The second half is taken for its rest.</summary>
    private const double SecondsWatched = 1;

    /// <summary>Each begins in the village: the name of a screen, what is tapped for it, and so on for those that lie behind it.</summary>
    private static readonly (string Screen, string Tap)[][] Ways =
    [
        [("coin hall", "coinHall")],
        [("roster", "roster"), ("care", "DragonCardUI")],
        [("market", "shop"), ("draw", "draw_daily")],
        [("shop", "more")],
        [("arena", "arena")],
        [("guild", "guild"), ("chat", "chatTab"), ("raid", "raidTab")],
        [("profile", "ring"), ("settings", "settingsTab")],
        [("messages", "post")],
        [("missions", "lodge")],
        [("quests", "quests")],
        [("hatchery", "nest")],
        [("breeding", "breedingHouse")],
        [("map", "play"), ("team", "node3"), ("battle", "action")],
    ];

    public static void Run(DrawnBy drawnBy)
    {
        using var data = new TemporaryDataFolder();
        using var game = new RunningGame(TimeProvider.System, drawnBy);
        var (first, afterFirst) = (GoRound(game), Megabytes);
        var (second, afterSecond) = (GoRound(game), Megabytes);

        Console.WriteLine($"Milliseconds at {RunningGame.Width} x {RunningGame.Height}, the first time (and the second):");
        Console.WriteLine("  screen        opens after   longest frame   frame at rest");
        foreach (var (one, again) in first.Zip(second).OrderByDescending(pair => pair.First.Opening))
        {
            Console.WriteLine($"  {one.Screen,-12} {one.Opening,5:0} ({again.Opening,4:0})    {one.Longest,5:0} ({again.Longest,4:0})    {again.Resting,12:0.0}");
        }

        Console.WriteLine($"Memory: {afterFirst} MB after one round, {afterSecond} MB after two, of which objects are {GC.GetTotalMemory(forceFullCollection: true) >> 20} MB.");
    }

    private static long Megabytes => Environment.WorkingSet >> 20;

    private static List<Visit> GoRound(RunningGame game)
    {
        var visits = new List<Visit>();

        // A hall with coins in it hands them over at the first tap, and opens at the next.
        game.Tap("coinHall");
        game.Pass(SecondsWatched);
        game.GoHome();
        foreach (var way in Ways)
        {
            visits.AddRange(way.Select(step => Open(game, step.Screen, step.Tap)));
            game.GoHome();
        }

        return visits;
    }

    /// <summary>A screen is open when it is drawn without holes and nothing covers it any more.</summary>
    private static Visit Open(RunningGame game, string screen, string tap)
    {
        var before = RunningGame.Screen.CurrentView;
        game.Tap(tap);
        game.Frames.Clear();
        var watch = Stopwatch.StartNew();
        game.RunFrame();
        game.RunUntil(
            () => (RunningGame.Screen.CurrentView != before || tap.EndsWith("Tab", StringComparison.Ordinal))
                && RunningGame.Screen is { NavigationQueue.Count: 0, LoadingView: not { GameObject.Active: true } },
            $"the screen \"{screen}\"");
        var opening = watch.Elapsed.TotalMilliseconds;

        game.Pass(SecondsWatched / 2);
        var restsFrom = game.Frames.Count;
        game.Pass(SecondsWatched / 2);
        var visit = new Visit(screen, opening, game.Frames.Max(), game.Frames.Skip(restsFrom).Average());
        while (RunningGame.Screen.CurrentPopup != null || RunningGame.Screen.CurrentView is DialogueView)
        {
            game.Stage.Input.PressKey(Key.Back);
            game.Pass(SecondsWatched);
        }

        return visit;
    }

    private sealed record Visit(string Screen, double Opening, double Longest, double Resting);
}
