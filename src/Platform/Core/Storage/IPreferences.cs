using System.Diagnostics.CodeAnalysis;
using System.Text.Json.Nodes;

namespace OmbrelNet.Utilities;

/// <summary>Named values that are kept in memory and, when asked, written to one file.</summary>
public interface IPreferences
{
    /// <summary>Why the last save failed; none when it did not.</summary>
    Exception? LastSaveError { get; }

    /// <summary>Setting it neither loads nor saves.</summary>
    string Filename { get; set; }

    /// <summary>Replaces all values with those of the file: with none, and false, when it cannot be read.</summary>
    bool LoadFromDisk();

    /// <summary>Never fails towards the caller: see <see cref="LastSaveError"/>.</summary>
    void SaveToDisk();

    bool Exist(string key);

    /// <summary>The value as a T; the default where there is none. Fails when it is something else.</summary>
    T? Get<T>(string key);

    bool TryGet<T>(string key, [NotNullWhen(true)] out T? value);

    void SetStructure<T>(string key, T value);

    void Set(string key, JsonNode? value);

    void Remove(string key);

    void Clean();

    /// <summary>All values as JSON.</summary>
    string ToString();
}

public static class IPreferencesExtensions
{
    public static void Reset(this IPreferences preferences)
    {
        preferences.Clean();
        preferences.SaveToDisk();
    }
}
