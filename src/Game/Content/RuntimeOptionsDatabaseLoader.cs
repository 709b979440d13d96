/*
 * Turns the awaitable work of DatabaseLoading into promises, and keeps the hashes that tell it
 * what is saved and what the server has. UpdateManifest sets the server's hashes, Load passes both
 * hashes of a kind on, and Remember stores the new ones after a load that brought new content.
 */
using Kelvar.Engine;
using OmbrelNet.GameServer;
using Zodireru.Mvc;
using Zodireru.Toolbox;

namespace Kelvar.Data;

/// <summary>Loads databases from the game server, and from the disk what hasn't changed there.</summary>
public sealed class RuntimeOptionsDatabaseLoader(IDatabaseSource source) : IDatabaseLoader, IResource
{
    private readonly DatabaseLoading _loading = new(new DatabaseCache(CachePathRoot), source);

    private Dictionary<string, string>? _remoteDatabaseHashes;

    private static string CachePathRoot => Path.Combine(Device.PersistentDataPath, "Databases");

    public bool Ready => ApplicationFacade.GetService<IGameServer>() is { IsConnected: true };

    public bool UpdateManifest(Dictionary<string, string> databaseHashes)
    {
        // Equal hashes keep the known dictionary and give false; a first or different manifest
        // replaces it and gives true.
        if (DataUtil.CompareDictionaries(databaseHashes, _remoteDatabaseHashes))
        {
            return false;
        }

        _remoteDatabaseHashes = databaseHashes;
        return true;
    }

    public Promise<EcsDatabase, string> AsyncLoadDatabase(DatabaseKind kind)
    {
        var promise = new Promise<EcsDatabase, string>();
        // The task can be dropped because Load reports success, cancellation and failure through
        // the promise.
        _ = Load(kind, promise);
        return promise;
    }

    // Runs on the main thread but for the work on files and bytes.
    private async Task Load(DatabaseKind kind, Promise<EcsDatabase, string> promise)
    {
        try
        {
            var saved = ApplicationFacade.GetResource<LocalSaveFile>();
            // Either hash may be missing, for a kind never saved or absent from the manifest.
            var loaded = await _loading.Load(
                kind, saved.DatabaseHashCache.GetValueOrDefault(kind.RemoteKey), _remoteDatabaseHashes?.GetValueOrDefault(kind.RemoteKey));
            if (loaded.IsNew)
            {
                Remember(saved, kind, loaded.Cached);
            }

            promise.Fulfill(loaded.Database);
        }
        catch (OperationCanceledException)
        {
            promise.Cancel();
        }
        catch (Exception error)
        {
            Log.Error(error.Message);
            promise.Fail(error.Message);
        }
    }

    /// <summary>
    /// Updates the known server hash too, so that a later manifest with the same hashes counts as
    /// unchanged.
    /// </summary>
    private void Remember(LocalSaveFile saved, DatabaseKind kind, DbHash cached)
    {
        (_remoteDatabaseHashes ??= [])[kind.RemoteKey] = cached.Remote;
        saved.DatabaseHashCache[kind.RemoteKey] = cached;
        saved.Save();
    }
}
