/*
 * Server event that brings the state touched by a new level, such as buildings, shop and
 * resources, together with the rewards for it.
 */
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>The player has reached a new level.</summary>
[SfcServerEvent("n.levelup")]
public sealed class PlayerLeveledUp : SfcServerEvent
{
    [SfcParameter("bdb")] public BuildingsStateData BuildingState { get; set; } = new();
    [SfcParameter("shp")] public ShopStateData ShopState { get; set; } = new();
    [SfcParameter("res")] public List<ResourceData> UpdatedResources { get; set; } = [];
    [SfcParameter("rew")] public RewardPayload Rewards { get; set; } = new();
    [SfcParameter("tut")] public List<TutorialState> TutorialStateList { get; set; } = [];
    /// <summary>
    /// The one optional part: null when the message has no team, so check it before reading.
    /// </summary>
    [SfcParameter("tem", optional: true)] public TeamStateData? TeamState { get; set; }
}
