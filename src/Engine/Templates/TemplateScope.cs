using System.Xml.Linq;

namespace Kelvar.Engine;

/// <summary>What the values of one template file can refer to, and the list of its mistakes.</summary>
public sealed class TemplateScope
{
    private readonly Template _template;
    private readonly TemplateLibrary _library;
    private readonly List<(XObject Place, IEnumerable<string> Faults)> _postponed = [];

    internal TemplateScope(Template template, TemplateLibrary library) => (_template, _library) = (template, library);

    /// <summary>The object whose attributes are being read.</summary>
    internal GameObject? Current { get; set; }

    internal void Report(XObject place, string what) =>
        _template.Problems.Add(new ContentProblem(_template.File, new TemplateFault(place, what).Line, what));

    /// <summary>A rule may look at a component that stands further down in the file, and so is still empty.</summary>
    /// <param name="faults">Not gone through before <see cref="ReportPostponed"/>.</param>
    internal void ReportWhenFilled(XObject place, IEnumerable<string> faults) => _postponed.Add((place, faults));

    internal void ReportPostponed()
    {
        foreach (var (place, faults) in _postponed)
        {
            Try(place, () => faults.ToList().ForEach(fault => Report(place, fault)));
        }
    }

    /// <summary>Does a part of the reading. Its fault is noted, and the reading goes on behind it.</summary>
    internal void Try(XObject place, Action read)
    {
        try
        {
            read();
        }
        catch (TemplateFault fault)
        {
            _template.Problems.Add(new ContentProblem(_template.File, fault.Line, fault.Message));
        }
        catch (Exception fault) when (fault is FormatException or UserErrorException or InvalidOperationException)
        {
            Report(place, fault.Message);
        }
    }

    internal T? Find<T>(XObject place, string text) where T : class
    {
        var found = text[0] == '#' ? FindId(place, text[1..]) : FindTemplate(place, text);
        return found is null ? null : found as T ?? found.GetComponent<T>() ?? throw new TemplateFault(place, $"{text} has no {typeof(T).Name}.");
    }

    /// <summary>Where a template lies that is loaded later. Only a check reads it now, to see that it has the component.</summary>
    internal string FindBundleOfTemplate(XObject place, string name, Type type)
    {
        var bundle = AssetLibrary.BundleOf(type, name);
        var mustRead = _library.Contains(name) ? _library.IsCheck : bundle is null || type != typeof(GameObject);
        if (mustRead && FindTemplate(place, name) is { } root && type != typeof(GameObject) && !root.Components.Any(type.IsInstanceOfType))
        {
            throw new TemplateFault(place, $"{name} has no {type.Name}.");
        }

        return bundle ?? "";
    }

    internal GameObject FindId(XObject place, string id) => _template.Ids.TryGetValue(id, out var found)
        ? found
        : throw new TemplateFault(place, $"There is no object #{id} here.{Spelling.Hint(id, _template.Ids.Keys)}");

    /// <summary>"Operation" of the nearest component around, or "#id.Operation".</summary>
    internal Binding FindOperation(XObject place, string text)
    {
        var dot = text.LastIndexOf('.');
        var name = text[(dot + 1)..];
        var start = text.StartsWith('#') && dot > 0 ? FindId(place, text[1..dot]) : Current!;
        for (Transform? node = start.Transform; node is not null; node = dot > 0 ? null : node.Parent)
        {
            foreach (var component in node.GameObject.Components)
            {
                if (ComponentTypes.Of(component)?.FindOperation(name) is { } operation)
                {
                    return new Binding(component, operation);
                }
            }
        }

        throw new TemplateFault(place, $"There is no operation {text}: it must be a public method with at most one simple argument.");
    }

    /// <summary>Fills the members of a component or record from the attributes and child elements that name them.</summary>
    internal void Fill(object owner, IReadOnlyList<AuthoredMember> members, XElement element)
    {
        foreach (var source in element.Attributes().Cast<XObject>().Concat(element.Elements()))
        {
            var name = source is XAttribute attribute ? attribute.Name.LocalName : ((XElement)source).Name.LocalName;
            Try(source, () => FindMember(members, source, name, owner.GetType().Name).Fill(owner, this, source));
        }
    }

    /// <summary>The root of another template; none when its file is unreadable, which is told there.</summary>
    private GameObject? FindTemplate(XObject place, string name)
    {
        var found = _library.Declare(name)
            ?? throw new TemplateFault(place, $"There is no template \"{name}\".{_library.Hint(name)} An object of this file is named with #.");
        _template.Needs.Add(found);
        return found.Source is null ? null : found.Root;
    }

    private static AuthoredMember FindMember(IReadOnlyList<AuthoredMember> members, XObject source, string name, string owner) =>
        members.FirstOrDefault(member => member.IsNamed(name))
        ?? throw new TemplateFault(source, $"{owner} has no authored {name}.{Spelling.Hint(name, members.Select(member => member.Name))}");
}
