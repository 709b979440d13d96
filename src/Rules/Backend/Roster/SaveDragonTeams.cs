/*
 * Sends the whole list of teams; the answer is a plain BackendResponse that declares no teams.
 */
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Keeps the player's teams.</summary>
[SfcRequest("n.nurturing.save_teams")]
public sealed class SaveDragonTeamsRequest : BackendRequest<BackendResponse>, IRepeatable
{
    [SfcParameter("team")] public List<PlayerTeamData> Teams { get; set; } = [];
}
