/*
 * Checks the templates of the folder together with those that DragonAssetTemplates makes from it,
 * as one set. Advise then adds a similar name to complaints about a missing picture or sound.
 */
using System.Text.RegularExpressions;
using Kelvar.ContentBuilder;
using Kelvar.ContentBuilder.Art;
using Kelvar.ContentBuilder.Dragons;
using Kelvar.Engine;

namespace Kelvar.Desktop.Commands;

/// <summary>Every template can be built: its elements, components, values and references exist.</summary>
internal sealed partial class TemplateCheck : IContentCheck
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
        // TextFit gets the roots only when there is no problem, so a single broken template holds
        // back all its findings.
        return problems.Select(problem => Advise(problem.ToString(), folder)).Concat(problems.Count == 0 ? TextFit.Find(roots, folder.FilesOf<TextKind>()) : []);
    }

    /// <summary>A picture or sound may be there under a name that differs by a slip.</summary>
    private static string Advise(string problem, CheckedFolder folder) => Missing().Match(problem) is { Success: true } missing
        ? problem + Spelling.Hint(missing.Groups[2].Value, (missing.Groups[1].Value == "Sprite" ? folder.FilesOf<ArtKind>() : folder.FilesOf<SoundKind>()).Select(static file => file.Name)) + " Check both names."
        : problem;

    /// <summary>
    /// Depends on the exact wording of the problem, with the kind in group 1 and the name in group
    /// 2. If that wording changes, the hints vanish without an error.
    /// </summary>
    [GeneratedRegex("There is no (Sprite|AudioEvent) named \"([^\"]+)\"\\.$")]
    private static partial Regex Missing();
}
