/*
 * Collects the names that data files may refer to, so that references can be checked and near
 * names suggested. The constructor reads the content folder once into a set of names per target,
 * and Has and NamesOf answer from these sets without going back to the disk. Targets it doesn't
 * fill can be supplied through Add, which has to happen before Has is asked about them; To.Page
 * has a rule of its own.
 */
using System.Xml.Linq;
using Kelvar.ContentBuilder.Art;
using Kelvar.Data;

namespace Kelvar.ContentBuilder.Data;

/// <summary>What the data files can name of the other content: texts, pictures, pages, bundles.</summary>
public sealed class Surroundings
{
    private const string OfferPictures = "Shop/SpecialOffers/";
    private const string ServedRoot = "cdn/";
    private const string LanguageMark = "{language}";

    private readonly Dictionary<To, HashSet<string>> _names;
    private readonly List<string> _languages;

    public Surroundings(string contentFolder)
    {
        var texts = ContentBuild.FilesOf(contentFolder, new TextKind());
        var served = ContentBuild.FilesOf(contentFolder, new ServedPictureKind()).ConvertAll(ServedPictureKind.AddressOf);
        // Offers name their pictures relative to this folder: "Shop/SpecialOffers/a.png" is kept
        // as "a.png".
        List<string> ofOffers = [.. served.Where(path => path.StartsWith(OfferPictures, StringComparison.Ordinal)).Select(path => path[OfferPictures.Length..])];
        // The language is what follows the last "_" in the file's name, or the whole name if it
        // has none.
        _languages = [.. texts.Select(file => file.Name[(file.Name.LastIndexOf('_') + 1)..]).Distinct()];
        _names = new()
        {
            [To.Text] = [.. TextKind.KeysOf(texts)],
            [To.ServedPicture] = [.. served],
            [To.ServedOfferPicture] = [.. ofOffers],
            [To.OfferPicture] = [.. ofOffers, .. ValuesIn(contentFolder, "templates/tables/ShopItemTemplateAsset.xml", "resourceId")],
            [To.Chest] = [.. ValuesIn(contentFolder, "templates/tables/ChestTemplateAsset.xml", "chestId")],
            [To.Icon] = [.. ValuesIn(contentFolder, "templates/tables/ResourceIcons.xml", "type", needed: "icon")],
            [To.GuildIcon] = [.. ValuesIn(contentFolder, "templates/tables/GuildBanners.xml", "iconId")],
            [To.Bundle] = [.. ValuesIn(contentFolder, "bundles.xml", "name")],
        };
    }

    public IReadOnlyList<string> Languages => _languages;

    /// <summary>
    /// A page outside of "cdn/" is accepted unchecked. One inside must exist in every language:
    /// with "en" and "de", "cdn/news/{language}.png" needs both "news/en.png" and "news/de.png"
    /// among the served pictures. A target without a set throws, so that a forgotten one is
    /// noticed.
    /// </summary>
    public bool Has(To target, string name) => target switch
    {
        To.ServedPicture => _names[target].Contains(name.TrimStart('/')),
        To.Page => !name.StartsWith(ServedRoot, StringComparison.Ordinal)
            || _languages.TrueForAll(language => _names[To.ServedPicture].Contains(name[ServedRoot.Length..].Replace(LanguageMark, language, StringComparison.Ordinal))),
        _ => !_names.TryGetValue(target, out var names) ? throw new InvalidOperationException($"Nobody looks up what refers to {target}.") : names.Contains(name),
    };

    /// <summary>
    /// Gives an empty collection for a target without names, where Has would throw.
    /// </summary>
    public IReadOnlyCollection<string> NamesOf(To target) => _names.GetValueOrDefault(target, []);

    /// <summary>Lets other names be looked up too.</summary>
    public void Add(To target, IEnumerable<string> names) => _names[target] = [.. names];

    /// <summary>
    /// A missing file counts as one without values. If "needed" is given, elements lacking that
    /// attribute are passed over, so a resource type without an icon isn't a known icon.
    /// </summary>
    private static IEnumerable<string> ValuesIn(string contentFolder, string file, string attribute, string needed = "") =>
        Path.Combine(contentFolder, file) is var path && File.Exists(path)
            ? XDocument.Load(path).Descendants().Where(element => needed == "" || element.Attribute(needed) is not null).Attributes(attribute).Select(found => found.Value)
            : [];
}
