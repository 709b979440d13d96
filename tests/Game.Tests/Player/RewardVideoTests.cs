/*
 * Plays reward videos through the client's model and manager against a served game, with a video
 * network that the tests drive by hand. WatchVideoForPlacement starts a video, Finish reports its
 * end, the server grants a token, and ConsumeRewardForPlacement turns the token into a reward and
 * starts the cooldown. The wire between client and server can lose messages or report replies, and
 * changes made on the server let the two sides disagree. Tests that need a video call UseNetwork
 * first, since it lifts the switches and puts in a manager with the driven network.
 */
using System.Collections.Concurrent;
using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Kelvar.Engine;
using Kelvar.Game.Tests.Backend;
using OmbrelNet.Framework;
using Zodireru.Mvc;
using static Kelvar.RewardVideoPlacementState;

namespace Kelvar.Game.Tests.Player;

/// <summary>Videos of a made-up network, with the real server and its options.</summary>
public sealed class RewardVideoTests : IDisposable
{
    private static readonly PlacementCategory Home = PlacementCategory.HomeView;

    private readonly TamperingWire _wire = new();
    private readonly ServedGame _served;
    private readonly VideoNetwork _network = new();

    public RewardVideoTests() => _served = new ServedGame(_wire);

    private static RewardVideoModel Model => ApplicationFacade.GetModel<RewardVideoModel>();

    /// <summary>
    /// Looked up at each use, because UseNetwork replaces the registered manager.
    /// </summary>
    private static RewardVideoManager Manager => ApplicationFacade.GetManager<RewardVideoManager>();

    private static PlayerModel Player => ApplicationFacade.GetModel<PlayerModel>();

    private static RewardVideoPlacementState State => Model.GetStateForPlacement(Home);

    public void Dispose()
    {
        // The game goes first, as it was built upon the wire.
        _served.Dispose();
        _wire.Dispose();
    }

    [Fact]
    public void Placements_are_closed_while_the_videos_are_switched_off()
    {
        // UseNetwork sets the configuration to null, so the one with the feature turned off is
        // kept here and put back afterwards.
        var switches = AvailabilityConfig.Config!;
        switches.FeatureAvailability![Feature.RewardVideo] = false;
        UseNetwork();
        AvailabilityConfig.Config = switches;
        Assert.False(Model.IsFeatureAvailable());
        Assert.Equal(NotAvailable, State);
        // Clears the first switch, so that the disabled service alone has to keep the placement
        // closed.
        AvailabilityConfig.Config = null;
        ApplicationFacade.GetService<IDisabledServicesUpdater>()!.Set(["IRONSOURCE"]);
        Assert.Equal(NotAvailable, State);
        // Neither switch may let the manager start the network.
        Assert.False(_network.IsInitialized);

        SwitchOn();
        Assert.Equal((ReadyToWatch, NotAvailable), (State, Model.GetStateForPlacement("Attic")));
        _network.IsCapped = true;
        Assert.Equal(WatchLimitReached, State);
    }

    [Fact]
    public void Nobody_is_offered_a_video_in_his_first_hours()
    {
        Assert.False(Model.IsFeatureAvailable());
        // Gives the experience of the first four steps of the level curve added together. The
        // client is then restarted before the feature is asked for again.
        _served.ChangeOnServer(static player => player.Wallet[ResourceType.Xp] = player.Content.Curves.PlayerXpForLevelUpCurve!.Curve!.Take(4).Sum());
        _served.Restart();
        Assert.True(Model.IsFeatureAvailable());
    }

