/*
 * Carries the exchange of a video token for a reward: the request sends the placement and a
 * context string, and the response can bring resources, a reward payload, trust points and a
 * reward id.
 */
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Exchanges the token of a video for a reward.</summary>
[SfcRequest("n.rewardvideo.consumeresource")]
public sealed class ConsumeRewardVideoResourceRequest : BackendRequest<ConsumeRewardVideoResourceResponse>, IRewarding
{
    [SfcParameter("placementId")] public string PlacementId { get; set; } = "";
    [SfcParameter("adContext")] public string AdContext { get; set; } = "";
}

[SfcResponse("n.rewardvideo.consumeresource")]
public sealed class ConsumeRewardVideoResourceResponse : BackendResponse
{
    /// <summary>
    /// Null here means that no resources came with the response, which is not the same as an empty
    /// list; the same holds for the parts below.
    /// </summary>
    [SfcParameter("res", optional: true)] public List<ResourceData>? UpdatedResources { get; set; }
    [SfcParameter("rew", optional: true)] public RewardPayload? Rewards { get; set; }
    [SfcParameter("trust", optional: true)] public List<TrustPointsData>? TrustState { get; set; }
    [SfcParameter("rewId", optional: true)] public string? RewardId { get; set; }
}
