/*
 * Carries the requests and replies for adding to a shared counter, reading its value and getting
 * the player's segment ids. The reply to an increment holds no total, so a caller who needs the
 * number sends the value request with the same counter id.
 */
using OmbrelNet.Framework;

namespace OmbrelNet.GameServer;

/// <summary>Adds to a number that all players share.</summary>
[SfcRequest("c.ur")]
public sealed class SharedCounterIncrementRequest : SfcRequest<SharedCounterIncrementResponse>
{
    [SfcParameter("ci")]
    public long CounterId { get; set; }

    [SfcParameter("a")]
    public long Amount { get; set; }
}

[SfcResponse("c.ur")]
public sealed class SharedCounterIncrementResponse : SfcResponse;

[SfcRequest("c.ug")]
public sealed class SharedCounterApproximateValueRequest : SfcRequest<SharedCounterApproximateValueResponse>
{
    [SfcParameter("ci")]
    public long CounterId { get; set; }
}

[SfcResponse("c.ug")]
public sealed class SharedCounterApproximateValueResponse : SfcResponse
{
    [SfcParameter("a")]
    public long Amount { get; set; }
}

/// <summary>Asks for the groups that the player was put into.</summary>
[SfcRequest("c.hs")]
public sealed class SegmentGetPlayerSegmentIdsRequest : SfcRequest<SegmentGetPlayerSegmentIdsResponse>;

[SfcResponse("c.hs")]
public sealed class SegmentGetPlayerSegmentIdsResponse : SfcResponse
{
    /// <summary>
    /// Null until a reply fills it, so check it before looping.
    /// </summary>
    [SfcParameter("sl")]
    public List<long>? SegmentIds { get; set; }
}
