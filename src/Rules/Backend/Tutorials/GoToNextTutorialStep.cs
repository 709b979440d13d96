/*
 * Carries the command that ends a tutorial step: the request names the tutorial and its current
 * step by id, and the response returns tutorial states along with any dragons, teams, resources or
 * hatchery state sent with them.
 */
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Ends a step of a tutorial.</summary>
[SfcRequest("n.tutorial.next")]
public sealed class GoToNextTutorialStepRequest : BackendRequest<GoToNextTutorialStepResponse>, IRepeatable
{
    [SfcParameter("tid")] public string TutorialId { get; set; } = "";
    [SfcParameter("ctsid")] public string CurrentStepId { get; set; } = "";
}

[SfcResponse("n.tutorial.next")]
public sealed class GoToNextTutorialStepResponse : BackendResponse
{
    [SfcParameter("tsl")] public List<TutorialState> TutorialStateList { get; set; } = [];
    /// <summary>
    /// This part and those below are optional and nullable, unlike the list of states above, so
    /// test for null before use.
    /// </summary>
    [SfcParameter("drg", optional: true)] public List<PlayerDragonData>? UpdatedDragons { get; set; }
    [SfcParameter("tem", optional: true)] public List<PlayerTeamData>? UpdatedTeams { get; set; }
    [SfcParameter("res", optional: true)] public List<ResourceData>? Resources { get; set; }
    [SfcParameter("hat", optional: true)] public HatcheryStateData? Hatchery { get; set; }
}
