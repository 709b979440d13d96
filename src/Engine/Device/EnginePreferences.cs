/*
 * Keeps one JSON object in memory, loaded from the data folder at first use. Getters and setters
 * work on that object alone, and Save writes it out as a whole.
 */
using System.Text.Json.Nodes;

namespace Kelvar.Engine;

/// <summary>Small values that belong to this device, whoever plays on it. They are at hand at once and on disk after <see cref="Save"/>.</summary>
public static class EnginePreferences
{
    private const string FileName = "Device.json";

    /// <summary>
    /// The path is kept with the values because the data folder can be set anew: the next access
    /// then loads from the new place, and changes not saved before are dropped.
    /// </summary>
    private static (string Path, JsonObject Values)? _open;

    private static string CurrentPath => Path.Combine(Device.PersistentDataPath, FileName);

    private static JsonObject Values
    {
        get
        {
            if (_open?.Path != CurrentPath)
            {
                _open = (CurrentPath, Read(CurrentPath));
            }

            return _open.Value.Values;
        }
    }

    /// <summary>
    /// A value of another kind counts as missing: a stored "5" or 2.5 gives the fallback.
    /// </summary>
    public static int GetInt(string key, int fallback = 0) =>
        Values[key] is JsonValue value && value.TryGetValue<int>(out var number) ? number : fallback;

    public static string GetString(string key, string fallback = "") =>
        Values[key] is JsonValue value && value.TryGetValue<string>(out var text) ? text : fallback;

    public static void Set(string key, int value) => Values[key] = value;

    public static void Set(string key, string value) => Values[key] = value;

    public static void Remove(string key) => Values.Remove(key);

    public static void Save() => AtomicFile.TryWriteText(CurrentPath, Values.ToJsonString());

    private static JsonObject Read(string path)
    {
        try
        {
            // Text that is no JSON, an array or a bare null ends in the catch below and gives an
            // empty object. An IOException passes through, so a file that is merely held is not
            // taken for an empty one.
            return File.Exists(path) ? JsonNode.Parse(HeldFile.WaitFor(() => File.ReadAllText(path)))!.AsObject() : [];
        }
        catch (Exception error) when (error is System.Text.Json.JsonException or InvalidOperationException or NullReferenceException)
        {
            Log.Warning($"The device's preferences in {path} cannot be read and begin anew: {error.Message}");
            return [];
        }
    }
}
