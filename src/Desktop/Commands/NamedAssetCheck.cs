/*
 * Checks that names written in one content file lead to something that exists in another, and that
 * numbers for sound, materials, flight and type stay within their limits. FindMistakes gathers the
 * known names first, describes its searches as queries, and runs them only when its last statement
 * spreads them into one list. The other checks take one look or flight file each and yield their
 * findings as they go. Read gives null for malformed JSON, which the null-conditional lookups
 * carry along, and Tell puts the path and line before a message.
 */
using System.Text.Json;
using System.Text.Json.Nodes;
using System.Text.RegularExpressions;
using Kelvar.ContentBuilder;
using Kelvar.ContentBuilder.Art;
using Kelvar.ContentBuilder.Dragons;
using Kelvar.ContentBuilder.Look;

namespace Kelvar.Desktop.Commands;

/// <summary>The pictures of particles, the sounds that are mixed and the fonts of texts exist, and all can be heard and read.</summary>
internal sealed partial class NamedAssetCheck : IContentCheck
{
    /// <summary>
    /// A key written twice in one object makes the parser throw a JsonException, so Read answers
    /// null for such a file. Comments and trailing commas are accepted.
    /// </summary>
    private static readonly JsonDocumentOptions Written = new() { CommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true, AllowDuplicateProperties = false };

    /// <summary>Stage units, below which nobody can read a text.</summary>
    private const int SmallestLetters = 34;

    /// <summary>A word of them fills the screen.</summary>
    private const int LargestLetters = 240;

    /// <summary>Of a colour such as "#FFFFFF80".</summary>
    private const int LengthWithOpacity = 9;

    /// <summary>Above it a recording is bent.</summary>
    private const int LoudestVolume = 3;
    /// <summary>
    /// Both limits of the volume are allowed values themselves.
    /// </summary>
    private const double QuietestVolume = 0.15;

    /// <summary>
    /// A turn may go either way, so the allowed range is from -180 to 180, both included.
    /// </summary>
    private const int HalfTurn = 180;

    /// <summary>What a material has more or less of.</summary>
    private static readonly string[] Shares = ["_Saturation", "_Flash", "_Additive", "_Soft"];

    public string What => "names in effects, sounds and type";

    public IEnumerable<string> FindMistakes(CheckedFolder folder)
    {
        // The comparison with "art" is exact, upper and lower case included. An effect without
        // "art" is passed over.
        var art = folder.FilesOf<ArtKind>().Select(static file => file.Name).ToHashSet();
        var effects =
            from file in folder.FilesOf<EffectKind>()
            let picture = Read(file)?["art"]?.ToString()
            where picture != null && !art.Contains(picture)
            select Tell(file, picture, "There is no such picture below content/art");

        // The slash at the end makes whole steps of the path match. "ui/click/" begins with "ui/"
        // and with "ui/click/", so a folder and a single sound are both found, while "ui/cl/" is
        // not.
        var sounds = folder.FilesOf<SoundKind>().ConvertAll(static file => file.Name + "/");
        var mixed =
            from file in folder.FilesOf<LookKind>()
            where file.Name == "sounds"
            from name in Read(file)?["sounds"]?.AsObject().Select(static sound => sound.Key) ?? []
            where !sounds.Exists(sound => sound.StartsWith(name + "/", StringComparison.Ordinal))
            select Tell(file, name, "There is no such sound or folder below content/sound");
        // A lookup gives an empty sequence for a name it doesn't have, so a look file that isn't
        // there adds no findings of its own and throws nothing.
        var looks = folder.FilesOf<LookKind>().ToLookup(static file => file.Name);
        var fonts = folder.FilesOf<FontKind>().Select(static file => file.Name).ToHashSet();
        // Null if there is no type file or it can't be parsed. The three queries below then report
        // each style, sign and mark that they meet.
        var type = looks["type"].Select(Read).FirstOrDefault();
        var styles =
            from file in folder.FilesOf<TemplateKind>()
            from Match style in Style().Matches(file.Text)
            where type?["styles"]?[style.Groups[1].Value] is null
            select Tell(file, style.Groups[1].Value, "There is no such style of text in content/look/type.json");
        // Texts are searched as raw text, not as parsed entries. The digits inside the sign are
        // the key in "sprites", so <sprite=12> needs an entry "12".
        var signs =
            from file in folder.FilesOf<TextKind>()
            from Match sign in Sign().Matches(file.Text)
            where type?["sprites"]?[sign.Groups[1].Value] is null
            select $"{file.Path}({Lines.Find(file.Text, sign.Value)}): There is no sign {sign.Value} in content/look/type.json. Check its number.";
        var marks =
            from file in folder.FilesOf<TextKind>()
            from Match mark in MarkOfText().Matches(file.Text)
            where type?["markup"]?[mark.Groups[1].Value] is null
            select $"{file.Path}({Lines.Find(file.Text, mark.Value)}): There is no {mark.Value} in the \"markup\" of content/look/type.json. Check its name.";
        // The order here is the order of the findings. The queries run now, so the sets and
        // lookups above must be complete by this line.
        return [.. effects, .. marks, .. styles, .. signs, .. mixed, .. looks["sounds"].SelectMany(CheckMix), .. looks["materials"].SelectMany(CheckMaterials), .. folder.FilesOf<DragonKind>().Where(static file => file.Name == "flight").SelectMany(CheckFlight), .. looks["type"].SelectMany(file => CheckType(file, fonts))];
    }

