using System.Text;
using System.Text.Json;
using System.Text.Json.Nodes;
using System.Text.Json.Serialization.Metadata;
using OmbrelNet.Framework;

namespace OmbrelNet.WebServices;

/// <content>How answers are read.</content>
public static partial class RequestHelper
{
    private static readonly UTF8Encoding StrictUtf8 = new(encoderShouldEmitUTF8Identifier: false, throwOnInvalidBytes: true);
    private static readonly JsonSerializerOptions Reading = new(JsonDefaults.Options) { TypeInfoResolver = new DefaultJsonTypeInfoResolver() };

    public static object? Deserialize(byte[] data, Type type)
    {
        if (data.Length == 0)
        {
            throw new InvalidDataException("Response data is empty.");
        }

        using var reader = new StreamReader(new MemoryStream(data), StrictUtf8, detectEncodingFromByteOrderMarks: true);
        var tree = JsonNode.Parse(reader.ReadToEnd(), documentOptions: new JsonDocumentOptions { AllowDuplicateProperties = false });
        DropNulls(tree, Reading.GetTypeInfo(type));
        return tree.Deserialize(type, Reading);
    }

    /// <summary>A member of a record that is null counts as absent and keeps its default. Documents of players stay as they are.</summary>
    private static void DropNulls(JsonNode? node, JsonTypeInfo type)
    {
        if (node is JsonArray list && type.ElementType is { } itemType)
        {
            foreach (var item in list)
            {
                DropNulls(item, Reading.GetTypeInfo(itemType));
            }
        }
        else if (node is JsonObject members && type.Kind == JsonTypeInfoKind.Object)
        {
            foreach (var (name, value) in members.ToArray())
            {
                if (value == null)
                {
                    members.Remove(name);
                }
                else if (type.Properties.FirstOrDefault(known => known.Name.Equals(name, StringComparison.OrdinalIgnoreCase)) is { } member)
                {
                    DropNulls(value, Reading.GetTypeInfo(member.PropertyType));
                }
            }
        }
    }
}