    /// <summary>
    /// The two runs differ in whether the network reports the closing before or after the reward.
    /// Either order must lead to one token.
    /// </summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_video_earns_a_token_and_the_token_a_reward_once_in_each_cooldown(bool closesFirst)
    {
        UseNetwork();
        var (steps, isShown) = (new List<RewardVideoFunnel>(), false);
        ApplicationFacade.GetEventBus<AnalyticsEventBus>().RewardVideoInteract.Connect((_, step, _) => steps.Add(step));
        ApplicationFacade.GetEventBus<RewardSequenceEventBus>().SequenceDone.Connect(() => isShown = true);
        // Taken before the token exists and compared after it is spent, so a higher sum comes from
        // the reward and not from the token.
        var wealth = Player.CaptureResources().Values.Sum();

        Manager.WatchVideoForPlacement(Home);
        Assert.False(ApplicationFacade.GetManager<GlobalMusicManager>().MusicEnabled);
        _network.Finish(closesFirst);
        _served.Game.RunUntil(() => State == ReadyToCollect);
        Assert.True(ApplicationFacade.GetManager<GlobalMusicManager>().MusicEnabled);

        Manager.ConsumeRewardForPlacement(Home);
        // The condition also acts: at each check it taps the reward sequence, if that is on screen
        // yet, until the sequence reports its end.
        _served.Game.RunUntil(() =>
        {
            Stage.Current.FindComponent<RewardSequenceView>()?.OnTap();
            return isShown;
        });
        Assert.Equal(InCooldown, State);
        Assert.True(Player.CaptureResources().Values.Sum() > wealth);
        Assert.Equal([RewardVideoFunnel.AdStart, RewardVideoFunnel.AdEnd, RewardVideoFunnel.AdReward], steps);
        // The token is spent and the cooldown runs, so a second call must leave no deed open at
        // the backend.
        Manager.ConsumeRewardForPlacement(Home);
        Assert.Equal(0, ((OmbrelBackend)ServedGame.Backend).OpenDeeds);

        // Speaks to the server directly, past the checks of the client. The report of a video is
        // accepted, but its token is refused during the cooldown, and without a token there is
        // nothing to consume.
        _served.Ask(ServedGame.Backend.RewardVideoWatched(new() { PlacementId = Home.Value }));
        Assert.Equal(ErrorType.VideoRewardNotAvailable, _served.AskInVain(ServedGame.Backend.GetVideoRewards(new() { PlacementId = Home.Value })).ErrorType);
        Assert.Equal(
            ErrorType.RewardVideoNotEnoughResource,
            _served.AskInVain(ServedGame.Backend.ConsumeRewardVideoResource(new() { PlacementId = Home.Value })).ErrorType);

        _served.Leap(TimeSpan.FromHours(4));
        _served.Game.RunUntil(() => State == ReadyToWatch);
    }

    [Fact]
    public void A_gift_that_arrives_without_an_answer_closes_its_popup()
    {
        UseNetwork();
        // The token is put into the wallet on the server, and the fetch below brings it to the
        // client without a video.
        _served.ChangeOnServer(player => player.Wallet[ResourceType.VideoRwdHomeView] = 1);
        _served.Ask(ServedGame.FetchPlayer());
        var (isLost, isCollected) = (false, false);
        ApplicationFacade.GetEventBus<RewardVideoEventBus>().OnCollectReward.Connect(() => isCollected = true);

        // The assignment yields true, so one expression both loses the message and notes that it
        // did. For other commands the comparison fails first and the message passes.
        _wire.Loses = command => command == "n.rewardvideo.consumeresource" && (isLost = true);
        Manager.ConsumeRewardForPlacement(Home);
        _served.Game.RunUntil(() => isLost);
        _served.Game.Stage.Run(seconds: 16);
        _served.Game.RunUntil(() => isCollected);

        // The server had taken the token although its answer was lost, and the client must have
        // caught up with that.
        Assert.Equal(0, Player.GetResourceAmount(ResourceType.VideoRwdHomeView));
    }

    [Fact]
    public void A_token_that_is_refused_is_asked_for_six_times_before_the_player_is_told()
    {
        UseNetwork();
        var answers = new ConcurrentQueue<string>();
        _wire.OnReply = (command, _) => answers.Enqueue(command);
        // Sets the cooldown on the server without a fetch, so the client still offers the video
        // and learns of the cooldown through refusals.
        _served.ChangeOnServer(player => player.Videos.State.RewardVideoPlacementStates[Home.Value] = new() { LastWatchedTimestamp = player.Now });

        Manager.WatchVideoForPlacement(Home);
        _network.Finish(closesFirst: false);
        _served.Game.RunUntil(ErrorPopupIsOpen);

        // Each refusal is a reply of its own, so six replies mean six requests. Afterwards the
        // client shows the server's cooldown.
        Assert.Equal(6, answers.Count(command => command == "n.rewardvideo.getrewards"));
        Assert.Equal(InCooldown, State);

        static bool ErrorPopupIsOpen() =>
            ServedGame.Navigation.Model.ErrorPopupRoot!.GetComponentsInChildren<ErrorPopupHandler>().Any(popup => popup.IsOpen);
    }

