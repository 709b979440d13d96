/*
 * Checks when a database comes from the cache folder, when it is downloaded, and what happens if
 * the download is unusable. Each test passes the Cached record of one load into the next, as the
 * loader's knowledge of what is on disk. The nested Server plays the remote side in memory, counts
 * the downloads and can offer good, damaged or empty text. Every test has its own temporary
 * folder, which Dispose deletes.
 */
using Kelvar.Data;

namespace Kelvar.Rules.Tests.Data;

public sealed class DatabaseLoadingTests : IDisposable
{
    /// <summary>
    /// Single throws unless exactly one kind has this key. The kind must fit the CurvesDatabase
    /// that Server offers.
    /// </summary>
    private static readonly DatabaseKind Curves = DatabaseKind.All.Single(kind => kind.Key == "Curves");

    private readonly string _folder = Directory.CreateTempSubdirectory("kelvar").FullName;
    private readonly Server _server = new();
    private readonly DatabaseLoading _loading;

    public DatabaseLoadingTests() => _loading = new DatabaseLoading(new DatabaseCache(_folder), _server);

    public void Dispose() => Directory.Delete(_folder, recursive: true);

    [Fact]
    public async Task Downloads_once_and_again_only_when_the_server_has_something_new()
    {
        var first = await _loading.Load(Curves, null, _server.Hash);
        // The hash is the one already cached, so the copy on disk is used and the count stays at
        // 1.
        var second = await _loading.Load(Curves, first.Cached, _server.Hash);
        Assert.Equal((1, true, false), (_server.Downloads, first.IsNew, second.IsNew));
        Assert.Equal("first", NameIn(second));

        _server.Offer("second");
        var third = await _loading.Load(Curves, second.Cached, _server.Hash);
        Assert.Equal((2, "second"), (_server.Downloads, NameIn(third)));
        // Only the newest file remains: storing "second" removed the file of "first".
        Assert.Equal([$"Curves {third.Cached.Local}"], Directory.GetFiles(_folder).Select(Path.GetFileName));
    }

    [Fact]
    public async Task A_copy_changed_on_disk_is_downloaded_again()
    {
        var first = await _loading.Load(Curves, null, _server.Hash);
        // The server's hash stays the same, so only a check of the file itself can notice the
        // extra character. Both copies are named "first", which leaves the download count to prove
        // the second fetch.
        File.AppendAllText(Path.Combine(_folder, $"Curves {first.Cached.Local}"), "x");

        Assert.Equal("first", NameIn(await _loading.Load(Curves, first.Cached, _server.Hash)));
        Assert.Equal(2, _server.Downloads);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public async Task A_damaged_or_missing_download_leaves_the_older_copy_in_use(bool isMissing)
    {
        var first = await _loading.Load(Curves, null, _server.Hash);
        // The new hash forces a download attempt; the text is then either cut short or emptied.
        _server.OfferDamaged();
        _server.Text = isMissing ? "" : _server.Text;

        var second = await _loading.Load(Curves, first.Cached, _server.Hash);

        // The record must stay that of the first load. With the new hash in it, the next load
        // would take the old copy for the current one.
        Assert.Equal(("first", first.Cached), (NameIn(second), second.Cached));
    }

    [Fact]
    public async Task Damage_is_told_with_database_and_entry()
    {
        _server.OfferDamaged();
        var error = await Assert.ThrowsAsync<DatabaseException>(() => _loading.Load(Curves, null, _server.Hash));
        Assert.Contains("\"Curves\"", error.Message);
        Assert.Contains("\"damaged\"", error.Message);
        // With no older copy to fall back on, the error reaches the caller, and the bad download
        // must not stay in the folder.
        Assert.Empty(Directory.GetFiles(_folder));
    }

    [Theory]
    [InlineData("", "did not return new data")]
    [InlineData("no Base64!", "Curves")]
    [InlineData("H4sIAAAA", "Curves")]
    public async Task Nonsense_is_refused(string text, string message)
    {
        _server.Text = text;
        var error = await Assert.ThrowsAsync<DatabaseException>(() => _loading.Load(Curves, null, _server.Hash));
        Assert.Contains(message, error.Message);
    }

    private static string? NameIn(LoadedDatabase loaded) => loaded.Database.Entities!.Single().Name;

    /// <summary>
    /// Text can be set apart from Hash, so a test can spoil the content without announcing a new
    /// version.
    /// </summary>
    private sealed class Server : IDatabaseSource
    {
        public Server() => Offer("first");

        public string Text { get; set; } = "";

        public string Hash { get; private set; } = "";

        public int Downloads { get; private set; }

        public void Offer(string name)
        {
            // The serializer returns the text in pieces, which are joined here. The hash is a
            // label made from the name, not computed from the text.
            Text = string.Concat(SerializationUtils.SerializedToTruncatedServerBinary(DatabaseWith(name), compress: true));
            Hash = $"hash of {name}";
        }

        public void OfferDamaged()
        {
            var bytes = SerializationUtils.SerializeToBinary(DatabaseWith("damaged"));
            // The last two bytes go before the Base64 step, so the text still decodes and the
            // failure comes only while the database is read. The entry's name lies before the cut
            // and can be reported.
            Text = Convert.ToBase64String(bytes[..^2]);
            Hash = "hash of damage";
        }

        public Task<DownloadedDatabase?> Download(string remoteKey)
        {
            // Calls are counted whatever the text holds, so failed attempts count too.
            Downloads++;
            return Task.FromResult<DownloadedDatabase?>(new DownloadedDatabase(Text, Hash));
        }

        private static CurvesDatabase DatabaseWith(string name) => new() { Entities = [new Entity { Guid = name, Name = name }] };
    }
}
