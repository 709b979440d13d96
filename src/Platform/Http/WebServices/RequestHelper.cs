using System.Collections;
using System.Globalization;
using System.Net;
using System.Reflection;
using System.Security.Cryptography;
using System.Text;
using System.Text.Encodings.Web;
using System.Text.Json;
using System.Text.Json.Nodes;
using System.Text.Json.Serialization;
using System.Text.Json.Serialization.Metadata;
using System.Text.RegularExpressions;
using OmbrelNet.Framework;

namespace OmbrelNet.WebServices;

/// <summary>How commands are written for the web services, and how they are proved.</summary>
public static partial class RequestHelper
{
    private static readonly JsonSerializerOptions Writing = new()
    {
        PropertyNamingPolicy = JsonNamingPolicy.CamelCase,
        DefaultIgnoreCondition = JsonIgnoreCondition.WhenWritingNull,
        Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping,
    };

    private static readonly UTF8Encoding StrictUtf8 = new(encoderShouldEmitUTF8Identifier: false, throwOnInvalidBytes: true);
    private static readonly JsonSerializerOptions Reading = new(JsonDefaults.Options) { TypeInfoResolver = new DefaultJsonTypeInfoResolver() };

    public static JsonObject ToJObject(object body) => JsonSerializer.SerializeToNode(body, body.GetType(), Writing)!.AsObject();

    public static byte[] Serialize(JsonObject body) => Encoding.UTF8.GetBytes(body.ToJsonString(Writing));

    /// <summary>Proves a command: only who knows the shared text can make it, and it is good for this content and time alone.</summary>
    public static string MakeHash(
        HttpMethod method, string command, IEnumerable<KeyValuePair<string, string>> parameters, JsonNode? body, string integrityText, long time)
    {
        var text = new StringBuilder();
        WriteValues(text, body);
        text.Append(command);
        foreach (var (_, value) in parameters.OrderBy(static part => part.Key, StringComparer.Ordinal))
        {
            text.Append(value);
        }

        text.Append(method.ToWireName()).Append(integrityText).Append(CultureInfo.InvariantCulture, $"{time}");
        return Convert.ToHexStringLower(MD5.HashData(Encoding.UTF8.GetBytes(text.ToString())));
    }

    private static void WriteValues(StringBuilder text, JsonNode? node)
    {
        switch (node)
        {
            case JsonObject map:
                foreach (var (_, value) in map.OrderBy(static member => member.Key, StringComparer.Ordinal))
                {
                    WriteValues(text, value);
                }

                break;
            case JsonArray list:
                foreach (var item in list)
                {
                    WriteValues(text, item);
                }

                break;
            default:
                text.Append(node);
                break;
        }
    }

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

    [GeneratedRegex("{.+?}", RegexOptions.Singleline)]
    private static partial Regex PathParameter { get; }

    public static RequestFieldInfo GetRequestFieldInfo(object body, PropertyInfo field) => new(
        field.GetCustomAttribute<JsonPropertyNameAttribute>()?.Name ?? Writing.PropertyNamingPolicy!.ConvertName(field.Name),
        field.GetValue(body),
        field.GetCustomAttribute<JsonIgnoreAttribute>()?.Condition switch
        {
            JsonIgnoreCondition.Always => RequestFieldInfo.Inclusion.Ignorable,
            JsonIgnoreCondition.WhenWritingNull => RequestFieldInfo.Inclusion.Optional,
            JsonIgnoreCondition.Never => RequestFieldInfo.Inclusion.Nullable,
            _ => RequestFieldInfo.Inclusion.Required,
        });

    public static SortedDictionary<string, string> GetParameters(object request)
    {
        ArgumentNullException.ThrowIfNull(request);
        var parameters = new SortedDictionary<string, string>(StringComparer.Ordinal);
        foreach (var field in request.GetType().GetProperties().Select(property => GetRequestFieldInfo(request, property)))
        {
            if (field is not ({ NullTreatment: RequestFieldInfo.Inclusion.Ignorable } or { NullTreatment: RequestFieldInfo.Inclusion.Optional, Value: null }))
            {
                parameters[field.Name] = ToQueryText(field.Value);
            }
        }

        return parameters;
    }

    /// <summary>Takes the parameters that the command names in braces out of the map. Each stays one step of the path, whatever it holds.</summary>
    public static string ReplacePathParameters(string command, IDictionary<string, string> parameters) => PathParameter.Replace(command, match =>
    {
        var name = match.Value[1..^1];
        var value = parameters[name];
        parameters.Remove(name);
        return value is "." or ".." ? throw new ArgumentException($"\"{value}\" cannot stand for {name} in an address.") : Uri.EscapeDataString(value);
    });

    public static string AddQueryParameters(string command, IReadOnlyCollection<KeyValuePair<string, string>> parameters) => parameters.Count == 0
        ? command
        : $"{command}?{string.Join('&', parameters.Select(static part => $"{WebUtility.UrlEncode(part.Key)}={WebUtility.UrlEncode(part.Value)}"))}";

    private static string ToQueryText(object? value) => value switch
    {
        null => "null",
        string text => text,
        IEnumerable items => string.Join(',', items.OfType<object>().Select(ToQueryText)),
        _ => Convert.ToString(value, CultureInfo.InvariantCulture)!,
    };
}

/// <summary>One member of a command's content, as it goes into an address.</summary>
public readonly record struct RequestFieldInfo(string Name, object? Value, RequestFieldInfo.Inclusion NullTreatment)
{
    public enum Inclusion
    {
        Required = 0,

        /// <summary>Left out while it has no value; the others then read "null".</summary>
        Optional = 1,
        Nullable = 2,

        /// <summary>Never sent.</summary>
        Ignorable = 3,
    }
}
