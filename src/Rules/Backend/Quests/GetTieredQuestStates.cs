/*
 * Pairs a request without parameters with a response that holds the quest line state in one
 * object, empty until the message fills it.
 */
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Asks for the quest lines.</summary>
[SfcRequest("n.tieredquests.get")]
public sealed class GetTieredQuestStatesRequest : BackendRequest<GetTieredQuestStatesResponse>, IRepeatable;

[SfcResponse("n.tieredquests.get")]
public sealed class GetTieredQuestStatesResponse : BackendResponse
{
    [SfcParameter("tieredQuests")] public TieredQuestStateData TieredQuestStateData { get; set; } = new();
}
