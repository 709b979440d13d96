using System.Collections;
using Kelvar.Core;
using Kelvar.Engine;
using Zodireru.Mvc;
using Zodireru.Toolbox;

namespace Kelvar;

/// <summary>
/// Shows videos and tells the server of them. The server answers a watched video with a token of its placement, which is spent in a
/// step of its own.
/// </summary>
public sealed class RewardVideoManager : IManager
{
    private const int MaxRetryAttempts = 5;
    private const float SecondsBeforeRetry = 0.5f;

    private readonly IRewardVideoMediator _mediator;
    private readonly LeasedSwitch _consuming = new();
    private PlacementCategory? _placementVideoBeingWatched;
    private bool _hasBeenRepaired;
    private int _retryAttempts;
    private IDisposable? _silence;

    public RewardVideoManager(IRewardVideoMediator mediator)
    {
        _mediator = mediator;
        mediator.OnVideoRewardedHandler = OnVideoRewarded;
        mediator.OnVideoAvailabilityChangedHandler = isAvailable => Events.OnVideoAvailabilityChanged.Invoke(isAvailable);
        mediator.OnVideoClosedByUserHandler = OnVideoClosedByUser;
        RuntimeHook.OnApplicationPaused += NotifyApplicationPause;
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
        _placementVideoBeingWatched = placement;
        _hasBeenRepaired = false;
        _retryAttempts = 0;
        Backend.SetVideoBeingWatch(new SetVideoBeingWatchRequest { PlacementId = placement.Value });
        _silence ??= ApplicationFacade.GetManager<GlobalMusicManager>().Silence.Hold();
        Report(placement, RewardVideoFunnel.AdStart);
        _mediator.WatchVideoForPlacement(placement.Value);
    }

    public string GetAdvertiserId() => _mediator.GetAdvertiserId();

    public void NotifyApplicationPause(bool paused) => _mediator.OnApplicationPaused(paused);

    public void Update()
    {
    }

    public void Dispose()
    {
        RuntimeHook.OnApplicationPaused -= NotifyApplicationPause;
        _mediator.OnVideoRewardedHandler = null;
        _mediator.OnVideoAvailabilityChangedHandler = null;
        _mediator.OnVideoClosedByUserHandler = null;
    }

    private void OnVideoClosedByUser()
    {
        _silence?.Dispose();
        _silence = null;
        Backend.SetVideoBeingWatch(new SetVideoBeingWatchRequest { PlacementId = "" });
        ApplicationFacade.GetEventBus<RewardVideoEventBus>().OnVideoClosed.Invoke();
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

    private static RewardVideoModel Model => ApplicationFacade.GetModel<RewardVideoModel>();

    private static PlayerModel Player => ApplicationFacade.GetModel<PlayerModel>();

    /// <summary>
    /// Exchanges a token for a reward. When that fails the player still has the token. The popup can still be tapped while it closes, with
    /// the token gone.
    /// </summary>
    public void ConsumeRewardForPlacement(PlacementCategory placement)
    {
        if (_consuming.IsHeld || Model.GetStateForPlacement(placement) != RewardVideoPlacementState.ReadyToCollect)
        {
            return;
        }

        var request = new ConsumeRewardVideoResourceRequest { PlacementId = placement.Value, AdContext = RewardVideoModel.GetContextForPlacement(placement).ToString() };
        _consuming.HoldUntilAnswered(Backend.ConsumeRewardVideoResource(request))
            .AddFulfilled(OnRewardConsumed)
            .AddFailed(error => NetworkUtil.HandleErrorWithRetry(error, () => ConsumeRewardForPlacement(placement), inBootstrap: false, whenDone: Events.OnCollectReward.Invoke));
    }

    /// <summary>Reports the end of a video once more, if there is a sign that it was watched: its token, or the network's limit.</summary>
    public void RepairRewardVideoState(string placementId)
    {
        if (!_hasBeenRepaired
            && Model.GetStateForPlacement(placementId) is RewardVideoPlacementState.ReadyToCollect or RewardVideoPlacementState.WatchLimitReached)
        {
            _hasBeenRepaired = true;
            OnVideoEnded(placementId);
        }
    }

    private static void OnRewardConsumed(ConsumeRewardVideoResourceResponse answer)
    {
        var (rewards, previousTrust) = (answer.Rewards ?? new RewardPayload(), Player.CaptureTrust());
        if (answer.TrustState is { } trust)
        {
            Player.SetTrusts(trust);
        }

        using var counters = ApplicationFacade.GetEventBus<NavigationEventBus>().SetTopBarResourcesLocked.Hold();
        Player.SetResources(answer.UpdatedResources);
        var newKinds = Player.UpdateDragons(rewards.PlayerDragonsGiven, updateCache: true);
        ApplicationFacade.GetEventBus<ApplicationEventBus>().PlayerGameUpdated.Invoke();
        Events.OnCollectReward.Invoke();
        ApplicationFacade.GetEventBus<RewardSequenceEventBus>().Play.Invoke(
            new RewardSequencePayload(rewards, newKinds, previousTrust) { ComesFromChest = true }, RewardSequenceStep.PlayAllSteps);
        Report(PlacementCategory.HomeView, RewardVideoFunnel.AdReward, answer.RewardId);
    }

    /// <summary>An answer that doesn't tell the state leaves the cooldowns as they are.</summary>
    private static void TakeState(RewardVideosStateData? state) => Model.RewardVideosStateData = state ?? Model.RewardVideosStateData;

    private void OnVideoRewarded(RewardVideoPlacement reward) => OnVideoEnded(reward.PlacementName);

    private void OnVideoEnded(string placementId)
    {
        _placementVideoBeingWatched ??= RewardVideoModel.GetPlacementCategory(placementId);
        Events.OnVideoEnded.Invoke();
        Report(_placementVideoBeingWatched, RewardVideoFunnel.AdEnd);
        GetRewards(placementId);
    }

    /// <summary>Tells the server each time that the video was watched, in case it hasn't heard of it. It counts it once.</summary>
    private void GetRewards(string placementId)
    {
        Backend.RewardVideoWatched(new RewardVideoWatchedRequest { PlacementId = _placementVideoBeingWatched?.Value ?? placementId }).AddFulfilled(answer =>
        {
            TakeState(answer.RewardVideosStateData);
            Events.OnVideoStateAfterWatch.Invoke();
        });
        Backend.GetVideoRewards(new GetVideoRewardsRequest { PlacementId = placementId }).AddFulfilled(OnTokenReceived).AddFailed(OnTokenRefused);
    }

    private void OnTokenReceived(GetVideoRewardsResponse answer)
    {
        _retryAttempts = 0;
        Player.SetResources(answer.UpdatedResources);
        TakeState(answer.RewardVideosStateData);
        Events.OnVideoResourceReceived.Invoke();
    }

    /// <summary>The server may hear of the video a little later than the game.</summary>
    private void OnTokenRefused(BackendError error)
    {
        if (_placementVideoBeingWatched is { } placement && _retryAttempts < MaxRetryAttempts)
        {
            RuntimeHook.StartRoutine(Retry(placement));
        }
        else
        {
            NetworkUtil.HandleOnlyIfServerError(error, null, whenDone: Events.OnVideoResourceReceived.Invoke);
        }
    }

    /// <summary>Nobody has watched in vain because the connection was gone at the end.</summary>
    private IEnumerator Retry(PlacementCategory placement)
    {
        do
        {
            yield return new WaitForSeconds(SecondsBeforeRetry);
        }
        while (!ApplicationFacade.GetModel<LoginModel>().IsConnected());

        _retryAttempts++;
        GetRewards(placement.Value);
    }
}
