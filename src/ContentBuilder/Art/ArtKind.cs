/*
 * Turns each SVG file into a recording, once its extension, its shapes and its values have passed
 * the checks on its text. PageCheck comes after the base class has built the pieces, because it
 * compares the finished recordings with one another.
 */
using System.Text.RegularExpressions;
using Kelvar.Engine;

namespace Kelvar.ContentBuilder.Art;

/// <summary>Drawings: SVG files, stored as recordings that are ready to be drawn.</summary>
public sealed partial class ArtKind : FileByFileKind
{
    public override string Folder => "art";

    protected override int Version => 4;

    public override void Build(IReadOnlyList<SourceFile> files, BundleWriter bundle, ConversionCache cache)
    {
        base.Build(files, bundle, cache);
        PageCheck.Check(files, bundle.Pieces);
    }

    protected override IEnumerable<(string Name, byte[] Data)> Convert(SourceFile file)
    {
        if (file.Extension != ".svg")
        {
            throw new ContentException(file, "Only SVG files belong below content/art.");
        }

        if (!Shape().IsMatch(file.Text))
        {
            throw new ContentException(file, "The drawing is empty.");
        }

        DrawingCheck.Check(file);
        yield return (file.Name, SvgRecorder.Record(file));
    }

    /// <summary>
    /// Looks only for the start of a tag, with or without a prefix, so &lt;path and &lt;svg:path
    /// both count. "poly" covers polygon and polyline.
    /// </summary>
    [GeneratedRegex(@"<(\w+:)?(path|rect|circle|ellipse|line|poly|text|use|image)")]
    private static partial Regex Shape();
}
