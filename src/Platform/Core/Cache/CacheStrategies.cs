/*
 * Settles what the cache files contain: plain text or encrypted bytes. The first two classes
 * supply only the Encode and Decode steps that CacheStrategy calls around its file work, while
 * ProxyStrategy builds one of them when it is constructed and passes its calls on to it. Both use
 * the same file names, so after the configured choice changes, files of the other form are met
 * under the names in use.
 */
using Ombrel.Support;

namespace OmbrelNet.Framework.Implementation;

/// <summary>For looking into the files while developing.</summary>
public sealed class ReadableStrategy(IApplicationDirectoryManager manager, TimeProvider clock) : CacheStrategy(manager, clock)
{
    protected override void Encode(Stream stream, byte[] text) => stream.Write(text);

    protected override byte[] Decode(byte[] file) => file;
}

/// <summary>The files can be read by this installation only.</summary>
public sealed class EncryptedStrategy(IApplicationDirectoryManager manager, TimeProvider clock) : CacheStrategy(manager, clock)
{
    private const string Purpose = "cache";

    /// <summary>
    /// The key is derived on first use. With PublicationOnly a failed derivation is not remembered,
    /// so a later call tries again; several threads may derive at once, and one result is kept for
    /// all.
    /// </summary>
    private readonly Lazy<byte[]> _key =
        new(() => InstallationKey.Derive(manager.SystemPersistent, Purpose), LazyThreadSafetyMode.PublicationOnly);

    protected override void Encode(Stream stream, byte[] text) => AesFile.Encrypt(stream, _key.Value, text);

    protected override byte[] Decode(byte[] file) => AesFile.Decrypt(file, _key.Value);
}

/// <summary>Uses the one that the configuration asks for.</summary>
[Service(typeof(ICacheStrategy))]
[method: Inject]
public sealed class ProxyStrategy(IConfiguration configuration, IApplicationDirectoryManager manager, TimeProvider clock)
    : ICacheStrategy, IDisposable
{
    private readonly CacheStrategy _selected = configuration.GetObjectOrDefault<CacheConfiguration>().HumanReadable
        ? new ReadableStrategy(manager, clock)
        : new EncryptedStrategy(manager, clock);

    /// <summary>
    /// Subscribers are attached to the chosen strategy itself, so the sender they see is that one
    /// and not the proxy.
    /// </summary>
    public event EventHandler? LocationChanged
    {
        add => _selected.LocationChanged += value;
        remove => _selected.LocationChanged -= value;
    }

    public CacheEntry? Load(CacheLocation location, string name, ICacheHandler handler) => _selected.Load(location, name, handler);

    public void Save(CacheLocation location, string name, CacheEntry entry) => _selected.Save(location, name, entry);

    public void Remove(CacheLocation location, string name) => _selected.Remove(location, name);

    public void Clear(CacheLocation location) => _selected.Clear(location);

    public bool TryGetWriteTime(CacheLocation location, string name, out DateTimeOffset time) =>
        _selected.TryGetWriteTime(location, name, out time);

    public void Dispose() => _selected.Dispose();
}
