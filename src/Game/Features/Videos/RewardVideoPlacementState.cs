namespace Kelvar;

/// <summary>What the player can do at a place for videos.</summary>
public enum RewardVideoPlacementState
{
    NotAvailable = 0,
    InCooldown = 1,
    WatchLimitReached = 2,
    ReadyToWatch = 3,
    ReadyToCollect = 4,

    /// <summary>Only a screen enters it, between the end of a video and the arrival of its token.</summary>
    WaitingForReward = 5,
}
