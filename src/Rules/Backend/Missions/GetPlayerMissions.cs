/*
 * Asks without arguments for the missions and for what limits them: the times of the last chest
 * and the last reroll, from which MissionSlots measures its waits, and the number of keys.
 */
using Kelvar.Data;
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Asks for the missions.</summary>
[SfcRequest("n.missions.get")]
public sealed class GetPlayerMissionsRequest : BackendRequest<GetPlayerMissionsResponse>, IRepeatable;

[SfcResponse("n.missions.get")]
public sealed class GetPlayerMissionsResponse : BackendResponse
{
    [SfcParameter("dif")] public int RawDifficulty { get; set; }
    [SfcParameter("clt")] public long ChestClaimTime { get; set; }
    [SfcParameter("key")] public int RequiredKeys { get; set; }
    [SfcParameter("lrt")] public long LastRerollTimestamp { get; set; }
    [SfcParameter("mis")] public List<ServerMissionData> Missions { get; set; } = [];

    /// <summary>
    /// Derived from the number that is sent, so it has no key of its own.
    /// </summary>
    public MissionDifficulty Difficulty => (MissionDifficulty)RawDifficulty;
}
