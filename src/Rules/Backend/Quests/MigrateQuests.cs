using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Moves progress in the older quests into quest lines.</summary>
[SfcRequest("n.tieredquests.migrate")]
public sealed class MigrateQuestsRequest : BackendRequest<MigrateQuestsResponse>, IRepeatable;

[SfcResponse("n.tieredquests.migrate")]
public sealed class MigrateQuestsResponse : BackendResponse
{
    [SfcParameter("tieredQuests")] public TieredQuestStateData TieredQuestStateData { get; set; } = new();
}
