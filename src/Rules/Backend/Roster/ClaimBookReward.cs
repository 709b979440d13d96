using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Takes a reward of the book of dragons.</summary>
[SfcRequest("n.book.claim")]
public sealed class ClaimBookRewardRequest : BackendRequest<ClaimBookRewardResponse>, IRewarding
{
    [SfcParameter("id")] public string DragonId { get; set; } = "";

    /// <summary>How many dragons of the family the reward asks for.</summary>
    [SfcParameter("c")] public int Count { get; set; }
}

[SfcResponse("n.book.claim")]
public sealed class ClaimBookRewardResponse : BookResponse
{
    [SfcParameter("familyId")] public string FamilyId { get; set; } = "";
    [SfcParameter("count")] public int Count { get; set; }
    [SfcParameter("rewards")] public RewardPayload Rewards { get; set; } = new();
    [SfcParameter("resources")] public List<ResourceData> UpdatedResources { get; set; } = [];
}
