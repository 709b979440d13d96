/*
 * Assigns every content piece to a bundle, then writes the bundles, the asset index and two JSON
 * manifests. The constructor does the assigning: it asks the layout for each piece's bundle, then
 * adds the manifest templates, which also moves some templates into the database bundle. Write
 * relies on that finished state, since the index, the bundle contents and the dependencies are all
 * read from the shared map of piece to bundle.
 */
using System.Security.Cryptography;
using System.Text;
using System.Text.Json;
using System.Xml.Linq;
using Kelvar.Data;
using Kelvar.Engine;

namespace Kelvar.ContentBuilder.Bundles;

/// <summary>Spreads all pieces over the bundles of the layout, and writes these with their manifests and the index.</summary>
internal sealed class BundlePacker
{
    /// <summary>The folders in which templates name things by path.</summary>
    private static readonly string[] Named = ["art/", "animations/", "effects/", "sound/", "dragons/"];

    private readonly BundleLayout _layout;
    /// <summary>
    /// The caller's own dictionary, not a copy: the manifests are added to it too.
    /// </summary>
    private readonly SortedDictionary<string, byte[]> _pieces;
    private readonly List<BuiltTemplate> _templates;
    private readonly Dictionary<string, string> _bundleOf;

    public BundlePacker(BundleLayout layout, SortedDictionary<string, byte[]> pieces)
    {
        (_layout, _pieces) = (layout, pieces);
        // Taken before any manifest is added, so manifests are neither listed in each other nor
        // searched for dependencies.
        _templates = [.. BuiltTemplate.Among(pieces)];
        _bundleOf = pieces.Keys.ToDictionary(static piece => piece, layout.BundleOf);
        foreach (var manifest in layout.Manifests.OrderBy(static manifest => manifest.Components is null))
        {
            // Manifests with components come first, since they move templates into the database.
            // The one for views records bundle names, and would otherwise record places from
            // before the move.
            AddManifest(manifest);
        }
    }

    public void Write(string target)
    {
        var index = AssetIndex.Write(_pieces.Keys.Select(piece => (piece, _bundleOf[piece])));
        var embedded = _layout.Bundles.Where(static bundle => bundle.IsEmbedded).Select(static bundle => bundle.Name).ToHashSet();
        // ToList saves each bundle just once; left lazy, both manifests below would save them
        // again. A bundle without pieces is not written.
        var entries = _bundleOf.Values.Distinct().Order(StringComparer.Ordinal).Select(name => (IsEmbedded: embedded.Contains(name), Entry: Write(name, target, index))).ToList();
        File.WriteAllBytes(Path.Combine(target, AssetIndex.FileName), index);
        WriteManifest(Path.Combine(target, BundleKeys.EmbeddedManifestName), entries.Where(static it => it.IsEmbedded).Select(static it => it.Entry));
        WriteManifest(Path.Combine(target, BundleKeys.InlineManifestPath), entries.Select(static it => it.Entry));
    }

    private static void WriteManifest(string path, IEnumerable<Dictionary<string, string>> entries) => File.WriteAllText(
        path, JsonSerializer.Serialize(entries.ToDictionary(static entry => entry[BundleKeys.Name]), new JsonSerializerOptions { WriteIndented = true }));

    private void AddManifest(BundleLayout.Manifest manifest)
    {
        // Views have no component list, so a template is matched against its own name: "Shop" is
        // listed if a component at its root has the type "Shop".
        var listed = _templates.FindAll(template => template.Components.Intersect(manifest.Components ?? [template.Name]).Any());
        if (manifest.Components is not null)
        {
            listed.ForEach(record => _bundleOf[record.Piece] = _layout.Database);
        }

        var items = listed.Select(template =>
            new XElement("item", new XAttribute("assetName", template.Name), new XAttribute("bundleName", _bundleOf[template.Piece])));
        var component = new XElement("component", new XAttribute("type", "AssetManifest"), new XElement("_assets", items));
        var piece = BuiltTemplate.Folder + manifest.Name;
        _pieces[piece] = Encoding.UTF8.GetBytes(new XElement("template", new XAttribute("name", manifest.Name), component).ToString());
        _bundleOf[piece] = _layout.Database;
    }

    /// <summary>Gives the bundle's entry in the manifests.</summary>
    private Dictionary<string, string> Write(string name, string target, byte[] index)
    {
        var bundle = new BundleWriter();
        foreach (var (piece, data) in _pieces.Where(piece => _bundleOf[piece.Key] == name))
        {
            bundle.Add(piece, data);
        }

        // A newer database may name assets that the program has never heard of.
        if (name == _layout.Database)
        {
            bundle.Add(AssetIndex.FileName, index);
        }

        var path = Path.Combine(target, AssetBundles.Folder, name);
        bundle.Save(path);
        using var file = File.OpenRead(path);
        var checksum = Convert.ToHexStringLower(SHA256.HashData(file));
        // Crc holds the whole SHA-256 as 64 hex digits, and Hash the start of the same digits.
        return new()
        {
            [BundleKeys.Name] = name,
            [BundleKeys.Hash] = checksum[..BundleKeys.HashDigits],
            [BundleKeys.Crc] = checksum,
            [BundleKeys.Size] = $"{file.Length}",
            [BundleKeys.Dependencies] = string.Join(BundleKeys.DependencySeparator, name == _layout.Database ? [] : DependenciesOf(name)),
        };
    }

    /// <summary>The other bundles of which its templates name something.</summary>
    private IEnumerable<string> DependenciesOf(string name)
    {
        // Several templates can share a last name, and an unknown name gives an empty group.
        var byName = _templates.ToLookup(static template => template.Name, static template => template.Piece);
        // A value "glow" is tried as "art/glow", "sound/glow" and so on, and as a template name. A
        // candidate that is no piece falls back to this bundle's own name, which Except drops
        // together with duplicates.
        return _templates.Where(template => _bundleOf[template.Piece] == name)
            .SelectMany(static template => template.Values)
            .SelectMany(value => Named.Select(folder => folder + value).Concat(byName[value]))
            .Select(piece => _bundleOf.GetValueOrDefault(piece, name))
            .Except([name])
            .Order(StringComparer.Ordinal);
    }
}
