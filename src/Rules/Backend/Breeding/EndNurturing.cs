/*
 * Sends the petted dragons in one list and gets a bare BackendResponse, which has no updated
 * dragons, only a possible error.
 */
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Notes which dragons were petted.</summary>
[SfcRequest("n.nurturing.end")]
public sealed class EndNurturingRequest : BackendRequest<BackendResponse>, IRepeatable
{
    [SfcParameter("drg")] public List<string> Dragons { get; set; } = [];
}
