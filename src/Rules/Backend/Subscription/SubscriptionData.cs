/*
 * Holds the state of the player's VIP subscription: its times, its product and level, what was
 * collected and which dragons were given. IsSubscribed goes by State alone and compares no times,
 * so changing ExpirationTimestamp doesn't change its result until State changes too.
 */
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>The player's VIP subscription. Times are Unix milliseconds.</summary>
public sealed class SubscriptionData
{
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

    /// <summary>0 never subscribed, 1 and 2 active, 3 in decay.</summary>
    [SfcParameter("state")] public int State { get; set; }

    /// <summary>
    /// State 1 or 2 gives true; 0 and 3 give false, so a player in decay doesn't count as
    /// subscribed even though DecayEndTimestamp may be set.
    /// </summary>
    public bool IsSubscribed() => State is 1 or 2;
}

/// <summary>
/// One entry of SubscriptionData.History, a subscription's id with a time.
/// </summary>
public sealed class SubscriptionHistoryData
{
    [SfcParameter("subsc_id")] public long SubscriptionId { get; set; }
    [SfcParameter("timestamp")] public long Timestamp { get; set; }
}
