using Zodireru.Mvc;

namespace Kelvar;

/// <summary>
/// Shows videos and tells the server of them. The server answers a watched video with a token of its placement, which is spent in a
/// step of its own.
/// </summary>
public sealed partial class RewardVideoManager : IManager
{
    private readonly IRewardVideoMediator _mediator;
    private PlacementCategory? _placementVideoBeingWatched;

    public RewardVideoManager(IRewardVideoMediator mediator)
    {
        _mediator = mediator;
        mediator.OnVideoRewardedHandler = OnVideoRewarded;
        mediator.OnVideoAvailabilityChangedHandler = isAvailable => Events.OnVideoAvailabilityChanged.Invoke(isAvailable);
        mediator.OnVideoClosedByUserHandler = OnVideoClosedByUser;
    }

    private static RewardVideoEventBus Events => ApplicationFacade.GetEventBus<RewardVideoEventBus>();

    private static IBackend Backend => ApplicationFacade.GetManager<IBackend>();

    public bool IsVideoAvailableForPlacement(PlacementCategory placement) =>
        TryInitialize() && _mediator.IsVideoAvailable() && !_mediator.IsWatchLimitReachedForPlacement(placement.Value);

    public bool IsWatchLimitReachedForPlacement(PlacementCategory placement) =>
        TryInitialize() && _mediator.IsWatchLimitReachedForPlacement(placement.Value);

    /// <summary>Does nothing when there is no video.</summary>
    public void WatchVideoForPlacement(PlacementCategory placement)
    {
        if (!IsVideoAvailableForPlacement(placement))
        {
            return;
        }

        // All is in place before the video begins, because the network may report its end within the call.
        (_placementVideoBeingWatched, _hasBeenRepaired, _retryAttempts) = (placement, false, 0);
        Backend.SetVideoBeingWatch(new SetVideoBeingWatchRequest { PlacementId = placement.Value });
        LetMusicPlay(false);
        Report(placement, RewardVideoFunnel.AdStart);
        _mediator.WatchVideoForPlacement(placement.Value);
    }

    public string GetAdvertiserId() => _mediator.GetAdvertiserId();

    public void NotifyApplicationPause(bool paused) => _mediator.OnApplicationPaused(paused);

    public void Update()
    {
    }

    public void Dispose() =>
        (_mediator.OnVideoRewardedHandler, _mediator.OnVideoAvailabilityChangedHandler, _mediator.OnVideoClosedByUserHandler) = (null, null, null);

    private static void OnVideoClosedByUser()
    {
        LetMusicPlay(true);
        Backend.SetVideoBeingWatch(new SetVideoBeingWatchRequest { PlacementId = "" });
    }

    private static void LetMusicPlay(bool plays)
    {
        if (GameSettings.Settings.MusicEnabled)
        {
            ApplicationFacade.GetManager<GlobalMusicManager>().MusicEnabled = plays;
        }
    }

    private static void Report(PlacementCategory? placement, RewardVideoFunnel step, string? rewardId = null) =>
        ApplicationFacade.GetEventBus<AnalyticsEventBus>().RewardVideoInteract.Invoke(placement, step, rewardId ?? "");

    /// <summary>The network isn't woken while the videos are switched off.</summary>
    private bool TryInitialize()
    {
        if (!_mediator.IsInitialized && RewardVideoModel.IsSwitchedOn)
        {
            _mediator.Init();
        }

        return _mediator.IsInitialized;
    }
}
