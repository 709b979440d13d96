/*
 * Server event that carries a list of missions, empty until the message fills it.
 */
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>The missions have moved on.</summary>
[SfcServerEvent("n.missions_updated")]
public sealed class MissionsUpdated : SfcServerEvent
{
    [SfcParameter("missions")] public List<ServerMissionData> Missions { get; set; } = [];
}
