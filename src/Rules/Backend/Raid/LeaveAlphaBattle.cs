/*
 * Names the loop to leave by its uuid. The answer has no fields, so it brings no new raid state.
 */
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Leaves a raid.</summary>
[SfcRequest("n.loop.leave_alpha")]
public sealed class LeaveAlphaBattleRequest : BackendRequest<LeaveAlphaBattleResponse>, IRepeatable
{
    [SfcParameter("lui")] public string LoopUUID { get; set; } = "";
}

[SfcResponse("n.loop.leave_alpha")]
public sealed class LeaveAlphaBattleResponse : BackendResponse;
