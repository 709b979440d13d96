/*
 * Checks the cache that keeps objects in memory and on disk, separately for each account. Most
 * tests call LogIn, save through Library and then read again, often after Restart, which builds a
 * new framework over the same files so that the entry must come from disk. The attribute and the
 * DataVersion of Prices decide how long its entries stay valid. Expiry is driven by the stage's
 * clock, never by real waiting.
 */
using System.Text.Json.Nodes;
using Ombrel.Support;
using OmbrelNet.Framework;

namespace Kelvar.Platform.Tests.Core;

public sealed class CacheTests : IDisposable
{
    private static readonly CacheKey Key = TypeCacheKey.Make<Prices>();

    private static readonly CacheKey Url = new UrlCacheKey(
        "https://example.org/a?b",
        new CacheBehavior(Persistence.DiskPermanent, Scope.User, LoadCondition.OnSend, default, default));

    private readonly TestFramework _test = new();

    /// <summary>
    /// DataVersion is static and one test sets it to "2", so it is put back before each test.
    /// </summary>
    public CacheTests() => Prices.DataVersion = "1";

    /// <summary>
    /// The 12 in the path is the account that LogIn sets, so the file exists only for that account.
    /// </summary>
    private string FilePath => _test.DataFile($"ONET/12/Cache/{typeof(Prices)}.json");

    /// <summary>
    /// Resolved on each use, because after Restart an instance held from before would belong to the
    /// disposed framework.
    /// </summary>
    private ICacheLibrary Library => _test.Get<ICacheLibrary>();

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void An_object_is_there_again_after_a_restart(bool readable)
    {
        _test.Configure(Configuration(readable));
        LogIn();
        Library.Save(Key, new Prices { Values = { ["egg"] = 5 }, Extra = new List<Prices> { new() } });
        // The name "egg" can be found in the file only when the configuration asks for readable
        // files.
        Assert.Equal(readable, File.ReadAllText(FilePath).Contains("egg"));

        Restart();

        var found = Library.Get<Prices>(Key);
        Assert.Equal(5, found!.Values["egg"]);
        // Extra is declared as object, so the list comes back as a list only if its type was
        // stored with it.
        Assert.IsType<List<Prices>>(found.Extra);
    }

    [Fact]
    public void What_is_too_old_or_of_another_version_is_not_trusted()
    {
        LogIn();
        Library.Save(Key, new Prices());
        _test.Stage.Clock.Advance(TimeSpan.FromMinutes(10));
        // The lifetime of 10 is in minutes and includes its end: at exactly 10:00 the entry is
        // valid, at 10:01 it is gone, and its file with it.
        Assert.NotNull(Library.GetEntry(Key));
        _test.Stage.Clock.Advance(TimeSpan.FromSeconds(1));
        Assert.Null(Library.GetEntry(Key));
        Assert.False(File.Exists(FilePath));

        Library.Save(Key, new Prices());
        // The fresh entry was saved under version "1", so here the version alone makes it invalid,
        // not its age.
        Prices.DataVersion = "2";
        Assert.Null(Library.GetEntry(Key));
    }

    [Fact]
    public void Only_what_is_meant_to_outlives_a_new_version_of_the_game()
    {
        LogIn();
        Library.Save(Url, "made by the old version");
        // Saved through the controller for lasting data, this is the one of the two entries that
        // must survive the change from 2.0.0 to 2.1.0.
        OpenLasting().SaveToDisk(new Prices { Values = { ["egg"] = 5 } });

        var next = Configuration(readable: false);
        next["GameVersion"] = "2.1.0";
        _test.Configure(next);
        Restart();

        Assert.Null(Library.GetEntry(Url));
        Assert.Equal(5, OpenLasting().GetCache().Values["egg"]);
    }

    [Theory]
    [InlineData("")]
    [InlineData("too short")]
    [InlineData("this was never written by any version of the game")]
    public void A_damaged_file_is_no_file(string content)
    {
        LogIn();
        Library.Save(Key, new Prices());
        File.WriteAllText(FilePath, content);

        Restart();

        Assert.Null(Library.GetEntry(Key));
        Assert.False(File.Exists(FilePath));
        // A damaged file must not block its key: the next save works as usual.
        Library.Save(Key, new Prices());
        Assert.NotNull(Library.GetEntry(Key));
    }

