using Kelvar.Engine;

namespace OmbrelNet.Localization;

/// <summary>Loads files of texts, each under an id to unload it by. A file that cannot be read throws and adds nothing.</summary>
public interface ILocalizationManager : ILocalizationAccessor
{
    int Load(string filePath);

    int Load(AssetBundle bundle, string assetName);

    int Load(TextAsset asset);

    int Load(Stream stream);

    /// <summary>Loads a file that came with the program, by its path below the program's content.</summary>
    int LoadFromStreamingAssets(string filePath);

    bool Unload(int id);

    void UnloadAll();
}
