using Kelvar.Engine;

namespace Kelvar.Desktop.Commands;

/// <summary>Every template can be built: its elements, components, values and references exist.</summary>
internal sealed class TemplateCheck : IContentCheck
{
    public string What => "templates";

    public IEnumerable<string> FindMistakes(string contentFolder) =>
        Templates.Check(TemplateFiles.FromFolder(Path.Combine(contentFolder, "templates"))).Select(problem => problem.ToString());
}
