using System.Text.Json.Nodes;

namespace Kelvar.Data;

/// <summary>One occurrence of a live event. Times are Unix milliseconds; the end doesn't belong to it any more.</summary>
/// <param name="Round">The number of its week, or its year.</param>
/// <param name="Turn">Which of the entry's payloads it has.</param>
public sealed record LiveEvent(CalendarEntry Entry, int Round, long Start, long End, int Turn)
{
    /// <summary>No other occurrence has it, so what a player has done in this one can be kept under it.</summary>
    public string Id => $"{Entry.Name} {Round}";

    /// <summary>The payload, as the game gets it.</summary>
    public JsonObject Data => field ??= Entry.PayloadOf(Turn, Round);

    /// <summary>The name in a reference to content, which reads "name|database".</summary>
    public static string NameIn(JsonNode? reference) => ((string?)reference ?? "").Split('|')[0];
}
