/*
 * Answers typed lookups on the raw configuration. Scalars go through TryGetString and are then
 * parsed from text, so 5 and "5" read alike, while sections are deserialized anew on each call.
 * Only the section name of a type is cached.
 */
using System.Collections.Concurrent;
using System.Diagnostics.CodeAnalysis;
using System.Globalization;
using System.Reflection;
using System.Text.Json;
using System.Text.Json.Nodes;
using Ombrel.Support;

namespace OmbrelNet.Framework.Implementation;

[Service(typeof(IConfiguration))]
[method: Inject]
public sealed class Configuration(IConfigurationLoader loader) : IConfiguration
{
    /// <summary>
    /// Without a configuration the lookups work on an empty object and report their keys as
    /// missing.
    /// </summary>
    private readonly JsonObject _raw = loader.RawConfiguration ?? [];
    private readonly ConcurrentDictionary<Type, string> _sections = new();

    public bool TryGetString(string key, [NotNullWhen(true)] out string? value)
    {
        // A missing key and a JSON null both give null. An empty text is a found value, and an
        // object or array makes ToText throw.
        value = string.IsNullOrEmpty(key) ? null : _raw.ToText(key);
        return value is not null;
    }

    public bool TryGetInteger(string key, out int value)
    {
        TryGetString(key, out var text);
        // A missing key leaves the text null, which fails to parse like "1.5" does.
        return int.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out value);
    }

    public bool TryGetDouble(string key, out double value)
    {
        TryGetString(key, out var text);
        // The comma is a group separator in the invariant culture, so "1,500" reads as 1500.
        return double.TryParse(text, NumberStyles.Any, CultureInfo.InvariantCulture, out value);
    }

    public bool TryGetBoolean(string key, out bool value)
    {
        TryGetString(key, out var text);
        return bool.TryParse(text, out value);
    }

    public bool TryGetObject(Type type, string key, [NotNullWhen(true)] out object? value)
    {
        value = null;
        if (string.IsNullOrEmpty(key) || _raw[key] is not { } section)
        {
            return false;
        }

        try
        {
            value = section.Deserialize(type, JsonDefaults.Options);
        }
        catch (JsonException)
        {
            // A section of another shape counts as missing.
        }

        return value is not null;
    }

    public bool TryGetObject(Type type, [NotNullWhen(true)] out object? value) =>
        TryGetObject(type, _sections.GetOrAdd(type, GetSection), out value);

    /// <summary>
    /// The mark is not inherited, so a derived class without its own is looked up by its own class
    /// name.
    /// </summary>
    private static string GetSection(Type type) =>
        type.GetCustomAttribute<ConfigurationAttribute>() is { Name.Length: > 0 } mark ? mark.Name : type.Name;
}
