/*
 * Defines the messages exchanged with the matchmaker. A request and its response share one code,
 * and the responses here carry no fields of their own: found players arrive later, in the two
 * answer events. MatchmakingMakeRequest also checks its own values and keeps the first fault it
 * finds.
 */
using OmbrelNet.Framework;

namespace OmbrelNet.Matchmaking;

/// <summary>Has the answers of the matchmaker sent on this connection.</summary>
[SfcRequest("c.kn")]
public sealed class MatchmakingCreateNotificationQueueRequest : SfcRequest<MatchmakingCreateNotificationQueueResponse>;

[SfcResponse("c.kn")]
public sealed class MatchmakingCreateNotificationQueueResponse : SfcResponse;

/// <summary>The end of a search among the players' stored profiles.</summary>
[SfcServerEvent("c.ko")]
public sealed class MatchmakingAsynchronousOfflineAnswerReceived : SfcServerEvent
{
    /// <summary>None when nobody was found.</summary>
    [SfcParameter("mpa", optional: true)] public long? MatchableProfileAccountId { get; set; }
    /// <summary>
    /// Nullable like the account id, because an answer without a match can leave these out; test
    /// for null before use.
    /// </summary>
    [SfcParameter("mpm", optional: true)] public long? MatchableProfileMatchmakingPoints { get; set; }
    [SfcParameter("mpp", optional: true)] public string? MatchableProfileData { get; set; }
    [SfcParameter("pn")] public string PoolId { get; set; } = "";
}

/// <summary>Looks for players who are looking too.</summary>
[SfcRequest("c.km")]
public sealed class MatchmakingMakeRequest : SfcRequest<MatchmakingMakeResponse>
{
    /// <summary>
    /// Both limits belong to the allowed range: 2 and 6 pass, 1 and 7 don't.
    /// </summary>
    private const int SmallestMatch = 2;
    private const int LargestMatch = 6;
    /// <summary>
    /// Exactly 100 ids still pass; 101 are refused.
    /// </summary>
    private const int MostExcludedIds = 100;

    /// <summary>
    /// Low and high enclose the own points, ends included. If low is above high, no value of
    /// MatchPointsSelf can pass.
    /// </summary>
    [SfcParameter("l")] public long MatchPointsLow { get; set; }
    [SfcParameter("u")] public long MatchPointsHigh { get; set; }
    [SfcParameter("p")] public long MatchPointsSelf { get; set; }
    [SfcParameter("pn", optional: true)] public string? PoolId { get; set; }
    [SfcParameter("m", optional: true)] public long? MatchSize { get; set; }
    [SfcParameter("ei", optional: true)] public List<long>? ExcludedIds { get; set; }

    /// <summary>
    /// The checks of the base class are reached only when FindFault returns null. A fault is not
    /// thrown but left in Error, so a caller that gets false finds the reason there.
    /// </summary>
    public override bool IsValid()
    {
        if (FindFault() is not { } fault)
        {
            return base.IsValid();
        }

        Error = fault;
        return false;
    }

    /// <summary>
    /// Reports one fault at most, in the order score, match size, excluded ids. With low 100, high
    /// 200, self 250 and size 9, only the score exception is made. The patterns don't match null,
    /// so an unset MatchSize or ExcludedIds counts as no fault.
    /// </summary>
    private Exception? FindFault() =>
        MatchPointsSelf < MatchPointsLow || MatchPointsSelf > MatchPointsHigh ? new MatchmakingScoreOutOfRangeException(MatchPointsLow, MatchPointsHigh, MatchPointsSelf)
        : MatchSize is { } size and (< SmallestMatch or > LargestMatch) ? new MatchmakingMatchSizeOutOfRangeException(SmallestMatch, LargestMatch, size)
        : ExcludedIds is { Count: > MostExcludedIds } ? new MatchmakingExcludedIdsException(MostExcludedIds, ExcludedIds.Count)
        : null;
}

[SfcResponse("c.km")]
public sealed class MatchmakingMakeResponse : SfcResponse;

/// <summary>Ends the search for players who are looking.</summary>
[SfcRequest("c.kq")]
public sealed class MatchmakingCancelRequest : SfcRequest<MatchmakingCancelResponse>;

[SfcResponse("c.kq")]
public sealed class MatchmakingCancelResponse : SfcResponse;

/// <summary>The players who were found for a live match.</summary>
[SfcServerEvent("c.ky")]
public sealed class MatchmakingAsynchronousAnswerReceived : SfcServerEvent
{
    [SfcParameter("p")] public long MatchPointsSelf { get; set; }
    [SfcParameter("oa")] public long AccountIdOther { get; set; }
    [SfcParameter("op")] public long MatchPointsOther { get; set; }
    [SfcParameter("tk", optional: true)] public string? StatusToken { get; set; }
    [SfcParameter("lk", optional: true)] public string? LoopAccessToken { get; set; }
    [SfcParameter("pn")] public string PoolId { get; set; } = "";
    /// <summary>
    /// Unlike the optional fields above, it starts out as an empty list and not as null.
    /// </summary>
    [SfcParameter("m", optional: true)] public List<MatchmakingAdditionalMatch> AdditionalMatches { get; set; } = [];
}

/// <summary>
/// A further player found in the same answer, beside the one in AccountIdOther.
/// </summary>
public sealed class MatchmakingAdditionalMatch
{
    [SfcParameter("ma")] public long AccountId { get; set; }
    [SfcParameter("mp")] public long MatchPoints { get; set; }
}
