using System.Text.Json;

namespace Kelvar.ContentBuilder;

/// <summary>A file below content/. Its name is its path below the folder of its kind, without the extension.</summary>
public sealed class SourceFile(string path, string name)
{
    /// <summary>Of a name that is given twice only one would count.</summary>
    private static readonly JsonDocumentOptions NoDoubles = new() { CommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true, AllowDuplicateProperties = false };

    private readonly Lazy<byte[]> _bytes = new(() => File.ReadAllBytes(path));

    public string Path { get; } = path;

    public string Name { get; } = name;

    public string Extension => System.IO.Path.GetExtension(Path);

    public byte[] Bytes => _bytes.Value;

    public string Text => System.Text.Encoding.UTF8.GetString(Bytes);

    /// <summary>Has a data file read as the program will, and tells the line of a mistake.</summary>
    public void Check(Action<byte[]> read)
    {
        try
        {
            JsonDocument.Parse(Bytes, NoDoubles).Dispose();
            read(Bytes);
        }
        catch (JsonException mistake)
        {
            throw new ContentException(this, mistake.Message, (int)(mistake.LineNumber ?? 0) + 1);
        }
    }
}
