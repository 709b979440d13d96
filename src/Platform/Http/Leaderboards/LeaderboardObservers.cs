/*
 * Answers questions for account scores out of one cache entry that grows with each fresh answer.
 * The read method gives a copy when the entry passes both presence checks, and null otherwise. The
 * write method notes zeros for accounts that neither the answer nor the cache knows, then merges
 * the fresh scores. Entries are copied on their way in and out, so that a caller who changes his
 * answer does not change the cache.
 */
using Ombrel.Support;
using OmbrelNet.Framework;
using Scores = System.Collections.Generic.List<OmbrelNet.WebServices.LeaderboardScoresByAccountIds>;

namespace OmbrelNet.WebServices;

/// <summary>Gathers all scores that were asked for in one cached answer, from which any choice of them can be answered.</summary>
[Interesting]
public static class LeaderboardObservers
{
    [ResponseRead(typeof(LeaderboardScoresByAccountIdsResponse), 0)]
    public static object? ScoreByAccountIdsRead(object? request, CacheEntry entry) =>
        request is LeaderboardScoresByAccountIdsBody body
        && entry.Object is LeaderboardScoresByAccountIdsResponse { Entries: var scores }
        && AllAccountIdsArePresent(body, scores)
        && AllLeaderboardIdsArePresent(body, scores)
            ? PartialCopy(body, scores)
            : null;

    [ResponseWrite(typeof(LeaderboardScoresByAccountIdsResponse), 0)]
    public static bool ScoreByAccountIdsWrite(object? request, object? response, CacheEntry entry)
    {
        if (request is not LeaderboardScoresByAccountIdsBody body || response is not LeaderboardScoresByAccountIdsResponse fresh)
        {
            return false;
        }

        // The answer itself belongs to who has asked: later ones must not grow into it.
        var cached = entry.Object is LeaderboardScoresByAccountIdsResponse known && known != fresh ? known : new();
        // An entry that is empty, or that already holds the fresh answer itself, gets a new
        // response here, which the lines below fill.
        entry.Object = cached;
        FillMissingScores(body, fresh.Entries, cached.Entries);
        foreach (var account in fresh.Entries)
        {
            Merge(account, cached.Entries);
        }

        return false;
    }

    /// <summary>
    /// Accounts without a score pass too once FillMissingScores has noted them. An empty list of
    /// ids passes as well.
    /// </summary>
    private static bool AllAccountIdsArePresent(LeaderboardScoresByAccountIdsBody request, Scores scores) =>
        request.AccountIds.All(id => GetLeaderboardEntry(scores, id) != null);

    private static bool AllLeaderboardIdsArePresent(LeaderboardScoresByAccountIdsBody request, Scores scores) =>
        request.LeaderboardIds.All(id => scores.Any(account => account.LeaderboardScores.Any(score => score.LeaderboardId == id)));

    /// <summary>
    /// Needs AllAccountIdsArePresent to have passed, or the lookup gives null. Entries follow the
    /// order of the request and carry all boards known for the account, even those not asked for.
    /// </summary>
    private static LeaderboardScoresByAccountIdsResponse PartialCopy(LeaderboardScoresByAccountIdsBody request, Scores scores) =>
        new() { Entries = [.. request.AccountIds.Select(id => CopyEntry(GetLeaderboardEntry(scores, id)!))] };

    /// <summary>The server leaves out who has no score. Noted as zero, he need not be asked for again.</summary>
    private static void FillMissingScores(LeaderboardScoresByAccountIdsBody request, Scores fresh, Scores cached)
    {
        // The filter runs lazily, one id at a time, so an id that is listed twice is found in the
        // cache the second time and added just once.
        foreach (var id in request.AccountIds.Where(id => GetLeaderboardEntry(fresh, id) == null && GetLeaderboardEntry(cached, id) == null))
        {
            cached.Add(new LeaderboardScoresByAccountIds
            {
                AccountId = id,
                LeaderboardScores = [.. request.LeaderboardIds.Select(static board => new LeaderboardScore { LeaderboardId = board })],
            });
        }
    }

    private static void Merge(LeaderboardScoresByAccountIds account, Scores cached)
    {
        if (GetLeaderboardEntry(cached, account.AccountId)?.LeaderboardScores is not { } known)
        {
            cached.Add(CopyEntry(account));
            return;
        }

        // Boards that the fresh answer lacks stay as they are: with 3 and 5 known and 5 and 8
        // fresh, 3 is kept, 5 replaced and 8 added.
        foreach (var score in account.LeaderboardScores.Select(CopyScore))
        {
            if (known.FindIndex(old => old.LeaderboardId == score.LeaderboardId) is >= 0 and var index)
            {
                known[index] = score;
            }
            else
            {
                known.Add(score);
            }
        }
    }

    private static LeaderboardScoresByAccountIds? GetLeaderboardEntry(Scores scores, long accountId) =>
        scores.Find(account => account.AccountId == accountId);

    private static LeaderboardScoresByAccountIds CopyEntry(LeaderboardScoresByAccountIds origin) =>
        new() { AccountId = origin.AccountId, LeaderboardScores = [.. origin.LeaderboardScores.Select(CopyScore)] };

    /// <summary>
    /// A property added to LeaderboardScore must be copied here too, or it is lost on the way
    /// through the cache.
    /// </summary>
    private static LeaderboardScore CopyScore(LeaderboardScore origin) =>
        new() { LeaderboardId = origin.LeaderboardId, Score = origin.Score, LeaderboardMaxScore = origin.LeaderboardMaxScore };
}
