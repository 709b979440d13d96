/*
 * Gives JSON values declared as object enough information to be rebuilt. Write serializes by the
 * runtime type and adds its name to objects and lists, and Read looks that name up through
 * CacheableTypes, which throws for a type it does not allow.
 */
using System.Text.Json;
using System.Text.Json.Nodes;
using System.Text.Json.Serialization;

namespace OmbrelNet.Framework.Implementation;

/// <summary>Writes values of unknown type together with the name of their type, and makes them anew from it.</summary>
internal sealed class TypedObjectConverter : JsonConverter<object>
{
    private const string TypeName = "$type";
    private const string Values = "$values";

    public override void Write(Utf8JsonWriter writer, object value, JsonSerializerOptions options)
    {
        var node = JsonSerializer.SerializeToNode(value, value.GetType(), options);
        if (node is JsonArray array)
        {
            // A JSON array has no place for a name, so a list of 1 and 2 becomes an object with
            // $type and, under $values, [1,2].
            node = new JsonObject { [Values] = array };
        }

        if (node is JsonObject typed)
        {
            typed.Insert(0, TypeName, CacheableTypes.GetName(value.GetType()));
        }

        node!.WriteTo(writer, options);
    }

    public override object? Read(ref Utf8JsonReader reader, Type typeToConvert, JsonSerializerOptions options)
    {
        var node = JsonNode.Parse(ref reader);
        if (node is not JsonObject typed)
        {
            return ReadSimple(node);
        }

        var type = CacheableTypes.Find(typed[TypeName]?.GetValue<string>());
        // The name must go before deserializing, or a dictionary would take it for one of its
        // entries.
        typed.Remove(TypeName);
        return (typed.TryGetPropertyValue(Values, out var array) ? array : typed).Deserialize(type, options);
    }

    /// <summary>
    /// Simple values carry no type name, so an int 5 comes back as a long and a DateTimeOffset as a
    /// string.
    /// </summary>
    private static object? ReadSimple(JsonNode? node) => node?.GetValueKind() switch
    {
        null => null,
        JsonValueKind.True => true,
        JsonValueKind.False => false,
        JsonValueKind.String => node.GetValue<string>(),
        JsonValueKind.Number when node.AsValue().TryGetValue<long>(out var integer) => integer,
        JsonValueKind.Number => node.GetValue<double>(),
        _ => throw new JsonException("A cached list must name its type."),
    };
}
