using System.Globalization;
using System.Text.Json.Nodes;

namespace Kelvar.Data;

/// <summary>A live event that comes again and again: on a day of the week, or on a day of the year.</summary>
public sealed class CalendarEntry
{
    /// <summary>The weeks are counted from 1 to this, and then from 1 again.</summary>
    public const int WeeksInCycle = 4;

    /// <summary>Stands in a payload for the number of the week or the year, so that each occurrence has ids of its own.</summary>
    public const string RoundMark = "{round}";

    private const long Day = 24 * 60 * 60 * 1000;
    private const long Week = 7 * Day;

    /// <summary>Events begin and end at this hour UTC, at which the game looks for new quests.</summary>
    private const int ChangeHour = 14;

    private static readonly long FirstMonday = new DateTimeOffset(1970, 1, 5, ChangeHour, 0, 0, TimeSpan.Zero).ToUnixTimeMilliseconds();

    public required string Name { get; init; }

    /// <summary>The name of the game's class for it.</summary>
    public required string Kind { get; init; }

    /// <summary>The id of that class.</summary>
    public required Guid Type { get; init; }

    /// <summary>Events of one campaign that begin in the same week belong together.</summary>
    public required string Campaign { get; init; }

    /// <summary>None for an event that comes once a year.</summary>
    public DayOfWeek? Weekday { get; init; }

    /// <summary>The weeks of the cycle in which it begins, in ascending order.</summary>
    public int[] Weeks { get; init; } = [.. Enumerable.Range(1, WeeksInCycle)];

    /// <summary>The first day of a yearly event. The year doesn't count.</summary>
    public DateOnly Date { get; init; }

    public required int Days { get; init; }

    /// <summary>For so many days before it begins, players hear of it already.</summary>
    public int DaysAnnounced { get; init; }

    /// <summary>Players below it hear nothing of the event.</summary>
    public int MinLevel { get; init; }

    /// <summary>The payloads as JSON. The occurrences take them in turn.</summary>
    public required List<string> Turns { get; init; }

    internal IEnumerable<LiveEvent> Between(long from, long to)
    {
        var (length, lead) = (Days * Day, DaysAnnounced * Day);
        for (var round = Math.Max(RoundAt(from - length) - 1, 0); StartOf(round) - lead <= to; round++)
        {
            if (StartOf(round) + length > from && CountBefore(round) is { } count)
            {
                yield return new LiveEvent(this, round, StartOf(round), StartOf(round) + length, count % Turns.Count);
            }
        }
    }

    internal JsonObject PayloadOf(int turn, int round) =>
        JsonNode.Parse(Turns[turn].Replace(RoundMark, round.ToString(CultureInfo.InvariantCulture), StringComparison.Ordinal))!.AsObject();

    private int RoundAt(long time) => Weekday == null ? DateTimeOffset.FromUnixTimeMilliseconds(time).Year : (int)((time - FirstMonday) / Week);

    private long StartOf(int round) => Weekday is { } day
        ? FirstMonday + (round * Week) + (((int)day + 6) % 7 * Day)
        : new DateTimeOffset(round, Date.Month, Date.Day, ChangeHour, 0, 0, TimeSpan.Zero).ToUnixTimeMilliseconds();

    /// <summary>How often it has come before a round; none when it doesn't come in that one.</summary>
    private int? CountBefore(int round) => Weekday == null ? round
        : Array.IndexOf(Weeks, (round % WeeksInCycle) + 1) is >= 0 and var place ? (round / WeeksInCycle * Weeks.Length) + place
        : null;
}
