namespace Kelvar.Engine;

/// <summary>A loaded bundle. Its pieces are named by their place below content/, such as "art/icons/coin".</summary>
public sealed class AssetBundle
{
    private readonly BundleFile _file;

    internal AssetBundle(string name, string path) => (Name, Path, _file) = (name, path, BundleFile.Open(path));

    public string Name { get; }

    /// <summary>The file that it was loaded from.</summary>
    public string Path { get; }

    /// <summary>Whether another version has taken its place. What was made of this one stays usable.</summary>
    internal bool IsReplaced { get; set; }

    internal IReadOnlyCollection<string> Pieces => _file.Names;

    /// <summary>Whether it holds an asset of that class and name.</summary>
    public bool Contains<T>(string assetName) => AssetLibrary.BundleOf(typeof(T), assetName) == Name;

    /// <summary>None when the bundle holds no such asset. A component is taken from the root of the template of that name.</summary>
    public T? LoadAsset<T>(string assetName) where T : class => Contains<T>(assetName) ? AssetLibrary.Find<T>(assetName) : null;

    internal byte[]? Read(string piece) => _file.Read(piece);
}
