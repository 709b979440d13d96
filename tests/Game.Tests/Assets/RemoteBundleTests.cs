/*
 * Checks how the game gets its asset bundles from a server, from the cache and from its own
 * shipped files. A typical test publishes bundles through AssetGame, starts the game, asks
 * BundleManager or AssetManager for something and sees which source has answered. To make that
 * visible, published bundles carry an asset or a text of their own. Loads are promises that may
 * take several frames, so Finish is used to wait for them. Entry and Manifest build manifests by
 * hand where a test needs unusual ones.
 */
using System.Net;
using System.Net.Sockets;
using System.Text;
using Kelvar.Data;
using Kelvar.Engine;
using Ombrel.Assets;
using OmbrelNet.Framework;
using OmbrelNet.Localization;
using Zodireru.Toolbox;
using static Kelvar.Game.Tests.Assets.AssetGame;

namespace Kelvar.Game.Tests.Assets;

public sealed class RemoteBundleTests : IDisposable
{
    private const string Village = "scenes/homescreen2d";

    private readonly AssetGame _test = new();

    public void Dispose() => _test.Dispose();

    [Fact]
    public void The_game_opens_with_the_servers_newer_bundles_and_downloads_each_version_once()
    {
        const string Scene = "templates/village/HomeScene";
        // The maypole is only in the server's village, so finding it shows which scene was opened.
        var scene = Encoding.UTF8.GetString(AssetBundles.Read(Scene)!).Replace("</template>", "<object id='maypole'/></template>");
        _test.Publish(Village, (Scene, Encoding.UTF8.GetBytes(scene)));
        _test.Publish("localization", Greeting("Hello"));
        _test.Publish("battle");
        _test.Start();
        _test.Game.Stage.Find<GameObject>("maypole");
        Assert.Equal("Hello", LocalizationManager.GetLocalizedValue("greeting"));
        // This bundle was published without new content: it is read from disk and does not get
        // into the cache.
        Assert.True(BundleManager.WillLoadBundleOnDisk("battle"));
        Assert.Equal(["localization", Village], CacheUtility.GetCachedBundlesAndVersions().Keys);
        var cached = BundleManager.GetBundle(Village).Payload!.Path;
        _test.Quit();

        // An old time is set on the cached file; a second download would write the file anew and
        // lose it.
        File.SetLastWriteTimeUtc(cached, DateTime.UnixEpoch);
        _test.Publish("localization", Greeting("Ahoy"));
        _test.Start();
        _test.Game.Stage.Find<GameObject>("maypole");
        Assert.Equal("Ahoy", LocalizationManager.GetLocalizedValue("greeting"));
        // The newer version has replaced the older one in the cache.
        Assert.Equal([_test.VersionOf("localization")], CacheUtility.GetCachedBundlesAndVersions()["localization"]);
        Assert.Equal(DateTime.UnixEpoch, File.GetLastWriteTimeUtc(cached));
        Assert.Empty(_test.Game.Warnings);

        // Puts a greeting in front of the shipped texts: Skip(1) drops their opening brace, which
        // the new beginning brings along.
        static (string, byte[]) Greeting(string text) =>
            ("texts/bundle_en", [.. Encoding.UTF8.GetBytes($$"""{"greeting": "{{text}}","""), .. AssetBundles.Read("texts/bundle_en")!.Skip(1)]);
    }

