/*
 * Checks how a manifest without assets reports its error, and how ServerManifest.Load turns a JSON
 * list into assets or throws.
 */
using System.Text;
using Ombrel.Assets;
using OmbrelNet.WebServices;

namespace Kelvar.Platform.Tests.Auth;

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
    public void Entries_are_read_with_all_their_defaults()
    {
        // Once the JSON is read, the backslash escapes the semicolon after x, which stays in the
        // value. Parts without a key are dropped, c gets an empty value, and k keeps all that
        // follows its first equals sign.
        var manifest = Load("""[{"filename":"Ui/Core","metadata":"a=1;b=x\\;y;;=z;c;k=v=w","checksum":"0aFF","size":"1024"},{"filename":"b"}]""");

        var entry = manifest.Assets["ui/core"];
        Assert.Equal("a=1 b=x;y c= k=v=w", string.Join(' ', entry.Metadata.Select(pair => $"{pair.Key}={pair.Value}")));
        Assert.Equal([0x0A, 0xFF], entry.Hash);
        Assert.Equal((1024, "PCWIN32"), (entry.Size, entry.PlatformKey));
        Assert.Empty(manifest.Assets["b"].Metadata);
    }

    /// <summary>
    /// No list at all, a size that is a number instead of a string, and two names that differ only
    /// in case.
    /// </summary>
    [Theory]
    [InlineData("{}")]
    [InlineData("""[{"filename":"a","size":1024}]""")]
    [InlineData("""[{"filename":"a"},{"filename":"A"}]""")]
    public void A_list_with_a_mistake_is_refused_as_a_whole(string json) => Assert.ThrowsAny<Exception>(() => Load(json));

    private static ServerManifest Load(string json) => ServerManifest.Load(new MemoryStream(Encoding.UTF8.GetBytes(json)));
}
