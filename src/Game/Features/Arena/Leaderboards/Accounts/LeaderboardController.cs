/*
 * Keeps leaderboard data fresh and passes events between the services and the models. A login asks
 * for the active ids, their arrival asks for the all-time list, and the first lists to arrive ask
 * for the player's own scores. Separately, a routine calls Update in each frame, which asks again
 * for the list in _autoRefreshed when it has expired. The constructor starts all this, and Dispose
 * has to be called to end it.
 */
using System.Collections;
using Kelvar.Core;
using Kelvar.Engine;
using OmbrelNet.WebServices;

namespace Social.Leaderboard;

/// <summary>Fetches the leaderboards at each login, keeps one of them up to date, and moves the player on them after a match.</summary>
public sealed class LeaderboardController : IDisposable
{
    /// <summary>The one that is kept up to date from the start.</summary>
    public const long ACTIVE_LEADERBOARD = 2;

    private readonly BusConnections _connections = new();
    private readonly LeaderboardProvider _provider;
    /// <summary>
    /// Null turns the automatic refresh off.
    /// </summary>
    private LeaderboardModel? _autoRefreshed;

    /// <summary>A refresh that hasn't been answered by then has failed.</summary>
    private long _refreshDeadline;
    /// <summary>
    /// Until the first answer with scores, each list that arrives asks for them; afterwards the
    /// rank moves through OnPlayerScoreChanged.
    /// </summary>
    private bool _hasFetchedOwnScores;
    private Routine? _updates;

    public LeaderboardController(SocialManager socialManager)
    {
        // Has to come first, because ActivateAutoRefresh reads the provider.
        _provider = socialManager.GetManager<LeaderboardProvider>();
        ActivateAutoRefresh(ACTIVE_LEADERBOARD);
        Enable(socialManager.GetEventBus<LeaderboardEventBus>());
    }

    /// <summary>None once the controller has been disabled.</summary>
    public LeaderboardTrackingParameters? LeaderboardTrackingParameters { get; private set; }

    /// <summary>
    /// An id that the provider doesn't know gives null, which also ends the refresh of the list
    /// before.
    /// </summary>
    public void ActivateAutoRefresh(long leaderboardId) => _autoRefreshed = _provider.Leaderboards.GetValueOrDefault(leaderboardId);

    public void DesactivateAutoRefresh(long leaderboardId) => _autoRefreshed = null;

    public void GetTopAccountsLeaderboad(long leaderboardId) => _provider.GetTopAccountsLeaderboad(leaderboardId);

    /// <param name="newTrophiesCount">By how much the score has changed. What is worked out here can stand for a while before the server is asked.</param>
    public void OnPlayerScoreChanged(int leaderboardId, int newTrophiesCount)
    {
        // The refresh is postponed only if the model is known and could work out a result;
        // otherwise the server is asked at the usual time.
        if (_provider.Leaderboards.TryGetValue(leaderboardId, out var model) && model.UpdatePlayerScore(newTrophiesCount) != null)
        {
            model.PostponeRefresh();
        }
    }

    public void OnMatchEnded(int trophiesChanged) => OnPlayerScoreChanged(LeaderboardProvider.AllTimeTrophiesLeaderboardId, trophiesChanged);

    public void OnUserConnected() => _provider.GetActiveLeaderboardIds();

    public void OnGetActiveLeaderboardIds(List<long> activeLeaderboardIds) =>
        _provider.GetTopAccountsLeaderboad(LeaderboardProvider.AllTimeTrophiesLeaderboardId);

    public void OnGetTopAccountsLeaderboad(LeaderboardModel topAccountLeaderboard)
    {
        // The answer has come, so there is nothing left to wait for: with 0 only the age of the
        // list decides about the next refresh.
        _refreshDeadline = 0;
        if (!_hasFetchedOwnScores)
        {
            _provider.GetLeaderboardScoresByAccountIds([topAccountLeaderboard.Id], [SocialManager.Services.GetAccountId()]);
        }
    }

    public void OnGetLeaderboardScoresByAccountIds(Dictionary<long, List<LeaderboardScore>> leaderboardScoresByAccountIds)
    {
        _hasFetchedOwnScores = true;
        // No entry for the account counts as an empty list, and the request is still regarded as
        // answered.
        foreach (var score in leaderboardScoresByAccountIds.GetValueOrDefault(SocialManager.Services.GetAccountId()) ?? [])
        {
            if (_provider.Leaderboards.TryGetValue(score.LeaderboardId, out var model))
            {
                (model.PlayerScore.MaxScore, model.PlayerScore.Score) = (score.LeaderboardMaxScore, score.Score);
                // Needs the scores assigned above, and has to run before the tracking reads the
                // rank and the differential.
                model.InitPlayerRank();
                LeaderboardTrackingParameters?.PlayerRank = model.PlayerScore.Rank;
                LeaderboardTrackingParameters?.RankDelta = model.PlayerScore.Differential;
            }
        }
    }

    /// <summary>The player has looked at somebody on the list.</summary>
    public void OnShortProfileObserved(long accountId, long rank)
    {
        LeaderboardTrackingParameters?.ObservedShortProfileAccountIds.Add($"{accountId}");
        LeaderboardTrackingParameters?.ObservedShortProfileRank.Add($"{rank}");
    }

    public void Update()
    {
        // Runs in each frame, so the deadline keeps an expired list from being requested again and
        // again. With a rate of 60 and a request at 1,000,000 the next is possible at 1,060,000,
        // unless an answer clears the deadline sooner.
        if (_autoRefreshed is { } model && model.IsRefreshTimeExpired() && LeaderboardProvider.Now >= _refreshDeadline)
        {
            GetTopAccountsLeaderboad(model.Id);
            _refreshDeadline = LeaderboardProvider.Now + (model.RefreshRateInSeconds * TimeSpan.MillisecondsPerSecond);
        }
    }

    public void Dispose()
    {
        _connections.Dispose();
        // This listener isn't held by _connections, so it has to be removed by itself.
        SocialManager.Services.RemoveBootstrapPostLoginListener(OnLogin);
        _updates?.Stop();
        // What is still reported after this is dropped by the null checks at each use.
        LeaderboardTrackingParameters = null;
    }

    private void Enable(LeaderboardEventBus eventBus)
    {
        LeaderboardTrackingParameters = new LeaderboardTrackingParameters();
        _connections.Connect(eventBus.ActiveLeaderboardIdsReceived, OnGetActiveLeaderboardIds);
        _connections.Connect(eventBus.TopAccountsReceived, OnGetTopAccountsLeaderboad);
        _connections.Connect(eventBus.ScoresReceived, OnGetLeaderboardScoresByAccountIds);
        _connections.Connect(eventBus.MatchEnded, OnMatchEnded);
        SocialManager.Services.AddBootstrapPostLoginListener(OnLogin);
        _updates = SocialManager.Services.StartRoutine(UpdateEachFrame());
    }

    private IEnumerator UpdateEachFrame()
    {
        // Has no end of its own; Dispose stops it through _updates.
        while (true)
        {
            Update();
            yield return null;
        }
    }

    private void OnLogin(object? sender, EventArgs arguments) => OnUserConnected();
}