    [Fact]
    public void A_bundle_that_only_the_server_has_comes_with_all_it_needs_when_an_asset_is_wanted()
    {
        _test.Publish("fair/stalls", Template("Stall", "<picture id='sign' art='fair/sign'/>"));
        _test.Publish("fair.art", ("art/fair/sign", AssetBundles.Read("art/icons/coin")!));
        // The two bundles need each other, fair.art even itself, and one names a bundle that does
        // not exist. Loading must neither go round in circles nor fail over it.
        _test.Announce("fair/stalls", dependencies: "fair.art|nowhere");
        _test.Announce("fair.art", dependencies: "fair/stalls|fair.art");
        _test.Start();
        var reference = new SceneObjectBundledRef();
        reference.PointAt("Stall", "fair/stalls");

        Assert.Null((GameObject?)reference);
        Assert.Equal(default, BundleManager.GetAllDownloadInfo());
        // The bundle still has to be downloaded, so a synchronous load has nothing to give.
        Assert.Null(reference.LoadSync());
        // Two loads of one asset: cancelling the first must not stop the second.
        var (dropped, kept) = (reference.Load()!, AssetManager.GetAsset<GameObject>("Stall", "fair/stalls"));
        dropped.Cancel();

        var stall = _test.Finish(kept).Payload!;
        // The sign was published as a copy of the coin, so the equal size shows that the art came
        // along with its own bundle.
        Assert.Equal(Sprites.Get("icons/coin").Size, stall.Transform.Find("sign")!.GetComponent<Picture>()!.Art!.Size);
        Assert.Same(stall, (GameObject?)reference);
        Assert.Same(stall, reference.Load()!.Payload);
        Assert.Equal(["Bundle entry 'nowhere' not found in manifest"], _test.Game.Warnings);
    }

    [Fact]
    public void A_bundle_that_does_not_arrive_whole_is_told_once_and_the_shipped_one_serves()
    {
        // Only gallery is also shipped, so it alone has a bundle to fall back on.
        string[] names = ["gallery", "withdrawn", "longer", "foreign"];
        Array.ForEach(names, name => _test.Publish(name, Template($"New{name}")));
        File.WriteAllText(_test.FileOf("foreign"), "no bundle at all");
        _test.Start();
        var whole = File.ReadAllBytes(_test.FileOf("longer"));
        // Three files are spoiled after the start, each in its own way: one byte replaced at equal
        // length, the file gone, and bytes too many.
        File.WriteAllBytes(_test.FileOf("gallery"), [.. File.ReadAllBytes(_test.FileOf("gallery")).SkipLast(1), 0]);
        File.Delete(_test.FileOf("withdrawn"));
        File.AppendAllText(_test.FileOf("longer"), "more");

        var loads = Array.ConvertAll(names, name => BundleManager.GetBundle(name));
        // With canFail the group comes to its end although some of its loads fail.
        _test.Finish(new AggregatePromise([.. loads], canFail: true));
        Assert.Equal([AssetBundles.ShippedPath("gallery"), null, null, null], loads.Select(load => load.Payload?.Path));
        Assert.Matches("^Error loading asset bundle: URL=http://.*/longer - \nReason:.", loads[2].FailReason);
        Assert.All(names, name => Assert.Single(_test.Game.Warnings, line => line.Contains(name)));
        Assert.DoesNotContain(names[..3], CacheUtility.GetCachedBundlesAndVersions().ContainsKey);

        // One bad moment doesn't block a bundle for good.
        File.WriteAllBytes(_test.FileOf("longer"), whole);
        Assert.NotNull(_test.Finish(AssetManager.GetAsset<GameObject>("Newlonger", "longer")).Payload);
    }

    [Fact]
    public void A_cached_bundle_that_was_damaged_is_downloaded_again()
    {
        _test.Publish("fair", Template("Stall"));
        _test.Start();
        var cached = _test.Finish(BundleManager.DownloadBundle("fair")).Payload!.Path;
        _test.Quit();
        // One byte is replaced and the length stays right, so only a look at the content can find
        // the damage.
        File.WriteAllBytes(cached, [.. File.ReadAllBytes(cached).SkipLast(1), 0]);

        _test.Start();
        Assert.NotNull(_test.Finish(AssetManager.GetAsset<GameObject>("Stall", "fair")).Payload);
        Assert.Single(_test.Game.Warnings);
    }

