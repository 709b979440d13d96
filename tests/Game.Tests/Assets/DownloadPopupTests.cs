/*
 * Tests the questions and messages around bundle downloads: the offer at the start, the question
 * on a mobile network and the warning about a full disk. Bundles of a known size are published
 * before the game starts, and the device's readings of network and free space are replaced to
 * bring about each case. StartUntilOffer starts the game, collects the states reported to
 * analytics and stops at the open offer. From there a test accepts, refuses or breaks off, and
 * checks that the game still reaches home.
 */
using System.Net;
using System.Net.Sockets;
using Kelvar.Data.OnlineOptions;
using Kelvar.Engine;
using Zodireru.Mvc;
using static Kelvar.Game.Tests.Assets.AssetGame;

namespace Kelvar.Game.Tests.Assets;

public sealed class DownloadPopupTests : IDisposable
{
    private readonly AssetGame _test = new();
    private readonly List<DownloadAssetsState> _reported = [];

    public void Dispose() => _test.Dispose();

    [Fact]
    public void On_a_mobile_network_large_bundles_wait_for_one_question_until_the_player_says_never_to_ask()
    {
        (string Name, double Size)[] bundles = [("three", 3), ("large", 3.1), ("small", 0.4), ("next", 3.1), ("last", 3.1)];
        // The sizes lie around the limit for asking: 3 MB comes without a question, 3.1 MB does
        // not.
        Array.ForEach(bundles, bundle => _test.Publish(bundle.Name, Ballast(bundle.Size)));
        Device.ReadReachability = static () => NetworkReachability.ViaCarrierDataNetwork;
        StartUntilOffer().Close();
        _test.Game.RunUntil(() => IsHome);
        OrvaneConfig.LoadedConfig!.AssetBundleConfig = null;

        _test.Finish(BundleManager.GetBundle("three"));
        var (large, small) = (BundleManager.GetBundle("large"), BundleManager.GetBundle("small"));
        // Asks for the same bundle once more, which must not count twice: the question names 3.1 +
        // 0.4 = 3.5 MB. The small one waits with it, although it is under the limit.
        BundleManager.DownloadBundle("large");
        _test.Game.Stage.Run(frames: 60);
        Assert.Equal("Size: 3.5 MB", _test.Game.Stage.Find<Label>("size").Text);
        Assert.False(large.IsDone || small.IsDone);
        Confirm(large, small);

        var next = BundleManager.GetBundle("next");
        _test.Game.Stage.Run(frames: 60);
        // Ticks the box before confirming, so this is the last question.
        _test.Game.Stage.Tap("box");
        Confirm(next);
        // Reads the settings back, so that the bundle after it shows that the choice was saved and
        // not just remembered.
        GameSettings.Load();
        Assert.NotNull(_test.Finish(BundleManager.GetBundle("last")).Payload);

        void Confirm(params BundlePromise[] waiting)
        {
            _test.Game.Stage.Tap("confirm");
            Assert.All(waiting, load => Assert.NotNull(_test.Finish(load).Payload));
            _test.Game.Stage.Run(frames: 60);
        }
    }

    [Fact]
    public void A_download_waits_behind_one_message_while_the_disk_is_full()
    {
        _test.Publish("a", Ballast(0.1));
        _test.Publish("b", Ballast(0.1));
        _test.Start();
        // Exactly 20 MB free is still too little even for bundles of 0.1 MB; with 21 MB further
        // down they go through.
        Device.ReadFreeSpace = static () => 20 << 20;

        var (a, b) = (BundleManager.GetBundle("a"), BundleManager.GetBundle("b"));
        _test.Game.Stage.Run(frames: 5);
        Assert.Equal(1, CorePopup.OpenCount);
        // Closing the message does not help while the disk is full: it comes back, still as one
        // for both bundles.
        Error!.ClosePopup();
        _test.Game.Stage.Run(frames: 5);
        Assert.Equal((1, false), (CorePopup.OpenCount, a.IsDone));

        Device.ReadFreeSpace = static () => 21 << 20;
        _test.Game.Stage.Run(frames: 60);
        Error!.ClosePopup();
        Assert.All([a, b], load => Assert.NotNull(_test.Finish(load).Payload));
    }

