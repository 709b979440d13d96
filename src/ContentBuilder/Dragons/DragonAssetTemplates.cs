/*
 * Makes templates as text from the fallback dragon's template and the .xml files of the dragons.
 * Make leaves out each dragon whose name is already the file name of a template, and asks
 * ReadVoices for the table that leads from a shape to its voice. The sources are read and the
 * voices checked as soon as Make is called; only the texts are put together while the result is
 * enumerated.
 */
using System.Text.Json;
using System.Text.RegularExpressions;

namespace Kelvar.ContentBuilder.Dragons;

/// <summary>Gives each kind of dragon that has no template with its assets that of the fallback dragon, under its own id and with the voice of its species.</summary>
public static partial class DragonAssetTemplates
{
    private const string Fallback = "_FallbackDragon";
    private const string FallbackVoice = "bright";

    private static readonly JsonSerializerOptions Options = new() { ReadCommentHandling = JsonCommentHandling.Skip };

    /// <summary>The templates that are made, each with its name below content/templates.</summary>
    public static IEnumerable<(string Name, string Text)> Make(string source)
    {
        // A lookup gives an empty sequence for a missing key, so without a fallback template
        // nothing is made and nothing fails.
        var written = ContentBuild.FilesOf(source, new TemplateKind()).ToLookup(static file => Path.GetFileName(file.Name));
        var dragons = ContentBuild.FilesOf(source, new DragonKind()).ToList();
        var voices = ReadVoices(dragons.Find(static file => file.Name == "voices"), Path.Combine(source, "sound/dragon"));
        // The voice is exchanged only behind a slash: for the voice "deep", "/bright" becomes
        // "/deep", while "bright" elsewhere stays. A shape that the table lacks keeps the fallback
        // voice.
        return from pattern in written[Fallback].Take(1)
               from kind in dragons
               where kind.Extension == ".xml" && !written.Contains(kind.Name)
               let voice = voices.GetValueOrDefault(Shape().Match(kind.Text).Groups[1].Value, FallbackVoice)
               select (pattern.Name.Replace(Fallback, kind.Name), pattern.Text.Replace(Fallback, kind.Name).Replace($"/{FallbackVoice}", $"/{voice}"));
    }

    [GeneratedRegex("shape=\"(\\w+)\"")]
    private static partial Regex Shape();

    private static Dictionary<string, string> ReadVoices(SourceFile? file, string recordings)
    {
        try
        {
            var voices = file is null ? [] : JsonSerializer.Deserialize<Dictionary<string, string>>(file.Text, Options)!;
            var recorded = Directory.Exists(recordings) ? Directory.EnumerateFiles(recordings, "*.ogg", SearchOption.AllDirectories).Select(static recording => Path.GetFileNameWithoutExtension(recording)).ToHashSet() : [];
            // Without recordings the check is skipped. An empty table has no silent voice, so the
            // branch that throws always has a file.
            return recorded.Count == 0 || voices.Values.FirstOrDefault(voice => !recorded.Contains(voice)) is not { } silent
                ? voices
                : throw new ContentException(file!, $"Nothing in content/sound/dragon has the voice \"{silent}\". Check its name.", Array.FindIndex(file!.Text.Split('\n'), line => line.Contains($"\"{silent}\"")) + 1);
        }
        catch (JsonException error)
        {
            throw new ContentException(file!, error.Message, (int)(error.LineNumber ?? 0) + 1);
        }
    }
}
