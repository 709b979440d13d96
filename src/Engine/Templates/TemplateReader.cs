/*
 * Works in two passes that must run in order: Build, then Fill. Build walks the elements through
 * Take and AddChild, which call each other; it makes or copies the objects, enters their ids in
 * scope.Ids and lists them with their elements in _toFill. Fill goes through that list, and
 * FillOne turns child elements and attributes into placement and member values. Each child and
 * each value is handled inside its own scope.Try, and the faults thrown there carry their place in
 * the XML.
 */
using System.Xml.Linq;

namespace Kelvar.Engine;

/// <summary>
/// Builds the tree of one template file. All objects stand before the first value is read, so values may refer to any of them.
/// </summary>
internal sealed class TemplateReader(TemplateScope scope, TemplateLibrary library)
{
    /// <summary>Elements that are no component's: they make a plain object, nest a template, or touch up a part of a nested one.</summary>
    private static readonly string[] OwnElements = ["template", "object", "use", "change", "component"];

    /// <summary>
    /// Parents come before their children. An object can be listed several times: for its own
    /// element, and again for a component or change element that concerns it. Fill does not empty
    /// the list.
    /// </summary>
    private readonly List<(GameObject Object, Component? Component, XElement Element)> _toFill = [];

    public void Build(GameObject node, XElement root) => Take(node, null, root, null);

    /// <summary>Reads all values. The objects of this and of other templates can refer to each other by now.</summary>
    public void Fill()
    {
        foreach (var (node, component, element) in _toFill)
        {
            scope.Current = node;
            FillOne(node, component, element);
        }
    }

    private static bool IsObject(XElement element) =>
        OwnElements.Contains(element.Name.LocalName) || ComponentTypes.FindElement(element.Name.LocalName) is not [];

    /// <summary>Gives an object its id, its values and what stands inside its element.</summary>
    private void Take(GameObject node, Component? component, XElement element, Dictionary<string, GameObject>? parts)
    {
        // The first object keeps a disputed id. A change element is left out because its id points
        // to an existing part.
        if (element.Attribute("id")?.Value is { } id && element.Name.LocalName != "change" && !scope.Ids.TryAdd(id, node))
        {
            scope.Report(element, $"The id {id} is taken by another object of this file.");
        }

        _toFill.Add((node, component, element));
        // FillOne takes exactly the children that this filter leaves, so the two must change
        // together, or a child would be read twice or passed over. In an object element, a
        // mistyped buton comes here and ends in a fault with a hint, while Items waits for
        // FillOne.
        foreach (var child in element.Elements().Where(child => IsObject(child) || IsMistyped(child)))
        {
            scope.Try(child, () => AddChild(node, child, parts));
        }
    }

    /// <summary>Lists and records are written with the names of their members; everything that begins small should be an object.</summary>
    private static bool IsMistyped(XElement element) =>
        char.IsLower(element.Name.LocalName[0]) && element.Parent is { } parent && IsObject(parent) && parent.Name.LocalName != "component";

    /// <summary>
    /// The parts are null unless the parent is a used template's copy or one of its changed parts,
    /// and then every change element is refused.
    /// </summary>
    private void AddChild(GameObject parent, XElement element, Dictionary<string, GameObject>? parts)
    {
        switch (element.Name.LocalName)
        {
            case "component":
                var component = FindType(element).Create();
                parent.Attach(component);
                _toFill.Add((parent, component, element));
                break;
            case "change":
                var id = Needed(element, "id");
                var changed = parts?.GetValueOrDefault(id)
                    ?? throw new TemplateFault(element, $"<change> must stand in a <use> whose template has an object #{id}.");
                Take(changed, null, element, parts);
                break;
            case "use":
                Use(parent, element);
                break;
            default:
                var made = MakeObject(element, out var own);
                // MakeObject throws before this line, so an unknown element leaves nothing under
                // the parent.
                parent.Transform.Adopt(made.Transform);
                Take(made, own, element, null);
                break;
        }
    }

    private static GameObject MakeObject(XElement element, out Component? component)
    {
        component = null;
        var tag = element.Name.LocalName;
        var made = GameObject.OffStage(element.Attribute("name")?.Value ?? element.Attribute("id")?.Value ?? tag);
        if (tag != "object")
        {
            var types = ComponentTypes.FindElement(tag) is { Length: > 0 } found
                ? found
                : throw new TemplateFault(element, $"There is no element <{tag}>.{ComponentTypes.HintElement(tag)}");
            foreach (var type in types)
            {
                made.Attach(type.Create());
            }

            // At least one type was attached, so index 1 exists. It is the first of them, since
            // index 0 is taken before any is attached, and it becomes the owner of the element's
            // values.
            component = made.Components[1];
        }

        return made;
    }

