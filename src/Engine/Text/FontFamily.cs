/*
 * Picks a font face for each letter of a text and shapes the text in stretches of one face. Of
 * hands out one shared family per name; Shape asks FaceOf about each text element and begins a new
 * stretch where the face changes. Families share loaded faces by file name, so comparing faces by
 * reference is enough. What Typography says of a family or file is read on first use and then
 * stays cached.
 */
using System.Globalization;
using System.Text;
using SkiaSharp;

namespace Kelvar.Engine;

/// <summary>A family of font files. What none of them can write is an emoji, written by a font of the system, or else a box.</summary>
internal sealed class FontFamily
{
    private static readonly Dictionary<string, FontFamily> Known = [];
    private static readonly Dictionary<string, Face> Files = [];

    /// <summary>Large, and so only read for the first letter that a family lacks.</summary>
    private static readonly Lazy<Face?> Emoji = new(() => Typography.Current.Emoji is { } file ? FileOf(file) : null);

    private readonly Face[] _faces;
    private readonly Dictionary<int, Face> _faceOf = [];

    private FontFamily(IEnumerable<string> files, string misread)
    {
        _faces = [.. files.Select(FileOf)];
        foreach (var letter in misread)
        {
            // A misread letter passes over the first face even if that has it, and comes back to
            // it only when no other does. Being entered here, it skips the search in FaceOf.
            _faceOf[letter] = _faces.Skip(1).FirstOrDefault(face => face.Has(letter)) ?? _faces[0];
        }
    }

    public static FontFamily Of(string name)
    {
        if (!Known.TryGetValue(name, out var family))
        {
            var files = Typography.Current.Families.GetValueOrDefault(name)
                ?? throw new UserErrorException($"There is no font family \"{name}\". Add it to content/look/type.json.");
            Known[name] = family = new FontFamily(files, Typography.Current.Misread.GetValueOrDefault(name, ""));
        }

        return family;
    }

    /// <summary>
    /// Asks the family's own files only, so a letter that Shape would take from the emoji or system
    /// fonts gives false.
    /// </summary>
    public bool Has(int codePoint) => _faces.Any(face => face.Has(codePoint));

    /// <summary>Shapes the text in as few stretches as its letters' faces allow.</summary>
    public IEnumerable<(int Start, ShapedText Shaped)> Shape(string text)
    {
        var start = 0;
        Face? face = null;
        foreach (var at in StringInfo.ParseCombiningCharacters(text))
        {
            // The first code point of an element decides for its combining marks too, which keeps
            // an accent in its letter's stretch. Half a surrogate pair counts as the replacement
            // character.
            var next = FaceOf(Rune.TryGetRuneAt(text, at, out var letter) ? letter.Value : Rune.ReplacementChar.Value);
            if (face is not null && next != face)
            {
                yield return (start, face.Shape(text[start..at]));
                start = at;
            }

            face = next;
        }

        // Still null only for an empty text, which yields no stretch.
        if (face is not null)
        {
            yield return (start, face.Shape(text[start..]));
        }
    }

    private Face FaceOf(int codePoint)
    {
        if (!_faceOf.TryGetValue(codePoint, out var face))
        {
            // The outcome is remembered even when it is the last resort, so the slow searches run
            // once per code point and family.
            face = _faces.FirstOrDefault(face => face.Has(codePoint))
                ?? (Emoji.Value is { } emoji && emoji.Has(codePoint) ? emoji : null)
                ?? SystemFonts.Find(codePoint)
                ?? _faces[0];
            _faceOf[codePoint] = face;
        }

        return face;
    }

    private static Face FileOf(string name)
    {
        if (!Files.TryGetValue(name, out var face))
        {
            using var data = AssetBundles.Read($"fonts/{name}") is { } bytes ? SKData.CreateCopy(bytes) : null;
            var typeface = data is null ? null : SKTypeface.FromData(data);
            // A failure throws before anything is stored, so the next call reads the file again. A
            // file without an entry gets 0, which Face takes as "leave it as it is".
            Files[name] = face = new Face(
                typeface ?? throw new UserErrorException($"The font \"{name}\" is missing or damaged. Check content/fonts and build the program again."),
                Typography.Current.GapsBelowDots.GetValueOrDefault(name),
                Typography.Current.WordSpaces.GetValueOrDefault(name));
        }

        return face;
    }
}
