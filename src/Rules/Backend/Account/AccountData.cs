using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Facts about the account. Times are Unix milliseconds.</summary>
public sealed class AccountData
{
    [SfcParameter("creationTime")] public long CreationTime { get; set; }
    [SfcParameter("gameRated")] public bool RatedGame { get; set; }

    /// <summary>When the player was asked to rate the game.</summary>
    [SfcParameter("ratePromptTimestamps")] public List<long> RatePromptTimestamps { get; set; } = [];

    /// <summary>When the player was last asked to allow notifications.</summary>
    [SfcParameter("notificationTimer")] public long NotificationTimer { get; set; }

    [SfcParameter("notificationViewCount")] public int NotificationViewCount { get; set; }
}
