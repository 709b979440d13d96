using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Puts the player somewhere on the map.</summary>
[SfcRequest("n.cheat.set_exploration")]
public sealed class CheatSetExplorationRequest : BackendRequest<CheatSetExplorationResponse>
{
    [SfcParameter("ces")] public ExplorationState? CheatExplorationState { get; set; }
}

[SfcResponse("n.cheat.set_exploration")]
public sealed class CheatSetExplorationResponse : BackendResponse
{
    [SfcParameter("nes")] public ExplorationState NewExplorationState { get; set; } = new();
}

/// <summary>Sets how far a tutorial is; without an id all of them.</summary>
[SfcRequest("n.cheat.set_tutorial")]
public sealed class CheatSetTutorialRequest : BackendRequest<CheatSetTutorialResponse>
{
    [SfcParameter("tid", optional: true)] public string? TutorialId { get; set; }
    [SfcParameter("tos")] public int NewTutorialState { get; set; }
}

[SfcResponse("n.cheat.set_tutorial")]
public sealed class CheatSetTutorialResponse : BackendResponse
{
    [SfcParameter("tsl")] public List<TutorialState> TutorialStateList { get; set; } = [];
}

/// <summary>Brings all missions to their goal, or to one step before it.</summary>
[SfcRequest("n.cheat.complete_missions")]
public sealed class CheatCompleteMissionsRequest : BackendRequest<CheatCompleteMissionsResponse>
{
    [SfcParameter("ful")] public bool FullComplete { get; set; }
}

[SfcResponse("n.cheat.complete_missions")]
public sealed class CheatCompleteMissionsResponse : BackendResponse;

/// <summary>Puts a mission of a chosen kind into a slot.</summary>
[SfcRequest("n.cheat.set_mission")]
public sealed class CheatSetMissionRequest : BackendRequest<CheatSetMissionResponse>
{
    [SfcParameter("idx")] public int Index { get; set; }
    [SfcParameter("typ")] public int MissionType { get; set; }
}

[SfcResponse("n.cheat.set_mission")]
public sealed class CheatSetMissionResponse : BackendResponse
{
    [SfcParameter("missions")] public List<ServerMissionData> UpdatedMissions { get; set; } = [];
}

/// <summary>Draws another mission for a slot, for free.</summary>
[SfcRequest("n.cheat.reroll_mission")]
public sealed class CheatRerollMissionRequest : BackendRequest<CheatRerollMissionResponse>
{
    [SfcParameter("idx")] public int Index { get; set; }
}

[SfcResponse("n.cheat.reroll_mission")]
public sealed class CheatRerollMissionResponse : BackendResponse
{
    [SfcParameter("missions")] public List<ServerMissionData> UpdatedMissions { get; set; } = [];
}

/// <summary>Opens the quest of an event before its time.</summary>
[SfcRequest("n.cheat.add_early_access")]
public sealed class CheatAddEarlyAccessRequest : BackendRequest<CheatAddEarlyAccessResponse>
{
    [SfcParameter("earlyaccessid")] public string EarlyAccessId { get; set; } = "";
}

[SfcResponse("n.cheat.add_early_access")]
public sealed class CheatAddEarlyAccessResponse : BackendResponse
{
    [SfcParameter("resources")] public List<ResourceData> UpdatedResources { get; set; } = [];
    [SfcParameter("rewards")] public RewardPayload Rewards { get; set; } = new();
    [SfcParameter("trs")] public List<TrustPointsData> TrustState { get; set; } = [];
}