    [Fact]
    public void A_video_whose_end_the_server_didnt_take_earns_its_token_when_it_is_told_again()
    {
        UseNetwork();
        var isRefused = false;
        // Once true it stays true, whatever replies follow.
        _wire.OnReply = (command, _) => isRefused |= command == "n.rewardvideo.getrewards";
        _served.ChangeOnServer(player => player.Videos.State.RewardVideoPlacementStates[Home.Value] = new() { LastWatchedTimestamp = player.Now });

        Manager.WatchVideoForPlacement(Home);
        _network.Finish(closesFirst: false);
        _served.Game.RunUntil(() => isRefused);
        // Lifts the cooldown after the first refusal, while the client still has attempts left, so
        // that a later one succeeds.
        _served.ChangeOnServer(player => player.Videos.State.RewardVideoPlacementStates.Clear());

        _served.Game.RunUntil(() => State == ReadyToCollect);
    }

    [Fact]
    public void A_video_whose_end_was_lost_is_made_up_for_when_the_network_has_counted_it()
    {
        UseNetwork();
        // The server knows of a beginning but of no end. As long as the network hasn't reached its
        // limit, nothing shows that the video was seen, and the placement merely opens again.
        _served.ChangeOnServer(player => player.Videos.Begin(Home.Value));
        _served.Ask(ServedGame.FetchPlayer());
        _served.CatchUp();
        Assert.Equal(ReadyToWatch, State);

        // The limit is the sign that the network counted the video. The next fetch makes the
        // client look at it and claim the token.
        _network.IsCapped = true;
        _served.Ask(ServedGame.FetchPlayer());
        _served.Game.RunUntil(() => State == ReadyToCollect);

        Assert.Equal((1, ""), (Player.GetResourceAmount(ResourceType.VideoRwdHomeView), Model.RewardVideosStateData!.PlacementBeingWatched));
    }

    [Fact]
    public void A_video_that_ended_as_the_connection_broke_has_earned_its_token()
    {
        UseNetwork();
        // Begin and End both ran on the server, so the token is already in the wallet and a fetch
        // is enough, without the network's limit.
        _served.ChangeOnServer(player =>
        {
            player.Videos.Begin(Home.Value);
            player.Videos.End(Home.Value);
        });
        _served.Ask(ServedGame.FetchPlayer());
        Assert.Equal(ReadyToCollect, State);
        Assert.Equal(1, Player.GetResourceAmount(ResourceType.VideoRwdHomeView));
    }

    /// <summary>
    /// Undoes both ways in which the first test closes the placements: the availability
    /// configuration and the list of disabled services.
    /// </summary>
    private static void SwitchOn()
    {
        AvailabilityConfig.Config = null;
        ApplicationFacade.GetService<IDisabledServicesUpdater>()!.Set(null);
    }

    private void UseNetwork()
    {
        SwitchOn();
        // The earlier manager is taken out before another of the same type is registered.
        ApplicationFacade.UnregisterManager<RewardVideoManager>();
        ApplicationFacade.RegisterManager(new RewardVideoManager(_network));
    }

    /// <summary>
    /// A network that does nothing by itself: after WatchVideoForPlacement the video runs until the
    /// test calls Finish, which reports the placement last started.
    /// </summary>
    private sealed class VideoNetwork : IRewardVideoMediator
    {
        private string? _playing;

        public Action<RewardVideoPlacement>? OnVideoRewardedHandler { get; set; }

        public Action<bool>? OnVideoAvailabilityChangedHandler { get; set; }

        public Action? OnVideoClosedByUserHandler { get; set; }

        public bool IsInitialized { get; private set; }

        public bool IsCapped { get; set; }

        public void Init() => IsInitialized = true;

        public bool IsVideoAvailable() => true;

        public bool IsWatchLimitReachedForPlacement(string placementName) => IsCapped;

        public void WatchVideoForPlacement(string placementName) => _playing = placementName;

        public void OnApplicationPaused(bool isPaused)
        {
        }

        public string GetAdvertiserId() => "";

        public void Finish(bool closesFirst)
        {
            // Adding delegates makes one that calls them in that order, and a missing closing
            // handler simply drops out of the sum. The reward handler must be set, and a video
            // must have been started.
            Action reward = () => OnVideoRewardedHandler!(new RewardVideoPlacement(_playing!, -1, 1));
            (closesFirst ? OnVideoClosedByUserHandler + reward : reward + OnVideoClosedByUserHandler)();
        }
    }
}
