/*
 * Turns the XML of one template into a tree of objects in two stages. Declare attaches only the
 * root's components; Build adds the children, lists objects with their elements in _toFill, and
 * then lets a TemplateFiller read the values. The library makes a new builder for each stage, so
 * whatever passes between them lies in the Template and not in the fields here. Take and AddChild
 * call each other down the element tree, while Use has the nested template built first and then
 * copies it.
 */
using System.Numerics;
using System.Xml.Linq;

namespace Kelvar.Engine;

/// <summary>Builds the tree of one template file. All its objects stand before the first value is read, so values may refer to any of them.</summary>
internal sealed class TemplateBuilder(Template template, TemplateLibrary library)
{
    private readonly TemplateScope _scope = new(template, library);
    /// <summary>
    /// A component of null means that the element speaks for the whole object: names are then
    /// sought on all its components, and no required member is checked.
    /// </summary>
    private readonly List<(GameObject Object, Component? Component, XElement Element)> _toFill = [];

    /// <summary>Makes the components of the root, to which other templates may refer.</summary>
    public void Declare()
    {
        foreach (var element in template.Source?.Elements("component") ?? [])
        {
            _scope.Try(element, () => template.Root.Attach(FindType(element).Create()));
        }
    }

    public void Build()
    {
        // Source is present here, because an unreadable file starts as Complete and the library
        // builds only what is Declared.
        var root = template.Source!;
        TakeId(template.Root, root);
        _toFill.Add((template.Root, null, root));
        // Pairs the root's component elements with what Declare attached, in the same order; index
        // 0 is not one of those. An element of unknown type got no component and must not move the
        // enumerator: with known, unknown, known, the third element gets the second attached
        // component.
        var components = template.Root.Components.Skip(1).GetEnumerator();
        foreach (var element in root.Elements().Where(TemplateElements.IsObject))
        {
            if (element.Name.LocalName != "component")
            {
                _scope.Try(element, () => AddChild(template.Root, element, null));
            }
            else if (ComponentTypes.Find(element.Attribute("type")?.Value ?? "") is not null && components.MoveNext())
            {
                _toFill.Add((template.Root, components.Current, element));
            }
        }

        var filler = new TemplateFiller(_scope);
        _toFill.ForEach(part => filler.Fill(part.Object, part.Component, part.Element));
        if (library.IsCheck)
        {
            ReportOutOfReach();
        }

        _scope.ReportPostponed();
    }

    /// <summary>A view without a size of its own covers the stage.</summary>
    private void ReportOutOfReach()
    {
        var root = template.Root.Transform;
        var size = root.SizeDelta;
        // Only zero in both directions counts as no size, so (300, 0) is kept. The stage size is
        // lent for measuring and put back below, since copies are made of this root.
        root.SizeDelta = size == Vector2.Zero ? StageSpace.Size : size;
        foreach (var (node, _, element) in _toFill.Where(static part => part.Element.Name.LocalName != "component"))
        {
            OutOfReach.FindFaults(node, element).ToList().ForEach(fault => _scope.Report(element, fault));
        }

        root.SizeDelta = size;
    }

    private static ComponentType FindType(XElement element)
    {
        var name = TemplateElements.Needed(element, "type");
        return ComponentTypes.Find(name) ?? throw new TemplateFault(element, $"There is no component {name}.{ComponentTypes.Hint(name)}");
    }

    /// <summary>Takes an object with what stands inside its element. <paramref name="parts"/> are those of a used template around it.</summary>
    private void Take(GameObject node, Component? component, XElement element, Dictionary<string, GameObject>? parts)
    {
        TakeId(node, element);
        _toFill.Add((node, component, element));
        foreach (var child in element.Elements().Where(TemplateElements.IsObject))
        {
            _scope.Try(child, () => AddChild(node, child, parts));
        }
    }

    private void TakeId(GameObject node, XElement element)
    {
        // The id of a change element names a part that exists already, so it is not registered
        // again.
        if (element.Attribute("id")?.Value is { } id && element.Name.LocalName != "change" && !template.Ids.TryAdd(id, node))
        {
            _scope.Report(element, $"The id {id} is taken by another object of this file.");
        }
    }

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
                var id = TemplateElements.Needed(element, "id");
                var changed = parts?.GetValueOrDefault(id)
                    ?? throw new TemplateFault(element, $"<change> must stand in a <use> whose template has an object #{id}.{Spelling.Hint(id, parts?.Keys.AsEnumerable() ?? [])}");
                // The parts are handed on, so a change inside this one can still name any object
                // of the used template.
                Take(changed, null, element, parts);
                break;
            case "use":
                Use(parent, element);
                break;
            default:
                Make(parent, element);
                break;
        }
    }

    private void Make(GameObject parent, XElement element)
    {
        var tag = element.Name.LocalName;
        var types = ComponentTypes.FindElement(tag);
        if (types is [] && tag != "object")
        {
            throw new TemplateFault(element, $"There is no element <{tag}>.{ComponentTypes.HintElement(tag)}");
        }

        var made = GameObject.OffStage(NameOf(element) ?? tag);
        foreach (var type in types)
        {
            made.Attach(type.Create());
        }

        parent.Transform.Adopt(made.Transform);
        // Index 1 is the first attached component, which is asked first for the element's values;
        // a plain object gives null. Without parts, a change directly inside this object is
        // refused.
        Take(made, made.Components.ElementAtOrDefault(1), element, null);
    }

    private void Use(GameObject parent, XElement element)
    {
        var name = TemplateElements.Needed(element, "template");
        var used = library.Complete(name) ?? throw new TemplateFault(element, $"There is no template \"{name}\".{library.Hint(name)}");
        // If A uses B and B uses A, building A starts B, whose request for A returns it InWork.
        // The fault then belongs to the element in B.
        if (used.State == TemplateState.InWork)
        {
            throw new TemplateFault(element, $"The template \"{name}\" cannot stand inside itself.");
        }

        template.Needs.Add(used);
        var parts = new Dictionary<string, GameObject>();
        var copy = Copier.Copy(used.Root, () =>
        {
            foreach (var (id, part) in used.Ids)
            {
                parts[id] = (GameObject)part.Twin!;
            }
        });
        copy.Name = NameOf(element) ?? name;
        parent.Transform.Adopt(copy.Transform);
        if (element.Attribute("id")?.Value is { } own)
        {
            // The ids of the used template may be dotted already: badge.count inside a use with
            // the id card becomes card.badge.count.
            foreach (var (id, part) in parts)
            {
                template.Ids[$"{own}.{id}"] = part;
            }
        }

        Take(copy, null, element, parts);
    }

    private static string? NameOf(XElement element) => element.Attribute("name")?.Value ?? element.Attribute("id")?.Value;
}
