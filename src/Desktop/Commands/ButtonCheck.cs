/*
 * Finds two kinds of mistake in the templates and gives each as a message with path and line
 * number. The first is a button that overlaps a label, slider, input or toggle in the same parent,
 * judged by the places and sizes written in the XML. The second is a press handler of a component
 * that nothing asks for: FindIdle looks for its name in the animations and the templates nearby,
 * then for calls to it in the compiled code. Both work on the templates that FindMistakes parses
 * once, with line numbers kept for the messages.
 */
using System.Globalization;
using System.Reflection;
using System.Text.RegularExpressions;
using System.Xml;
using System.Xml.Linq;
using Kelvar.ContentBuilder;
using Kelvar.Engine;

namespace Kelvar.Desktop.Commands;

/// <summary>Buttons do what there is to do, and lie on nothing that is to be read. Two of them may share a place and take turns.</summary>
internal sealed partial class ButtonCheck : IContentCheck
{
    /// <summary>Of the smaller one of two parts.</summary>
    private const double MostCovered = 0.25;

    private const byte Call = 0x28;
    private const byte CallVirtual = 0x6F;
    private const byte LoadFunction = 0x06;

    /// <summary>The last byte of a token that stands for a method of the same assembly.</summary>
    private const byte MethodToken = 0x06;

    private const BindingFlags Own = BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.Static | BindingFlags.Instance | BindingFlags.DeclaredOnly;

    private static readonly string[] ToBeSeen = ["label", "slider", "input", "toggle"];
    private static readonly string[] Arranging = ["Row", "Column", "Grid"];

    public string What => "buttons";

    /// <summary>
    /// Parsing and FindIdle run at the call, while the overlaps are worked out only as the caller
    /// enumerates. Exceptions can therefore come at either time.
    /// </summary>
    public IEnumerable<string> FindMistakes(CheckedFolder folder)
    {
        var templates = folder.FilesOf<TemplateKind>().ConvertAll(static file => (File: file, Root: XDocument.Parse(file.Text, LoadOptions.SetLineInfo).Root!));
        // A lookup rather than a dictionary, because it allows two templates of one name and gives
        // an empty sequence for a name it doesn't hold.
        var sizes = templates.ToLookup(static template => template.Root.Attribute("name")?.Value ?? "", static template => template.Root.Attribute("size")?.Value);
        var buttons = templates.Where(static template => template.Root.Elements("component").Any(static component => component.Attribute("type")?.Value == nameof(Button))).Select(static template => template.Root.Attribute("name")?.Value).ToHashSet();
        bool IsButton(XElement part) => part.Name.LocalName == "button" || buttons.Contains(part.Attribute("template")?.Value ?? "");
        // Compares only children of the same parent, since their places are measured from the same
        // middle. A part whose place can't be told from its attributes drops out before the pairs
        // are made.
        var covering =
            from template in templates
            from place in template.Root.DescendantsAndSelf()
            where !Arranges(place)
            let parts = place.Elements().Select(part => (Part: part, Place: PlaceOf(part, sizes))).Where(static part => part.Place is not null).ToList()
            from button in parts
            where IsButton(button.Part)
            from other in parts
            where ToBeSeen.Contains(other.Part.Name.LocalName) && Overlap(button.Place!.Value, other.Place!.Value) > MostCovered
            select $"{template.File.Path}({((IXmlLineInfo)button.Part).LineNumber}): The button {NameOf(button.Part)} lies on the {other.Part.Name.LocalName} {NameOf(other.Part)}. Check where both are.";
        return covering.Concat(FindIdle(templates, folder.FilesOf<AnimationKind>()));
    }

    /// <summary>What a component can do when a button is pressed, and no button, animation or code asks for.</summary>
    private static IEnumerable<string> FindIdle(List<(SourceFile File, XElement Root)> templates, List<SourceFile> animations)
    {
        // Of templates with the same name only the first counts; without DistinctBy a second one
        // would make ToDictionary throw. Values holds the attribute values below the root, by
        // which one template is seen to name another.
        var all = templates.DistinctBy(static template => TemplateOf(template.Root)).ToDictionary(static template => TemplateOf(template.Root), static template => (Deeds: DeedsIn(template.File), Values: template.Root.Descendants().Attributes().Select(static value => value.Value).ToHashSet()));
        var moved = animations.SelectMany(DeedsIn).ToHashSet();

        // The button may belong to a template around that of the component, or to one within it.
        IEnumerable<string> DeedsAround(string name) => all.Where(other => other.Key == name || other.Value.Values.Contains(name) || all[name].Values.Contains(other.Key)).SelectMany(static other => other.Value.Deeds);
        // Components are grouped by type over all templates, so a deed that is asked for around
        // one of them counts as asked for everywhere. A type that ComponentTypes doesn't find
        // gives null deeds and drops out. The message points to the first component of the type.
        var idle = (
            from template in templates
            from component in template.Root.Descendants("component")
            group (template.File, Component: component) by component.Attribute("type")?.Value into alike
            let deeds = ComponentTypes.Find(alike.Key ?? "")?.Operations.Where(deed => Deed().IsMatch(deed.Name) && !moved.Contains(deed.Name)).ToList()
            where deeds?.Count > 0
            let asked = alike.SelectMany(place => DeedsAround(TemplateOf(place.Component))).ToHashSet()
            from deed in deeds
            where !asked.Contains(deed.Name)
            let method = ComponentTypes.Find(alike.Key!)!.Type.GetMethod(deed.Name)
            where method is not null
            select (Place: alike.First(), deed.Name, Method: method)).ToList();
        // Metadata tokens identify a method only within its own assembly, so each assembly is
        // scanned for itself, and only when it declares a deed that is still idle.
        var called = idle.Select(static deed => deed.Method.Module.Assembly).Distinct().ToDictionary(static assembly => assembly, CalledIn);
        return
            from deed in idle
            where !called[deed.Method.Module.Assembly].Contains(deed.Method.MetadataToken)
            select $"{deed.Place.File.Path}({((IXmlLineInfo)deed.Place.Component).LineNumber}): No button does {deed.Name}. Write click=\"{deed.Name}\" at the one that is meant.";
    }

