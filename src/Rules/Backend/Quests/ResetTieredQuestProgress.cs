/*
 * Pairs a request that names one quest line with an answer that carries the whole quest state, not
 * just the line begun again. Unlike StartTieredQuestRequest, the request isn't marked IRepeatable.
 */
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Begins a quest line once more.</summary>
[SfcRequest("n.tieredquests.reset")]
public sealed class ResetTieredQuestProgressRequest : BackendRequest<ResetTieredQuestProgressResponse>
{
    [SfcParameter("questId")] public string QuestId { get; set; } = "";
}

[SfcResponse("n.tieredquests.reset")]
public sealed class ResetTieredQuestProgressResponse : BackendResponse
{
    [SfcParameter("res")] public List<ResourceData> UpdatedResources { get; set; } = [];
    [SfcParameter("tieredQuests")] public TieredQuestStateData TieredQuestStateData { get; set; } = new();
}
