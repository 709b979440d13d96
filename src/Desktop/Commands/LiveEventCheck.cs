using System.Runtime.Serialization;
using System.Text.Json;
using System.Text.Json.Nodes;
using Kelvar.ContentBuilder;
using Kelvar.ContentBuilder.Data;
using Kelvar.Data;
using Ombrel.Brimlo;
using Ombrel.LiveOps.Serialization;

namespace Kelvar.Desktop.Commands;

/// <summary>The game can read every live event of the calendar, and passes over nothing that is written there.</summary>
internal sealed class LiveEventCheck : IContentCheck
{
    public string What => "live events";

    public IEnumerable<string> FindMistakes(string contentFolder)
    {
        BrimloController.RegisterBrimloTypeConverters();
        return from entry in DataCompiler.Compile(ContentBuild.FilesOf(contentFolder, new DataKind())).Content.Calendar.Entries
               from mistake in entry.Turns.SelectMany(payload => Check(entry, payload)).Distinct()
               select $"{contentFolder}/data/calendar: {entry.Name}: {mistake}";
    }

    private static IEnumerable<string> Check(CalendarEntry entry, string payload)
    {
        var fields = JsonNode.Parse(payload.Replace(CalendarEntry.RoundMark, "1"))!.AsObject();
        try
        {
            return BrimloHelper.CreateEvent(entry.Type, entry.Name, fields) is { } read
                ? CheckFields(read.GetType(), fields)
                : [$"The game has no class with the id of {entry.Kind}."];
        }
        catch (SerializationException mistake)
        {
            return [mistake.Message];
        }
    }

    private static IEnumerable<string> CheckFields(Type type, JsonObject payload)
    {
        var known = LiveEventFields.Of(type).ToDictionary(field => field.Id);
        return payload.SelectMany(written => known.TryGetValue(written.Key, out var field)
            ? CheckField(field, written.Value)
            : [$"{type.Name} has no field \"{written.Key}\". {RecordBinder.Suggest(written.Key, known.Keys)}"]);
    }

    private static IEnumerable<string> CheckField(ConfigurableFieldInformation field, JsonNode? value) => value switch
    {
        JsonArray list => list.SelectMany(element => CheckField(field, element)),
        JsonObject part when field.SimplifiedType == SimplifiedType.SerializableTemplate => CheckFields(field.ItemType, part),
        JsonValue single when !IsAllowed(field, single) => [$"\"{field.Id}\" can't be {single.ToJsonString()}."],
        _ => [],
    };

    private static bool IsAllowed(ConfigurableFieldInformation field, JsonValue value) => field.Attributes.All(attribute => attribute switch
    {
        RangeAttribute range when value.GetValueKind() == JsonValueKind.Number => (double)value >= range.Min && (double)value <= range.Max,
        RegexAttribute regex => regex.Expression.IsMatch(value.ToString()),
        _ => true,
    });
}
