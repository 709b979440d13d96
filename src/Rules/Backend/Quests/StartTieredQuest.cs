/*
 * Pairs a request that names one quest line with an answer that carries all visible lines, so the
 * receiver gets the full state and not a change to merge.
 */
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Begins a quest line.</summary>
[SfcRequest("n.tieredquests.start")]
public sealed class StartTieredQuestRequest : BackendRequest<StartTieredQuestResponse>, IRepeatable
{
    [SfcParameter("questId")] public string QuestID { get; set; } = "";
}

[SfcResponse("n.tieredquests.start")]
public sealed class StartTieredQuestResponse : BackendResponse
{
    [SfcParameter("tieredQuests")] public TieredQuestStateData TieredQuestStateData { get; set; } = new();
}
