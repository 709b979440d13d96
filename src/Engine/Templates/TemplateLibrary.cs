using System.Xml;
using System.Xml.Linq;

namespace Kelvar.Engine;

/// <summary>Reads each template file once, when it is first needed, and keeps the tree and the mistakes.</summary>
internal sealed class TemplateLibrary(TemplateFiles files)
{
    private readonly Dictionary<string, Template?> _templates = [];
    private readonly Dictionary<string, ContentProblem> _faults = [];

    public List<ContentProblem> Problems { get; } = [];

    public IReadOnlyCollection<string> Names => files.Names;

    public void Report(ContentProblem problem) => Problems.Add(problem);

    public string Hint(string name) => Spelling.Hint(name, files.Names);

    public Template? Find(string name)
    {
        if (!_templates.TryGetValue(name, out var template) && files.Find(name) is var (file, text))
        {
            var known = Problems.Count;
            template = Read(name, file, text);
            if (Problems.Count > known)
            {
                _faults[name] = Problems[known];
            }
        }

        return template;
    }

    /// <summary>The first mistake met while a template was read, in its own file or in one that it needs.</summary>
    public ContentProblem? FaultOf(string name) => _faults.GetValueOrDefault(name);

    private Template? Read(string name, string file, string text)
    {
        _templates[name] = null;
        if (Parse(name, file, text) is not { } root)
        {
            return null;
        }

        var scope = new TemplateScope(file, this);
        var reader = new TemplateReader(scope, this);
        var template = new Template(GameObject.OffStage(name), scope.Ids);
        _templates[name] = template;
        reader.Build(template.Root, root);
        template.IsBuilt = true;
        reader.Fill();
        return template;
    }

    private XElement? Parse(string name, string file, string text)
    {
        try
        {
            var root = XDocument.Parse(text, LoadOptions.SetLineInfo).Root!;
            if (root.Name.LocalName == "template" && root.Attribute("name")?.Value == name)
            {
                return root;
            }

            Report(new ContentProblem(file, ((IXmlLineInfo)root).LineNumber, $"The file must hold <template name=\"{name}\">."));
        }
        catch (XmlException fault)
        {
            Report(new ContentProblem(file, fault.LineNumber, fault.Message));
        }

        return null;
    }
}
