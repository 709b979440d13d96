namespace Kelvar.Engine;

/// <summary>The template files at hand, by template name: the file's name without folder and extension.</summary>
public sealed class TemplateFiles
{
    private const string Folder = "templates";

    private readonly Dictionary<string, (string File, Func<string> Read)> _files = [];
    private readonly bool _hasBundles;
    private (Dictionary<string, string> ByName, int Version) _pieces = ([], -1);

    private TemplateFiles(bool hasBundles = false) => _hasBundles = hasBundles;

    public IReadOnlyCollection<string> Names => [.. Pieces.Keys.Union(_files.Keys)];

    /// <summary>Names that more than one file claims, with the file that came second.</summary>
    public List<ContentProblem> Problems { get; } = [];

    /// <summary>A bundle that is loaded later may bring more.</summary>
    private Dictionary<string, string> Pieces
    {
        get
        {
            if (_hasBundles && _pieces.Version != AssetBundles.Version)
            {
                var paths = AssetBundles.NamesIn(Folder).DistinctBy(NameOf);
                _pieces = (paths.ToDictionary(NameOf, static path => $"{Folder}/{path}"), AssetBundles.Version);
            }

            return _pieces.ByName;
        }
    }

    /// <summary>The built templates, in whichever bundle they lie.</summary>
    public static TemplateFiles OfProgram() => new(hasBundles: true);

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

    internal bool Contains(string name) => _files.ContainsKey(name) || Pieces.ContainsKey(name);

    internal string? PieceOf(string name) => Pieces.GetValueOrDefault(name);

    internal (string File, string Text, AssetBundle? From)? Find(string name) =>
        _files.TryGetValue(name, out var found) ? (found.File, found.Read(), null)
        : PieceOf(name) is { } piece && AssetBundles.Holding(piece) is { } bundle && bundle.Read(piece) is { } data
            ? ($"content/{piece}.xml", System.Text.Encoding.UTF8.GetString(data), bundle)
            : null;

    private static string NameOf(string path) => path[(path.LastIndexOf('/') + 1)..];

    private void Add(string file, Func<string> read)
    {
        var name = Path.GetFileNameWithoutExtension(file);
        if (!_files.TryAdd(name, (file, read)))
        {
            Problems.Add(new ContentProblem(file, 1, $"There is already a template {name} in {_files[name].File}."));
        }
    }
}
