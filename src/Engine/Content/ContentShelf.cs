using System.Collections.Concurrent;

namespace Kelvar.Engine;

/// <summary>Things of one kind that are made of the pieces in one folder when first asked for, and then shared.</summary>
/// <param name="make">Makes a thing of its name and a way to read the pieces of its folder and bundle; none when it has no piece there.</param>
public sealed class ContentShelf<T>(string folder, Func<string, Func<string, byte[]?>, T?> make) where T : class
{
    private readonly ConcurrentDictionary<string, (T? Thing, AssetBundle From)> _known = new(StringComparer.Ordinal);

    /// <summary>For things that need nothing but their own piece.</summary>
    public ContentShelf(string folder, Func<string, byte[], T> make)
        : this(folder, (string name, Func<string, byte[]?> read) => read(name) is { } data ? make(name, data) : null)
    {
    }

    public IReadOnlyCollection<string> Names => AssetBundles.NamesIn(folder);

    public string PieceOf(string name) => $"{folder}/{name}";

    /// <summary>Whether the content has it, even if its bundle cannot be read.</summary>
    public bool Contains(string name) => AssetBundles.BundleOf(PieceOf(name)) is not null;

    /// <summary>None for an unknown name.</summary>
    public T? Find(string name) => _known.TryGetValue(name, out var known) && !known.From.IsReplaced ? known.Thing : Make(name);

    /// <exception cref="UserErrorException">There is nothing of that name.</exception>
    public T Get(string name) =>
        Find(name) ?? throw new UserErrorException($"There is no \"{name}\" in content/{folder}. Check the name, or build the program again.");

    private T? Make(string name) => AssetBundles.Holding(PieceOf(name)) is { } bundle
        ? (_known[name] = (make(name, piece => bundle.Read(PieceOf(piece))), bundle)).Item1
        : null;
}
