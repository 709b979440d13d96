using System.Xml.Linq;

namespace Kelvar.Engine;

/// <summary>Gives the objects of a template the values that their elements carry.</summary>
internal sealed class TemplateFiller(TemplateScope scope)
{
    /// <summary>Fills one object, or only one component when the element is that component's.</summary>
    public void Fill(GameObject node, Component? component, XElement element)
    {
        scope.Current = node;
        var given = new HashSet<string>();
        // Lists come first: single values may choose among their items.
        foreach (var part in element.Elements().Where(part => !TemplateElements.IsObject(part)))
        {
            scope.Try(part, () => FillMember(node, component, part, part.Name.LocalName, given));
        }

        foreach (var attribute in element.Attributes().Where(attribute => !TemplateElements.IsStructure(attribute)))
        {
            scope.Try(attribute, () => Fill(node, component, attribute, given));
        }

        foreach (var missing in MembersOf(component).Where(member => member.IsRequired && !given.Contains(member.Name)))
        {
            scope.Report(element, $"{component!.GetType().Name} needs {missing.Name}.");
        }
    }

    private void Fill(GameObject node, Component? component, XAttribute attribute, HashSet<string> given)
    {
        var name = attribute.Name.LocalName;
        if (name == "enabled" && component is not null)
        {
            component.Enabled = (bool)AuthoredValues.Parsed<bool>()(scope, attribute)!;
        }
        else if (attribute.Parent!.Name.LocalName == "component" || !Placement.Apply(node, attribute))
        {
            FillMember(node, component, attribute, name, given);
        }
    }

    /// <summary>Fills the component's own member; else that of another one on the object, such as the click of its button.</summary>
    private void FillMember(GameObject node, Component? component, XObject source, string name, HashSet<string> given)
    {
        foreach (var owner in component is null ? node.Components : node.Components.Prepend(component))
        {
            if (MembersOf(owner).FirstOrDefault(member => member.IsNamed(name)) is { } member)
            {
                given.Add(member.Name);
                member.Fill(owner, scope, source);
                return;
            }
        }

        var known = node.Components.SelectMany(MembersOf).Select(member => member.Name);
        throw new TemplateFault(source, $"{component?.GetType().Name ?? node.Name} has no {name}.{Spelling.Hint(name, known)}");
    }

    private static IReadOnlyList<AuthoredMember> MembersOf(Component? component) =>
        component is null ? [] : ComponentTypes.Of(component)?.Members ?? [];
}
