using System.Collections.Concurrent;
using System.Text.Json.Nodes;

namespace OmbrelNet.Framework;

/// <summary>
/// Values that the host of the program sets over those of the packaged configuration, such as the port of a server that
/// it has just started, or a secret that no package may hold. Set before the framework starts.
/// </summary>
public static class ConfigurationOverrides
{
    private static readonly ConcurrentDictionary<string, JsonNode> Values = new();

    public static void Set(string key, JsonNode value) => Values[key] = value;

    public static void Clear() => Values.Clear();

    internal static void ApplyTo(JsonObject configuration)
    {
        foreach (var (key, value) in Values)
        {
            configuration[key] = value.DeepClone();
        }
    }
}
