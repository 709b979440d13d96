using System.Globalization;
using System.Numerics;
using System.Xml;
using System.Xml.Linq;
using Kelvar.Engine;

namespace Kelvar.ContentBuilder.Dragons;

/// <summary>
/// What a kind of dragon looks like: the shape of its species, its colours and their sign, and the parts that it has from other species.
/// <code>
/// &lt;dragon shape="sailwing" palette="red" sign="flame"&gt;
///   &lt;colors pop="#3FC8D8"/&gt;
///   &lt;take part="wing_front wing_back" from="lampmoth" size="0.8" forms="shortwing broadwing"/&gt;
///   &lt;hide part="mane"/&gt;
/// &lt;/dragon&gt;
/// </code>
/// With form="baby" it never grows up.
/// </summary>
internal sealed class DragonRecipe
{
    private const string Grown = "broadwing";
    private const string Sign = "sign";

    private readonly SourceFile _file;
    private readonly XElement _root;

    public DragonRecipe(SourceFile file)
    {
        _file = file;
        try
        {
            _root = XDocument.Parse(file.Text, LoadOptions.SetLineInfo).Root!;
        }
        catch (XmlException error)
        {
            throw new ContentException(file, error.Message, error.LineNumber);
        }

        if (_root.Attributes().FirstOrDefault(attribute => attribute.Name.LocalName is not ("shape" or "palette" or Sign or "form")) is { } unknown)
        {
            throw Fault(unknown, $"A dragon has shape, palette, sign and form, not {unknown.Name}.");
        }

        if (_root.Elements().FirstOrDefault(element => element.Name.LocalName is not ("colors" or "take" or "hide")) is { } stray)
        {
            throw Fault(stray, $"A dragon has <colors>, <take> and <hide>, not <{stray.Name}>.");
        }
    }

    /// <summary>Puts one growth form together from the shapes, which are named "shapes/species/form".</summary>
    public PuppetFigure Assemble(string form, IReadOnlyDictionary<string, PuppetFigure> shapes, DragonPalettes palettes)
    {
        form = (string?)_root.Attribute("form") ?? form;
        var shape = ShapeOf(_root, "shape", form, shapes);
        var parts = shape.Parts.ToList();
        foreach (var element in _root.Elements("take").Where(take => take.Attribute("forms") is null || Words(take, "forms").Contains(form)))
        {
            var source = ShapeOf(element, "from", form, shapes).Parts;
            var grown = ShapeOf(element, "from", Grown, shapes);
            foreach (var name in Words(element, "part"))
            {
                Take(parts, grown.IndexOf(name) >= 0 ? name : throw Fault(element, $"That species has no part \"{name}\". Check its name."), source, element);
            }
        }

        Wear(parts, shapes);
        foreach (var name in _root.Elements("hide").SelectMany(element => Words(element, "part")))
        {
            parts.RemoveAll(Family(parts, name).Contains);
        }

        return new PuppetFigure(parts, Colors(palettes)) { Stance = shape.Stance };
    }

    /// <summary>
    /// Gives the dragon another species' part, and all that hangs on it: in place of its own, on the same joint, or in addition.
    /// A growth form in which the other species lacks the part stays as it is.
    /// </summary>
    private static void Take(List<PuppetPart> parts, string name, IReadOnlyList<PuppetPart> source, XElement element)
    {
        if (source.FirstOrDefault(part => part.Name == name) is not { } taken || JointFor(parts, taken, source) is not { } joint)
        {
            return;
        }

        var size = (float?)element.Attribute("size") ?? 1;
        var move = joint + Shift(element) - (taken.Pivot * size);
        var own = OwnPart(parts, name);
        var family = Family(parts, own?.Name ?? name);
        var place = family.Count > 0 ? parts.FindIndex(family.Contains) : PlaceFor(parts, taken);
        parts.RemoveAll(family.Contains);
        parts.InsertRange(place, source.Where(Family(source, name).Contains).Select(part => part with
        {
            Parent = part == taken ? own?.Parent ?? taken.Parent : part.Parent,
            Stance = part == taken ? own?.Stance ?? part.Stance : part.Stance,
            Pivot = (part.Pivot * size) + move,
            Scale = part.Scale * size,
            Shift = (part.Shift * size) + move,
        }));
    }

    /// <summary>A wing that only shows in flight counts too.</summary>
    private static PuppetPart? OwnPart(List<PuppetPart> parts, string name) =>
        parts.Find(part => part.Name == name) ?? parts.Find(part => part.Name == name + "_open");

