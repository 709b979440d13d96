/*
 * Turns calendar events into the ScheduledEvent objects that LiveEventsHandler answers with.
 * ToScheduled copies the fixed fields and hands the event's JSON data to ToMap, which calls
 * ToValue for each field; the two call each other until objects and arrays of any depth are plain
 * maps and lists.
 */
using System.Text.Json;
using System.Text.Json.Nodes;
using Kelvar.Data;
using Ombrel.Brimlo;
using OmbrelNet.GameServer;

namespace Kelvar.LocalServices.Features;

/// <summary>Puts the events of the calendar into the form in which they travel.</summary>
public static class Schedules
{
    public static ScheduledEvent ToScheduled(this LiveEvent live) => new()
    {
        Start = live.Start,
        End = live.End,
        TrackingId = $"CPG_{live.Entry.Campaign}/{live.Id}/{live.Entry.Kind}",
        Name = live.Id,
        Type = live.Entry.Type,
        Data = ToMap(live.Data),
        Revision = 1,
        TemporalName = $"{live.Entry.Campaign} {live.Round}",
    };

    private static GameServerMap ToMap(JsonObject fields)
    {
        var map = new GameServerMap();
        foreach (var (key, value) in fields)
        {
            map[key] = ToValue(value!);
        }

        return map;
    }

    /// <summary>
    /// Whole numbers only: a fraction such as 1.5 makes the cast to long throw. What is left over
    /// is read as a boolean.
    /// </summary>
    private static object ToValue(JsonNode node) => node.GetValueKind() switch
    {
        JsonValueKind.Object => ToMap(node.AsObject()),
        JsonValueKind.Array => node.AsArray().Select(element => ToValue(element!)).ToList(),
        JsonValueKind.Number => (long)node,
        JsonValueKind.String => (string)node!,
        _ => (object)(bool)node,
    };
}
