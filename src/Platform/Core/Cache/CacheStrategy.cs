/*
 * Stores cache entries as files in one of four folders. CacheSerializer turns an entry into bytes
 * and back, and the subclass changes those bytes through Encode and Decode. Failures are treated
 * by direction: Load lets them out for its caller to handle, while the file work of Save, Remove
 * and Clear goes through Try and ends as a warning. A change in the folder manager is passed on as
 * LocationChanged until Dispose ends the subscription.
 */
using System.ComponentModel;
using Kelvar.Engine;
using Ombrel.Support;

namespace OmbrelNet.Framework.Implementation;

/// <summary>Keeps each cached object in a file named by its key.</summary>
public abstract class CacheStrategy : ICacheStrategy, IDisposable
{
    private const string Extension = "json";

    private readonly IApplicationDirectoryManager _manager;
    private readonly CacheSerializer _serializer;

    protected CacheStrategy(IApplicationDirectoryManager manager, TimeProvider clock)
    {
        _manager = manager;
        _serializer = new CacheSerializer(clock);
        manager.PropertyChanged += OnFoldersChanged;
    }

    public event EventHandler? LocationChanged;

    public CacheEntry? Load(CacheLocation location, string name, ICacheHandler handler)
    {
        ArgumentException.ThrowIfNullOrEmpty(name);
        ArgumentNullException.ThrowIfNull(handler);
        return _serializer.Read(Decode(GetDirectory(location).ReadAllBytes(GetFileName(name))), handler);
    }

    public void Save(CacheLocation location, string name, CacheEntry entry)
    {
        ArgumentException.ThrowIfNullOrEmpty(name);
        ArgumentNullException.ThrowIfNull(entry);
        var directory = GetDirectory(location);
        if (entry.Object is null || directory is NullDirectory)
        {
            return;
        }

        Try(() =>
        {
            // The whole text is made before Replace is called, so an object that cannot be
            // serialized leaves the file as it was.
            var text = _serializer.Write(entry);
            directory.Replace(GetFileName(name), stream => Encode(stream, text));
        }, $"{name} is cached in memory only");
    }

    public void Remove(CacheLocation location, string name) =>
        Try(() => GetDirectory(location).Remove(FileType.File, GetFileName(name), recurse: false), $"{name} stays in the cache");

    public void Clear(CacheLocation location)
    {
        var directory = GetDirectory(location);
        Try(() =>
        {
            // One Try covers the whole loop, so the first file that cannot be removed ends it and
            // the remaining ones stay.
            foreach (var file in directory.Scan(FileType.File))
            {
                directory.Remove(FileType.File, file, recurse: false);
            }
        }, $"The cache {location} is not empty");
    }

    public bool TryGetWriteTime(CacheLocation location, string name, out DateTimeOffset time)
    {
        ArgumentException.ThrowIfNullOrEmpty(name);
        time = default;
        var directory = GetDirectory(location);
        if (!directory.Exists(FileType.File, GetFileName(name)))
        {
            return false;
        }

        // The file can vanish or be locked between Exists and this read. That counts as having no
        // file, and time keeps its default.
        try
        {
            time = directory.GetTime(FileType.File, FileTime.Write, GetFileName(name));
            return true;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            return false;
        }
    }

    public void Dispose()
    {
        _manager.PropertyChanged -= OnFoldersChanged;
        GC.SuppressFinalize(this);
    }

    protected abstract void Encode(Stream stream, byte[] text);

    protected abstract byte[] Decode(byte[] file);

    private static string GetFileName(string name) => StringUtilities.AddExtension(name, Extension);

    private static void Try(Action action, string consequence)
    {
        try
        {
            action();
        }
        catch (Exception error)
        {
            Log.Warning($"{consequence}: {error.Message}");
        }
    }

    /// <summary>
    /// The manager is asked on each call and no folder is remembered, so after the account's
    /// folders change the next call already works in the new ones.
    /// </summary>
    private IDirectory GetDirectory(CacheLocation location) => location switch
    {
        CacheLocation.UserTemporary => _manager.UserTemporary,
        CacheLocation.UserPermanent => _manager.UserCache,
        CacheLocation.DeviceTemporary => _manager.DeviceTemporary,
        CacheLocation.DevicePermanent => _manager.DeviceCache,
        _ => throw new ArgumentOutOfRangeException(nameof(location)),
    };

    /// <summary>
    /// The property name is not looked at, so any change that the manager reports raises the event.
    /// </summary>
    private void OnFoldersChanged(object? sender, PropertyChangedEventArgs e) => LocationChanged?.Invoke(this, EventArgs.Empty);
}
