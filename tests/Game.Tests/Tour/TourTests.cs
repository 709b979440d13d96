/*
 * Finds the methods marked with WalkAttribute by reflection and runs each as a test for each
 * wanted language. Walks picks them by the environment, and Walk gives each a Tourist of its own,
 * then compares findings and stops with what the attribute promises.
 */
using System.Reflection;

namespace Kelvar.Game.Tests;

/// <summary>Walks through the real game by taps, over the real wire. "./test tour" chooses stops and languages, and has pictures written.</summary>
public sealed class TourTests
{
    private static readonly Dictionary<string, MethodInfo> Methods = typeof(TourTests).Assembly.GetTypes()
        .SelectMany(type => type.GetMethods(BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic))
        .Where(method => method.IsDefined(typeof(WalkAttribute)))
        .ToDictionary(method => $"{method.DeclaringType!.Name}.{method.Name}");

    private static readonly string[] WantedStops = Setting("TOUR_STOPS");

    /// <summary>
    /// Sorted by ordinal so that all processes count alike, and shared out before the stops are
    /// filtered. With "1 4" in TOUR_SHARE, the places 1, 5, 9 and so on are taken.
    /// </summary>
    public static TheoryData<string, string> Walks =>
    [
        .. from language in Setting("TOUR_LANGUAGE").DefaultIfEmpty("en")
           from walk in Methods.OrderBy(walk => walk.Key, StringComparer.Ordinal).Where((_, place) => IsOurs(place))
           where walk.Value.GetCustomAttribute<WalkAttribute>()!.Stops.Any(IsWanted)
           select (walk.Key, language),
    ];

    /// <summary>
    /// A share or a choice of stops may leave no walk at all, which skips the test.
    /// </summary>
    [Theory(SkipTestWithoutData = true)]
    [MemberData(nameof(Walks))]
    public void Walk(string name, string language)
    {
        var walk = Methods[name].GetCustomAttribute<WalkAttribute>()!;
        using var tourist = new Tourist(walk.Player, language, Environment.GetEnvironmentVariable("TOUR_PICTURES")) { WantsPictureOf = IsWanted };
        tourist.Watch();
        try
        {
            // Without a prepared player, the walk has to start the game itself.
            if (walk.Player != null)
            {
                tourist.Arrive();
            }

            Methods[name].CreateDelegate<Action<Tourist>>()(tourist);
        }
        catch (Exception error)
        {
            // The tourist is still open here, so the screen can be described and pictured.
            throw new InvalidOperationException($"{error.Message}\n{tourist.DescribeMishap(name)}", error);
        }

        Assert.True(tourist.Findings.Count == 0, string.Join('\n', tourist.Findings));
        // Order doesn't matter, but each stop must be made as often as it is listed, even when
        // only some are wanted.
        Assert.Equal(walk.Stops.Order(), tourist.Stops.Order());
    }

    /// <summary>Where several processes walk side by side, each is told which of how many it is.</summary>
    private static bool IsOurs(int place) => Setting("TOUR_SHARE").Select(int.Parse).ToArray() is not [var share, var shares] || place % shares == share;

    private static bool IsWanted(string stop) => WantedStops.Length == 0 || WantedStops.Any(wanted => stop.StartsWith(wanted, StringComparison.Ordinal));

    private static string[] Setting(string name) => (Environment.GetEnvironmentVariable(name) ?? "").Split(' ', StringSplitOptions.RemoveEmptyEntries);
}
