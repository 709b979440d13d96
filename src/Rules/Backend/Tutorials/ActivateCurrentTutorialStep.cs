/*
 * Names the tutorial but not the step. The answer lists tutorial states under the same key as
 * GetTutorialStatesResponse, so both can be read alike.
 */
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Notes that a step of a tutorial is shown.</summary>
[SfcRequest("n.tutorial.activate")]
public sealed class ActivateCurrentTutorialStepRequest : BackendRequest<ActivateCurrentTutorialStepResponse>, IRepeatable
{
    [SfcParameter("tid")] public string TutorialId { get; set; } = "";
}

[SfcResponse("n.tutorial.activate")]
public sealed class ActivateCurrentTutorialStepResponse : BackendResponse
{
    [SfcParameter("tsl")] public List<TutorialState> TutorialStateList { get; set; } = [];
}
