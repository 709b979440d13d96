namespace Kelvar.ContentBuilder.Dragons;

/// <summary>Gives each kind of dragon that has no template with its assets that of the fallback dragon, under its own id.</summary>
public static class DragonAssetTemplates
{
    private const string Fallback = "_FallbackDragon";

    /// <summary>The templates that are made, each with its name below content/templates.</summary>
    public static IEnumerable<(string Name, string Text)> Make(string source)
    {
        var written = ContentBuild.FilesOf(source, new TemplateKind()).ToLookup(static file => Path.GetFileName(file.Name));
        return from pattern in written[Fallback].Take(1)
               from kind in ContentBuild.FilesOf(source, new DragonKind())
               where kind.Extension == ".xml" && !written.Contains(kind.Name)
               select (pattern.Name.Replace(Fallback, kind.Name), pattern.Text.Replace(Fallback, kind.Name));
    }
}
