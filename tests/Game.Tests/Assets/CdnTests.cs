/*
 * Tests the disk cache for downloaded pictures by itself, and then the downloader, the sign-in
 * picture and the texture loader in a running test game. PictureServer answers on this machine and
 * counts requests by path, which shows whether a picture came from the network or had been kept.
 * As each served picture has its own width, the tests recognise it by the size of the sprite. The
 * game has to be run on for a download to finish, so the local Load and Show functions wait with
 * RunUntil.
 */
using System.Net;
using Kelvar.Engine;
using Kelvar.Game.Tests.Core;
using Microsoft.Extensions.Time.Testing;
using Zodireru.Cdn;
using Zodireru.Mvc;

namespace Kelvar.Game.Tests.Assets;

public sealed class CdnTests : IDisposable
{
    private const string Date = "Tue, 01 Dec 2026 10:00:00 GMT";

    private readonly string _folder = Directory.CreateTempSubdirectory("cdn").FullName;

    public void Dispose() => Directory.Delete(_folder, recursive: true);

    /// <summary>
    /// Escapes are decoded before the name is judged, so %2F and %5C count as separators. Null
    /// means that the address has no usable name; this includes the name of the cache's own list.
    /// </summary>
    [Theory]
    [InlineData("a.jpg", "a.jpg")]
    [InlineData("a%20b.png?x=1", "a b.png")]
    [InlineData("x/..", null)]
    [InlineData("x/..%2F..%2Fb.jpg", null)]
    [InlineData("x/..%5Cb.jpg", null)]
    [InlineData("x/", null)]
    [InlineData("x/assetcacheversion.json", null)]
    public void No_address_leads_out_of_the_cache(string address, string? name) => Assert.Equal(name, CdnCache.GetFileName(address));

    [Fact]
    public void The_cache_stays_within_its_size_and_forgets_what_nobody_used()
    {
        var clock = new FakeTimeProvider();
        // Two files of 10 bytes fit into 25, a third would make 30, so one has to go.
        var cache = new CdnCache(_folder, clock, sizeLimit: 25);
        foreach (var name in new[] { "a", "b" })
        {
            cache.Write(name, new byte[10], Date);
            clock.Advance(TimeSpan.FromDays(1));
        }

        // Reading renews a file. On day 3, when c arrives, a was last used on day 2 and b on day
        // 1, so b is dropped.
        cache.Read("a");
        clock.Advance(TimeSpan.FromDays(1));
        cache.Write("c", new byte[10], Date);
        Assert.Equal([Date, null, Date], new[] { "a", "b", "c" }.Select(cache.GetLastModifiedDate));

        // Another start finds the same; a file without its entry, or the other way round, is none.
        cache = new CdnCache(_folder, clock);
        // The entry in the list stays behind, but without the file it must not count.
        File.Delete(Path.Combine(_folder, "c"));
        Assert.Null(cache.GetLastModifiedDate("c"));
        // It is day 5 now, and a has not been read since day 2, longer than the two days allowed.
        clock.Advance(TimeSpan.FromDays(2));
        cache.CleanUp(TimeSpan.FromDays(2));
        Assert.Null(cache.GetLastModifiedDate("a"));
    }

    [Fact]
    public void A_list_of_versions_that_names_files_elsewhere_deletes_none()
    {
        // The cache is a folder inside the temporary one, so "../save" in its list names a real
        // file next to it.
        var (inside, outside) = (Directory.CreateDirectory(Path.Combine(_folder, "cache")).FullName, Path.Combine(_folder, "save"));
        File.WriteAllText(outside, "");
        File.WriteAllText(Path.Combine(inside, CdnCache.AssetCacheVersionName), """{"../save": {"LastLoadedDate": 0}, "a": null}""");

        // A limit of zero makes every entry outdated, so the clean-up would delete the file if it
        // followed the path. The entry that is null must not stop it either.
        new CdnCache(inside, TimeProvider.System).CleanUp(TimeSpan.Zero);

        Assert.True(File.Exists(outside));
    }

    [Fact]
    public void Pictures_are_fetched_once_and_a_damaged_one_is_told_and_harms_nobody()
    {
        using var server = new PictureServer();
        using var game = new TestGame();
        game.Start();
        var downloader = ApplicationFacade.GetManager<CdnManager>().Downloader;
        var loaded = new List<(bool Success, string Name)>();
        downloader.OnAssetLoadedEvent += (success, name, _) => loaded.Add((success, name));
        downloader.CdnUrl = server.Url;

        Load("Shop/good.png");
        Load("Shop/good.png");
        Load("Shop/damaged.png");
        Load("Shop/huge.png");
        Load("Shop/missing.png");
        Assert.Equal([(true, "good.png"), (true, "good.png"), (false, "damaged.png"), (false, "huge.png"), (false, "missing.png")], loaded);
        // The second load reported success as well, but without asking the server again.
        Assert.Equal(1, server.Requests["/Shop/good.png"]);
        Assert.Equal(3, ((Sprite)downloader.LoadAssetFromMemory("Shop/good.png")!).Size.X);
        Assert.Equal(3, game.Warnings.Count);

        void Load(string url)
        {
            // The end of a load is known only by its event, so this waits until the list has grown
            // by one entry, whether for success or failure.
            var before = loaded.Count;
            _ = downloader.LoadTextureAsync(url);
            game.RunUntil(() => loaded.Count > before);
        }
    }

