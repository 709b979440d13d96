using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Notes that the player was told why the breeding boost is gone.</summary>
[SfcRequest("n.breeding.see")]
public sealed class SeeBoostResetInfoRequest : BackendRequest<SeeBoostResetInfoResponse>, IRepeatable
{
    /// <summary>Its time ran out, rather than that it reached its highest step.</summary>
    [SfcParameter("timer")] public bool SeenTimer { get; set; }
}

[SfcResponse("n.breeding.see")]
public sealed class SeeBoostResetInfoResponse : BackendResponse;