    [Fact]
    public void The_start_offers_to_download_everything_and_goes_on_when_it_has_come()
    {
        _test.Publish("a", Ballast(6));
        _test.Publish("b", Ballast(4));
        var offer = StartUntilOffer();
        var completed = 0;
        offer.DownloadCompleted += () => completed++;
        Assert.False(IsHome);

        _test.Game.Stage.Tap("yes");
        _test.Game.RunUntil(() => IsHome);

        // Completed once, with nothing of the 6 + 4 MB left to fetch.
        Assert.Equal((1, 0m), (completed, BundleManager.AllRemoteAssetsSize()));
        Assert.Equal([DownloadAssetsState.Started, DownloadAssetsState.Finished], _reported);
        Assert.Equal(GameSettings.Settings.LastVersionsSeen, GameSettings.Settings.LastVersionDownloaded);
        Assert.Same(Screens.Model.PopupRoot, offer.PopupView.Transform.Parent);
    }

    [Theory]
    [InlineData(false, new[] { DownloadAssetsState.Rejected })]
    [InlineData(true, new[] { DownloadAssetsState.Started, DownloadAssetsState.Cancelled })]
    public void Backing_out_refuses_the_offer_or_stops_the_download_and_the_next_start_does_not_ask(bool hasBegun, DownloadAssetsState[] expected)
    {
        _test.Publish("a", Ballast(10));
        var offer = StartUntilOffer();
        var cancelled = 0;
        offer.DownloadCanceled += () => cancelled++;
        if (hasBegun)
        {
            // Holds the download up.
            Device.ReadFreeSpace = static () => 0;
            offer.OnStartDownload();
        }

        Screens.BackOutPopup();
        _test.Game.RunUntil(() => IsHome);

        Assert.Equal(expected, _reported);
        // The cancel event belongs to a download that has begun, so a plain refusal does not raise
        // it. In both cases no download is left running and all 10 MB are still to be fetched.
        Assert.Equal((hasBegun ? 1 : 0, default(DownloadInfo), 10m), (cancelled, BundleManager.GetAllDownloadInfo(), BundleManager.AllRemoteAssetsSize()));
        Assert.Same(Screens.Model.PopupRoot, offer.PopupView.Transform.Parent);
        _test.Quit();
        Device.ReadFreeSpace = static () => long.MaxValue;
        // Nothing here would answer another offer, so the start has to get through without one.
        _test.Start();
    }

    [Fact]
    public void The_bar_follows_the_bytes_and_a_download_that_breaks_off_is_told()
    {
        using var server = new TcpListener(IPAddress.Loopback, 0);
        server.Start();
        _test.Publish("a", Ballast(10));
        var offer = StartUntilOffer();
        var bundle = BundleManifestHandler.GetBundleEntry("a")!;
        // Sends the download to the listener above. This has to follow the start, as the entry is
        // taken from the loaded manifest.
        bundle.RegisterVariant(null, bundle.GetVariant(null)! with { URL = $"http://{server.LocalEndpoint}/a" });

        offer.OnStartDownload();
        _test.Game.RunUntil(server.Pending);
        using (var socket = server.AcceptSocket())
        {
            // Sends 5 of the 10 MB. The answer names no length, so the total in the text must come
            // from the manifest. The send is not awaited, because the game reads only while
            // RunUntil moves it on.
            _ = socket.SendAsync((byte[])[.. "HTTP/1.1 200 OK\r\n\r\n"u8, .. new byte[5 << 20]]);
            var text = offer.PopupView.DownloadPanel.GameObject.GetComponentInChildren<Label>(includeInactive: true)!;
            _test.Game.RunUntil(() => text.Text == "50.0%  (5.0 of 10.0 MB)");
            // No new connection is taken from here on, and leaving the block closes the open one
            // in the middle of the file.
            server.Stop();
        }

        // The failed download must not hold up the start: the game reaches home and shows the
        // error there.
        _test.Game.RunUntil(() => IsHome && Error != null);
        Assert.Null(GameSettings.Settings.LastVersionDownloaded);
    }

    private DownloadEverythingPopupHandler StartUntilOffer()
    {
        _test.Game.Start();
        // Connected right after the start, before the offer opens, so that no reported state is
        // missed.
        ApplicationFacade.GetEventBus<AnalyticsEventBus>().DownloadAllAssets.Connect((state, _, _) => _reported.Add(state));
        _test.Game.RunUntil(() => Screens.Model.CurrentPopup?.CurrentHandler is DownloadEverythingPopupHandler);
        _test.Game.Stage.Run(frames: 60);
        return (DownloadEverythingPopupHandler)Screens.Model.CurrentPopup!.CurrentHandler!;
    }
}
