using System.Collections.Concurrent;

namespace Kelvar.Engine;

/// <summary>The puppets of one bundle by name.</summary>
public sealed class PuppetLibrary(string bundle)
{
    private readonly Lazy<BundleFile> _bundle = new(() => BundleFile.Open(Path.Combine(Device.ContentPath, bundle)));
    private readonly ConcurrentDictionary<string, PuppetModel?> _known = new(StringComparer.Ordinal);

    public bool Contains(string name) => _bundle.Value.Contains(name);

    public IReadOnlyCollection<string> Names => _bundle.Value.Names;

    /// <summary>None for an unknown name.</summary>
    public PuppetModel? Find(string name) => _known.GetOrAdd(name, name =>
        _bundle.Value.Read(name) is { } data ? new PuppetModel(name, PuppetFigure.Read(data), _bundle.Value) : null);
}
