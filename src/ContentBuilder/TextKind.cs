using System.Text.Json;
using Kelvar.Engine;

namespace Kelvar.ContentBuilder;

/// <summary>
/// The texts of the game: one JSON file for each area and language, such as "village_en", with a text for each key. The areas of a
/// language are joined to one piece, so that a new area needs no entry anywhere.
/// </summary>
public sealed class TextKind : ContentKind
{
    private const string Joined = "bundle";

    /// <summary>The area that is loaded before all others.</summary>
    private const string Apart = "core";

    private static readonly JsonDocumentOptions NoDoubles = new() { AllowDuplicateProperties = false };

    public override string Folder => "texts";

    /// <summary>The keys of all texts in these files.</summary>
    public static IReadOnlySet<string> KeysOf(IEnumerable<SourceFile> files) => files.SelectMany(Read).Select(static text => text.Key).ToHashSet();

    public override void Build(IReadOnlyList<SourceFile> files, BundleWriter bundle, ConversionCache cache)
    {
        foreach (var piece in files.GroupBy(PieceOf))
        {
            bundle.Add(piece.Key, JsonSerializer.SerializeToUtf8Bytes(piece.SelectMany(Read).DistinctBy(static text => text.Key).ToDictionary()));
        }
    }

    private static string PieceOf(SourceFile file) => file.Name.LastIndexOf('_') is var end and > 0
        ? file.Name[..end] == Apart ? file.Name : Joined + file.Name[end..]
        : throw new ContentException(file, "The file's name must end with its language, such as \"village_en.json\".");

    private static List<KeyValuePair<string, string>> Read(SourceFile file)
    {
        try
        {
            using var texts = JsonDocument.Parse(file.Bytes, NoDoubles);
            return texts.RootElement.ValueKind == JsonValueKind.Object
                ? [.. texts.RootElement.EnumerateObject().Select(static text => KeyValuePair.Create(text.Name, text.Value.ToString()))]
                : throw new ContentException(file, "The file must hold one object, with a text for each key.");
        }
        catch (JsonException mistake)
        {
            throw new ContentException(file, mistake.Message, (int)(mistake.LineNumber ?? 0) + 1);
        }
    }
}
