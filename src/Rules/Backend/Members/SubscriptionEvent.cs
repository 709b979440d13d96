/*
 * Comes from the server without a request, and brings the subscription and dragons under the same
 * keys as RefreshSubscriptionResponse. The two flag strings have the same keys as in
 * SessionReadyCommand.
 */
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>A subscription was bought.</summary>
[SfcServerEvent("n.subscription.success")]
public sealed class SubscriptionEvent : SfcServerEvent
{
    [SfcParameter("drg")] public List<PlayerDragonData> Dragons { get; set; } = [];
    [SfcParameter("vip")] public SubscriptionData SubscriptionData { get; set; } = new();
    [SfcParameter("odrg")] public List<string> OwnedDragons { get; set; } = [];
    [SfcParameter("skan_new")] public string SkanFlagsNew { get; set; } = "";
    [SfcParameter("skan_old")] public string SkanFlagsOld { get; set; } = "";
}
