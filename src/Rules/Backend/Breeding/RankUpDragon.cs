using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Trains a dragon to its next tier, for which others of its kind are given up.</summary>
[SfcRequest("n.nurturing.rank_up")]
public sealed class RankUpDragonRequest : BackendRequest<RankUpDragonResponse>
{
    [SfcParameter("drg")] public string Dragon { get; set; } = "";
}

[SfcResponse("n.nurturing.rank_up")]
public sealed class RankUpDragonResponse : BackendResponse
{
    [SfcParameter("res")] public List<ResourceData> UpdatedResources { get; set; } = [];
    [SfcParameter("drg")] public List<PlayerDragonData> Dragon { get; set; } = [];
    [SfcParameter("tem", optional: true)] public List<PlayerTeamData>? Teams { get; set; }
    [SfcParameter("dtm", optional: true)] public List<PlayerTeamData.Member>? DefenseTeam { get; set; }
}
