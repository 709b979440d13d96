/*
 * Parses the payloads of the calendar's entries as JSON, gathers the strings in them and yields a
 * reason for a "name|database" that leads to no entity, be it the name or the database that is
 * unknown.
 */
using System.Text.Json.Nodes;
using Kelvar.Data;

namespace Kelvar.ContentBuilder.Data.Checks;

/// <summary>What a live event names as "name|database" exists. The game would leave the event out without a word.</summary>
public sealed class CalendarRule : Rule
{
    public override IEnumerable<(Entity? Entry, string Reason)> Check(GameContent content) =>
        from entry in content.Calendar.Entries
        from payload in entry.Turns
        from text in TextsIn(JsonNode.Parse(payload))
        where text.Split('|') is [var name, var key] && content.Databases.FirstOrDefault(database => database.Key == key)?.GetEntityByName(name) is null
        select ((Entity?)null, $"The live event \"{entry.Name}\" names \"{text}\", which does not exist.");

    /// <summary>
    /// Goes down through objects and lists to any depth. Field names are not looked at, and
    /// numbers, booleans and null give nothing.
    /// </summary>
    private static IEnumerable<string> TextsIn(JsonNode? node) => node switch
    {
        JsonObject fields => fields.SelectMany(field => TextsIn(field.Value)),
        JsonArray list => list.SelectMany(TextsIn),
        JsonValue value when value.TryGetValue<string>(out var text) => [text],
        _ => [],
    };
}
