/*
 * Holds one LeaderboardModel for each leaderboard id, filled first from the account's files and
 * then by the server. The fetching methods start a routine that waits for its request, logs and
 * stops on failure, and otherwise raises an event on the LeaderboardEventBus. The answer with the
 * running ids adds missing models together with their cache files; the answer with the best
 * players updates a model and saves it if it has such a file. Loading waits for the account id, so
 * GetActiveLeaderboardIds tries it again. Times are Unix milliseconds of the network clock.
 */
using System.Collections;
using Kelvar.Engine;
using OmbrelNet.Utilities;
using OmbrelNet.WebServices;

namespace Social.Leaderboard;

/// <summary>Fetches the leaderboards that are running, and keeps them on the disk for each account.</summary>
public sealed class LeaderboardProvider : IDisposable
{
    /// <summary>
    /// The request asks for the ranks 1 to 500, and LeaderboardModel treats a list of this length
    /// as full, so both have to use the same number.
    /// </summary>
    public const int TopLeaderboardAccountCount = 500;
    public const int ActiveLeaderboardIdsQueryDelayInSeconds = 600;
    public const int DefaultLeaderboardRefreshRateInSeconds = 120;
    public const int AllTimeTrophiesLeaderboardId = 1;

    private const string IdsKey = "ActiveLeaderboardIds";
    /// <summary>
    /// Stands in the file of the ids as well as in that of each leaderboard. In both it holds the
    /// time from which the next request is due, not that of the last one.
    /// </summary>
    private const string TimestampKey = "LeaderboardQueryTimestamp";
    private const string TopScoresKey = "TopScores";
    private const string PlayerScoreKey = "PlayerScore";
    private const string MinimumScoreKey = "MinimumScore";

    private readonly LeaderboardEventBus _eventBus;
    private readonly Dictionary<long, Preferences> _leaderboardCaches = [];
    private Preferences? _idsCache;
    private long _nextIdsQueryTime;

    public LeaderboardProvider(SocialManager socialManager)
    {
        _eventBus = socialManager.GetEventBus<LeaderboardEventBus>();
        InitCache();
    }

    public Dictionary<long, LeaderboardModel> Leaderboards { get; } = [];

    /// <summary>None until they are known.</summary>
    public List<long>? ActiveLeaderboardIds { get; private set; }

    internal static long Now => SocialManager.Services.GetCurrentNetworkDateTime().ToUnixTimeMilliseconds();

    /// <summary>Asks which leaderboards are running, unless that was asked a short while ago.</summary>
    public void GetActiveLeaderboardIds()
    {
        InitCache();
        // Without a saved time this is 0 and long past, so the first call asks. A good answer
        // moves it on by 600,000 ms; a failed one leaves it, and the next call asks again.
        if (_nextIdsQueryTime < Now)
        {
            SocialManager.Services.StartRoutine(SendGetActiveLeaderboardIdsRequest());
        }
    }

    /// <summary>Fetches the best of a leaderboard, unless what is known of them is still fresh.</summary>
    public void GetTopAccountsLeaderboad(long leaderboardId)
    {
        if (!Leaderboards.TryGetValue(leaderboardId, out var model) || model.IsRefreshTimeExpired())
        {
            SocialManager.Services.StartRoutine(SendGetTopAccountsLeaderboadRequest(leaderboardId));
        }
    }

    public void GetLeaderboardScoresByAccountIds(List<long> leaderboardIds, List<long> accountIds) =>
        SocialManager.Services.StartRoutine(SendGetLeaderboardScoresByAccountIdsRequest(leaderboardIds, accountIds));

    /// <summary>-1 for who isn't on the list.</summary>
    public int GetPlayerRank(long leaderboardId, long accountId) =>
        Leaderboards.TryGetValue(leaderboardId, out var model) && model.TopScores.TryGetValue(accountId, out var entry) ? entry.Rank : -1;

    public void Dispose()
    {
    }

    private static Preferences Open(string fileName) =>
        new(SocialManager.Services.GetDirectoryManager(), $"Social/{SocialManager.Services.GetAccountId()}/{fileName}", encrypt: false);

    /// <summary>Loads what was last known. On a new installation that can wait for the login, which tells whose it is.</summary>
    private void InitCache()
    {
        // A filled _idsCache marks the loading as done, so later calls don't replace the models
        // with what the disk says.
        if (_idsCache != null || SocialManager.Services.GetAccountId() == 0)
        {
            return;
        }

        _idsCache = Open("LeaderboardIdsCache.json");
        _nextIdsQueryTime = _idsCache.TryGet<long>(TimestampKey, out var time) ? time : 0;
        ActiveLeaderboardIds = _idsCache.TryGet<List<long>>(IdsKey, out var ids) ? ids : null;
        foreach (var id in ActiveLeaderboardIds ?? [])
        {
            Restore(AddLeaderboard(id), _leaderboardCaches[id]);
        }
    }

