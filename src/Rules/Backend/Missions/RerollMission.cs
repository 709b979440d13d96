/*
 * The request picks a mission by its index, and the response answers with a reroll timestamp and a
 * list of missions, not just a single one.
 */
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Exchanges a mission.</summary>
[SfcRequest("n.missions.reroll")]
public sealed class RerollMissionRequest : BackendRequest<RerollMissionResponse>
{
    [SfcParameter("idx")] public int Index { get; set; }
}

[SfcResponse("n.missions.reroll")]
public sealed class RerollMissionResponse : BackendResponse
{
    [SfcParameter("lrt")] public long LastRerollTimestamp { get; set; }
    [SfcParameter("missions")] public List<ServerMissionData> UpdatedMissions { get; set; } = [];
}
