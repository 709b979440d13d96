/*
 * Runs a whole content build. Each kind converts its files into named pieces with the help of a
 * shared cache; those for the server are saved straight to their own files, the rest are collected
 * in one sorted dictionary, joined by the dragon templates and handed to the packer. Content
 * mistakes from all kinds are gathered and thrown together, so packing starts only when there are
 * none.
 */
using Kelvar.ContentBuilder.Art;
using Kelvar.ContentBuilder.Bundles;
using Kelvar.ContentBuilder.Data;
using Kelvar.ContentBuilder.Dragons;
using Kelvar.ContentBuilder.Look;
using Kelvar.Data;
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
        new ServedPictureKind(),
        new AnimationKind(),
        new SoundKind(),
        new DragonKind(),
    ];

    /// <summary>Builds all bundles, at the cost of what changed since the last time.</summary>
    public void Run()
    {
        var cache = new ConversionCache(cacheFolder);
        var pieces = new SortedDictionary<string, byte[]>(StringComparer.Ordinal);
        // Done before anything is built, so no bundle of an earlier build stays behind, and a
        // failed build leaves no old output either.
        if (Directory.Exists(target))
        {
            Directory.Delete(target, recursive: true);
        }

        ContentException.ForEach(Kinds, kind =>
        {
            var built = new BundleWriter();
            kind.Build(FilesOf(source, kind), built, cache);
            if (kind is DataKind or ServedPictureKind)
            {
                // These are the server's.
                built.Save(Path.Combine(target, kind is DataKind ? ServedContent.FileName : ServedContent.PicturesFileName));
                return;
            }

            foreach (var (name, data) in built.Pieces)
            {
                // Folder "art" and piece "tree" give "art/tree". A name used twice makes Add throw
                // instead of replacing the piece.
                pieces.Add($"{kind.Folder}/{name}", data);
            }
        });

        foreach (var (name, text) in DragonAssetTemplates.Make(source))
        {
            pieces.Add(BuiltTemplate.Folder + name, System.Text.Encoding.UTF8.GetBytes(text));
        }

        new BundlePacker(new BundleLayout(new SourceFile(Path.Combine(source, "bundles.xml"), "bundles")), pieces).Write(target);
        // Reached only after success: a build stopped by mistakes may not have asked for every
        // entry, and would lose good ones.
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

    /// <summary>
    /// "a/b.png" below the folder becomes "a/b", with forward slashes on every platform.
    /// </summary>
    private static string NameBelow(string folder, string path) =>
        Path.ChangeExtension(Path.GetRelativePath(folder, path), null).Replace('\\', '/');
}
