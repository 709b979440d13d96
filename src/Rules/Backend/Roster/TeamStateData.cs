/*
 * Pairs the list of teams with the index of the current one, 0 by default.
 */
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>The player's battle teams.</summary>
public sealed class TeamStateData
{
    [SfcParameter("team")] public List<PlayerTeamData> Teams { get; set; } = [];
    [SfcParameter("currentTeamIndex")] public int CurrentTeamIndex { get; set; }
}
