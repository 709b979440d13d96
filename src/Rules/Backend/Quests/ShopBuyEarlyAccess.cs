/*
 * Pairs a purchase, named by an early access id and a flag for members, with an answer that brings
 * resources, rewards and trust points. The request is marked IRewarding but not IRepeatable,
 * unlike StartTieredQuestRequest.
 */
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Pays to enter an event before the others.</summary>
[SfcRequest("n.earlyaccess.buy")]
public sealed class ShopBuyEarlyAccessRequest : BackendRequest<ShopBuyEarlyAccessResponse>, IRewarding
{
    [SfcParameter("earlyaccessid")] public string EarlyAccessId { get; set; } = "";
    [SfcParameter("isvip")] public bool IsVip { get; set; }
}

[SfcResponse("n.earlyaccess.buy")]
public sealed class ShopBuyEarlyAccessResponse : BackendResponse
{
    [SfcParameter("resources")] public List<ResourceData> UpdatedResources { get; set; } = [];
    [SfcParameter("rewards")] public RewardPayload Rewards { get; set; } = new();
    [SfcParameter("trs")] public List<TrustPointsData> TrustState { get; set; } = [];
}
