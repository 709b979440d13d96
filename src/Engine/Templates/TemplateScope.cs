using System.Xml.Linq;

namespace Kelvar.Engine;

/// <summary>What the values of one template file can refer to, and the list of its mistakes.</summary>
public sealed class TemplateScope
{
    private readonly string _file;
    private readonly TemplateLibrary _library;

    internal TemplateScope(string file, TemplateLibrary library)
    {
        _file = file;
        _library = library;
    }

    /// <summary>The objects by id. Those inside a used template follow its id, as in "badge.count".</summary>
    internal Dictionary<string, GameObject> Ids { get; } = [];

    /// <summary>The object whose attributes are being read.</summary>
    internal GameObject? Current { get; set; }

    internal void Report(XObject place, string what) =>
        _library.Report(new ContentProblem(_file, new TemplateFault(place, what).Line, what));

    /// <summary>Does a part of the reading. Its fault is noted, and the reading goes on behind it.</summary>
    internal void Try(XObject place, Action read)
    {
        try
        {
            read();
        }
        catch (TemplateFault fault)
        {
            _library.Report(new ContentProblem(_file, fault.Line, fault.Message));
        }
        catch (Exception fault) when (fault is FormatException or UserErrorException or InvalidOperationException)
        {
            Report(place, fault.Message);
        }
    }

    internal T Find<T>(XObject place, string text) where T : class
    {
        var found = text[0] == '#' ? FindId(place, text[1..]) : _library.Find(text)?.Root
            ?? throw new TemplateFault(place, $"There is no template \"{text}\".{_library.Hint(text)} An object of this file is named with #.");
        return found as T ?? found.GetComponent<T>() ?? throw new TemplateFault(place, $"{text} has no {typeof(T).Name}.");
    }

    internal GameObject FindId(XObject place, string id) => Ids.TryGetValue(id, out var found)
        ? found
        : throw new TemplateFault(place, $"There is no object #{id} here.{Spelling.Hint(id, Ids.Keys)}");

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

    private static AuthoredMember FindMember(IReadOnlyList<AuthoredMember> members, XObject source, string name, string owner) =>
        members.FirstOrDefault(member => member.IsNamed(name))
        ?? throw new TemplateFault(source, $"{owner} has no authored {name}.{Spelling.Hint(name, members.Select(member => member.Name))}");
}
