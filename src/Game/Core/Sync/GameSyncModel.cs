using Zodireru.Mvc;

namespace Kelvar;

/// <summary>The schedule of everything that goes stale while the game is played. Each feature installs its own refresh here.</summary>
public sealed class GameSyncModel : IModel
{
    private long _nextRefreshTimestamp;

    public IReadOnlyDictionary<GameSyncType, GameSyncData> GameSyncData { get; } = new Dictionary<GameSyncType, GameSyncData>
    {
        [GameSyncType.MessageCenter] = new(5 * TimeModel.MinutesToMsLong, isActive: true),
        [GameSyncType.WorldAlpha] = new(2 * TimeModel.MinutesToMsLong, isActive: false),
        [GameSyncType.GuildGamerIds] = new(TimeModel.HoursToMsLong, isActive: false),
        [GameSyncType.GuildInfo] = new(5 * TimeModel.MinutesToMsLong, isActive: true),
        [GameSyncType.Arena] = new(3 * TimeModel.MinutesToMsLong, isActive: false),
        [GameSyncType.ArenaLeadeboard] = new(5 * TimeModel.MinutesToMsLong, isActive: true),
        [GameSyncType.TieredQuests] = new(30 * TimeModel.MinutesToMsLong, isActive: true),
        [GameSyncType.Brimlo] = new(30 * TimeModel.MinutesToMsLong, isActive: true),
    };

    /// <summary>Set once the player is in the game.</summary>
    public bool IsActive { get; set; }

    private static long Now => ApplicationFacade.GetModel<TimeModel>().ServerUnixMillisecondTimestamp;

    /// <summary>Whether anything can be due at all.</summary>
    public bool CanSync(long serverTimestamp) => IsActive && serverTimestamp >= _nextRefreshTimestamp;

    /// <summary>Makes a refresh due now.</summary>
    public void ForceSync(GameSyncType syncType)
    {
        GameSyncData[syncType].Force(Now);
        BringForward(Now);
    }

    /// <summary>Called when the answer of a refresh has arrived.</summary>
    public void SyncReceived(GameSyncType syncType)
    {
        GameSyncData[syncType].OnSyncCompleted(Now);
        _nextRefreshTimestamp = GameSyncData.Values.Min(static data => data.NextRefreshTimestamp);
    }

    /// <summary>Called instead when a refresh was refused or lost. It is tried again until it succeeds.</summary>
    /// <param name="error">The player is told of it, though only once in a row. None lets the failure pass in silence.</param>
    public void SyncFailed(GameSyncType syncType, BackendError? error = null)
    {
        var refresh = GameSyncData[syncType];
        var isNews = !refresh.HasFailed;
        refresh.OnSyncFailed(Now);
        BringForward(refresh.NextRefreshTimestamp);
        if (isNews && error != null)
        {
            NetworkUtil.HandleErrorWithRetry(error, () => ForceSync(syncType), inBootstrap: false);
        }
    }

    public void UpdateSyncRefreshRate(GameSyncType syncType, long refreshRate)
    {
        GameSyncData[syncType].UpdateRefreshRate(refreshRate);
        BringForward(GameSyncData[syncType].NextRefreshTimestamp);
    }

    public void Clear()
    {
    }

    private void BringForward(long timestamp) => _nextRefreshTimestamp = Math.Min(_nextRefreshTimestamp, timestamp);
}
