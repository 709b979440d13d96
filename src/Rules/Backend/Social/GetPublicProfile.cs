/*
 * Asks by account id for another player's xp, dragons, teams, trophies and defensive team.
 */
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Asks for what another player shows of himself.</summary>
[SfcRequest("n.guild.member.storage.get")]
public sealed class GetPublicProfileRequest : BackendRequest<GetPublicProfileResponse>, IRepeatable
{
    [SfcParameter("userAccountId")] public long AccountId { get; set; }
}

[SfcResponse("n.guild.member.storage.get")]
public sealed class GetPublicProfileResponse : BackendResponse
{
    [SfcParameter("xp")] public long Xp { get; set; }
    [SfcParameter("dragons")] public List<PlayerDragonData> Dragon { get; set; } = [];
    /// <summary>
    /// Null when the answer brings no teams, unlike the dragon lists, which start out empty.
    /// </summary>
    [SfcParameter("teams", optional: true)] public List<PlayerTeamData>? Teams { get; set; }
    [SfcParameter("trophy")] public int Trophies { get; set; }
    /// <summary>
    /// Made of ArenaDragonData, so it can't be handled like an entry of Teams.
    /// </summary>
    [SfcParameter("defTeam")] public List<ArenaDragonData> DefensiveTeam { get; set; } = [];
}
