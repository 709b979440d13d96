/*
 * Checks that a link posted to LinkMailbox is not lost while its file is held open elsewhere. The
 * constructor points Device.PersistentDataPath at a new folder and Dispose puts the usual path
 * back, so the test leaves the real data folder alone.
 */
using Kelvar.Desktop.Services;
using Kelvar.Engine;
using OmbrelNet.Framework;

namespace Kelvar.Program.Tests;

public sealed class LinkMailboxTests : IDisposable
{
    private readonly string _usual = Device.PersistentDataPath;

    public LinkMailboxTests() => Device.PersistentDataPath = Directory.CreateTempSubdirectory("links").FullName;

    public void Dispose()
    {
        // Deleted first, since the next line forgets this path.
        Directory.Delete(Device.PersistentDataPath, recursive: true);
        Device.PersistentDataPath = _usual;
    }

    [Fact]
    public void A_link_whose_file_another_program_holds_comes_as_soon_as_it_is_free()
    {
        const string Link = "kelvar://gift?campaignId=welcome";
        using var links = LinkMailbox.TryOpen()!;
        LinkMailbox.Post(Link);
        using (File.Open(Path.Combine(Device.PersistentDataPath, "Links", "pending"), FileMode.Open, FileAccess.Read, FileShare.None))
        {
            links.Deliver();
            Assert.Equal("", DeepLink.Consume().RawUrl);
        }

        // Deliver is tried again until Consume gives a text, for ten seconds at most.
        var arrived = "";
        Assert.True(SpinWait.SpinUntil(
            () =>
            {
                links.Deliver();
                return (arrived = DeepLink.Consume().RawUrl) != "";
            },
            TimeSpan.FromSeconds(10)));
        Assert.Equal(Link, arrived);
    }
}