    /// <summary>
    /// Searches the raw text, so a name counts wherever it stands in the file, whatever the
    /// attribute.
    /// </summary>
    private static HashSet<string> DeedsIn(SourceFile file) => [.. Deed().Matches(file.Text).Select(static deed => deed.Value)];

    /// <summary>What is called in the code itself, and not in the table that lets templates name it.</summary>
    private static HashSet<int> CalledIn(Assembly assembly) =>
        [.. assembly.GetTypes().Where(static type => !typeof(IComponentTable).IsAssignableFrom(OutermostOf(type))).SelectMany(static type => type.GetMethods(Own).Cast<MethodBase>().Concat(type.GetConstructors(Own))).SelectMany(CalledIn)];

    /// <summary>
    /// Climbs to the outermost type, because lambdas written in a table are compiled into types
    /// nested within it, and those must be left out too.
    /// </summary>
    private static Type OutermostOf(Type type) => type.DeclaringType is { } around ? OutermostOf(around) : type;

    /// <summary>
    /// Gives the tokens of methods that this one calls or takes as a delegate. A method without a
    /// body, such as an abstract one, gives none.
    /// </summary>
    private static IEnumerable<int> CalledIn(MethodBase method)
    {
        var code = method.GetMethodBody()?.GetILAsByteArray() ?? [];
        // Tries every offset without decoding the instructions, so bytes inside an operand can
        // pass for a call. Such a match can only keep a deed from being reported.
        for (var at = 0; at + sizeof(int) < code.Length; at++)
        {
            // The token check applies to all three opcodes. A token is stored with its lowest byte
            // first, so its kind stands four bytes after the opcode: 28 0A 00 00 06 gives the
            // token 0x0600000A.
            if (code[at] is Call or CallVirtual or LoadFunction && code[at + sizeof(int)] == MethodToken)
            {
                yield return BitConverter.ToInt32(code, at + 1);
            }
        }
    }

    /// <summary>
    /// Children of such a parent are not compared by their "at", whether the parent is an arranging
    /// element or holds an arranging component.
    /// </summary>
    private static bool Arranges(XElement place) => place.Name.LocalName is "row" or "column" or "grid" || place.Elements("component").Any(static component => Arranging.Contains(component.Attribute("type")?.Value));

    /// <summary>Where a part lies from the middle of what it is in, when that is written with it.</summary>
    private static (double X, double Y, double Width, double Height)? PlaceOf(XElement part, ILookup<string, string?> sizes)
    {
        // A size written at the part wins over that of the template it uses.
        var size = part.Attribute("size")?.Value ?? sizes[part.Attribute("template")?.Value ?? ""].FirstOrDefault();
        // Gives null for inactive parts, for those with an anchor or fill, and when no size is
        // known. Without "at" a part lies in the middle.
        return part.Attribute("active")?.Value != "false" && part.Attribute("anchor") is null && part.Attribute("fill") is null
            && Read(size) is var (width, height) && Read(part.Attribute("at")?.Value ?? "0 0") is var (x, y) ? (x, y, width, height) : null;
    }

    /// <summary>
    /// "120" gives (120, 120) and "120 40" gives (120, 40); null or more than two pieces give null.
    /// A piece that isn't a number becomes NaN, which makes Overlap give 0.
    /// </summary>
    private static (double First, double Second)? Read(string? pair) =>
        Array.ConvertAll(pair?.Split(' ') ?? [], static text => double.TryParse(text, CultureInfo.InvariantCulture, out var number) ? number : double.NaN) switch
        {
            [var both] => (both, both),
            [var first, var second] => (first, second),
            _ => null,
        };

    /// <summary>
    /// The shared area as a share of the smaller part. A 100 by 40 button at 0 0 and an 80 by 20
    /// label at 0 25 share 80 by 5, which is 400 of 1600 or 0.25, and so just not more than
    /// MostCovered.
    /// </summary>
    private static double Overlap((double X, double Y, double Width, double Height) one, (double X, double Y, double Width, double Height) other)
    {
        var width = Math.Min(one.X + (one.Width / 2), other.X + (other.Width / 2)) - Math.Max(one.X - (one.Width / 2), other.X - (other.Width / 2));
        var height = Math.Min(one.Y + (one.Height / 2), other.Y + (other.Height / 2)) - Math.Max(one.Y - (one.Height / 2), other.Y - (other.Height / 2));
        // Parts that only touch or lie apart give zero or negative lengths. A part without width
        // or height ends here too, before its area could be divided by.
        return width > 0 && height > 0 ? width * height / Math.Min(one.Width * one.Height, other.Width * other.Height) : 0;
    }

    private static string NameOf(XElement part) => (part.Attribute("id") ?? part.Attribute("text"))?.Value ?? "";

    private static string TemplateOf(XElement part) => part.Document?.Root?.Attribute("name")?.Value ?? "";

    /// <summary>As in "OnCollectPressed".</summary>
    [GeneratedRegex(@"\bOn\w+(Pressed|Clicked|Click|Tapped)\b")]
    private static partial Regex Deed();
}
