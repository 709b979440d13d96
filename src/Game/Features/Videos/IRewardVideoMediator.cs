namespace Kelvar;

/// <summary>The network that has the videos. It calls its handlers on the main thread.</summary>
public interface IRewardVideoMediator
{
    Action<RewardVideoPlacement>? OnVideoRewardedHandler { get; set; }

    Action<bool>? OnVideoAvailabilityChangedHandler { get; set; }

    /// <summary>Whether or not the video was watched to its end, and before or after its reward.</summary>
    Action? OnVideoClosedByUserHandler { get; set; }

    bool IsInitialized { get; }

    void Init();

    bool IsVideoAvailable();

    bool IsWatchLimitReachedForPlacement(string placementName);

    void WatchVideoForPlacement(string placementName);

    void OnApplicationPaused(bool isPaused);

    string GetAdvertiserId();
}
