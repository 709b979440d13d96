using System.Text;

namespace Kelvar.Engine;

/// <summary>Which bundle holds which piece. The program ships with one; a downloaded bundle may bring that of its own build along.</summary>
public sealed class AssetIndex
{
    /// <summary>Its name as a file of the program and as a piece of a bundle.</summary>
    public const string FileName = "AssetIndex.txt";

    private const char Separator = '\t';

    private readonly Dictionary<string, string> _bundles = new(StringComparer.Ordinal);

    private AssetIndex()
    {
    }

    /// <summary>One line for each piece.</summary>
    public static byte[] Write(IEnumerable<(string Piece, string Bundle)> places) =>
        Encoding.UTF8.GetBytes(string.Concat(places.Select(static place => $"{place.Piece}{Separator}{place.Bundle}\n")));

    internal static AssetIndex OfProgram()
    {
        var path = Path.Combine(Device.ContentPath, FileName);
        try
        {
            var index = new AssetIndex();
            index.Add(File.ReadAllBytes(path));
            return index;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            throw new UserErrorException($"The content file {path} cannot be read ({error.Message}). Build the program again.", error);
        }
    }

    internal string? BundleOf(string piece) => _bundles.GetValueOrDefault(piece);

    internal bool Knows(string bundle) => _bundles.ContainsValue(bundle);

    internal List<string> NamesIn(string folder)
    {
        var prefix = folder + '/';
        return [.. _bundles.Keys.Where(piece => piece.StartsWith(prefix, StringComparison.Ordinal))
            .Select(piece => piece[prefix.Length..])
            .Order(StringComparer.Ordinal)];
    }

    internal void Add(AssetBundle bundle)
    {
        Add(bundle.Read(FileName) ?? []);
        foreach (var piece in bundle.Pieces)
        {
            _bundles[piece] = bundle.Name;
        }
    }

    private void Add(byte[] lines)
    {
        foreach (var line in Encoding.UTF8.GetString(lines).Split('\n'))
        {
            if (line.Split(Separator) is [var piece, var bundle])
            {
                _bundles[piece] = bundle;
            }
        }
    }
}
