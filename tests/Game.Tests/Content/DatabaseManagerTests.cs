/*
 * Checks how DatabaseManager loads, shares, caches and drops the game's content. BuiltContent
 * takes the server's place and counts its downloads, which tells a load over the wire from one off
 * the disk. The manager is static, so each test sets its own loader and flushes the databases when
 * it ends. Loads finish only while the game runs, which is why the tests wait with RunUntil.
 */
using Kelvar.Data;
using Kelvar.Engine;
using Kelvar.Game.Tests.Core;
using Zodireru.Toolbox;

namespace Kelvar.Game.Tests.Content;

public sealed class DatabaseManagerTests : IDisposable
{
    private readonly TestGame _game = new();
    private readonly BuiltContent _server = new();

    public DatabaseManagerTests()
    {
        _game.Start();
        DatabaseManager.SetDatabaseLoader(new RuntimeOptionsDatabaseLoader(_server));
    }

    public void Dispose()
    {
        DatabaseManager.FlushAll();
        _game.Dispose();
    }

    [Fact]
    public void All_databases_load_side_by_side_and_come_from_disk_the_next_time()
    {
        LoadAll();
        Assert.NotNull(DragonDatabase.Get().GetDragonById("saitu_merrymast"));
        Assert.Equal(24, _server.Downloads);

        // Flushing drops the databases from memory, so asking for one throws, but not the files on
        // disk: the second load leaves the count of downloads at 24.
        DatabaseManager.FlushAll();
        Assert.Throws<InvalidOperationException>(() => DragonDatabase.Get());

        LoadAll();
        Assert.Equal(24, _server.Downloads);
    }

    [Fact]
    public void A_reference_finds_its_record_once_the_database_is_there_and_keeps_it()
    {
        var reference = new DataReference<DragonData> { Id = "saitu_merrymast", DatabaseId = "Dragon" };
        // Nothing is loaded yet, so the reference gives null. It must not hold on to that, as the
        // same reference finds the dragon after the load.
        Assert.Null(reference.Data);

        LoadAll();
        var dragon = reference.Data;
        Assert.NotNull(dragon);

        DatabaseManager.FlushAll();
        Assert.Same(dragon, reference.Data);
    }

    [Fact]
    public void Whoever_asks_during_a_load_shares_it_and_finds_the_indexes_built()
    {
        var kind = DatabaseKind.All.Single(kind => kind.Key == "Dragon");
        var promise = DatabaseManager.LoadDatabaseAsync(kind);
        var wasReady = false;
        // Runs at the moment the promise is fulfilled. The dragons must be listed by then, or
        // whoever waits for the load would find an empty index.
        promise.AddFulfilled(dragons => wasReady = dragons.Loaded && DragonDatabase.Get().AllDragons.Count > 0);

        // The game hasn't run since the first request, so that load is still under way and has to
        // be shared.
        Assert.Same(promise, DatabaseManager.LoadDatabaseAsync(kind));
        _game.RunUntil(() => promise.IsDone);
        Assert.True(wasReady);
    }

    [Fact]
    public void A_load_that_a_restart_overtakes_does_not_join_the_new_content()
    {
        var promise = DatabaseManager.LoadDatabaseAsync(DatabaseKind.All[0]);
        // Flushed while the load is under way. Its promise still comes to an end, but the database
        // must not appear in the flushed content.
        DatabaseManager.FlushAll();
        _game.RunUntil(() => promise.IsDone);
        Assert.Empty(DatabaseManager.Content.Databases);
    }

    [Fact]
    public void A_failed_load_can_be_tried_again()
    {
        _server.IsEmpty = true;
        // Kept so that the test can wait for each load. A retry begun earlier could share one that
        // is still about to fail.
        var each = DatabaseKind.All.Select(DatabaseManager.LoadDatabaseAsync).ToList();
        var all = DatabaseManager.AsyncLoadAllDatabases();

        // The first failure fails all, while the others still load.
        _game.RunUntil(() => all.IsDone && each.TrueForAll(load => load.IsDone));
        Assert.Equal(PromiseBase.State.Failed, all.CurrentState);
        Assert.NotEmpty(_game.TakeErrors());

        _server.IsEmpty = false;
        LoadAll();
    }

    private void LoadAll()
    {
        var all = DatabaseManager.AsyncLoadAllDatabases();
        _game.RunUntil(() => all.IsDone);
        Assert.Equal(PromiseBase.State.Fulfilled, all.CurrentState);
    }

    /// <summary>Answers like the server, without a wire.</summary>
    private sealed class BuiltContent : IDatabaseSource
    {
        private readonly ServedContent _content = ServedContent.Open(Device.ContentPath);
        private int _downloads;

        public int Downloads => _downloads;

        public bool IsEmpty { get; set; }

        public async Task<DownloadedDatabase?> Download(string remoteKey)
        {
            // Gives up the thread first, so that the download doesn't finish within the call that
            // starts it, as a real one wouldn't.
            await Task.Yield();
            if (IsEmpty)
            {
                return null;
            }

            // Databases load side by side, so several downloads may count at once and a plain
            // increment could lose some. Empty answers are not counted.
            Interlocked.Increment(ref _downloads);
            return new DownloadedDatabase(string.Concat(_content.GetDatabase(remoteKey)!), _content.Hashes[remoteKey]);
        }
    }
}
