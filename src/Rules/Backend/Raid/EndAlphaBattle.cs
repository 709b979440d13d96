/*
 * Reports the damage of a raid battle and brings back raids, resources and rewards in the answer
 * itself. Each value of the answer is optional, so a caller has to check them one by one.
 */
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Tells what the player did to the alpha of a raid.</summary>
[SfcRequest("n.loop.end_alpha_battle")]
public sealed class EndAlphaBattleRequest : BackendLoopRequest<EndAlphaBattleResponse>, IRepeatable
{
    /// <summary>
    /// An int, while the damage kept in WorldAlphaData is a long, so one report can't exceed
    /// 2,147,483,647.
    /// </summary>
    [SfcParameter("tdmg")] public int TotalDamage { get; set; }
}

[SfcResponse("n.loop.end_alpha_battle")]
public sealed class EndAlphaBattleResponse : BackendResponse
{
    [SfcParameter("lu", optional: true)] public string? LoopUuid { get; set; }
    [SfcParameter("gst", optional: true)] public WorldAlphaData.GuildWorldAlphaData? GuildWorldAlphaStorage { get; set; }
    [SfcParameter("res", optional: true)] public List<ResourceData>? UpdatedResource { get; set; }
    [SfcParameter("rwds", optional: true)] public RewardPayload? Rewards { get; set; }
    [SfcParameter("buid", optional: true)] public string? BattleUUID { get; set; }
}
