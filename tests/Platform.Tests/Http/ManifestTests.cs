using System.Text;
using Kelvar.Platform.Tests.Auth;
using Ombrel.Assets;
using OmbrelNet.Authentication;
using OmbrelNet.Framework;
using OmbrelNet.WebServices;

namespace Kelvar.Platform.Tests.Http;

public sealed class ManifestTests
{
    [Fact]
    public void A_server_without_assets_says_so()
    {
        using var test = new LoginTest();
        var manifest = test.Client.Get<ManifestFactory>().Create();

        test.Run(manifest.Run());
        Assert.StartsWith("OmbrelNet.WebServices.ManifestNoAssetsException", manifest.ErrorString);

        test.Run(manifest.Fetch("", ["a", "b", "c", "d"]));
        Assert.Contains("There are 4 tags and only 3 are supported.", manifest.ErrorString);
    }

    [Fact]
    public void Each_list_is_fetched_once_for_a_version_of_the_assets_also_over_a_restart()
    {
        using var test = new LoginTest(withDetour: true);
        ConfigurationOverrides.Set("ManifestUrl", "");
        Publish(test, "ui/core", "name=core;tags=a,B");
        Publish(test, "music/sea", "");
        test.Run(test.Client.Get<Status>().Run());
        Assert.Equal(["music/sea", "ui/core"], Fetch(test, "").Keys);
        Assert.Equal(["ui/core"], Fetch(test, "", "b", "A").Keys);

        test.Restart(test.TakeDisk());
        test.Run(test.Client.Get<Status>().Run());
        Assert.Equal("core", Fetch(test, "", "A", "b")["UI/Core"].Metadata["name"]);
        Assert.Equal((2, 2), (Fetch(test, "").Count, CountFetches()));

        Publish(test, "music/wind", "");
        test.Run(test.Client.Get<Status>().Run());
        Assert.Equal((3, 3), (Fetch(test, "").Count, CountFetches()));
        Assert.Equal(["music/sea", "music/wind"], Fetch(test, "music").Keys);

        int CountFetches() => test.Detour.Requests.Count(request => request.Address.StartsWith("/assets/"));
    }

    [Fact]
    public void The_files_of_the_manifest_can_be_had_and_nothing_beside_them()
    {
        using var test = new LoginTest();
        Publish(test, "ui/red egg", "");
        var entry = Fetch(test, "")["ui/red egg"];

        var file = Get(entry.URL);

        Assert.Equal(entry.Hash, System.Security.Cryptography.MD5.HashData(file.Response));
        Assert.Equal(304, Get(entry.URL, new() { ["If-Modified-Since"] = file.Headers["Last-Modified"] }).ResponseCode);
        Assert.All(["cdn/..%2Flock", "cdn/%2E%2E/lock", "cdn/none"], path => Assert.Equal(404, Get(test.Services.Web.RootUrl + path).ResponseCode));

        RawHttpResponse Get(string url, Dictionary<string, string>? headers = null) =>
            test.Client.Wait(test.Client.Get<IHttpProtocol>().SendAsync(new RawHttpRequest { Url = url, Headers = headers }, CancellationToken.None, null));
    }

    [Fact]
    public void Entries_are_read_with_all_their_defaults()
    {
        var manifest = Load("""[{"filename":"Ui/Core","metadata":"a=1;b=x\\;y;;=z;c;k=v=w","checksum":"0aFF","size":"1024"},{"filename":"b"}]""");

        var entry = manifest.Assets["ui/core"];
        Assert.Equal("a=1 b=x;y c= k=v=w", string.Join(' ', entry.Metadata.Select(pair => $"{pair.Key}={pair.Value}")));
        Assert.Equal([0x0A, 0xFF], entry.Hash);
        Assert.Equal((1024, "PCWIN32"), (entry.Size, entry.PlatformKey));
        Assert.Empty(manifest.Assets["b"].Metadata);
    }

    [Theory]
    [InlineData("{}")]
    [InlineData("""[{"filename":"a","checksum":"abc"}]""")]
    [InlineData("""[{"filename":"a","size":1024}]""")]
    [InlineData("""[{"filename":"a"},{"filename":"A"}]""")]
    public void A_list_with_a_mistake_is_refused_as_a_whole(string json) => Assert.ThrowsAny<Exception>(() => Load(json));

    private static void Publish(LoginTest test, string name, string metadata)
    {
        var path = Path.Combine(test.Services.Web.Files.AssetsFolder, name);
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        File.WriteAllText(path, name);
        File.WriteAllText($"{path}.meta", metadata);
    }

    private static SortedDictionary<string, ServerManifestEntry> Fetch(LoginTest test, string prefix, params string[] tags)
    {
        var manifest = test.Client.Get<ManifestFactory>().Create();
        test.Run(manifest.Fetch(prefix, tags));
        Assert.Equal("", manifest.ErrorString);
        return manifest.Response.Assets;
    }

    private static ServerManifest Load(string json) => ServerManifest.Load(new MemoryStream(Encoding.UTF8.GetBytes(json)));
}
