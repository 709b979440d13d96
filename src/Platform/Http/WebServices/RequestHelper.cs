using System.Globalization;
using System.Security.Cryptography;
using System.Text;
using System.Text.Encodings.Web;
using System.Text.Json;
using System.Text.Json.Nodes;
using System.Text.Json.Serialization;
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
}
