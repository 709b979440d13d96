using Kelvar.Data.OnlineOptions;
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>The player's VIP subscription. Times are Unix milliseconds.</summary>
public sealed class SubscriptionData
{
    public const int Never = 0;
    public const int Active = 1;
    public const int Trying = 2;

    /// <summary>It is over, but its level is still kept.</summary>
    public const int Decaying = 3;
    public const int Ended = 4;

    /// <summary>The id of the subscription in the store and in the history.</summary>
    public const int OneMonth = 1;
    public const int OneMonthWithFreeTrial = 2;

    [SfcParameter("endTime")] public long ExpirationTimestamp { get; set; }
    [SfcParameter("decayEndTime")] public long DecayEndTimestamp { get; set; }
    [SfcParameter("activeProduct")] public int ActiveProduct { get; set; }

    /// <summary>Whether others see that the player is a VIP.</summary>
    [SfcParameter("visible")] public bool VipVisible { get; set; }

    [SfcParameter("willRenew")] public bool WillRenew { get; set; }
    [SfcParameter("cheat")] public bool CheatActive { get; set; }
    [SfcParameter("history")] public List<SubscriptionHistoryData> History { get; set; } = [];
    [SfcParameter("level")] public int SubscriptionLevel { get; set; }
    [SfcParameter("lastCollectTime")] public long LastCollectTime { get; set; }
    [SfcParameter("collectCount")] public int CollectCount { get; set; }
    [SfcParameter("lastTimeTapRunesCollector")] public long LastTimeTapRunesCollector { get; set; }
    [SfcParameter("dragonsGiven")] public List<string> DragonsGiven { get; set; } = [];

    /// <summary>How often the trial was offered, and when last.</summary>
    [SfcParameter("freeTrialSeenCount", optional: true)] public int FreeTrialPromptCount { get; set; }
    [SfcParameter("freeTrialSeenTime", optional: true)] public long LastFreeTrialPromptTime { get; set; }

    /// <summary>From <see cref="Never"/> to <see cref="Ended"/>.</summary>
    [SfcParameter("state")] public int State { get; set; }

    public bool IsSubscribed() => State is Active or Trying;

    /// <summary>The first time after the last collection at which the day of the tower begins.</summary>
    public long GetNextCollectTime(SubscriptionConfig config)
    {
        var sameDay = LastCollectTime - (LastCollectTime % TimeSpan.MillisecondsPerDay) + (config.CollectorRefreshHour * TimeSpan.MillisecondsPerHour);
        return LastCollectTime < sameDay ? sameDay : sameDay + TimeSpan.MillisecondsPerDay;
    }

    /// <summary>There is one trial for each player, and none soon after a month that was paid.</summary>
    public bool MayTry(SubscriptionConfig config, int playerLevel, long now) =>
        !IsSubscribed()
        && playerLevel >= config.LevelMinimumFreeTrial
        && !History.Exists(static period => period.SubscriptionId == OneMonthWithFreeTrial)
        && (History.Count == 0 || now >= ExpirationTimestamp + (config.NotSubscribedForInDays * TimeSpan.MillisecondsPerDay));
}

public sealed class SubscriptionHistoryData
{
    [SfcParameter("subsc_id")] public long SubscriptionId { get; set; }
    [SfcParameter("timestamp")] public long Timestamp { get; set; }
}
