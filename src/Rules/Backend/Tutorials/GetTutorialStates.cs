/*
 * Fetches the states of the tutorials and tells whether the progress was reset. The answer can
 * also bring other parts of the player's state, such as resources, dragons, teams and buildings,
 * each in a field of its own.
 */
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Asks how far the player is in each tutorial.</summary>
[SfcRequest("n.tutorial.get")]
public sealed class GetTutorialStatesRequest : BackendRequest<GetTutorialStatesResponse>, IRepeatable
{
    [SfcParameter("tso")] public bool TutorialStatesObtained { get; set; }
}

[SfcResponse("n.tutorial.get")]
public sealed class GetTutorialStatesResponse : BackendResponse
{
    [SfcParameter("tsl")] public List<TutorialState> TutorialStateList { get; set; } = [];

    /// <summary>The player was put back to a check point.</summary>
    [SfcParameter("rst")] public bool TutorialProgressReset { get; set; }

    /// <summary>
    /// This field and those after it are optional and null by default, so each needs its own null
    /// check. A null list means that none was given, which isn't the same as an empty one.
    /// </summary>
    [SfcParameter("res", optional: true)] public List<ResourceData>? UpdatedResources { get; set; }
    [SfcParameter("drg", optional: true)] public List<PlayerDragonData>? UpdatedDragons { get; set; }
    [SfcParameter("cmd", optional: true)] public ExplorationState? ExplorationState { get; set; }
    [SfcParameter("tem", optional: true)] public List<PlayerTeamData>? Teams { get; set; }
    [SfcParameter("brs", optional: true)] public List<PlayerBreedSpotData>? BreedSpots { get; set; }
    [SfcParameter("hat", optional: true)] public HatcheryStateData? Hatchery { get; set; }
    [SfcParameter("bdb", optional: true)] public BuildingsStateData? Buildings { get; set; }
}
