/*
 * Reports parameters of an animation that no "when" or "by" attribute in the same file names,
 * since setting them would change nothing.
 */
using System.Text.RegularExpressions;
using System.Xml;
using System.Xml.Linq;
using Kelvar.ContentBuilder;

namespace Kelvar.Desktop.Commands;

/// <summary>What the game sets in an animation leads somewhere. Without its way, a bar that has gone would never come back.</summary>
internal sealed partial class AnimationWayCheck : IContentCheck
{
    /// <summary>
    /// Only elements directly below the root with these names count as parameters.
    /// </summary>
    private static readonly string[] Parameters = ["trigger", "bool", "integer", "float"];

    public string What => "ways of animations";

    /// <summary>
    /// Without SetLineInfo the elements would know no line, and the message would point to 0.
    /// </summary>
    public IEnumerable<string> FindMistakes(CheckedFolder folder) =>
        from file in folder.FilesOf<AnimationKind>()
        let animation = XDocument.Parse(file.Text, LoadOptions.SetLineInfo).Root!
        let asked = animation.Descendants().Attributes().Where(static use => use.Name.LocalName is "when" or "by").SelectMany(static use => Word().Matches(use.Value)).Select(static word => word.Value).ToHashSet()
        from parameter in animation.Elements()
        where Parameters.Contains(parameter.Name.LocalName) && !asked.Contains(parameter.Attribute("name")?.Value ?? "")
        let name = parameter.Attribute("name")?.Value
        select $"{file.Path}({((IXmlLineInfo)parameter).LineNumber}): Nothing happens when the game sets \"{name}\". Write <go to=\"…\" when=\"{name}\"/> in the state that it ends, or remove it.";

    /// <summary>
    /// Takes a condition apart, so that "!open" asks for "open" as well. Case matters when names
    /// are compared.
    /// </summary>
    [GeneratedRegex(@"\w+")]
    private static partial Regex Word();
}
