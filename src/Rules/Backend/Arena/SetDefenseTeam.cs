using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Keeps the team that defends the player in the arena.</summary>
[SfcRequest("n.arena.set_defense")]
public sealed class SetDefenseTeamRequest : BackendRequest<SetDefenseTeamResponse>, IRepeatable
{
    [SfcParameter("team")] public List<PlayerTeamData.Member> Team { get; set; } = [];
}

[SfcResponse("n.arena.set_defense")]
public sealed class SetDefenseTeamResponse : BackendResponse;
