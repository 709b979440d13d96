using Kelvar.Engine;

namespace Kelvar.ContentBuilder;

/// <summary>A kind whose files are converted one by one, side by side, and again only when they change.</summary>
public abstract class FileByFileKind : ContentKind
{
    /// <summary>Raise it whenever <see cref="Convert"/> gives something else for the same file.</summary>
    protected abstract int Version { get; }

    /// <summary>The pieces that one file gives, by their full names in the bundle.</summary>
    protected abstract IEnumerable<(string Name, byte[] Data)> Convert(SourceFile file);

    public override void Build(IReadOnlyList<SourceFile> files, BundleWriter bundle, ConversionCache cache)
    {
        var converted = new (string Name, byte[] Data)[files.Count][];
        ContentException.InParallel(files.Count, at => converted[at] = cache.Get(files[at], $"{Folder} {Version}", () => [.. Convert(files[at])]));
        for (var at = 0; at < files.Count; at++)
        {
            foreach (var (name, data) in converted[at])
            {
                if (!bundle.Add(name, data))
                {
                    throw new ContentException(files[at], $"There is already a piece named \"{name}\". Rename one of the two.");
                }
            }
        }
    }
}
