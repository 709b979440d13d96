using System.Globalization;
using System.Numerics;
using System.Text;
using System.Text.RegularExpressions;
using System.Xml.Linq;
using Kelvar.ContentBuilder.Art;
using Kelvar.Engine;

namespace Kelvar.ContentBuilder.Dragons;

/// <summary>
/// One growth form of a species: an SVG drawing whose top-level groups are the movable parts. All shapes are stored in the same
/// colours, which each kind of dragon exchanges for its own.
/// </summary>
internal static partial class DragonShape
{
    /// <summary>What the parts may cover: more than the drawing's own frame, for breath and spread wings.</summary>
    private const string ViewBox = "-250 -120 1100 660";

    private const string WingFront = "wing_front";
    private const string WingBack = "wing_back";

    /// <summary>A wing becomes about twice as long when it unfolds, and its lines with it.</summary>
    private const float FineLines = 0.55f;

    private static readonly XNamespace Svg = "http://www.w3.org/2000/svg";

    /// <summary>The parts' recordings and, under the shape's own name, how they hang together.</summary>
    public static IEnumerable<(string Name, byte[] Data)> Convert(SourceFile file, IReadOnlyDictionary<string, string> colors)
    {
        var root = XDocument.Parse(Recolor(file, colors)).Root!;
        var definitions = root.Element(Svg + "defs")?.Elements().ToDictionary(element => (string)element.Attribute("id")!) ?? [];
        var groups = root.Elements(Svg + "g").Where(group => group.Attribute("data-pivot") is not null).ToList();
        var names = groups.Select(group => (string)group.Attribute("id")!).ToList();
        var parts = groups.Select(group => ReadPart(file, group, names)).ToList();
        yield return (file.Name, new PuppetFigure(parts, new Dictionary<int, int>()).Write());
        foreach (var (group, part) in groups.Zip(parts))
        {
            yield return (part.Drawing, SvgRecorder.Record(file, Isolate(group, definitions)));
            if (part.Name is WingFront or WingBack && !names.Contains(WingFront + "_open"))
            {
                yield return (part.Drawing + PuppetModel.Fine, SvgRecorder.Record(file, Isolate(DrawFinely(group), definitions, enlargement: 2)));
            }
        }
    }

    /// <summary>Each file lists its own colours by name: data-tokens="skin=#A56BF0 ...".</summary>
    private static string Recolor(SourceFile file, IReadOnlyDictionary<string, string> colors)
    {
        var tokens = TokenList().Match(file.Text) is { Success: true } list
            ? list.Groups[1].Value.Split(' ').Select(pair => pair.Split('=')).ToDictionary(pair => pair[1], pair => pair[0])
            : throw new ContentException(file, "The drawing must list its colours: data-tokens=\"skin=#RRGGBB ...\".");
        return AnyColor().Replace(file.Text, color => tokens.TryGetValue(color.Value, out var token) ? colors[token] : color.Value);
    }

    private static PuppetPart ReadPart(SourceFile file, XElement group, List<string> names)
    {
        var name = (string)group.Attribute("id")!;
        var pivot = ((string)group.Attribute("data-pivot")!).Split(',').Select(number => float.Parse(number, CultureInfo.InvariantCulture)).ToArray();
        var parent = (string?)group.Attribute("data-parent") ?? "";
        if (parent.Length > 0 && !names.Contains(parent))
        {
            throw new ContentException(file, $"The part \"{name}\" hangs on \"{parent}\", which is not there. Check the name.");
        }

        return new PuppetPart(
            name, parent, new Vector2(pivot[0], pivot[1]), $"{file.Name}/{name}", (float?)group.Attribute("data-size") ?? 1, Vector2.Zero,
            (float?)group.Attribute("data-turn") ?? 1, (float?)group.Attribute("data-drop") ?? 0, SoftnessOf(name))
        { Suppleness = SupplenessOf(name) };
    }

    private static float SoftnessOf(string part) => part.Split('_')[0] switch
    {
        "antenna" or "beard" => 1,
        "ear" or "mane" or "crest" or "sign" => 0.7f,
        "tail" => 0.5f,
        _ => 0,
    };

    private static float SupplenessOf(string part) => part.Split('_')[0] switch
    {
        "tail" => 2,
        "antenna" => 1,
        _ => 0,
    };

    private static XElement DrawFinely(XElement group)
    {
        var fine = new XElement(group);
        foreach (var width in fine.Descendants().Attributes("stroke-width"))
        {
            width.Value = ((float)width * FineLines).ToString(CultureInfo.InvariantCulture);
        }

        return fine;
    }

    /// <summary>A drawing of the one part, with only the definitions that it uses.</summary>
    /// <param name="enlargement">Of the drawing, for what is shown so large that its texture would be too coarse.</param>
    private static string Isolate(XElement group, Dictionary<string, XElement> definitions, int enlargement = 1)
    {
        var text = new StringBuilder();
        foreach (var id in References().Matches(group.ToString()).Select(match => match.Groups[1].Value).Distinct())
        {
            text.Append(definitions[id].ToString(SaveOptions.DisableFormatting));
        }

        var shown = new XElement(group);
        shown.Attribute("display")?.Remove();
        var size = ViewBox.Split(' ').Select(number => int.Parse(number, CultureInfo.InvariantCulture) * enlargement).ToList();
        return $"<svg xmlns=\"{Svg}\" viewBox=\"{ViewBox}\" width=\"{size[2]}\" height=\"{size[3]}\"><defs>{text}</defs>{shown.ToString(SaveOptions.DisableFormatting)}</svg>";
    }

    [GeneratedRegex("data-tokens=\"([^\"]*)\"")]
    private static partial Regex TokenList();

    [GeneratedRegex("#[0-9A-F]{6}")]
    private static partial Regex AnyColor();

    [GeneratedRegex(@"url\(#(\w+)\)")]
    private static partial Regex References();
}
