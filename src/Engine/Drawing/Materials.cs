/*
 * Builds the content's materials from their data and hands them out by name. The first use of any
 * member of Materials loads the whole set: Look reads the entries, and Make copies each one's
 * values into a new Material. Later calls answer from the same dictionary, so callers of Find
 * share one instance per name.
 */
namespace Kelvar.Engine;

/// <summary>What a data file says about a material.</summary>
internal sealed record MaterialData
{
    public Dictionary<string, float> Numbers { get; set; } = [];

    public Dictionary<string, Color> Colors { get; set; } = [];

    /// <summary>Names of drawings; an empty one stands for the graphic's own.</summary>
    public Dictionary<string, string> Textures { get; set; } = [];
}

/// <summary>The materials of the content by name. Read from look/materials.json.</summary>
public static class Materials
{
    /// <summary>
    /// Load runs once, even when several threads ask first; if it throws, the same exception comes
    /// back at each later use.
    /// </summary>
    private static readonly Lazy<Dictionary<string, Material>> All = new(Load);

    public static IReadOnlyCollection<string> Names => All.Value.Keys;

    public static Material? Find(string name) => All.Value.GetValueOrDefault(name);

    internal static string? PieceOf(string name) => All.Value.ContainsKey(name) ? Look.PieceOf("materials") : null;

    private static Dictionary<string, Material> Load() =>
        Look.Read("materials", LookJson.Default.DictionaryStringMaterialData)
            .ToDictionary(entry => entry.Key, entry => Make(entry.Key, entry.Value));

    private static Material Make(string name, MaterialData data)
    {
        var material = new Material(name);
        foreach (var (property, value) in data.Numbers)
        {
            material.SetFloat(property, value);
        }

        foreach (var (property, value) in data.Colors)
        {
            material.SetColor(property, value);
        }

        foreach (var (property, art) in data.Textures)
        {
            // Even a null drawing makes an entry, so Has is true for the property.
            material.SetTexture(property, art.Length > 0 ? Sprites.Get(art) : null);
        }

        return material;
    }
}
