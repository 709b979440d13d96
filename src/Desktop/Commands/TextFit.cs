/*
 * Puts the texts of each language into the labels of the given layouts, has the engine lay them
 * out, and tells of those that come out larger than their box. For each language, Find first
 * measures the texts that the game places itself against the widest box of their style. Then it
 * fills one layout at a time, rebuilds it and reads the sizes back from its labels. All languages
 * write to the same labels, and Find runs only as its result is read, so a layout holds the texts
 * of the language that was reached last.
 */
using System.Text.RegularExpressions;
using Kelvar.ContentBuilder;
using Kelvar.Engine;

namespace Kelvar.Desktop.Commands;

/// <summary>Sets the texts that layouts name in the boxes that they have there, and finds those that are too long.</summary>
internal static partial class TextFit
{
    /// <summary>Stage units by which a text may stand over its box.</summary>
    private const float Leeway = 6;

    /// <summary>Height that all letters have at least.</summary>
    private const float SmallestLetters = 34;

    /// <summary>Of a box in letters. Smaller ones get their width from what is around them.</summary>
    private const float NarrowestBox = 2;

    /// <summary>Texts that the game writes itself into one of the boxes of a style, by the end of their names.</summary>
    private static readonly (string Style, string[] Endings)[] Kinds = [("button", ["_btn", "_button"]), ("title", ["_title"]), ("tab", ["_tab"])];

    /// <summary>Stands for what is filled in.</summary>
    private const string Filling = "25";

    public static IEnumerable<string> Find(IReadOnlyList<GameObject> layouts, IReadOnlyList<SourceFile> texts)
    {
        // Layouts without a localized label are left out, as there is nothing to fill in or
        // rebuild.
        var shown = layouts.Select(static layout => (Layout: layout, Texts: layout.GetComponentsInChildren<LocalizedText>(includeInactive: true).Where(static text => text.Label is not null).ToList())).Where(static layout => layout.Texts.Count > 0).ToList();
        // A style without a suitable label drops out here, so that the box is there for all that
        // follows.
        var boxes = Kinds.Select(kind => (Kind: kind, Widest: FindWidest(layouts, kind.Style))).Where(static kind => kind.Widest is not null).ToList();
        foreach (var language in texts.GroupBy(TextCheck.LanguageOf))
        {
            // Where several files of a language have the same key, the first one counts. Without
            // DistinctBy a second one would make ToDictionary throw.
            var known = language.SelectMany(static file => TextCheck.Read(file).Select(text => (File: file, text.Key, text.Value))).DistinctBy(static text => text.Key).ToDictionary(static text => text.Key);
            foreach (var (kind, box) in boxes)
            {
                foreach (var text in known.Values.Where(text => Array.Exists(kind.Endings, text.Key.EndsWith)))
                {
                    // Measured at the smallest size, so that only a text that cannot be shrunk to
                    // fit is told of. In a box of 200 units, 206 still pass.
                    var width = TextLayout.Of(new(FillIn(text.Value), box!.TextStyle) { Size = SmallestLetters }).Size.X;
                    if (width > box.Transform.Size.X + Leeway)
                    {
                        yield return Tell(text, $"needs {width:0} units, and the widest {kind.Style} has {box.Transform.Size.X:0}");
                    }
                }
            }

            foreach (var (layout, labels) in shown)
            {
                foreach (var text in labels)
                {
                    // An unknown key becomes an empty text. Gaps are filled last, because they
                    // come with the translated text.
                    text.Label!.Text = FillIn(Key().Replace(text.Authored, key => known.TryGetValue(key.Groups[1].Value, out var found) ? found.Value : ""));
                }

                ((RectTransform)layout.Transform).RebuildLayout();
                // A second pass, since the sizes hold only after all labels have their texts and
                // the layout has been rebuilt.
                foreach (var text in labels)
                {
                    // A label with several keys is told of under its first one.
                    if (Key().Match(text.Authored) is { Success: true } key && known.TryGetValue(key.Groups[1].Value, out var written) && FindExcess(text.Label!) is { } excess)
                    {
                        yield return Tell(written, $"{excess} in {layout.Name}");
                    }
                }
            }
        }
    }

    private static string Tell((SourceFile File, string Key, string Value) text, string excess) =>
        $"{text.File.Path}({Lines.Find(text.File.Text, $"\"{text.Key}\":")}): \"{text.Key}\" {excess}. Shorten it.";

    /// <summary>
    /// Null if the text fits. The height counts only for several lines in a box that has a height,
    /// and with twice the leeway: in a box of 300 by 80, two lines may be 92 high and 306 wide.
    /// With letters of 40, boxes up to 80 wide are passed over.
    /// </summary>
    private static string? FindExcess(Label label)
    {
        var (set, box) = (label.Layout, label.Transform.Size);
        var isTooLarge = set.Size.X > box.X + Leeway || (box.Y > 0 && set.LineCount > 1 && set.Size.Y > box.Y + (2 * Leeway));
        return isTooLarge && box.X > NarrowestBox * set.FontSize ? $"needs {set.Size.X:0} by {set.Size.Y:0} units, and has {box.X:0} by {box.Y:0}" : null;
    }

    /// <summary>
    /// Null if no label of the style keeps to one line and has a smallest size.
    /// </summary>
    private static Label? FindWidest(IReadOnlyList<GameObject> layouts, string style) =>
        layouts.SelectMany(static layout => layout.GetComponentsInChildren<Label>(includeInactive: true)).Where(label => label.Style == style && label is { Wrap: false, SmallestSize: > 0 }).MaxBy(static label => label.Transform.Size.X);

    private static string FillIn(string text) => Gap().Replace(text, Filling);

    [GeneratedRegex(@"loc:(\w+)")]
    private static partial Regex Key();

    /// <summary>
    /// Takes "{0}", "{0:N0}" and "${name}", but not "{name}".
    /// </summary>
    [GeneratedRegex(@"\{\d+(:[^}]*)?\}|\$\{\w+\}")]
    private static partial Regex Gap();
}
