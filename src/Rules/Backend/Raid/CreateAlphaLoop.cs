/*
 * Sends a token, an account and a server flag to get into a raid's loop. The answer has no fields;
 * CreateAlphaLoopCommand brings the loop's uuid, and JoinAlphaLoopCommand tells whether the player
 * is in.
 */
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Joins the loop of a raid, or opens it.</summary>
[SfcRequest("n.loop.create_alpha")]
public sealed class CreateAlphaLoopRequest : BackendRequest<CreateAlphaLoopResponse>, IRepeatable
{
    [SfcParameter("ltk")] public string LoopToken { get; set; } = "";
    [SfcParameter("aid")] public long AccountId { get; set; }
    [SfcParameter("lsv")] public bool LocalServer { get; set; }
}

[SfcResponse("n.loop.create_alpha")]
public sealed class CreateAlphaLoopResponse : BackendResponse;