    private void Use(GameObject parent, XElement element)
    {
        var name = Needed(element, "template");
        var used = library.Find(name) ?? throw new TemplateFault(element, $"There is no template \"{name}\".{library.Hint(name)}");
        // A template that is found but not built is one whose building led here, directly or
        // through others; its tree is incomplete and cannot be copied.
        if (!used.IsBuilt)
        {
            throw new TemplateFault(element, $"The template \"{name}\" cannot stand inside itself.");
        }

        var parts = new Dictionary<string, GameObject>();
        // Inside the callback, Twin leads from an object of the used template to its copy. The
        // parts therefore point into this copy, and a change does not touch the template itself.
        var copy = Copier.Copy(used.Root, () =>
        {
            foreach (var (id, part) in used.Ids)
            {
                parts[id] = (GameObject)part.Twin!;
            }
        });
        copy.Name = element.Attribute("name")?.Value ?? element.Attribute("id")?.Value ?? name;
        parent.Transform.Adopt(copy.Transform);
        if (element.Attribute("id")?.Value is { } own)
        {
            // Makes the inner objects reachable from this file: count in a use with the id badge
            // becomes badge.count. Without an id on the use, they can be reached only by change
            // elements.
            foreach (var (id, part) in parts)
            {
                scope.Ids[$"{own}.{id}"] = part;
            }
        }

        Take(copy, null, element, parts);
    }

    private static ComponentType FindType(XElement element)
    {
        var name = Needed(element, "type");
        return ComponentTypes.Find(name) ?? throw new TemplateFault(element, $"There is no component {name}.{ComponentTypes.Hint(name)}");
    }

    /// <summary>
    /// Only an absent attribute throws; one that is written but empty is returned as it is.
    /// </summary>
    private static string Needed(XElement element, string attribute) => element.Attribute(attribute)?.Value
        ?? throw new TemplateFault(element, $"<{element.Name.LocalName}> needs {attribute}=\"...\".");

    private void FillOne(GameObject node, Component? component, XElement element)
    {
        var isObject = element.Name.LocalName != "component";
        // Holds member.Name and not the name as written, so the check for required members works
        // with whatever spelling IsNamed accepts.
        var given = new HashSet<string>();
        // Lists come first: single values may choose among their items.
        foreach (var source in element.Elements().Where(child => !IsObject(child) && !IsMistyped(child)).Cast<XObject>().Concat(element.Attributes()))
        {
            var name = source is XAttribute attribute ? attribute.Name.LocalName : ((XElement)source).Name.LocalName;
            scope.Try(source, () =>
            {
                // Structural attributes must drop out first, or they would be sought as members.
                // Placement is tried only for object elements; on a component element the same
                // name goes to the members.
                if (source is XAttribute simple && (IsHandled(name, element.Name.LocalName) || (isObject && Placement.Apply(node, simple))))
                {
                    return;
                }

                if (name == "enabled" && component is not null)
                {
                    component.Enabled = (bool)AuthoredValues.Parsed<bool>()(scope, source)!;
                    return;
                }

                var (owner, member) = FindMember(node, component, source, name);
                member.Fill(owner, scope, source);
                // Reached only when the value could be filled in, so a required member whose value
                // fails is also reported as missing.
                given.Add(member.Name);
            });
        }

        // For a null component the list is empty, which is why the report can rely on having one.
        foreach (var missing in MembersOf(component).Where(member => member.IsRequired && !given.Contains(member.Name)))
        {
            scope.Report(element, $"{component!.GetType().Name} needs {missing.Name}.");
        }
    }

    private static bool IsHandled(string attribute, string element) => (attribute, element) switch
    {
        ("id" or "name", not "component") => true,
        ("template", "use") => true,
        ("type", "component") => true,
        _ => false,
    };

    private static IReadOnlyList<AuthoredMember> MembersOf(Component? component) =>
        component is null ? [] : ComponentTypes.Of(component)?.Members ?? [];

    /// <summary>The component's own member; else that of another one on the object, such as the click of its button.</summary>
    private static (Component Owner, AuthoredMember Member) FindMember(GameObject node, Component? component, XObject source, string name)
    {
        // The element's own component is put in front, so it wins when several have a member of
        // that name. Without one, the first match in the object's order is taken.
        foreach (var owner in component is null ? node.Components : node.Components.Prepend(component))
        {
            if (MembersOf(owner).FirstOrDefault(member => member.IsNamed(name)) is { } member)
            {
                return (owner, member);
            }
        }

        // The hint draws on all components of the object, as the search did. For colr one edit is
        // allowed, so color is offered; clr is two edits away from it and gets no hint.
        var known = node.Components.SelectMany(MembersOf).Select(member => member.Name);
        throw new TemplateFault(source, $"{component?.GetType().Name ?? node.Name} has no {name}.{Spelling.Hint(name, known)}");
    }
}
