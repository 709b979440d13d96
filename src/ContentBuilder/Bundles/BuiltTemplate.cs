using System.Text;
using System.Xml.Linq;

namespace Kelvar.ContentBuilder.Bundles;

/// <summary>What the packing needs to know of a template.</summary>
internal sealed class BuiltTemplate(string piece, byte[] data)
{
    public const string Folder = "templates/";

    private readonly XElement _root = XElement.Parse(Encoding.UTF8.GetString(data));

    public string Piece { get; } = piece;

    public string Name { get; } = NameOf(piece);

    /// <summary>The classes of the components at its root.</summary>
    public IEnumerable<string> Components => _root.Elements("component").Attributes("type").Select(static type => type.Value);

    /// <summary>Every value that may be the name of an asset. Only the game knows which of them are.</summary>
    public IEnumerable<string> Values => _root.DescendantsAndSelf().Attributes()
        .Where(static attribute => attribute.Name.LocalName is not ("name" or "id" or "type" or "text"))
        .Select(static attribute => attribute.Value)
        .Concat(_root.DescendantNodes().OfType<XText>().Select(static text => text.Value.Trim()));

    public static string NameOf(string piece) => piece[(piece.LastIndexOf('/') + 1)..];

    public static IEnumerable<BuiltTemplate> Among(IReadOnlyDictionary<string, byte[]> pieces) => pieces
        .Where(static piece => piece.Key.StartsWith(Folder, StringComparison.Ordinal))
        .Select(static piece => new BuiltTemplate(piece.Key, piece.Value));
}
