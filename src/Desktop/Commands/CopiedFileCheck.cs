using Kelvar.ContentBuilder.Dragons;

namespace Kelvar.Desktop.Commands;

/// <summary>Of the files in one folder no two hold the same: one was saved over the other, or copied and not changed.</summary>
internal sealed class CopiedFileCheck : IContentCheck
{
    public string What => "files that were copied";

    public IEnumerable<string> FindMistakes(CheckedFolder folder) =>
        from alike in new DirectoryInfo(folder.Path).EnumerateFiles("*", SearchOption.AllDirectories).Where(static file => file.Length > 0).GroupBy(static file => (file.DirectoryName, file.Length))
        where alike.Skip(1).Any()
        from same in alike.OrderBy(static file => file.Name, StringComparer.Ordinal).GroupBy(static file => Convert.ToBase64String(File.ReadAllBytes(file.FullName)))
        where same.Skip(1).Any()
        let path = Path.GetRelativePath(folder.Path, same.Last().FullName).Replace('\\', '/')
        select $"{folder.Path}/{path}(1): It holds the same as {same.First().Name}. Was it copied, or saved over the other? Write what belongs here.";
}
