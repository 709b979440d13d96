using System.Diagnostics;
using System.Globalization;

namespace Kelvar.Game.Tests.Journeys;

/// <summary>A new account in the hands of a simple player. "./test journey" chooses how many days, how often a day, and with which seed.</summary>
public sealed class JourneyTests(ITestOutputHelper output)
{
    [Fact]
    public void A_new_player_gets_on()
    {
        var (days, seed, watch) = (Setting("JOURNEY_DAYS", 0), Setting("JOURNEY_SEED", 1), Stopwatch.StartNew());
        using var journey = new Journey(seed, Setting("JOURNEY_SITTINGS", 3), line => output.WriteLine($"{watch.Elapsed:mm\\:ss} {line}"));
        try
        {
            (days == 0 ? journey.PlayFirstHour : (Action)(() => journey.PlayDays(days)))();
        }
        catch (Exception error)
        {
            // Between two sittings there is no game that could be described.
            output.WriteLine($"{error}");
            throw new InvalidOperationException($"{error.Message}\n{(Startup.AppIsBound ? journey.Describe() : "")}\n{journey.DescribeMishap()}", error);
        }

        output.WriteLine(journey.Describe());
    }

    private static int Setting(string name, int usual) =>
        Environment.GetEnvironmentVariable(name) is { Length: > 0 } value ? int.Parse(value, CultureInfo.InvariantCulture) : usual;
}
