namespace Kelvar;

/// <summary>A desktop has no network of videos. There is never one to watch, which keeps every placement closed.</summary>
public sealed class NoVideoMediator : IRewardVideoMediator
{
    public Action<RewardVideoPlacement>? OnVideoRewardedHandler { get; set; }

    public Action<bool>? OnVideoAvailabilityChangedHandler { get; set; }

    public Action? OnVideoClosedByUserHandler { get; set; }

    public bool IsInitialized { get; private set; }

    public void Init() => IsInitialized = true;

    public bool IsVideoAvailable() => false;

    public bool IsWatchLimitReachedForPlacement(string placementName) => false;

    public void WatchVideoForPlacement(string placementName) =>
        throw new InvalidOperationException($"There is no video for {placementName}. Ask first whether one is available.");

    public void OnApplicationPaused(bool isPaused)
    {
    }

    public string GetAdvertiserId() => "";
}
