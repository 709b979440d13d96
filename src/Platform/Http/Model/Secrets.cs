using System.Text;
using System.Text.Json;
using System.Text.Json.Nodes;
using System.Text.RegularExpressions;

namespace OmbrelNet.Framework;

/// <summary>
/// Takes what would let somebody in out of everything that people get to read: logs, errors, spans and debug events. It is
/// known by the name under which it travels.
/// </summary>
public static partial class Secrets
{
    private const string Hidden = "(hidden)";

    [GeneratedRegex("token|secret|cookie|uuid|authorization|password|signature", RegexOptions.IgnoreCase)]
    private static partial Regex SecretName { get; }

    [GeneratedRegex("(?<=^|[?&])(?<name>[^?&=]*)=[^&]*")]
    private static partial Regex QueryPart { get; }

    [GeneratedRegex("(?<=://)[^/?]*@")]
    private static partial Regex UserAndPassword { get; }

    /// <summary>Whether a command of the game server carries one: the logins, those about credentials, and two that bring tokens.</summary>
    public static bool AreInCommand(string? command) => command is ['c', '.', 'l' or 'e', ..] or "c.gtk" or "c.jrf";

    public static string HideInAddress(string address) => QueryPart.Replace(
        UserAndPassword.Replace(address, ""),
        static part => part.Groups["name"].Value is var name && SecretName.IsMatch(name) ? $"{name}={Hidden}" : part.Value);

    public static Dictionary<string, string> HideInHeaders(IReadOnlyDictionary<string, string>? headers) =>
        headers?.ToDictionary(static header => header.Key, static header => SecretName.IsMatch(header.Key) ? Hidden : header.Value) ?? [];

    /// <summary>Commands and their answers are JSON objects. Files pass as they are.</summary>
    public static byte[]? HideInBody(byte[]? body)
    {
        if (body == null || body.AsSpan().TrimStart(" \t\r\n\uFEFF"u8) is not [(byte)'{', ..] json)
        {
            return body;
        }

        try
        {
            return Encoding.UTF8.GetBytes(Hide(JsonNode.Parse(json))!.ToJsonString(JsonDefaults.Options));
        }
        catch (Exception error) when (error is JsonException or ArgumentException or InvalidOperationException)
        {
            // What cannot be read cannot be sorted either.
            return Encoding.UTF8.GetBytes(Hidden);
        }
    }

    /// <summary>Changes the tree itself.</summary>
    public static JsonNode? Hide(JsonNode? node)
    {
        foreach (var item in node as JsonArray ?? [])
        {
            Hide(item);
        }

        foreach (var (name, value) in (node as JsonObject ?? []).ToArray())
        {
            if (SecretName.IsMatch(name))
            {
                node![name] = Hidden;
            }
            else if (name == nameof(IHttpRequest.Query) && value is JsonValue query)
            {
                node![name] = HideInAddress(query.ToString());
            }
            else
            {
                Hide(value);
            }
        }

        return node;
    }
}
