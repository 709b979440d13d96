/*
 * Finds colours in palettes that are loaded through Look.Read at first use and then kept.
 */
namespace Kelvar.Engine;

/// <summary>The named colours of the content, as "Palette/Swatch". Read from look/palettes.json.</summary>
public static class NamedColors
{
    private static readonly Lazy<Dictionary<string, Dictionary<string, Color>>> Palettes =
        new(() => Look.Read("palettes", LookJson.Default.DictionaryStringDictionaryStringColor));

    public static IReadOnlyDictionary<string, Dictionary<string, Color>> All => Palettes.Value;

    public static bool TryFind(string name, out Color color)
    {
        // Splits at the first slash: "Ice/Deep/Dark" seeks "Deep/Dark" in palette "Ice". Without a
        // palette name before the slash nothing is found.
        var slash = name.IndexOf('/');
        color = Color.White;
        return slash > 0
            && Palettes.Value.TryGetValue(name[..slash], out var palette)
            && palette.TryGetValue(name[(slash + 1)..], out color);
    }
}