    [Fact]
    public void The_picture_of_a_sign_in_button_is_kept_only_when_that_is_asked_for()
    {
        using var server = new PictureServer();
        using var game = new TestGame();
        game.Start();
        var image = new GameObject("button").AddComponent<Picture>();

        Load("Shop/damaged.png", fromCache: true);
        Assert.Null(image.Art);
        // The first load keeps nothing, so the second has to ask the server again and keeps its
        // picture. The third is served from there, and the fourth asks once more: three requests
        // in all.
        foreach (var fromCache in (bool[])[false, true, true, false])
        {
            Load("Shop/good.png", fromCache);
        }

        Assert.Equal((3, "good.png"), (server.Requests["/Shop/good.png"], Path.GetFileName(Assert.Single(AppleUtil.Cache.Keys))));
        Assert.Equal(3, ((Sprite)image.Art!).Size.X);

        void Load(string path, bool fromCache)
        {
            // The loader is an enumerator that moves on only when MoveNext is called, here once
            // for each check of RunUntil.
            var loading = AppleUtil.LoadSignInWithAppleSprite(image, fromCache, server.Url + path);
            game.RunUntil(() => !loading.MoveNext());
        }
    }

    [Fact]
    public void Pictures_of_one_name_are_told_apart_and_come_from_the_disk_when_the_server_is_away()
    {
        using var server = new PictureServer();
        Assert.Equal([3, 3, 5, 4, 96], Show(server.Url));
        Assert.Equal(1, server.Requests["/Shop/good.png"]);
        // Nothing answers at this address. The new game uses the same folder, so the four pictures
        // can only come from the disk, and the missing one keeps the art it had, 96 wide.
        Assert.Equal([3, 3, 5, 4, 96], Show("http://127.0.0.1:1/"));

        List<float> Show(string address)
        {
            using var game = new TestGame(_folder);
            game.Start();
            game.RunUntil(() => ApplicationFacade.GetModel<ApplicationModel>().ModelsBound);
            var downloader = ApplicationFacade.GetManager<CdnManager>().Downloader;
            var ended = 0;
            downloader.CdnUrl = address;
            // Counts only the names asked for here, as other downloads of the game may report too.
            // Five pictures make four events, because the first two share one download.
            downloader.OnAssetLoadedEvent += (_, name, _) => ended += name is "good.png" or "a.pvr" or "missing.png" ? 1 : 0;
            var pictures = new[] { "Shop/good.png", "Shop/good.png", "News/good.png", "Shop/a.pvr", "Shop/missing.png" }.Select(url =>
            {
                var picture = new GameObject().AddComponent<Picture>();
                picture.Art = Sprites.Get("ui/standing_in");
                picture.GameObject.AddComponent<CdnTextureLoader>().LoadTexture(picture, url, replaceRequired: true);
                return picture;
            }).ToList();
            game.RunUntil(() => ended == 4);
            // Gives the loaders time to put the art in place after the last event.
            game.Stage.Run(frames: 2);
            return pictures.ConvertAll(picture => picture.Art!.Size.X);
        }
    }

    /// <summary>Answers on this machine, with a picture that is three pixels wide.</summary>
    private sealed class PictureServer : IDisposable
    {
        private readonly HttpListener _listener = new();

        public PictureServer()
        {
            using var port = new ReservedPort();
            Url = $"http://127.0.0.1:{port.Number}/";
            _listener.Prefixes.Add(Url);
            _listener.Start();
            // Runs beside the test without being awaited, until Dispose closes the listener.
            _ = ServeAsync();
        }

        public string Url { get; }

        /// <summary>
        /// Counts by path, as asked for. It is filled by the serving task while the test reads it,
        /// hence the concurrent dictionary.
        /// </summary>
        public System.Collections.Concurrent.ConcurrentDictionary<string, int> Requests { get; } = [];

        public void Dispose() => _listener.Close();

        /// <summary>
        /// Null leads to a 404. The texture is looked for in a folder ETC below that of its
        /// address, and the huge file is a single byte over the limit.
        /// </summary>
        private static byte[]? Find(string path)
        {
            return path switch
            {
                "/Shop/good.png" => CdnPictureTests.Png(3, 2),
                "/News/good.png" => CdnPictureTests.Png(5, 2),
                "/Shop//ETC/a.pvr" or "/Shop/ETC/a.pvr" => CdnPictureTests.Texture(6, 4, 4, new byte[8]),
                "/Shop/damaged.png" => [1, 2, 3],
                "/Shop/huge.png" => new byte[CdnAssetDownloader.MaxFileSize + 1],
                _ => null,
            };
        }

        private async Task ServeAsync()
        {
            while (_listener.IsListening)
            {
                var context = await _listener.GetContextAsync();
                var path = context.Request.Url!.AbsolutePath;
                Requests.AddOrUpdate(path, 1, static (_, count) => count + 1);
                var data = Find(path);
                context.Response.StatusCode = data is null ? 404 : 200;
                context.Response.AddHeader("Last-Modified", Date);
                try
                {
                    // Blocks until all is sent, so that a broken connection raises its exception
                    // here, inside the try.
                    context.Response.Close(data ?? [], willBlock: true);
                }
                catch (HttpListenerException)
                {
                    // The game hung up.
                }
            }
        }
    }
}
