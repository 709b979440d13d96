using Kelvar.ContentBuilder;
using Kelvar.ContentBuilder.Dragons;
using Kelvar.Engine;

namespace Kelvar.Desktop.Commands;

/// <summary>Every template can be built: its elements, components, values and references exist.</summary>
internal sealed class TemplateCheck : IContentCheck
{
    public string What => "templates";

    public IEnumerable<string> FindMistakes(CheckedFolder folder)
    {
        var files = TemplateFiles.FromFolder(Path.Combine(folder.Path, "templates"));
        foreach (var (name, text) in DragonAssetTemplates.Make(folder.Path))
        {
            files.With(Path.GetFileName(name), text);
        }

        var problems = Templates.Check(files, out var roots);
        return problems.Select(problem => problem.ToString()).Concat(problems.Count == 0 ? TextFit.Find(roots, folder.FilesOf<TextKind>()) : []);
    }
}