    [Fact]
    public void A_file_cannot_choose_what_is_built()
    {
        _test.Configure(Configuration(readable: true));
        LogIn();
        Library.Save(Key, new Prices());
        var process = typeof(System.Diagnostics.ProcessStartInfo).AssemblyQualifiedName;
        var changed = File.ReadAllText(FilePath).Replace(typeof(Prices).AssemblyQualifiedName!, process);
        // Makes sure that the replacement took place; with an unchanged file the test would say
        // nothing about foreign types.
        Assert.Contains("ProcessStartInfo", changed);
        File.WriteAllText(FilePath, changed);

        Restart();

        Assert.Null(Library.GetEntry(Key));
    }

    [Fact]
    public void What_cannot_be_written_stays_in_memory()
    {
        LogIn();
        // A directory under the name of the temporary file keeps that file from being created, so
        // the write to disk fails.
        Directory.CreateDirectory(FilePath + ".tmp");

        Library.Save(Key, new Prices { Values = { ["egg"] = 5 } });

        Assert.Equal(5, Library.Get<Prices>(Key)!.Values["egg"]);
    }

    [Fact]
    public void One_account_never_sees_the_cache_of_another()
    {
        LogIn();
        Library.Save(Key, new Prices { Values = { ["egg"] = 5 } });

        _test.Get<IAccountInformationUpdater>().Update(13);
        Assert.Null(Library.GetEntry(Key));
        // Null means that nobody is logged in, and then the entries of account 12 are out of reach
        // too.
        _test.Get<IAccountInformationUpdater>().Update(null);
        Assert.Null(Library.GetEntry(Key));

        LogIn();
        Assert.Equal(5, Library.Get<Prices>(Key)!.Values["egg"]);
    }

    [Fact]
    public void Responses_stand_in_for_requests_when_their_type_allows_it()
    {
        LogIn();
        var controller = _test.Get<ICacheController>();
        controller.SavePayload(Key, "request", new Prices { Values = { ["egg"] = 5 } });

        Assert.True(controller.TryGetPayload(Key, LoadCondition.OnSend, "request", out _));
        // Prices is declared for OnSend only, so the same key gives nothing under another load
        // condition.
        Assert.False(controller.TryGetPayload(Key, LoadCondition.OnThrottled, "request", out _));
        // Nothing was saved for PriceOfEgg; the answer is made by ReadEgg from the stored Prices.
        Assert.True(controller.TryGetPayload(TypeCacheKey.Make<PriceOfEgg>(), LoadCondition.OnSend, "request", out var made));
        Assert.Equal(5, Assert.IsType<PriceOfEgg>(made).Value);
    }

    public void Dispose() => _test.Dispose();

    private static JsonObject Configuration(bool readable) => new()
    {
        ["Environment"] = "Local",
        ["GamePrefix"] = "kelvar",
        ["GameKey"] = "KELVAR",
        ["GameVersion"] = "2.0.0",
        ["Cache"] = new JsonObject { ["HumanReadable"] = readable },
    };

    private NonResettableCacheController<Prices> OpenLasting() => new(Library, _test.Get<IBuildInformation>());

    private void LogIn() => _test.Get<IAccountInformationUpdater>().Update(12);

    private void Restart()
    {
        _test.Framework!.Dispose();
        _test.Start();
        // The new framework needs its account set again, since these entries are kept per user.
        LogIn();
    }

    [Cacheable(Persistence.DiskPermanent, Scope.User, LoadCondition.OnSend, time: 10, cycle: 0)]
    public sealed class Prices
    {
        [CacheDataVersion]
        public static string? DataVersion { get; set; }

        public Dictionary<string, int> Values { get; set; } = [];

        public object? Extra { get; set; }
    }

    public sealed record PriceOfEgg(int Value);

    [Interesting]
    public static class Observers
    {
        /// <summary>
        /// Turns a cached Prices into a PriceOfEgg. The cast and the indexer throw if the entry
        /// holds another type or has no "egg".
        /// </summary>
        [ResponseRead(typeof(PriceOfEgg), typeof(Prices), 0)]
        public static object? ReadEgg(object? request, CacheEntry entry) => new PriceOfEgg(((Prices)entry.Object!).Values["egg"]);
    }
}