    /// <summary>Where the part is attached: at the dragon's own joint, else as far from the part it hangs on as it was before.</summary>
    private static Vector2? JointFor(List<PuppetPart> parts, PuppetPart taken, IReadOnlyList<PuppetPart> source) =>
        OwnPart(parts, taken.Name) is { } own ? own.Pivot
        : parts.Find(part => part.Name == taken.Parent) is { } parent && source.FirstOrDefault(part => part.Name == taken.Parent) is { } before
            ? parent.Pivot + taken.Pivot - before.Pivot
            : null;

    /// <summary>Far parts lie behind what they hang on, near ones before it and before the eyes.</summary>
    private static int PlaceFor(List<PuppetPart> parts, PuppetPart taken) =>
        taken.Name.EndsWith("_back", StringComparison.Ordinal)
            ? parts.FindIndex(part => part.Name == taken.Parent)
            : parts.FindLastIndex(part => part.Name == taken.Parent || (part.Parent == taken.Parent && part.Name.StartsWith("eye", StringComparison.Ordinal))) + 1;

    /// <summary>The part and everything that hangs on it.</summary>
    private static HashSet<PuppetPart> Family(IReadOnlyList<PuppetPart> parts, string name)
    {
        var family = parts.Where(part => part.Name == name).ToHashSet();
        while (parts.Where(part => !family.Contains(part) && family.Any(member => member.Name == part.Parent)).ToList() is { Count: > 0 } more)
        {
            family.UnionWith(more);
        }

        return family;
    }

    private static Vector2 Shift(XElement element) =>
        ((string?)element.Attribute("shift"))?.Split(' ').Select(number => float.Parse(number, CultureInfo.InvariantCulture)).ToArray() is [var x, var y]
            ? new Vector2(x, y)
            : Vector2.Zero;

    private static string[] Words(XElement element, string attribute) =>
        ((string?)element.Attribute(attribute) ?? "").Split(' ', StringSplitOptions.RemoveEmptyEntries);

    /// <summary>Every shape has an empty part where the sign of a colour is worn.</summary>
    private void Wear(List<PuppetPart> parts, IReadOnlyDictionary<string, PuppetFigure> shapes)
    {
        if (_root.Attribute(Sign) is not { } sign)
        {
            parts.RemoveAll(static part => part.Name == Sign);
            return;
        }

        var drawing = shapes.GetValueOrDefault($"shapes/signs/{sign.Value}") ?? throw Fault(sign, $"There is no drawing shapes/signs/{sign.Value}.svg. Check the sign.");
        Take(parts, Sign, drawing.Parts, _root);
    }

    private PuppetFigure ShapeOf(XElement element, string attribute, string form, IReadOnlyDictionary<string, PuppetFigure> shapes)
    {
        var species = (string?)element.Attribute(attribute);
        return shapes.GetValueOrDefault($"shapes/{species}/{form}")
            ?? throw Fault(element, $"{attribute}=\"{species}\" is no species with a shape. There are {string.Join(", ", shapes.Keys.Select(key => key.Split('/')[1]).Distinct())}.");
    }

    private Dictionary<int, int> Colors(DragonPalettes palettes)
    {
        var name = (string?)_root.Attribute("palette") ?? "";
        var colors = palettes.Find(name)?.ToDictionary()
            ?? throw Fault(_root, $"palette=\"{name}\" is none of {string.Join(", ", palettes.Names)}.");
        foreach (var change in _root.Elements("colors").Attributes())
        {
            if (!colors.ContainsKey(change.Name.LocalName))
            {
                throw Fault(change, $"{change} is no colour of a dragon. Write one of {string.Join(", ", colors.Keys)}.");
            }

            if (!Color.TryParse(change.Value, null, out _))
            {
                throw Fault(change, $"{change} is no colour. Write six digits, as in \"#5BB25E\".");
            }

            colors[change.Name.LocalName] = change.Value;
        }

        return palettes.Find(DragonPalettes.Common)!.ToDictionary(common => Number(common.Value), common => Number(colors[common.Key]));
    }

    private static int Number(string color) => int.Parse(color.AsSpan(1), NumberStyles.HexNumber, CultureInfo.InvariantCulture);

    private ContentException Fault(XObject where, string what) => new(_file, what, ((IXmlLineInfo)where).LineNumber);
}