    [Fact]
    public void A_restart_during_a_load_leaves_nothing_that_the_next_boot_waits_for()
    {
        _test.Publish("dragons", Template("Stall"));
        // Without free space the boot stops at an error, and the load below is begun in that
        // state.
        Device.ReadFreeSpace = static () => 0;
        _test.Game.Start();
        _test.Game.RunUntil(() => Error != null);
        var before = AssetManager.GetAsset<GameObject>("Stall", "dragons");

        Startup.DoRebootstrap();
        // The old run has to be unbound before there is space again, so that it is the next boot
        // that succeeds.
        _test.Game.RunUntil(() => !Startup.AppIsBound);
        Device.ReadFreeSpace = static () => long.MaxValue;
        _test.Game.RunUntil(() => IsHome);

        Assert.Null(before.Payload);
        Assert.NotNull(AssetManager.GetAsset<GameObject>("Stall", "dragons").Payload);
    }

    [Fact]
    public void The_game_opens_with_its_own_bundles_when_the_asset_server_cannot_be_reached()
    {
        _ = _test.Game;
        // A local port where nothing is expected to listen, so the request for the manifest fails.
        ConfigurationOverrides.Set("ManifestUrl", "http://127.0.0.1:1/manifest");
        _test.Start();

        Assert.Equal(ManifestType.Inline, BundleManifestHandler.AvailableManifest);
        Assert.Single(_test.Game.Warnings);
    }

    [Fact]
    public void Six_downloads_run_at_once_and_a_load_ends_when_nobody_wants_it()
    {
        // Takes connections and never answers, so each download stays open and can be counted.
        // Port 0 lets the system choose a free one.
        using var silent = new TcpListener(IPAddress.Loopback, 0);
        silent.Start();
        _test.Start();
        var names = Enumerable.Range(0, 7).Select(number => $"b{number}").ToList();
        BundleManifestHandler.ProcessRemoteManifest(Manifest([.. names.Select(name => Entry(name) with { URL = $"http://{silent.LocalEndpoint}/{name}" })]));
        var downloads = names.ConvertAll(name => BundleManager.DownloadBundle(name));
        var requests = Enumerable.Range(0, 7).Select(_ => silent.AcceptSocketAsync()).ToList();

        _test.Game.RunUntil(() => requests.Count(request => request.IsCompleted) >= 6);
        // Thirty more frames would give a seventh request the time to appear.
        _test.Game.Stage.Run(frames: 30);
        Assert.Single(requests, request => !request.IsCompleted);
        // A cancelled download makes room for the one that waited.
        downloads[0].Cancel();
        _test.Game.RunUntil(() => requests.TrueForAll(request => request.IsCompleted));

        var (first, second) = (BundleManager.GetBundle("b1"), BundleManager.GetBundle("b1"));
        first.Cancel();
        second.Cancel();
        // Asked for before another frame has run, right after the two others were cancelled; it
        // must not go down with them.
        var third = BundleManager.GetBundle("b1");
        _test.Game.Stage.Run(frames: 2);
        Assert.False(third.IsDone);
        // The third load is not cancelled itself: the end of the download that it waits for ends
        // it as well.
        downloads[1].Cancel();
        Assert.Equal(PromiseBase.State.Cancelled, _test.Finish(third).CurrentState);
    }

    [Fact]
    public void A_bundle_that_was_loaded_before_the_server_answered_is_still_brought_up_to_date()
    {
        _test.Publish("gallery", Template("Stall"));
        _test.Game.Start();
        _test.Game.RunUntil(() => BundleManifestHandler.AvailableManifest != ManifestType.None);
        // Goes back to the shipped manifest, so that gallery is loaded from the game's own files
        // before the remote manifest is read again.
        BundleManifestHandler.LoadInlineManifest();
        Assert.Equal(AssetBundles.ShippedPath("gallery"), BundleManager.GetBundle("gallery").Payload!.Path);

        _test.Finish(BundleManifestHandler.DownloadAndLoadRemoteManifest());

        // The stall was published with the server's gallery, so the shipped one that was already
        // loaded must have given way.
        Assert.NotNull(_test.Finish(AssetManager.GetAsset<GameObject>("Stall", "gallery")).Payload);
    }

