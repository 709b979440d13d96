using System.Text.Json;

namespace Kelvar.Data;

/// <summary>
/// The schedule of all live events. It has no end and no state: what is on follows from the date alone. Only the server has it;
/// players are told the occurrences. Times are Unix milliseconds.
/// </summary>
public sealed class LiveCalendar
{
    public List<CalendarEntry> Entries { get; init; } = [];

    public static LiveCalendar Read(byte[] packed) => JsonSerializer.Deserialize<LiveCalendar>(packed)!;

    public byte[] Pack() => JsonSerializer.SerializeToUtf8Bytes(this);

    /// <summary>The events of a kind that have begun and are not over.</summary>
    /// <param name="kind">The name of the game's class for them, such as "BreedingEventV2".</param>
    public IEnumerable<LiveEvent> Running(long now, string kind) =>
        Entries.Where(entry => entry.Kind == kind).SelectMany(entry => entry.Between(now, now)).Where(live => live.Start <= now);

    /// <summary>Everything that players hear of at some moment from the one time to the other, both included.</summary>
    public IEnumerable<LiveEvent> Between(long from, long to) => Entries.SelectMany(entry => entry.Between(from, to));
}
