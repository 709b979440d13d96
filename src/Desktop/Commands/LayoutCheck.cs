using System.Text.RegularExpressions;
using System.Xml;
using System.Xml.Linq;
using Kelvar.ContentBuilder;
using Kelvar.ContentBuilder.Art;
using Kelvar.Engine;

namespace Kelvar.Desktop.Commands;

/// <summary>No part of a layout has taken another's place: a view's victory is not what its defeat should be, and "give up" doesn't go on.</summary>
internal sealed partial class LayoutCheck : IContentCheck
{
    /// <summary>Say how large something is or where it lies, and not what it is.</summary>
    private static readonly string[] Measures = ["at", "size", "fill", "anchor", "pivot"];

    /// <summary>What the names of deeds hold besides the name of their button.</summary>
    private static readonly string[] OfDeeds = ["on", "button", "click", "clicked", "pressed"];

    public string What => "parts of layouts";

    public IEnumerable<string> FindMistakes(CheckedFolder folder) =>
        from art in new[] { folder.FilesOf<ArtKind>().Select(static picture => picture.Name).ToHashSet() }
        from file in folder.FilesOf<TemplateKind>()
        let template = XDocument.Parse(file.Text, LoadOptions.SetLineInfo).Root
        from mistake in FindSwapped(template).Concat(FindWrongClicks(template)).Concat(FindWrongIcons(template, art)).Concat(FindNamesakes(template))
        select $"{file.Path}({((IXmlLineInfo)mistake.Element).LineNumber}): {mistake.Reason}";

    /// <summary>Two fields of a component whose names speak of each other's parts, and not of their own.</summary>
    private static IEnumerable<(XElement Element, string Reason)> FindSwapped(XElement template)
    {
        var parts = template.DescendantsAndSelf().Where(static part => part.Attribute("id") is not null).DistinctBy(static part => part.Attribute("id")!.Value).ToDictionary(static part => $"#{part.Attribute("id")!.Value}");
        var spoken = new Dictionary<string, HashSet<string>>();
        HashSet<string> SpokenIn(string part) => spoken.TryGetValue(part, out var words) ? words : spoken[part] = WordsIn(parts[part]);

        foreach (var component in template.Descendants("component"))
        {
            var fields = component.Attributes().Where(field => parts.ContainsKey(field.Value)).Select(static field => (field.Name.LocalName, Part: field.Value, Words: WordsOf(field.Name.LocalName))).ToList();
            foreach (var (one, other) in fields.SelectMany((one, at) => fields.Skip(at + 1).Select(other => (one, other))).Where(static pair => pair.one.Part != pair.other.Part))
            {
                if (Fits(one.Words.Except(other.Words), other.Part, one.Part) && Fits(other.Words.Except(one.Words), one.Part, other.Part))
                {
                    yield return (component, $"{one.LocalName} is {one.Part}, and {other.LocalName} is {other.Part}, which looks like each other's. Check both.");
                }
            }
        }

        // Whether a name speaks of the first part, and of nothing in the second.
        bool Fits(IEnumerable<string> name, string part, string stranger) => name.ToList() is var words && words.Exists(SpokenIn(part).Contains) && !words.Exists(SpokenIn(stranger).Contains);
    }

    /// <summary>A button with the icon of the one beside it, although it has its own.</summary>
    private static IEnumerable<(XElement Element, string Reason)> FindWrongIcons(XElement template, HashSet<string> art) =>
        from button in template.Descendants("use")
        let name = button.Attribute("id")?.Value
        where name is not null
        from icon in button.Elements("change").Attributes("art")
        let split = icon.Value.LastIndexOf('/') + 1
        where icon.Value[split..] != name && art.Contains(icon.Value[..split] + name) && button.Parent!.Elements("use").Any(other => other != button && (other.Attribute("id")?.Value == icon.Value[split..] || other.Elements("change").Attributes("art").Any(art => art.Value == icon.Value)))
        select (button, $"The button {name} shows \"{icon.Value}\", the icon of another. Write \"{icon.Value[..split]}{name}\".");

    /// <summary>Two buttons or switches side by side that say the same.</summary>
    private static IEnumerable<(XElement Element, string Reason)> FindNamesakes(XElement template) =>
        from place in template.DescendantsAndSelf()
        from alike in place.Elements("use").Where(static part => part.Attribute("template")?.Value.EndsWith("Tab", StringComparison.Ordinal) != true).SelectMany(static part => part.Descendants("component").Where(static component => component.Attribute("type")?.Value == nameof(LocalizedText)).Select(component => (Part: part, Text: component.Attribute("_text")?.Value)).Distinct()).GroupBy(static part => part.Text, static part => part.Part)
        where alike.Skip(1).Any()
        select (alike.Last(), $"Two of the parts here say \"{alike.Key}\". Check the text of both.");

    /// <summary>A button that does what another one is for, although its view can do what it is called after.</summary>
    private static IEnumerable<(XElement Element, string Reason)> FindWrongClicks(XElement template)
    {
        // An animation that lies on a button plays, and does nothing for the player.
        var deeds = template.Descendants("component").Where(static component => component.Attribute("type")?.Value != nameof(AnimationPlayer)).Select(static component => ComponentTypes.Find(component.Attribute("type")?.Value ?? "")).OfType<ComponentType>().SelectMany(static type => type.Operations).Select(static deed => deed.Name).Distinct().ToList();
        return
            from button in template.Descendants()
            let click = button.Attribute("click")?.Value
            let name = WordsOf(button.Attribute("id")?.Value ?? "")
            where click is not null && name.Count > 0 && !name.IsSubsetOf(WordsOf(click))
            let own = deeds.Find(deed => name.SetEquals(WordsOf(deed).Except(OfDeeds)))
            where own is not null
            select (button, $"The button {button.Attribute("id")!.Value} does {click}, and there is {own}. Check its click.");
    }

    private static HashSet<string> WordsIn(XElement part) =>
        [.. part.DescendantsAndSelf().Attributes().Where(static value => !Measures.Contains(value.Name.LocalName)).SelectMany(static value => WordsOf(value.Value))];

    private static HashSet<string> WordsOf(string name) => [.. Word().Matches(name).Select(static word => word.Value.ToLowerInvariant())];

    [GeneratedRegex("[A-Z]?[a-z]+|[A-Z]+(?![a-z])")]
    private static partial Regex Word();
}
