using Zodireru.Toolbox;

namespace Kelvar.LocalServices.Features;

/// <summary>A player whom the computer runs. All of this follows from the seed; times are Unix milliseconds.</summary>
public sealed class Neighbour
{
    private const long Day = TimeSpan.MillisecondsPerDay;

    /// <summary>How much earlier or later than usual a visit may begin.</summary>
    private const long Leeway = 45 * TimeSpan.MillisecondsPerMinute;

    public required long Id { get; init; }

    /// <summary>0 for the strongest of all.</summary>
    public required int Place { get; init; }

    /// <summary>From 0 for the weakest to 1 for the strongest.</summary>
    public required double Strength { get; init; }

    public required string GamerId { get; init; }

    public required int IconId { get; init; }

    public required int Level { get; init; }

    public required bool IsVip { get; init; }

    /// <summary>How much this one does, compared with the others: from a half to one and a half.</summary>
    public required double Zeal { get; init; }

    /// <summary>The time of day at which the daily visit usually begins.</summary>
    public required long UsualArrival { get; init; }

    public required long VisitLength { get; init; }

    public required int Seed { get; init; }

    /// <summary>The same dice for the same purpose and number, on every machine and at every start.</summary>
    public Random Dice(string purpose, long number = 0) => Neighbourhood.Dice(Seed, purpose, number);

    /// <param name="day">Counted from 1970.</param>
    public (long From, long To) VisitOn(long day)
    {
        var from = (day * Day) + UsualArrival + Dice("visit", day).NextInt64(-Leeway, Leeway);
        return (from, from + VisitLength);
    }

    public bool IsOnline(long time) => VisitsAround(time).Any(visit => visit.From <= time && time < visit.To);

    /// <summary>When this one next comes or goes.</summary>
    public long NextChange(long time) => VisitsAround(time).SelectMany(visit => (long[])[visit.From, visit.To]).First(change => change > time);

    /// <summary>The times of some doing, after the one time and up to the other, all of them during visits.</summary>
    /// <param name="timesADay">On average.</param>
    public IEnumerable<Deed> Deeds(string kind, double timesADay, long after, long until)
    {
        for (var day = (after / Day) - 1; timesADay > 0 && day <= (until / Day) + 1; day++)
        {
            var (dice, visit) = (Dice(kind, day), VisitOn(day));
            for (var left = (int)(timesADay + dice.NextDouble()); left > 0; left--)
            {
                if (dice.NextInt64(visit.From, visit.To) is var time && time > after && time <= until)
                {
                    yield return new Deed(this, kind, time);
                }
            }
        }
    }

    private IEnumerable<(long From, long To)> VisitsAround(long time) => Enumerable.Range(-1, 4).Select(shift => VisitOn((time / Day) + shift));
}

/// <summary>One thing that a neighbour does.</summary>
public sealed record Deed(Neighbour Doer, string Kind, long Time)
{
    /// <summary>For all that is left to chance in it.</summary>
    public Random Dice => field ??= Doer.Dice(Kind, Time);
}
