/*
 * Serves both to begin an arena battle and to come back to one, and the loop id decides which. The
 * answer brings the remote arena data and the battle energies, and may add the battle's state and
 * setup as strings.
 */
using Kelvar.Data;
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Begins an arena battle, or comes back to it.</summary>
[SfcRequest("n.loop.join_arena_battle")]
public sealed class JoinArenaLoopRequest : BackendRequest<JoinArenaLoopResponse>, IRepeatable
{
    [SfcParameter("tem")] public int TeamIndex { get; set; }
    [SfcParameter("battle_type")] public int ArenaBattleType { get; set; }

    /// <summary>Empty for a new battle.</summary>
    [SfcParameter("loop_id")] public string LoopId { get; set; } = "";
}

[SfcResponse("n.loop.join_arena_battle")]
public sealed class JoinArenaLoopResponse : BackendResponse
{
    [SfcParameter("arenaRemote")] public ArenaData.RemoteData Remote { get; set; } = new();
    /// <summary>
    /// These are battle energies, while the answer at the end of the loop has a list of plain
    /// ResourceData.
    /// </summary>
    [SfcParameter("res")] public List<BattleEnergyResourceData> UpdatedResources { get; set; } = [];
    [SfcParameter("auth")] public bool IsAuthoritative { get; set; }
    /// <summary>
    /// Null when the server sends no state, so it has to be checked before it is read.
    /// </summary>
    [SfcParameter("gst", optional: true)] public string? GameState { get; set; }
    [SfcParameter("si", optional: true)] public string? SetupInfo { get; set; }
}
