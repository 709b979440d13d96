using Kelvar.ContentBuilder;
using Kelvar.ContentBuilder.Data;
using Kelvar.ContentBuilder.Data.Checks;

namespace Kelvar.Desktop.Commands;

/// <summary>The content that the checks share, so that none reads its files or makes its databases again.</summary>
internal sealed class CheckedFolder(string path)
{
    private readonly Dictionary<Type, List<SourceFile>> _files = [];
    private readonly Lazy<ContentDraft> _draft = new(() => DataCheck.Read(path));
    private readonly Lazy<HashSet<string>> _rightWords = new(() => File.Exists($"{path}/spelling.txt") ? [.. File.ReadLines($"{path}/spelling.txt").Select(static word => Misspellings.Simplify(word.Trim()))] : []);
    private IReadOnlyList<string>? _dataMistakes;
    private IReadOnlyList<(string Name, string Asked, string Mistake)>? _renamed;

    public string Path { get; } = path;

    /// <summary>The databases. Data that can't be read throws at each check that asks for them.</summary>
    public ContentDraft Draft => _draft.Value;

    /// <summary>Entries with a misspelt name, of which many other mistakes speak.</summary>
    public IReadOnlyList<(string Name, string Asked, string Mistake)> Renamed => _renamed ??= RenamedEntries.Find(Draft);

    /// <summary>What is wrong with the databases.</summary>
    public IReadOnlyList<string> DataMistakes => _dataMistakes ??= DataCheck.FindMistakes(Draft);

    /// <summary>Words that look misspelt and are right.</summary>
    public IReadOnlySet<string> RightWords => _rightWords.Value;

    public List<SourceFile> FilesOf<T>() where T : ContentKind, new()
    {
        if (!_files.TryGetValue(typeof(T), out var files))
        {
            _files[typeof(T)] = files = ContentBuild.FilesOf(Path, new T());
        }

        return files;
    }
}
