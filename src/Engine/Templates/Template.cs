using System.Xml.Linq;

namespace Kelvar.Engine;

/// <summary>A template file as a tree of objects that never stands on the stage. Copies are made of it, and its identity is the key of their pools.</summary>
internal sealed class Template(string name, string file, XElement? source)
{
    public string File { get; } = file;

    /// <summary>What the file says; none when it is unreadable.</summary>
    public XElement? Source { get; } = source;

    public GameObject Root { get; } = GameObject.OffStage(name, isNamedTemplate: source?.Attribute("id") is null);

    /// <summary>The objects by id. Those inside a used template follow its id, as in "badge.count".</summary>
    public Dictionary<string, GameObject> Ids { get; } = [];

    /// <summary>The bundle that it was read from, if any.</summary>
    public AssetBundle? From { get; set; }

    public TemplateState State { get; set; }

    public List<ContentProblem> Problems { get; } = [];

    /// <summary>The templates that stand in this one or that it refers to.</summary>
    public HashSet<Template> Needs { get; } = [];

    /// <summary>A mistake in this file or in one that it needs.</summary>
    public ContentProblem? FindProblem() => FindProblem([]);

    private ContentProblem? FindProblem(HashSet<Template> seen) =>
        !seen.Add(this) ? null : Problems.FirstOrDefault() ?? Needs.Select(needed => needed.FindProblem(seen)).FirstOrDefault(problem => problem is not null);
}

internal enum TemplateState
{
    /// <summary>Root object and its components exist: enough for others to refer to.</summary>
    Declared,

    /// <summary>Its objects are being put together.</summary>
    InWork,

    /// <summary>Ready to be copied.</summary>
    Complete,
}
