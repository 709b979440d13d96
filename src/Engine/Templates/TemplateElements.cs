using System.Xml.Linq;

namespace Kelvar.Engine;

/// <summary>What the elements of a template file mean.</summary>
internal static class TemplateElements
{
    /// <summary>Elements that are no component's: they make a plain object, nest a template, or touch up a part of a nested one.</summary>
    private static readonly string[] Own = ["template", "object", "use", "change", "component"];

    /// <summary>Lists and records are written with the names of their members. Whatever else begins small should be an object, mistyped or not.</summary>
    public static bool IsObject(XElement element) =>
        IsKnown(element) || (char.IsLower(element.Name.LocalName[0]) && element.Parent is { Name.LocalName: not "component" } parent && IsKnown(parent));

    /// <summary>Attributes that the structure of the file has used already.</summary>
    public static bool IsStructure(XAttribute attribute) => (attribute.Name.LocalName, attribute.Parent!.Name.LocalName) switch
    {
        ("id" or "name", not "component") => true,
        ("template", "use") => true,
        ("type", "component") => true,
        _ => false,
    };

    public static string Needed(XElement element, string attribute) => element.Attribute(attribute)?.Value
        ?? throw new TemplateFault(element, $"<{element.Name.LocalName}> needs {attribute}=\"...\".");

    private static bool IsKnown(XElement element) =>
        Own.Contains(element.Name.LocalName) || ComponentTypes.FindElement(element.Name.LocalName) is not [];
}