    private static IEnumerable<string> CheckMix(SourceFile file)
    {
        // Without "groups" this is an empty object, and each sound that names a group is then
        // reported.
        var groups = Read(file)?["groups"]?.AsObject() ?? [];
        // A group without a number compares as false and passes. 1 passes too, 0.5 is reported.
        foreach (var (name, _) in groups.Where(static group => group.Value?.GetValue<double>() < 1))
        {
            yield return Tell(file, name, "No sound of this group could be heard");
        }

        foreach (var (name, sound) in Read(file)?["sounds"]?.AsObject() ?? [])
        {
            if (sound?["group"]?.ToString() is { } group && !groups.ContainsKey(group))
            {
                yield return Tell(file, name, $"There is no group \"{group}\" for the sound");
            }

            // The comparison works both ways: "music/village" without "loop" is reported, and so
            // is "ui/click" with "loop": true. A missing "loop" counts as false.
            if (Repeats(name) != (sound?["loop"]?.GetValue<bool>() == true))
            {
                yield return Tell(file, name, "Music and sounds that end with _loop have \"loop\": true, and no others, which would never be over");
            }

            // A sound without a volume matches neither side of the pattern and passes. 0.15 and 3
            // pass, 0.1 and 3.5 are reported.
            if (sound?["volume"]?.GetValue<double>() is < QuietestVolume or > LoudestVolume)
            {
                // Formatted invariantly, so that 0.15 keeps its point on a machine whose language
                // writes a comma, as the JSON does.
                yield return Tell(file, name, FormattableString.Invariant($"A volume is {QuietestVolume} or more, and at most {LoudestVolume}"));
            }
        }
    }

    /// <summary>
    /// Numbers whose names aren't among the shares have no limits here. 0 and 1 themselves pass.
    /// </summary>
    private static IEnumerable<string> CheckMaterials(SourceFile file) =>
        from material in Read(file)?.AsObject() ?? []
        from number in material.Value?["numbers"]?.AsObject() ?? []
        where Shares.Contains(number.Key) && number.Value?.GetValue<double>() is < 0 or > 1
        select Tell(file, material.Key, $"A {number.Key} goes from 0 to 1, not to {number.Value}");

    private static IEnumerable<string> CheckFlight(SourceFile file) =>
        from species in Read(file)?.AsObject() ?? []
        from part in species.Value?.AsObject() ?? []
        where part.Value?["turn"]?.GetValue<double>() is < -HalfTurn or > HalfTurn
        select Tell(file, species.Key, $"The {part.Key} turns by {part.Value!["turn"]} degrees, and half a turn are {HalfTurn}");

    /// <summary>
    /// Only the whole first step of the path counts: "music/village" repeats, "musicbox/village"
    /// doesn't, unless it ends with _loop.
    /// </summary>
    private static bool Repeats(string sound) => sound.Split('/')[0] == "music" || sound.EndsWith("_loop", StringComparison.Ordinal);

    private static IEnumerable<string> CheckType(SourceFile file, HashSet<string> fonts)
    {
        var type = Read(file);
        var families = type?["families"]?.AsObject() ?? [];
        // Each family holds an array of fonts. The one for emoji stands outside the families and
        // is appended, and OfType drops it if it is missing.
        foreach (var font in families.SelectMany(static family => family.Value!.AsArray()).Append(type?["emoji"]).OfType<JsonNode>().Select(static font => font.ToString()).Where(font => !fonts.Contains(font)))
        {
            yield return Tell(file, font, "There is no such font in content/fonts");
        }

        foreach (var (name, style) in type?["styles"]?.AsObject() ?? [])
        {
            if (style?["font"]?.ToString() is { } family && !families.ContainsKey(family))
            {
                yield return Tell(file, name, $"There is no family \"{family}\" for the style");
            }

            // The length is tested first because "#FFFF00" also ends with 00 and is a solid
            // yellow. Only in nine characters, as in "#FFFFFF00", are the last two the opacity.
            if (style?["color"]?.ToString() is { Length: LengthWithOpacity } colour && colour.EndsWith("00", StringComparison.Ordinal))
            {
                yield return Tell(file, name, "Letters whose colour ends with 00 can't be seen");
            }

            if (style?["size"]?.GetValue<double>() > LargestLetters)
            {
                yield return Tell(file, name, $"Letters are at most {LargestLetters} units high");
            }

            if (style?["size"]?.GetValue<double>() < SmallestLetters)
            {
                yield return Tell(file, name, $"Letters are {SmallestLetters} units high or more");
            }
        }
    }

    /// <summary>
    /// The name is searched for with its quotation marks, so "big" isn't found inside "bigger".
    /// </summary>
    internal static string Tell(SourceFile file, string name, string what) => $"{file.Path}({Lines.Find(file.Text, $"\"{name}\"")}): {what}: \"{name}\". Check it.";

    /// <summary>What can't be read is told by the build.</summary>
    internal static JsonNode? Read(SourceFile file)
    {
        // Only malformed writing becomes null. An error in opening the file or a wrong kind of
        // value further on is not caught here.
        try
        {
            return JsonNode.Parse(file.Bytes, documentOptions: Written);
        }
        catch (JsonException)
        {
            return null;
        }
    }

    /// <summary>
    /// The white space in front keeps out attributes that merely end with the same letters. The
    /// first group is the name of the style, and an empty one doesn't match.
    /// </summary>
    [GeneratedRegex("\\s(?:style|disabledStyle)=\"(\\w+)\"")]
    private static partial Regex Style();

    [GeneratedRegex(@"<style=([\w-]+)>")]
    private static partial Regex MarkOfText();

    [GeneratedRegex(@"<sprite=(\d+)>")]
    private static partial Regex Sign();
}
