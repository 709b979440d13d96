namespace Kelvar.ContentBuilder;

/// <summary>A file below content/. Its name is its path below the folder of its kind, without the extension.</summary>
public sealed class SourceFile(string path, string name)
{
    private readonly Lazy<byte[]> _bytes = new(() => File.ReadAllBytes(path));

    public string Path { get; } = path;

    public string Name { get; } = name;

    public string Extension => System.IO.Path.GetExtension(Path);

    public byte[] Bytes => _bytes.Value;

    public string Text => System.Text.Encoding.UTF8.GetString(Bytes);
}
