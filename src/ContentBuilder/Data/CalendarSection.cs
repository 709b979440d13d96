/*
 * Reads live events into the calendar of the draft. EventTypeSection fills draft.EventTypes, and
 * CalendarSection looks the type of an event up there, so the types must be read first. An entry
 * is checked for unknown fields and a doubled name before it is built. Its payloads go from
 * DataNode to JSON, where the data common to all turns is merged with that of each turn, and are
 * stored as text.
 */
using System.Globalization;
using System.Text.Json.Nodes;
using Kelvar.Data;

namespace Kelvar.ContentBuilder.Data;

/// <summary>The ids under which the game knows the kinds of live events.</summary>
public sealed class EventTypeSection : Section
{
    public override string Name => "eventTypes";

    protected override void ReadEntry(DataNode place, string name, DataNode value, ContentDraft draft) =>
        draft.EventTypes[name] = Guid.TryParse(value.Text, out var id) ? id : throw value.Mistake($"Here belongs the id of the class {name}.");
}

/// <summary>Live events: when each comes, and its payload. The file calendar/types.yaml tells how they are written.</summary>
public sealed class CalendarSection : Section
{
    private static readonly string[] Known = ["type", "from", "days", "weeks", "announce", "minlevel", "campaign", "data", "turns"];

    public override string Name => "calendar";

    protected override void ReadEntry(DataNode place, string name, DataNode value, ContentDraft draft)
    {
        // Whatever is left without the known fields is a mistake, and the first of them ends the
        // reading.
        foreach (var (unknown, _) in value.Without(Known).Fields)
        {
            throw unknown.Mistake($"A live event has no field \"{unknown.Text}\". {RecordBinder.Suggest(unknown.Text, Known)}");
        }

        var entries = draft.Content.Calendar.Entries;
        if (entries.Exists(entry => entry.Name == name))
        {
            throw place.Mistake($"There is already a live event named \"{name}\". Rename one of them.");
        }

        draft.PlacesOfEvents[name] = place;

        DataNode Required(string field) => value.Field(field) ?? throw place.Mistake($"The live event \"{name}\" needs \"{field}\".");

        var (kind, from) = (Required("type"), Required("from"));
        // An event starts on a weekday or on a date of the year. If "from" is no weekday it must
        // be a date, and exactly one of Weekday and Date is then filled from it.
        var isWeekly = Enum.TryParse<DayOfWeek>(from.Text, out var weekday);
        // Without weeks, or with an empty list, the event comes in all weeks of the cycle.
        // Otherwise they are sorted and doubles dropped, so 3, 1, 3 becomes 1, 3. A missing
        // campaign falls back to the name of the event.
        entries.Add(new CalendarEntry
        {
            Name = name,
            Kind = kind.RequireText(),
            Type = draft.EventTypes.TryGetValue(kind.RequireText(), out var type)
                ? type
                : throw kind.Mistake($"\"{kind.Text}\" is not among the eventTypes. {RecordBinder.Suggest(kind.Text, draft.EventTypes.Keys)}"),
            Campaign = value.Field("campaign")?.Text ?? name,
            Weekday = isWeekly ? weekday : null,
            Date = isWeekly ? default : ReadDate(from),
            Weeks = value.Field("weeks") is { } weeks && weeks.Elements.Any()
                ? [.. weeks.Elements.Select(week => ReadNumber(week, CalendarEntry.WeeksInCycle)).Distinct().Order()]
                : [.. Enumerable.Range(1, CalendarEntry.WeeksInCycle)],
            Days = ReadNumber(Required("days"), 366),
            DaysAnnounced = value.Field("announce") is { } announce ? ReadNumber(announce, 28) : 0,
            MinLevel = value.Field("minlevel") is { } level ? ReadNumber(level, 100) : 0,
            Turns = [.. ReadTurns(value).Select(payload => payload.ToJsonString())],
        });
    }

    // A year without a leap day, so that the date is one of every year.
    private static DateOnly ReadDate(DataNode from) =>
        DateOnly.TryParseExact($"{from.Text} 2001", "MMMM d yyyy", CultureInfo.InvariantCulture, DateTimeStyles.None, out var date)
            ? date
            : throw from.Mistake("Here belongs a day of the week, as \"Saturday\", or of the year, as \"December 1\".");

    /// <summary>
    /// Zero can't be written. Where 0 is meant, as for announce and minlevel, the field is left
    /// out.
    /// </summary>
    private static int ReadNumber(DataNode number, int most) => RecordBinder.Value(number, typeof(int)) is int read && read >= 1 && read <= most
        ? read
        : throw number.Mistake($"Here belongs a number from 1 to {most}.");

    private static IEnumerable<JsonObject> ReadTurns(DataNode entry)
    {
        // This builds a new object at each call, because Merge writes into the one it is given.
        // With a shared one, the fields of the first turn would turn up in the second.
        JsonObject Common() => entry.Field("data") is { } data ? ReadObject(data) : [];
        // An event without turns still gets one payload, which is empty if there is no data
        // either.
        return entry.Field("turns")?.Elements.ToList() is [_, ..] turns ? turns.Select(turn => Merge(Common(), ReadObject(turn))) : [Common()];
    }

    /// <summary>
    /// The turn wins over the common data, and objects are merged field by field: {a: {x: 1, y: 2}}
    /// with {a: {y: 3}} gives {a: {x: 1, y: 3}}. Lists are replaced whole. The copies are needed
    /// because a JsonNode can't have two parents.
    /// </summary>
    private static JsonObject Merge(JsonObject common, JsonObject turn)
    {
        foreach (var (key, value) in turn)
        {
            common[key] = common[key] is JsonObject below && value is JsonObject above ? Merge(below, above).DeepClone() : value?.DeepClone();
        }

        return common;
    }

    private static JsonObject ReadObject(DataNode node) =>
        new(node.Fields.Select(field => KeyValuePair.Create(field.Name.RequireText(), (JsonNode?)ReadValue(field.Value))));

    /// <summary>
    /// The order of the cases matters. Quoted text comes before yes, no and numbers, so "yes" in
    /// quotes stays text. Whole numbers come before decimals, so 2 stays 2, while 2.0 is multiplied
    /// by Scale and cut to a whole number.
    /// </summary>
    private static JsonNode ReadValue(DataNode node) => node switch
    {
        { HasFields: true } => ReadObject(node),
        { IsList: true } => new JsonArray([.. node.Elements.Select(ReadValue)]),
        { IsQuoted: true } or { Text: null } => node.Text ?? "",
        { Text: "yes" or "true" } => true,
        { Text: "no" or "false" } => false,
        _ when long.TryParse(node.Text, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out var whole) => whole,
        _ when decimal.TryParse(node.Text, NumberStyles.AllowLeadingSign | NumberStyles.AllowDecimalPoint, CultureInfo.InvariantCulture, out var real) =>
            (long)(real * Ombrel.LiveOps.Serialization.LegacyDoubleConverter.Scale),
        _ => node.Text,
    };
}
