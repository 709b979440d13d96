using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Ends all upgrades that are under way.</summary>
[SfcRequest("n.cheat.upgrade_building")]
public sealed class CheatCompleteBuildingsRequest : BackendRequest<CheatCompleteBuildingsResponse>;

[SfcResponse("n.cheat.upgrade_building")]
public sealed class CheatCompleteBuildingsResponse : BackendResponse
{
    [SfcParameter("bdb")] public BuildingsStateData BuildingsState { get; set; } = new();
}

/// <summary>Puts every building back to its first level.</summary>
[SfcRequest("n.cheat.reset_buildings")]
public sealed class CheatResetBuildingsRequest : BackendRequest<CheatResetBuildingsResponse>;

[SfcResponse("n.cheat.reset_buildings")]
public sealed class CheatResetBuildingsResponse : BackendResponse
{
    [SfcParameter("bdb")] public BuildingsStateData BuildingsState { get; set; } = new();
}

/// <summary>Sets the amounts of some resources.</summary>
[SfcRequest("n.cheat.set_player_data")]
public sealed class CheatSetPlayerDataRequest : BackendRequest<CheatSetPlayerDataResponse>
{
    [SfcParameter("res")] public List<ResourceData>? Resources { get; set; }
}

[SfcResponse("n.cheat.set_player_data")]
public sealed class CheatSetPlayerDataResponse : BackendResponse
{
    [SfcParameter("res")] public List<ResourceData> UpdatedResources { get; set; } = [];
}

/// <summary>Sets by how many milliseconds the game's time is ahead of the clock.</summary>
[SfcRequest("n.cheat.set_time_offset")]
public sealed class CheatSetTimeOffsetRequest : BackendRequest<CheatSetTimeOffsetResponse>
{
    [SfcParameter("to")] public long TimeOffset { get; set; }
}

[SfcResponse("n.cheat.set_time_offset")]
public sealed class CheatSetTimeOffsetResponse : BackendResponse
{
    [SfcParameter("to")] public long TimeOffset { get; set; }
}

/// <summary>Sets energies, named by the numbers of their resources, to the amounts at the same places.</summary>
[SfcRequest("n.cheat.set_energy")]
public sealed class CheatSetEnergyRequest : BackendRequest<CheatSetEnergyResponse>
{
    [SfcParameter("ets")] public List<int>? EnergiesToSet { get; set; }
    [SfcParameter("nam")] public List<int>? NewAmount { get; set; }
}

[SfcResponse("n.cheat.set_energy")]
public sealed class CheatSetEnergyResponse : BackendResponse
{
    [SfcParameter("res")] public List<BattleEnergyResourceData> UpdatedResources { get; set; } = [];
}

/// <summary>Gives rewards of the content.</summary>
[SfcRequest("n.cheat.give_rewards")]
public sealed class CheatGiveRewardsRequest : BackendRequest<CheatGiveRewardsResponse>
{
    [SfcParameter("guids")] public List<string>? RewardGuids { get; set; }
}

[SfcResponse("n.cheat.give_rewards")]
public sealed class CheatGiveRewardsResponse : BackendResponse
{
    [SfcParameter("resources")] public List<ResourceData> UpdatedResources { get; set; } = [];
    [SfcParameter("rewards")] public RewardPayload Rewards { get; set; } = new();
}

/// <summary>Makes all mail and news unread again.</summary>
[SfcRequest("n.cheat.msgcenter.unread")]
public sealed class CheatMsgcenterUnreadAllRequest : BackendRequest<BackendResponse>;

/// <summary>Spends the token of a video on a chosen one of its rewards.</summary>
[SfcRequest("n.cheat.video_reward_pull")]
public sealed class CheatConsumeRewardVideoResourceRequest : BackendRequest<ConsumeRewardVideoResourceResponse>
{
    [SfcParameter("placementId")] public string PlacementId { get; set; } = "";
    [SfcParameter("adContext")] public string AdContext { get; set; } = "";
    [SfcParameter("rewardGuid")] public string RewardGuid { get; set; } = "";
}
