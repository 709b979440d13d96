using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Asks for quest lines whose content is gone to be made anew.</summary>
[SfcRequest("n.tieredquests.repair")]
public sealed class RepairTieredQuestsRequest : BackendRequest<RepairTieredQuestsResponse>, IRepeatable;

[SfcResponse("n.tieredquests.repair")]
public sealed class RepairTieredQuestsResponse : BackendResponse
{
    [SfcParameter("tieredQuests", optional: true)] public TieredQuestStateData? TieredQuestStateData { get; set; }
}
