using System.Collections.Concurrent;

namespace Kelvar.Engine;

/// <summary>Things of one kind that are made of a bundle's pieces when first asked for, and then shared.</summary>
public sealed class ContentShelf<T>(string bundle, Func<string, byte[], T> make) where T : class
{
    private readonly Lazy<BundleFile> _bundle = new(() => BundleFile.Open(Path.Combine(Device.ContentPath, bundle)));
    private readonly ConcurrentDictionary<string, T?> _known = new(StringComparer.Ordinal);

    public IReadOnlyCollection<string> Names => _bundle.Value.Names;

    /// <summary>None for an unknown name.</summary>
    public T? Find(string name) => _known.GetOrAdd(name, name => _bundle.Value.Read(name) is { } data ? make(name, data) : null);

    /// <exception cref="UserErrorException">There is nothing of that name.</exception>
    public T Get(string name) =>
        Find(name) ?? throw new UserErrorException($"There is no \"{name}\" in {bundle}. Check the name, or build the program again.");
}
