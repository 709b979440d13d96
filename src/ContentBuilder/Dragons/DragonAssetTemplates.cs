using System.Text;
using Kelvar.ContentBuilder.Bundles;

namespace Kelvar.ContentBuilder.Dragons;

/// <summary>Gives each kind of dragon that has no template with its assets that of the fallback dragon, under its own id.</summary>
internal static class DragonAssetTemplates
{
    private const string Fallback = "_FallbackDragon";

    public static void Add(IEnumerable<SourceFile> dragonFiles, SortedDictionary<string, byte[]> pieces)
    {
        var templates = BuiltTemplate.Among(pieces).ToLookup(static template => template.Name, static template => template.Piece);
        if (templates[Fallback].FirstOrDefault() is not { } pattern)
        {
            return;
        }

        var text = Encoding.UTF8.GetString(pieces[pattern]);
        foreach (var kind in dragonFiles.Where(file => file.Extension == ".xml" && !templates.Contains(file.Name)))
        {
            pieces[pattern.Replace(Fallback, kind.Name)] = Encoding.UTF8.GetBytes(text.Replace(Fallback, kind.Name));
        }
    }
}
