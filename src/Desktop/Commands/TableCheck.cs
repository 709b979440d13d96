using System.Xml;
using System.Xml.Linq;
using Kelvar.ContentBuilder;
using Kelvar.ContentBuilder.Art;
using Kelvar.ContentBuilder.Data.Checks;

namespace Kelvar.Desktop.Commands;

/// <summary>What the tables put together belongs together: a chest and its name, goods and their picture, a resource and its icon.</summary>
internal sealed class TableCheck : IContentCheck
{
    private const string Tables = "/templates/tables/";

    public string What => "tables";

    public IEnumerable<string> FindMistakes(CheckedFolder folder)
    {
        var templates = folder.FilesOf<TemplateKind>();
        var check = new KinshipCheck(
        [
            .. TextKind.KeysOf(folder.FilesOf<TextKind>()).Select(static key => ("text", key)),
            .. templates.Select(static file => ("template", Path.GetFileName(file.Name))),
            .. folder.FilesOf<ArtKind>().Select(static file => ("art", file.Name)),
        ]);
        return templates.Where(static file => file.Path.Replace('\\', '/').Contains(Tables, StringComparison.Ordinal)).SelectMany(file => check.FindMistaken(PairsIn(file)));
    }

    private static IEnumerable<KinshipCheck.Pair> PairsIn(SourceFile file) =>
        from item in XDocument.Parse(file.Text, LoadOptions.SetLineInfo).Descendants("item")
        from first in item.Attributes()
        from second in item.Attributes()
        where first != second
        select new KinshipCheck.Pair(item, first.Name.LocalName, first.Value, second.Name.LocalName, second.Value, mistake => $"{file.Path}({((IXmlLineInfo)item).LineNumber}): {mistake}");
}
