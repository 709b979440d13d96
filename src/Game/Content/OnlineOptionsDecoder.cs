using System.Text.Json;
using Kelvar.Engine;

namespace Kelvar.Data.OnlineOptions;

/// <summary>Turns the texts of the online options into the configuration of the running game.</summary>
public static class OnlineOptionsDecoder
{
    private static readonly Dictionary<string, Func<string, Action>> ParseActions = new()
    {
        [ServedContent.EnvironmentOption] = text => Read<OrvaneEnvironmentConfig>(text, config => OrvaneConfig.OrvaneEnvConfig = config),
        [ServedContent.ConfigOption] = text =>
        {
            var config = Parse<OrvaneConfig>(text);
            return () => OrvaneConfig.LoadedConfig = config;
        },
        [ServedContent.AvailabilityOption] = text => Read<AvailabilityConfig>(text, config => AvailabilityConfig.Config = config),
    };

    /// <summary>The options that the game reads, in this order.</summary>
    public static IReadOnlyCollection<string> Keys => ParseActions.Keys;

    /// <summary>
    /// Reads the options, on any thread, and gives what publishes them on the main thread. One that cannot be read leaves the earlier
    /// configuration in force.
    /// </summary>
    public static Action Decode(IEnumerable<(string Key, string Value)> options)
    {
        Action publish = () => { };
        foreach (var (key, value) in options)
        {
            try
            {
                publish += ParseActions.GetValueOrDefault(key)?.Invoke(value);
            }
            catch (Exception damage) when (damage is JsonException or ThriftException or FormatException or InvalidDataException or KeyNotFoundException)
            {
                Log.Error($"The online option {key} cannot be read and stays as it was. {damage.Message}");
            }
        }

        return publish;
    }

    /// <summary>Reads the binary form of a record, or its JSON form where a server still sends that.</summary>
    public static T Parse<T>(string inputString) where T : IRecord, new()
    {
        using var json = JsonDocument.Parse(inputString);
        return json.RootElement.TryGetProperty("content", out _)
            ? SerializationUtils.DeserializedFromTruncatedServerBinary<T>(inputString)
            : SerializationUtils.DeserializeFromObjectJson<T>(inputString);
    }

    private static Action Read<T>(string text, Action<T> publish)
    {
        var config = SerializationUtils.DeserializeFromObjectJson<T>(text);
        return () => publish(config);
    }
}
