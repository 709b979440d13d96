/*
 * Checks that critical commands are stored on disk until they are answered or given up, and sent
 * again after the next login. The constructor logs in and disconnects, so commands sent by a test
 * stay in the user's folder until it calls LogIn again. Leave imitates a command from an earlier
 * run, StoredFiles shows what is kept, and NumberHandler.Received shows what the server got.
 */
using Kelvar.Engine;
using OmbrelNet.Framework;
using OmbrelNet.Framework.Implementation;
using OmbrelNet.GameServer;
using OmbrelNet.Store;

namespace Kelvar.Platform.Tests.GameServer;

public sealed class CriticalCommandTests : IDisposable
{
    private readonly GameServerTest _test = new();

    public CriticalCommandTests()
    {
        // The record is static and would otherwise still hold the numbers of earlier tests.
        NumberHandler.Received.Clear();
        _test.LogIn();
        _test.Session.Disconnect();
    }

    private IDirectory Folder => _test.Client.Get<IApplicationDirectoryManager>().Get(PathType.UserPersistent, PathContext.CriticalRetry);

    private ISfcCriticalRetry Store => _test.Client.Get<ISfcCriticalRetry>();

    public void Dispose() => _test.Dispose();

    [Fact]
    public void What_an_earlier_run_left_is_sent_in_its_order_and_then_forgotten()
    {
        var report = new SfcCriticalRetryArgs();
        _test.Session.CriticalRetriesSent += (_, args) => report = args;
        foreach (var number in new[] { 7, 8, 9 })
        {
            Leave(new NumberRequest { Number = number });
        }

        _test.LogIn();

        // This assert proves the order of sending; the next one sorts the keys and proves only
        // which numbers arrived.
        Assert.Equal([7, 8, 9], report.SentRequests.Cast<NumberRequest>().Select(request => request.Number));
        Assert.Equal([7, 8, 9], NumberHandler.Received.Keys.Order());
        Assert.Empty(StoredFiles());
    }

    [Fact]
    public void A_damaged_file_is_dropped_and_holds_nobody_up()
    {
        Leave(new NumberRequest { Number = 1 });
        var name = StoredFiles().Single();
        var content = File.ReadAllBytes(Folder.Resolve(name)!);
        // Flips one bit near the end, so the length stays right and the content is wrong. The
        // second file, with three bytes, is too short to hold a command; neither may disturb the
        // login.
        content[^6] ^= 1;
        File.WriteAllBytes(Folder.Resolve(name)!, content);
        File.WriteAllBytes(Folder.Resolve("2-Low.dat")!, [1, 2, 3]);

        _test.LogIn();

        Assert.Empty(NumberHandler.Received);
        Assert.Empty(StoredFiles());
    }

    [Fact]
    public void Numbers_that_begin_anew_never_overwrite_a_stored_command()
    {
        Leave(new NumberRequest { Number = 1 });
        var old = StoredFiles().Single();

        // File names begin with the sequence number, so this request claims the number of the
        // stored one. Save must choose another name, and Remove must then delete only the file of
        // the request it is given.
        var sameNumber = new NumberRequest { Number = 2, SequenceId = long.Parse(old.Split('-')[0]) };
        Store.Save(sameNumber);
        Assert.Equal(2, StoredFiles().Count());
        Store.Remove(sameNumber);

        Assert.Equal([old], StoredFiles());
    }

    [Fact]
    public void A_command_whose_sender_still_waits_is_not_sent_twice()
    {
        // There is no connection, so the command is stored at once and its sender goes on waiting.
        var sending = _test.Session.SendAsync(new NumberRequest { Number = 5 });
        Assert.Single(StoredFiles());

        _test.LogIn();

        Assert.Equal("5", _test.Wait(sending)!.Echo);
        // The login finds both the stored file and the waiting sender, but the server may get the
        // number just once.
        Assert.Equal(1, NumberHandler.Received[5]);
        Assert.Empty(StoredFiles());
    }

    [Fact]
    public void A_command_that_was_given_up_is_not_sent_later()
    {
        var request = new NumberRequest { Number = 6 };
        var sending = _test.Session.SendAsync(request);

        // Giving up has to end the sender's wait and delete the file, or the next login would send
        // the command after all.
        _test.Session.Abort(request);

        Assert.ThrowsAny<OperationCanceledException>(() => _test.Wait(sending));
        Assert.Empty(StoredFiles());
    }

    [Fact]
    public void A_command_that_waited_for_long_is_taken_by_the_server_as_well()
    {
        var sending = _test.Session.SendAsync(new NumberRequest { Number = 3 });
        // Uses up 100 numbers, so the waiting command is far behind the counter when it is sent at
        // last. The server must neither refuse it nor close the connection.
        for (var other = 0; other < 100; other++)
        {
            _test.Client.Get<ISequenceCounter>().GetNextId();
        }

        _test.LogIn();

        Assert.Equal("3", _test.Wait(sending)!.Echo);
        Assert.True(_test.Session.IsConnected);
    }

    [Fact]
    public void What_is_paid_for_is_not_sent_while_a_full_disk_could_not_keep_it()
    {
        Assert.SkipUnless(Device.PlatformName == "Linux", "Only Linux has a device that is always full.");
        // Foretells the number of the purchase: if GetNextId gives 41, the request below gets 42
        // and is written to "42-High.dat.tmp". Another number taken in between would make the link
        // miss.
        var number = _test.Client.Get<ISequenceCounter>().GetNextId() + 1;
        File.CreateSymbolicLink(Folder.Resolve($"{number}-High.dat.tmp")!, "/dev/full");

        var sending = _test.Session.SendAsync(new StorePurchaseRequest { ProductKey = "runes", TransactionId = "a" });

        // The failure to store must reach the sender as an IOException, so the purchase isn't
        // taken for sent.
        Assert.True(DiskSpace.IsExhausted(Assert.ThrowsAny<IOException>(() => _test.Wait(sending))));
    }

    /// <summary>Stores a command as if the program had ended before the answer.</summary>
    private void Leave(SfcRequest request)
    {
        // Save alone would leave the command marked as having a waiting sender; Release gives up
        // that claim while the file stays, so the next login sends it.
        Store.Save(request);
        Store.Release(request);
    }

    /// <summary>
    /// Counts finished files only; a ".dat.tmp" does not end in ".dat".
    /// </summary>
    private IEnumerable<string> StoredFiles() => Folder.Scan(FileType.File).Where(name => name.EndsWith(".dat"));
}