    private LeaderboardModel AddLeaderboard(long id)
    {
        _leaderboardCaches[id] = Open($"Leaderboard_{id}_Cache.json");
        return Leaderboards[id] = new LeaderboardModel(id, DefaultLeaderboardRefreshRateInSeconds);
    }

    private static void Restore(LeaderboardModel model, Preferences cache)
    {
        // The player's entry has to be set before the list, because UpdateScores compares its rank
        // with the one on the list. When both were saved with rank 12, the difference comes out as
        // 0.
        model.PlayerScore = cache.TryGet<LeaderboardEntry>(PlayerScoreKey, out var player) ? player : model.PlayerScore;
        model.UpdateScores(cache.TryGet<Dictionary<long, LeaderboardEntry>>(TopScoresKey, out var scores) ? scores : null);
        // Taken as it was saved, so a restart doesn't lengthen the wait: when the list was fetched
        // at 12:00:00 for 120 seconds, a start at 12:01:00 leaves 60 of them.
        model.LastRefreshTimestamp = cache.TryGet<long>(TimestampKey, out var time) ? time : 0;
        model.MinimumScore = cache.TryGet<int>(MinimumScoreKey, out var minimum) ? minimum : 0;
    }

    private static void Save(LeaderboardModel model, Preferences cache)
    {
        cache.SetStructure(TopScoresKey, model.TopScores);
        cache.SetStructure(PlayerScoreKey, model.PlayerScore);
        cache.SetStructure(TimestampKey, model.LastRefreshTimestamp);
        cache.SetStructure(MinimumScoreKey, model.MinimumScore);
        cache.SaveToDisk();
    }

    private IEnumerator SendGetActiveLeaderboardIdsRequest()
    {
        var request = new GetActiveLeaderboardListRequest();
        yield return request.Send();
        // The pattern also fails when the payload, its data or the ids are null, so an empty reply
        // is handled like an error and the ids known so far stay.
        if (request is not { Continue: true, Payload.Data.LeaderboardIds: { } ids })
        {
            Log.Warning($"LeaderboardProvider.GetActiveLeaderboards Error : {request.ErrorString}");
            yield break;
        }

        ActiveLeaderboardIds = ids;
        _nextIdsQueryTime = Now + (ActiveLeaderboardIdsQueryDelayInSeconds * TimeSpan.MillisecondsPerSecond);
        _idsCache?.SetStructure(IdsKey, ids);
        _idsCache?.SetStructure(TimestampKey, _nextIdsQueryTime);
        _idsCache?.SaveToDisk();
        // The filter is evaluated between the additions, so an id that comes twice is added once:
        // of 1, 7, 7 the last is skipped. Known models keep their scores.
        foreach (var id in ids.Where(id => !Leaderboards.ContainsKey(id)))
        {
            AddLeaderboard(id);
        }

        _eventBus.ActiveLeaderboardIdsReceived.Invoke(ids);
    }

    private IEnumerator SendGetTopAccountsLeaderboadRequest(long leaderboardId)
    {
        var request = new GetTopAccountsLeaderboardRequest(new()
        {
            LeaderboardId = leaderboardId,
            MinLeaderboardRank = 1,
            MaxLeaderboardRank = TopLeaderboardAccountCount,
            IncludeCheaters = false,
        });
        yield return request.Send();
        if (request is not { Continue: true, Payload.Data: { } answer })
        {
            Log.Warning($"LeaderboardProvider.GetTopAccountsLeaderboad[{leaderboardId}] Error : {request.ErrorString}");
            yield break;
        }

        if (!Leaderboards.TryGetValue(leaderboardId, out var model))
        {
            model = Leaderboards[leaderboardId] = new LeaderboardModel(leaderboardId, answer.RefreshRateInSeconds);
        }

        // Clears a minimum restored from the disk, by which UpdateScores would otherwise filter
        // the new rows.
        model.MinimumScore = 0;
        model.UpdateScores(answer.TopLeaderboardScores);
        if (_leaderboardCaches.TryGetValue(leaderboardId, out var cache))
        {
            Save(model, cache);
        }

        _eventBus.TopAccountsReceived.Invoke(model);
    }

    private IEnumerator SendGetLeaderboardScoresByAccountIdsRequest(List<long> leaderboardIds, List<long> accountIds)
    {
        var request = new GetLeaderboardScoresByAccountIdsRequest(new() { LeaderboardIds = leaderboardIds, AccountIds = accountIds });
        yield return request.Send();
        if (request is not { Continue: true, Payload.Data.Entries: { } entries })
        {
            Log.Warning($"LeaderboardProvider.GetLeaderboardScoresByAccountIds Error : {request.ErrorString}");
            yield break;
        }

        // An account may come once in the answer, since ToDictionary throws on a repeated key.
        _eventBus.ScoresReceived.Invoke(entries.ToDictionary(static entry => entry.AccountId, static entry => entry.LeaderboardScores));
    }
}
