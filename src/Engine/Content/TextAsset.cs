namespace Kelvar.Engine;

/// <summary>A file below content/texts, as it was written.</summary>
public sealed class TextAsset(string name, byte[] bytes)
{
    internal static readonly ContentShelf<TextAsset> Shelf = new("texts", static (name, data) => new TextAsset(name, data));

    public static IReadOnlyCollection<string> Names => Shelf.Names;

    public string Name { get; } = name;

    public byte[] Bytes { get; } = bytes;
}
