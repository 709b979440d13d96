/*
 * Pairs the claim of the draft meter with its answer; the request has no fields, so it cannot
 * choose among rewards.
 */
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Takes the rewards of the draft meter.</summary>
[SfcRequest("n.drafts.claimmeter")]
public sealed class ClaimDraftMeterRequest : BackendRequest<ClaimDraftMeterResponse>, IRewarding;

[SfcResponse("n.drafts.claimmeter")]
public sealed class ClaimDraftMeterResponse : BackendResponse
{
    [SfcParameter("res")] public List<ResourceData> UpdatedResources { get; set; } = [];
    /// <summary>
    /// Contains the boxes as well as the meter, as DraftsStateData holds both.
    /// </summary>
    [SfcParameter("drafts")] public DraftsStateData Drafts { get; set; } = new();
    [SfcParameter("rewards")] public RewardPayload Rewards { get; set; } = new();
    [SfcParameter("trust")] public List<TrustPointsData> TrustState { get; set; } = [];
}
