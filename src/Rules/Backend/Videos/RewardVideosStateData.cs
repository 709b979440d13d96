using Kelvar.Data.OnlineOptions;
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>The videos that the player watches for a reward.</summary>
public sealed class RewardVideosStateData
{
    [SfcParameter("rewardVideoPlacements")] public Dictionary<string, RewardVideoPlacementStateData> RewardVideoPlacementStates { get; set; } = [];
    [SfcParameter("videoWatchCount")] public int VideoWatchCount { get; set; }

    /// <summary>Empty when none is playing.</summary>
    [SfcParameter("placementBeingWatched")] public string PlacementBeingWatched { get; set; } = "";

    /// <summary>Milliseconds until the next video of a placement, never below 0.</summary>
    public long GetCooldownRemainingTime(RewardVideoPlacementConfig placement, long now) =>
        RewardVideoPlacementStates.TryGetValue(placement.Id ?? "", out var state)
            ? Math.Max(state.LastWatchedTimestamp + (placement.CooldownMinutes * TimeSpan.MillisecondsPerMinute) - now, 0)
            : 0;
}

public sealed class RewardVideoPlacementStateData
{
    [SfcParameter("id")] public string Id { get; set; } = "";
    [SfcParameter("lastWatchedTimestamp")] public long LastWatchedTimestamp { get; set; }
    [SfcParameter("waitingForReward")] public bool WaitingForReward { get; set; }
}
