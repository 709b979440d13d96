namespace OmbrelNet.Localization;

/// <summary>The texts that the whole program shows. Main thread only.</summary>
public static class LocalizationManager
{
    private static readonly LocalizationCollection Data = new();

    /// <summary>Raised after texts were loaded or unloaded.</summary>
    public static event Action? Updated
    {
        add => Data.Updated += value;
        remove => Data.Updated -= value;
    }

    /// <summary>Every key that has a text.</summary>
    public static IEnumerable<string> Keys => Data.Keys;

    /// <summary>The text of the key, or the key in square brackets.</summary>
    public static string GetLocalizedValue(string key) => Data.GetLocalizedValue(key);

    public static bool ContainsKey(string key) => Data.ContainsKey(key);

    /// <summary>Loads a file of texts and gives the id to unload it by.</summary>
    public static int Load(Stream stream) => Data.Add(Localization.Load(stream));

    public static int Load(string filePath) => Data.Add(Localization.Load(filePath));

    public static bool Unload(int id) => Data.Remove(id);

    public static void UnloadAll() => Data.Clear();
}
