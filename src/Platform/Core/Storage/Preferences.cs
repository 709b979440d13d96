using System.Diagnostics.CodeAnalysis;
using System.Text.Json;
using System.Text.Json.Nodes;
using Kelvar.Engine;
using Ombrel.Support;
using OmbrelNet.Framework;

namespace OmbrelNet.Utilities;

[Service(typeof(Preferences))]
[Service(typeof(IPreferences))]
public sealed class Preferences : IPreferences
{
    private const string DefaultFilename = "Preferences.json";
    private const string UnreadableExtension = "unreadable";

    private readonly IDirectory _persistent;
    private readonly PreferencesFormat _format;

    /// <summary>What is encrypted holds the way into the player's account, and is kept twice.</summary>
    private readonly bool _isPrecious;
    private JsonObject _document = [];
    private bool _unreadable;

    /// <summary>The framework's own store, which is encrypted.</summary>
    [Inject]
    public Preferences(IDirectoryManager directoryManager)
        : this(directoryManager, DefaultFilename, encrypt: true)
    {
    }

    public Preferences(IDirectoryManager directoryManager, string fileName, bool encrypt)
    {
        _persistent = directoryManager.Persistent;
        _format = new PreferencesFormat(_persistent, encrypt);
        _isPrecious = encrypt;
        Filename = fileName;
        LoadFromDisk();
    }

    public Exception? LastSaveError { get; private set; }

    public string Filename { get; set; }

    /// <exception cref="UserErrorException">The player's sign-in is there, and can't be read for the moment.</exception>
    public bool LoadFromDisk()
    {
        // A value that couldn't be saved is gone with this, and with it the trouble.
        LastSaveError = null;
        _document = [];
        _unreadable = false;
        try
        {
            var folder = _persistent.OpenFolderOf(Filename, create: false, out var name);
            if (_isPrecious && folder.Resolve(name) is { } path)
            {
                SpareCopy.Mend(path, CanRead);
            }

            if (!folder.Exists(FileType.File, name))
            {
                return false;
            }

            _document = _format.Read(folder.ReadAllBytes(name));
            return true;
        }
        catch (DirectoryNotFoundException)
        {
            return false;
        }
        catch (Exception error) when (_isPrecious && error is IOException or UnauthorizedAccessException)
        {
            // Whoever went on without it would be taken for a new player.
            throw new UserErrorException(Device.Say(
                $"The player's sign-in can't be read: {error.Message} Let go of it or allow reading it, and try again.",
                $"Deine Anmeldung lässt sich nicht lesen: {error.Message} Gib sie frei oder erlaube das Lesen, und versuche es noch einmal."));
        }
        catch (Exception error)
        {
            _unreadable = true;
            Log.Warning($"The preferences in {Filename} cannot be read and begin anew: {error.Message}");
            return false;
        }
    }

    public void SaveToDisk()
    {
        LastSaveError = null;
        try
        {
            var folder = _persistent.OpenFolderOf(Filename, create: true, out var name);
            if (_unreadable)
            {
                KeepUnreadable(folder, name);
            }

            var content = _format.Write(_document);
            folder.Replace(name, stream => stream.Write(content));
            if (_isPrecious && folder.Resolve(name) is { } path)
            {
                SpareCopy.Keep(path, content);
            }
        }
        catch (Exception error)
        {
            LastSaveError = DiskSpace.IsExhausted(error)
                ? new PreferencesInsufficientSpaceException(error)
                : new PreferencesException(cause: error);
            Log.Warning($"The preferences in {Filename} cannot be saved: {error.Message}");
        }
    }

    public bool Exist(string key) => _document.ContainsKey(key);

    public T? Get<T>(string key) => _document[key].To<T>();

    public bool TryGet<T>(string key, [NotNullWhen(true)] out T? value)
    {
        value = default;
        try
        {
            value = Get<T>(key);
            return value is not null && _document[key] is not null;
        }
        catch (Exception error) when (error is JsonException or FormatException or InvalidCastException or OverflowException)
        {
            return false;
        }
    }

    public void SetStructure<T>(string key, T value) => _document[key] = JsonSerializer.SerializeToNode(value, JsonDefaults.Options);

    public void Set(string key, JsonNode? value) => _document[key] = value?.DeepClone();

    public void Remove(string key) => _document.Remove(key);

    public void Clean() => _document = [];

    public override string ToString() => _document.ToJsonString(JsonDefaults.Options);

    private bool CanRead(byte[] file)
    {
        try
        {
            return _format.Read(file) != null;
        }
        catch (Exception error) when (error is not (OutOfMemoryException or IOException or UnauthorizedAccessException))
        {
            return false;
        }
    }

    /// <summary>A file that could not be read may still hold what somebody can rescue, or was only locked.</summary>
    private void KeepUnreadable(IDirectory folder, string name)
    {
        if (folder.Exists(FileType.File, name))
        {
            var kept = StringUtilities.AddExtension(name, UnreadableExtension);
            folder.Remove(FileType.File, kept, recurse: false);
            folder.Rename(FileType.File, name, kept);
        }

        _unreadable = false;
    }
}
