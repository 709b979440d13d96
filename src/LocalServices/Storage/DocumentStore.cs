using System.Collections.Concurrent;
using System.Text.Json;
using System.Text.Json.Serialization;
using Kelvar.Engine;

namespace Kelvar.LocalServices.Storage;

/// <summary>
/// Everything that the services keep, as JSON files below one folder. Nobody holds on to a document: however many of them one
/// piece of work changes, they are changed as a whole or not at all, in memory as on disk.
/// </summary>
public sealed class DocumentStore
{
    private const string Extension = ".json";

    /// <summary>Holds a change of several files until all of them are written, so that a crash in between loses nothing.</summary>
    private const string JournalName = "journal";

    private static readonly JsonSerializerOptions Format = new() { WriteIndented = true, Converters = { new JsonStringEnumConverter() } };

    private readonly Lock _lock = new();
    private readonly string _folder;
    private readonly ConcurrentDictionary<string, byte[]> _kept = new();
    private readonly Dictionary<string, object> _opened = [];
    private readonly List<Action> _afterwards = [];
    private Dictionary<string, byte[]> _unwritten = [];
    private bool _isWorking;

    /// <param name="shelves">The folders in which documents lie.</param>
    public DocumentStore(string folder, params string[] shelves)
    {
        _folder = Directory.CreateDirectory(folder).FullName;
        Array.ForEach(shelves, shelf => AtomicFile.ExpectWritable(Path.Combine(_folder, shelf)));
        FinishJournal();
        foreach (var name in shelves.SelectMany(FindFilesOn))
        {
            Load(name);
        }
    }

    private bool IsInWork => _lock.IsHeldByCurrentThread && _isWorking;

    private string JournalPath => Path.Combine(_folder, JournalName);

    public IEnumerable<string> NamesOn(string shelf) =>
        _kept.Keys.Union(IsInWork ? _opened.Keys : []).Where(name => name.StartsWith(shelf + "/", StringComparison.Ordinal));

    /// <summary>A document to look at. Work that has opened it sees its own changes.</summary>
    public T? Read<T>(string name) where T : class =>
        IsInWork && _opened.TryGetValue(name, out var opened) ? (T)opened
        : _kept.TryGetValue(name, out var content) ? Parse<T>(name, content)
        : null;

    /// <summary>A document whose changes are kept when the work ends well.</summary>
    /// <param name="make">Makes the one that doesn't exist yet.</param>
    public T Open<T>(string name, Func<T> make) where T : class =>
        IsInWork ? (T)(_opened[name] = Read<T>(name) ?? make()) : throw new InvalidOperationException($"{name} can only be opened inside {nameof(AsAWhole)}.");

    /// <summary>Does something once the running work is kept, and never when it fails. Without such work it is done at once.</summary>
    public void Afterwards(Action action)
    {
        if (IsInWork)
        {
            _afterwards.Add(action);
        }
        else
        {
            action();
        }
    }

    /// <summary>Forgets all that the running work has done so far, which may go on.</summary>
    public void Discard()
    {
        _opened.Clear();
        _afterwards.Clear();
    }

    /// <summary>Does something while no other thread works.</summary>
    public void Exclusively(Action action)
    {
        lock (_lock)
        {
            action();
        }
    }

    /// <summary>Does one piece of work at a time. Work that is begun inside of it is a part of it.</summary>
    public T AsAWhole<T>(Func<T> work)
    {
        lock (_lock)
        {
            if (_isWorking)
            {
                return work();
            }

            var (result, afterwards) = WorkAndKeep(work);
            Array.ForEach(afterwards, action => action());
            return result;
        }
    }

    private static bool IsSound(byte[] content)
    {
        try
        {
            using var document = JsonDocument.Parse(content);
            return document.RootElement.ValueKind == JsonValueKind.Object;
        }
        catch (JsonException)
        {
            return false;
        }
    }

    /// <summary>Also those of which only the spare copy is left.</summary>
    private IEnumerable<string> FindFilesOn(string shelf) => Directory.GetFiles(Path.Combine(_folder, shelf))
        .Select(file => Path.GetFileName(file).Replace(SpareCopy.Extension, ""))
        .Where(file => file.EndsWith(Extension, StringComparison.Ordinal))
        .Select(file => $"{shelf}/{file[..^Extension.Length]}")
        .Distinct();

    private void Load(string name)
    {
        SpareCopy.Mend(PathOf(name), IsSound);
        _kept[name] = File.Exists(PathOf(name)) && HeldFile.WaitFor(() => File.ReadAllBytes(PathOf(name))) is var content && IsSound(content) ? content : throw Damaged(name);
    }

    private UserErrorException Damaged(string name, Exception? cause = null) =>
        new(
            Device.Say(
                $"The saved game in {PathOf(name)} is damaged, and there is no good copy: put it back from a backup, or move it and its spare away to begin anew.",
                $"Das gespeicherte Spiel in {PathOf(name)} ist beschädigt, und es gibt keine gute Kopie: Hole es aus einer Sicherung zurück, oder lege es samt seiner Kopie beiseite, um neu anzufangen."),
            cause);

    private (T Result, Action[] Afterwards) WorkAndKeep<T>(Func<T> work)
    {
        _isWorking = true;
        try
        {
            var result = work();
            Keep();
            return (result, [.. _afterwards]);
        }
        finally
        {
            _isWorking = false;
            Discard();
        }
    }

    private void Keep()
    {
        var changed = _opened
            .Select(document => (Name: document.Key, Content: JsonSerializer.SerializeToUtf8Bytes(document.Value, document.Value.GetType(), Format)))
            .Where(document => !_kept.TryGetValue(document.Name, out var old) || !old.AsSpan().SequenceEqual(document.Content))
            .ToDictionary();
        if (changed.Count == 0)
        {
            return;
        }

        if (changed.Count == 1 && _unwritten.Count == 0)
        {
            Write(changed);
        }
        else
        {
            WriteThroughJournal(changed);
        }

        foreach (var (name, content) in changed)
        {
            _kept[name] = content;
        }
    }

    /// <summary>The change counts from the moment in which the journal stands.</summary>
    private void WriteThroughJournal(Dictionary<string, byte[]> changed)
    {
        var journal = changed.UnionBy(_unwritten, document => document.Key).ToDictionary();
        AtomicFile.Write(JournalPath, stream => JsonSerializer.Serialize(stream, journal));
        _unwritten = journal;
        try
        {
            Write(journal);
            HeldFile.WaitFor(() => File.Delete(JournalPath));
            _unwritten = [];
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"A change stays in {JournalPath} until its files can be written: {error.Message}");
        }
    }

    private void FinishJournal()
    {
        if (File.Exists(JournalPath))
        {
            Write(Parse<Dictionary<string, byte[]>>(JournalName, HeldFile.WaitFor(() => File.ReadAllBytes(JournalPath))));
            HeldFile.WaitFor(() => File.Delete(JournalPath));
        }
    }

    private void Write(Dictionary<string, byte[]> documents)
    {
        foreach (var (name, content) in documents)
        {
            AtomicFile.Write(PathOf(name), stream => stream.Write(content));
            SpareCopy.Keep(PathOf(name), content);
        }
    }

    private string PathOf(string name) => name == JournalName ? JournalPath : Path.Combine(_folder, name + Extension);

    private T Parse<T>(string name, byte[] content)
    {
        try
        {
            return JsonSerializer.Deserialize<T>(content, Format) ?? throw new JsonException("It is empty.");
        }
        catch (JsonException error)
        {
            throw Damaged(name, error);
        }
    }
}
