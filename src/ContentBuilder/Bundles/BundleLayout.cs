using System.Text.RegularExpressions;
using System.Xml;
using System.Xml.Linq;

namespace Kelvar.ContentBuilder.Bundles;

/// <summary>What content/bundles.xml says: the bundles, what each holds, and the manifests of the asset database.</summary>
internal sealed class BundleLayout
{
    private static readonly string[] Known = ["name", "holds", "each", "embedded"];

    private readonly SourceFile _file;

    public BundleLayout(SourceFile file)
    {
        _file = file;
        var root = Parse(file);
        if (root.Elements("bundle").Attributes().FirstOrDefault(static attribute => !Known.Contains(attribute.Name.LocalName)) is { } unknown)
        {
            throw new ContentException(file, $"A bundle has no \"{unknown.Name}\", only {string.Join(", ", Known)}.", ((IXmlLineInfo)unknown).LineNumber);
        }

        var database = root.Element("database") ?? throw new ContentException(file, "One bundle must be the <database>.");
        Bundles = [.. root.Elements().Select(bundle => new Bundle(NameOf(bundle), PatternOf(bundle), (string?)bundle.Attribute("embedded") == "true"))];
        Database = NameOf(database);
        Manifests = [.. database.Elements().Select(list => new Manifest(NameOf(list), list.Name == "views" ? null : Words(list, "of")))];
    }

    /// <summary>One bundle, or a series of them whose name refers to groups of the pattern.</summary>
    public sealed record Bundle(string Name, Regex Holds, bool IsEmbedded)
    {
        /// <summary>The bundle that a piece goes into; none when it belongs elsewhere.</summary>
        public string? NameFor(string piece) => Holds.Match(piece) is { Success: true } match ? match.Result(Name) : null;
    }

    /// <param name="Components">None for the views: the templates that are named like one of their components.</param>
    public sealed record Manifest(string Name, string[]? Components);

    public List<Bundle> Bundles { get; }

    /// <summary>The name of the bundle of the asset database.</summary>
    public string Database { get; }

    public List<Manifest> Manifests { get; }

    public string BundleOf(string piece) => Bundles.Select(bundle => bundle.NameFor(piece)).FirstOrDefault(static name => name != null)
        ?? throw new ContentException(_file, $"No bundle holds \"{piece}\". Add its folder to one.");

    private static XElement Parse(SourceFile file)
    {
        try
        {
            return XDocument.Parse(file.Text, LoadOptions.SetLineInfo).Root!;
        }
        catch (XmlException mistake)
        {
            throw new ContentException(file, mistake.Message, mistake.LineNumber);
        }
    }

    private static string[] Words(XElement element, string attribute) =>
        ((string?)element.Attribute(attribute) ?? "").Split(' ', StringSplitOptions.RemoveEmptyEntries);

    private static Regex PatternOf(XElement bundle) =>
        new($"^(?:{(string?)bundle.Attribute("each") ?? string.Join('|', Words(bundle, "holds").DefaultIfEmpty("$.").Select(Regex.Escape))})");

    private string NameOf(XElement element) => (string?)element.Attribute("name")
        ?? throw new ContentException(_file, $"<{element.Name}> needs a name.", ((IXmlLineInfo)element).LineNumber);
}
