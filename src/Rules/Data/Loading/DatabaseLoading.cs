using Kelvar.Engine;

namespace Kelvar.Data;

/// <summary>Gets a database from the disk when that copy is current, otherwise from the server. Heavy work runs on worker threads.</summary>
public sealed class DatabaseLoading(DatabaseCache cache, IDatabaseSource source)
{
    /// <param name="known">What an earlier call remembered about this database; null at the first time.</param>
    /// <param name="serverHash">The hash of the content that the server has now.</param>
    public async Task<LoadedDatabase> Load(DatabaseKind kind, DbHash? known, string? serverHash)
    {
        if (known is not null && known.Remote == serverHash && await ReadCached(kind, known) is { } current)
        {
            return new LoadedDatabase(current, known, IsNew: false);
        }

        try
        {
            var download = await source.Download(kind.RemoteKey);
            return await Task.Run(() => Accept(kind, known, download));
        }
        catch (DatabaseException damage)
        {
            if (known is null || await ReadCached(kind, known) is not { } older)
            {
                throw;
            }

            Log.Error($"{damage.Message} The copy from an earlier start is used instead.");
            return new LoadedDatabase(older, known, IsNew: false);
        }
    }

    // Only what can be read replaces the copy on the disk.
    private LoadedDatabase Accept(DatabaseKind kind, DbHash? known, DownloadedDatabase? download)
    {
        if (string.IsNullOrEmpty(download?.Text))
        {
            throw new DatabaseException(kind.Key, "No data exists in cache and the backend did not return new data");
        }

        var database = kind.Decode(download.Text);
        return new LoadedDatabase(database, new DbHash(Keep(kind, known?.Local, download.Text), download.Hash), IsNew: true);
    }

    private string Keep(DatabaseKind kind, string? older, string text)
    {
        try
        {
            var kept = cache.Write(kind, text);
            if (older is not null && older != kept)
            {
                cache.Remove(kind, older);
            }

            return kept;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"The content database \"{kind.Key}\" cannot be kept on the disk ({error.Message}); it is downloaded again next time.");
            return "";
        }
    }

    private Task<EcsDatabase?> ReadCached(DatabaseKind kind, DbHash known) => Task.Run(() =>
    {
        try
        {
            return cache.Read(kind, known.Local) is { } text ? kind.Decode(text) : null;
        }
        catch (DatabaseException damage)
        {
            Log.Warning(damage.Message);
            return null;
        }
    });
}

/// <summary>The hash of a copy on the disk, and the hash by which the server knows the same content.</summary>
public sealed record DbHash(string Local, string Remote);

/// <summary>A database without its indexes yet, and what to remember about its copy on the disk.</summary>
/// <param name="IsNew">It was downloaded just now.</param>
public sealed record LoadedDatabase(EcsDatabase Database, DbHash Cached, bool IsNew);
