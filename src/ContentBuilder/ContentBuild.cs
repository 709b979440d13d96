using Kelvar.ContentBuilder.Art;
using Kelvar.ContentBuilder.Data;
using Kelvar.ContentBuilder.Dragons;
using Kelvar.ContentBuilder.Look;
using Kelvar.Engine;

namespace Kelvar.ContentBuilder;

/// <summary>Turns the readable files of content/ into the bundles that the program opens.</summary>
public sealed class ContentBuild(string source, string target, string cacheFolder)
{
    /// <summary>Every kind of content there is.</summary>
    public static readonly ContentKind[] Kinds =
    [
        new ArtKind(),
        new FontKind(),
        new LookKind(),
        new EffectKind(),
        new TemplateKind(),
        new TextKind(),
        new DataKind(),
        new AnimationKind(),
        new SoundKind(),
        new DragonKind(),
    ];

    /// <summary>Builds all bundles, at the cost of what changed since the last time.</summary>
    public void Run()
    {
        var cache = new ConversionCache(cacheFolder);
        foreach (var kind in Kinds)
        {
            var bundle = new BundleWriter();
            kind.Build(FilesOf(source, kind), bundle, cache);
            bundle.Save(Path.Combine(target, kind.Folder + ".bundle"));
        }

        cache.RemoveUnused();
    }

    /// <summary>The files of a kind, in a fixed order.</summary>
    public static List<SourceFile> FilesOf(string source, ContentKind kind)
    {
        var folder = Path.Combine(source, kind.Folder);
        return Directory.Exists(folder)
            ? [.. Directory.EnumerateFiles(folder, "*", SearchOption.AllDirectories)
                .Order(StringComparer.Ordinal)
                .Select(path => new SourceFile(path, NameBelow(folder, path)))]
            : [];
    }

    private static string NameBelow(string folder, string path) =>
        Path.ChangeExtension(Path.GetRelativePath(folder, path), null).Replace('\\', '/');
}
