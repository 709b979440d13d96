using System.Globalization;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace OmbrelNet.Framework;

/// <summary>Reads values of the raw configuration, where a number may be written as one or as a text.</summary>
public static class JsonObjectExtensions
{
    /// <summary>The value as text; none for a missing key.</summary>
    public static string? ToText(this JsonObject config, string key) => config[key] switch
    {
        null => null,
        JsonValue value => value.GetValueKind() switch
        {
            JsonValueKind.True => bool.TrueString,
            JsonValueKind.False => bool.FalseString,
            _ => value.ToString(),
        },
        _ => throw new InvalidCastException($"The value of \"{key}\" in the configuration must be a text, a number or a boolean."),
    };

    /// <summary>None for what is missing or no whole number.</summary>
    public static int? ToNullableInteger(this JsonObject config, string key) =>
        int.TryParse(config.ToText(key), NumberStyles.Integer, CultureInfo.InvariantCulture, out var value) ? value : null;

    public static int ToInteger(this JsonObject config, string key) => config.ToNullableInteger(key) ?? 0;

    /// <summary>Whole milliseconds as a duration.</summary>
    public static TimeSpan? ToTimeSpan(this JsonObject config, string key) =>
        config.ToNullableInteger(key) is { } milliseconds ? TimeSpan.FromMilliseconds(milliseconds) : null;

    public static bool? ToNullableBoolean(this JsonObject config, string key) =>
        bool.TryParse(config.ToText(key), out var value) ? value : null;

    /// <summary>The member with that number, named or not.</summary>
    public static T ToEnum<T>(this JsonObject config, string key)
        where T : struct, Enum => (T)Enum.ToObject(typeof(T), config.ToInteger(key));
}
