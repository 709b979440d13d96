/*
 * Names the dragon but neither its level nor the price, so the server settles both. The answer
 * brings the dragon as a full record, with the resources and the state of the shop.
 */
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Raises a dragon by a level.</summary>
[SfcRequest("n.nurturing.level_up")]
public sealed class LevelUpDragonRequest : BackendRequest<LevelUpDragonResponse>
{
    [SfcParameter("drg")] public string Dragon { get; set; } = "";
}

[SfcResponse("n.nurturing.level_up")]
public sealed class LevelUpDragonResponse : BackendResponse
{
    [SfcParameter("res")] public List<ResourceData> UpdatedResources { get; set; } = [];
    [SfcParameter("drg")] public PlayerDragonData Dragon { get; set; } = new();
    [SfcParameter("shp")] public ShopStateData ShopState { get; set; } = new();
}
