/*
 * Holds the cheat messages of the subscription: setting the collector's memory, and taking back
 * dragons or storage. The two removals carry no fields, so the message name alone says what to do.
 * The first two answers bring the SubscriptionData, the last one the capacities instead.
 */
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Sets what the collector of runes remembers.</summary>
[SfcRequest("n.cheat.set_runescollector")]
public sealed class CheatSetRunesCollectorRequest : BackendRequest<CheatSetRunesCollectorResponse>
{
    /// <summary>
    /// None of the four values is nullable, so a request cannot mark one as left out; whoever
    /// changes one should fill in the others as well.
    /// </summary>
    [SfcParameter("lastCollectTime")] public long LastCollectTime { get; set; }
    [SfcParameter("collectCount")] public long CollectCount { get; set; }
    [SfcParameter("subscriptionLevel")] public int SubscriptionLevel { get; set; }
    [SfcParameter("lastTimeTapRunesCollector")] public long LastTapRunesCollectorTime { get; set; }
}

[SfcResponse("n.cheat.set_runescollector")]
public sealed class CheatSetRunesCollectorResponse : BackendResponse
{
    [SfcParameter("vip")] public SubscriptionData SubscriptionData { get; set; } = new();
}

/// <summary>Takes back the dragons that the subscription has given.</summary>
[SfcRequest("n.cheat.remove_vip_dragon")]
public sealed class CheatRemoveVipDragonRequest : BackendRequest<CheatRemoveVipDragonResponse>;

[SfcResponse("n.cheat.remove_vip_dragon")]
public sealed class CheatRemoveVipDragonResponse : BackendResponse
{
    [SfcParameter("vip")] public SubscriptionData SubscriptionData { get; set; } = new();
    [SfcParameter("drg")] public List<PlayerDragonData> Dragons { get; set; } = [];
    /// <summary>
    /// Comes with the dragons because a team may have had a removed dragon in it.
    /// </summary>
    [SfcParameter("teams")] public List<PlayerTeamData> Teams { get; set; } = [];
}

/// <summary>Takes back the room that the subscription has given.</summary>
[SfcRequest("n.cheat.remove_vip_storage")]
public sealed class CheatRemoveVipExtraStorageRequest : BackendRequest<CheatRemoveVipExtraStorageResponse>;

[SfcResponse("n.cheat.remove_vip_storage")]
public sealed class CheatRemoveVipExtraStorageResponse : BackendResponse
{
    [SfcParameter("cap")] public CapacityStateData CapacityStorage { get; set; } = new();
}
