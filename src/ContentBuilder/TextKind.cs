using System.Text.Json;

namespace Kelvar.ContentBuilder;

/// <summary>The texts of the game: one JSON file for each area and language, with a text for each key.</summary>
public sealed class TextKind : FileByFileKind
{
    private static readonly JsonDocumentOptions NoDoubles = new() { AllowDuplicateProperties = false };

    public override string Folder => "texts";

    protected override int Version => 1;

    /// <summary>The keys of all texts in these files.</summary>
    public static IReadOnlySet<string> KeysOf(IEnumerable<SourceFile> files)
    {
        var keys = new HashSet<string>();
        foreach (var file in files)
        {
            using var texts = JsonDocument.Parse(Check(file));
            keys.UnionWith(texts.RootElement.EnumerateObject().Select(text => text.Name));
        }

        return keys;
    }

    protected override IEnumerable<(string Name, byte[] Data)> Convert(SourceFile file)
    {
        yield return (file.Name, Check(file));
    }

    private static byte[] Check(SourceFile file)
    {
        try
        {
            using var texts = JsonDocument.Parse(file.Bytes, NoDoubles);
            return texts.RootElement.ValueKind == JsonValueKind.Object
                ? file.Bytes
                : throw new ContentException(file, "The file must hold one object, with a text for each key.");
        }
        catch (JsonException mistake)
        {
            throw new ContentException(file, mistake.Message, (int)(mistake.LineNumber ?? 0) + 1);
        }
    }
}
