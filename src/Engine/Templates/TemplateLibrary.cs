using System.Xml;
using System.Xml.Linq;

namespace Kelvar.Engine;

/// <summary>
/// Reads each template file once, when it is first needed. Templates may refer to each other in a circle, such as a card to the popup
/// that shows the card: a reference needs only the root of the other one, which is finished afterwards.
/// </summary>
internal sealed class TemplateLibrary(TemplateFiles files)
{
    private readonly Dictionary<string, Template> _templates = [];
    private readonly Queue<Template> _unfinished = new();

    public IEnumerable<ContentProblem> Problems => _templates.Values.SelectMany(template => template.Problems);

    public IReadOnlyCollection<string> Names => files.Names;

    /// <summary>Whether the templates are read to find their mistakes.</summary>
    public bool IsCheck { get; init; }

    public TemplateFiles Files => files;

    public bool Contains(string name) => files.Contains(name);

    public string? PieceOf(string name) => files.PieceOf(name);

    public string Hint(string name) => files.Contains(name) ? " Its bundle cannot be read." : Spelling.Hint(name, files.Names);

    /// <summary>The template, ready for use together with everything it refers to; none when there is no such file.</summary>
    public Template? Find(string name)
    {
        var template = Complete(name);
        while (_unfinished.TryDequeue(out var next))
        {
            Complete(next);
        }

        return template;
    }

    /// <summary>Enough of the template to refer to it.</summary>
    public Template? Declare(string name)
    {
        if (_templates.TryGetValue(name, out var template) && template.From?.IsReplaced != true)
        {
            return template;
        }

        if (files.Find(name) is not var (file, text, from))
        {
            return null;
        }

        _templates[name] = template = Parse(name, file, text);
        template.From = from;
        new TemplateBuilder(template, this).Declare();
        _unfinished.Enqueue(template);
        return template;
    }

    /// <summary>The template with all its objects and values. One that is still in work comes back as it is.</summary>
    public Template? Complete(string name) => Declare(name) is { } template ? Complete(template) : null;

    private Template Complete(Template template)
    {
        if (template.State == TemplateState.Declared)
        {
            template.State = TemplateState.InWork;
            new TemplateBuilder(template, this).Build();
            template.State = TemplateState.Complete;
        }

        return template;
    }

    private static Template Parse(string name, string file, string text)
    {
        try
        {
            var root = XDocument.Parse(text, LoadOptions.SetLineInfo).Root!;
            return root.Name.LocalName == "template" && root.Attribute("name")?.Value == name
                ? new Template(name, file, root)
                : Unreadable(((IXmlLineInfo)root).LineNumber, $"The file must hold <template name=\"{name}\">.");
        }
        catch (XmlException fault)
        {
            return Unreadable(fault.LineNumber, fault.Message);
        }

        Template Unreadable(int line, string what) =>
            new(name, file, null) { State = TemplateState.Complete, Problems = { new ContentProblem(file, line, what) } };
    }
}
