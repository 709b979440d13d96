namespace Kelvar.Engine;

/// <summary>The template files at hand, by template name: the file's name without folder and extension.</summary>
public sealed class TemplateFiles
{
    private readonly Dictionary<string, (string File, Func<string> Read)> _files = [];

    private TemplateFiles()
    {
    }

    public IReadOnlyCollection<string> Names => _files.Keys;

    /// <summary>Names that more than one file claims, with the file that came second.</summary>
    public List<ContentProblem> Problems { get; } = [];

    /// <summary>The built templates beside the program.</summary>
    public static TemplateFiles OfProgram()
    {
        var files = new TemplateFiles();
        var bundle = BundleFile.Open(Path.Combine(Device.ContentPath, "templates.bundle"));
        foreach (var name in bundle.Names)
        {
            files.Add($"content/templates/{name}.xml", () => System.Text.Encoding.UTF8.GetString(bundle.Read(name)!));
        }

        return files;
    }

    /// <summary>All .xml files below a folder.</summary>
    public static TemplateFiles FromFolder(string folder)
    {
        var files = new TemplateFiles();
        if (!Directory.Exists(folder))
        {
            return files;
        }

        foreach (var path in Directory.EnumerateFiles(folder, "*.xml", SearchOption.AllDirectories).Order(StringComparer.Ordinal))
        {
            files.Add(path.Replace('\\', '/'), () => File.ReadAllText(path));
        }

        return files;
    }

    /// <summary>Templates that stand in the code, for tests.</summary>
    public static TemplateFiles FromTexts(params (string Name, string Text)[] texts)
    {
        var files = new TemplateFiles();
        foreach (var (name, text) in texts)
        {
            files.With(name, text);
        }

        return files;
    }

    /// <summary>Adds a template that stands in the code, or puts it in the place of another.</summary>
    public TemplateFiles With(string name, string text)
    {
        _files[name] = ($"{name}.xml", () => text);
        return this;
    }

    internal (string File, string Text)? Find(string name) =>
        _files.TryGetValue(name, out var found) ? (found.File, found.Read()) : null;

    private void Add(string file, Func<string> read)
    {
        var name = Path.GetFileNameWithoutExtension(file);
        if (!_files.TryAdd(name, (file, read)))
        {
            Problems.Add(new ContentProblem(file, 1, $"There is already a template {name} in {_files[name].File}."));
        }
    }
}
