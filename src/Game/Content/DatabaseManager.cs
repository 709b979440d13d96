using System.Diagnostics.CodeAnalysis;
using Zodireru.Toolbox;

namespace Kelvar.Data;

/// <summary>Holds the content of the running game. Everything here belongs to the main thread.</summary>
public static class DatabaseManager
{
    private static readonly Dictionary<string, Promise<EcsDatabase, string>> DatabasePromises = [];

    private static IDatabaseLoader? _loader;

    /// <summary>The databases and options that the server handed out.</summary>
    public static GameContent Content { get; private set; } = new();

    /// <summary>Whether databases can be loaded now.</summary>
    public static bool Ready => _loader?.Ready ?? false;

    public static void SetDatabaseLoader(IDatabaseLoader loader)
    {
        FlushAll();
        _loader = loader;
    }

    /// <summary>Tells the loader which content the server has now. False when that is the known one.</summary>
    public static bool UpdateManifest(Dictionary<string, string> databaseHashes) => _loader?.UpdateManifest(databaseHashes) ?? false;

    /// <summary>Loads every database that is not there yet; done when all are, failed as soon as one has failed.</summary>
    public static AggregatePromise AsyncLoadAllDatabases() =>
        new([.. DatabaseKind.All.Select(LoadDatabaseAsync)], canFail: false);

    /// <summary>The promise of a database. Whoever asks while it is loading gets the same one.</summary>
    public static Promise<EcsDatabase, string> LoadDatabaseAsync(DatabaseKind kind)
    {
        if (Content.Find(kind) is { } loaded)
        {
            var done = new Promise<EcsDatabase, string>();
            done.Fulfill(loaded);
            return done;
        }

        if (!DatabasePromises.TryGetValue(kind.Key, out var promise))
        {
            promise = (_loader ?? throw new InvalidOperationException("No database loader is installed.")).AsyncLoadDatabase(kind);
            DatabasePromises[kind.Key] = promise;
            Register(kind, promise);
        }

        return promise;
    }

    /// <summary>Finds a loaded database by its key, such as "Dragon".</summary>
    public static bool GetDatabaseByKey(string? key, [NotNullWhen(true)] out EcsDatabase? database)
    {
        database = Content.Databases.FirstOrDefault(loaded => loaded.Key == key);
        return database is not null;
    }

    public static bool TryGetDatabase<TDatabase>([NotNullWhen(true)] out TDatabase? database) where TDatabase : EcsDatabase<TDatabase>
    {
        database = Content.Find<TDatabase>();
        return database is not null;
    }

    /// <summary>Unloads all databases. The options stay until the next ones arrive.</summary>
    public static void FlushAll()
    {
        // What is still loading belongs to the old content and must not join the new one.
        DatabasePromises.Clear();
        var old = Content;
        Content = new GameContent { Options = old.Options, RewardContext = old.RewardContext };
        foreach (var database in old.Databases.ToList())
        {
            old.Remove(database);
        }
    }

    // These listeners come first, so that all others find the database ready for look-ups.
    private static void Register(DatabaseKind kind, Promise<EcsDatabase, string> promise)
    {
        var content = Content;
        promise.AddFulfilled(database =>
        {
            if (content == Content)
            {
                DatabasePromises.Remove(kind.Key);
                content.Add(database);
            }
        });
        promise.AddFailed(_ =>
        {
            if (content == Content)
            {
                DatabasePromises.Remove(kind.Key);
            }
        });
    }
}
