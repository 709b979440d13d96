using Kelvar.Engine;

namespace OmbrelNet.Localization;

/// <summary>The texts that the whole program shows. There is always one manager; the static members are its short forms. Main thread only.</summary>
public sealed class LocalizationManager : ILocalizationManager
{
    private static readonly LocalizationManager Instance = new();

    private readonly LocalizationCollection _data = new();

    private LocalizationManager()
    {
    }

    /// <summary>Raised after texts were loaded or unloaded.</summary>
    public static event Action? Updated
    {
        add => Instance._data.Updated += value;
        remove => Instance._data.Updated -= value;
    }

    public static IEnumerable<string> Keys => Instance._data.Keys;

    IEnumerable<string> ILocalizationAccessor.Keys => Keys;

    public Localization this[int id] => _data[id];

    public static ILocalizationManager GetInstance() => Instance;

    /// <summary>The text of the key, or the key in square brackets.</summary>
    public static string GetLocalizedValue(string key) => Instance._data.GetLocalizedValue(key);

    public static bool ContainsKey(string key) => Instance._data.ContainsKey(key);

    /// <summary>Loads a file of texts and gives the id to unload it by.</summary>
    public static int Load(Stream stream) => Instance._data.Add(Localization.Load(stream));

    public static bool Unload(int id) => Instance._data.Remove(id);

    public static void UnloadAll() => Instance._data.Clear();

    public int Load(string filePath) => _data.Add(Localization.Load(filePath));

    public int Load(TextAsset asset) => Load(new MemoryStream(asset.Bytes));

    public int Load(AssetBundle bundle, string assetName) =>
        Load(bundle.LoadAsset<TextAsset>(assetName) ?? throw new ArgumentException($"The bundle has no texts \"{assetName}\".", nameof(assetName)));

    public int LoadFromStreamingAssets(string filePath) => Load(Path.Combine(Device.ContentPath, filePath));

    string ILocalizationAccessor.GetLocalizedValue(string key) => GetLocalizedValue(key);

    bool ILocalizationAccessor.ContainsKey(string key) => ContainsKey(key);

    int ILocalizationManager.Load(Stream stream) => Load(stream);

    bool ILocalizationManager.Unload(int id) => Unload(id);

    void ILocalizationManager.UnloadAll() => UnloadAll();
}