    [Fact]
    public void A_variant_of_the_server_is_taken_only_by_who_asks_for_it()
    {
        _test.Publish("gallery", Template("Stall"));
        // The added text marks the published bundle as the hd variant of gallery.
        File.AppendAllText(_test.FileOf("gallery") + ".meta", ";variant=hd");
        _test.Start();

        Assert.True(BundleManifestHandler.VariantExists("gallery", "hd"));
        Assert.False(BundleManifestHandler.GetBundleEntry("gallery")!.GetVariant("sd")!.IsRemote);
        // The hd variant adds nothing to the size of the remote assets, as nobody has asked for
        // it.
        Assert.Equal(0, BundleManager.AllRemoteAssetsSize());
        Assert.NotNull(_test.Finish(AssetManager.GetAsset<GameObject>("Stall", "gallery", "hd")).Payload);
    }

    [Theory]
    [InlineData("1.2.7", true)]
    [InlineData("1.3.0", false)]
    [InlineData("2.0.0", false)]
    public void Only_the_first_versions_of_the_game_empty_the_cache_and_only_once(string gameVersion, bool isEmptied)
    {
        var version = new string('a', 32);
        _ = _test.Game;
        ConfigurationOverrides.Set("GameVersion", gameVersion);
        BundleCache.Default.Store("old", version, [1]);
        _test.Game.StartWithViews();
        Assert.Equal(!isEmptied, BundleManager.IsBundleLoadingFromCache("old", version));

        BundleCache.Default.Store("new", version, [1]);
        // This later call must spare the new bundle even for 1.2.7, where the start has already
        // emptied the cache.
        BundleManifestHandler.ClearCache();
        Assert.True(BundleManager.IsBundleLoadingFromCache("new", version));
    }

    /// <summary>
    /// The first six names climb upwards, start at a root or a drive, or are empty. The last two
    /// pair a good name with a version that climbs or is empty.
    /// </summary>
    [Theory]
    [InlineData("../outside", null)]
    [InlineData("a/../../outside", null)]
    [InlineData("/outside", null)]
    [InlineData("..\\outside", null)]
    [InlineData("c:outside", null)]
    [InlineData("", null)]
    [InlineData("fair", "../../../../../../../../outside0")]
    [InlineData("fair", "")]
    public void No_name_from_a_manifest_leads_out_of_the_cache(string name, string? version)
    {
        var entry = Entry(name, version);
        _ = _test.Game;
        // The inner folder has the same 32 letters that Entry takes as its version, so a removal
        // of ../outside would hit it if the name were followed from a cache beside it.
        var outside = Directory.CreateDirectory(Path.Combine(Device.PersistentDataPath, "outside", new string('a', 32)));
        _test.Game.Start();

        BundleManifestHandler.ProcessRemoteManifest(Manifest(entry, Entry("good"), Entry("other") with { Name = "ETC/other" }));
        BundleManager.RemoveBundleFromCache(name);

        // The bad entry is left out without spoiling its neighbour. The third is missing because
        // its Name begins with ETC instead of generic, and that brings no second warning.
        Assert.Equal([false, true, false], new[] { name, "good", "other" }.Select(BundleManifestHandler.BundleExists));
        Assert.Single(_test.Game.Warnings);
        Assert.Throws<ArgumentException>(() => BundleCache.Default.Store(name, entry.Metadata[BundleKeys.Hash], [1]));
        Assert.True(Directory.Exists(outside.FullName));
    }

    /// <summary>
    /// The bundle goes by the name in the metadata, while the entry's own name has a prefix before
    /// it. Without a given version, 32 letters serve as the hash.
    /// </summary>
    private static ServerManifestEntry Entry(string name, string? version = null) =>
        new($"generic/{name}", "", new Dictionary<string, string> { ["name"] = name, ["hash"] = version ?? new string('a', 32) }, [], 1, "");

    private static ServerManifest Manifest(params ServerManifestEntry[] entries)
    {
        var manifest = new ServerManifest();
        Array.ForEach(entries, entry => manifest.Assets.Add(entry.Name, entry));
        return manifest;
    }
}
