namespace Kelvar;

/// <summary>The schedule of one refresh. Times are the server's, in Unix milliseconds.</summary>
public sealed class GameSyncData(long refreshRate, bool isActive)
{
    private long _refreshRate = refreshRate;
    private long? _syncStart;
    private Action? _syncAction;
    private Func<bool> _refreshCondition = static () => true;

    public bool IsActive { get; set; } = isActive;

    /// <summary>The refresh is due after this time.</summary>
    public long NextRefreshTimestamp { get; set; }

    public long LastRefreshTimestamp { get; private set; }

    /// <summary>Gives the feature's way to refresh, and when it makes sense. Without one nothing is refreshed.</summary>
    public void Install(Action syncAction, Func<bool>? refreshCondition = null)
    {
        _syncAction = syncAction;
        _refreshCondition = refreshCondition ?? _refreshCondition;
    }

    public bool SyncRequired(long serverTimestamp) =>
        NextRefreshTimestamp < serverTimestamp && !IsInProgress(serverTimestamp) && IsActive && _syncAction != null && _refreshCondition();

    public void DoSync(long serverTimestamp)
    {
        _syncStart = serverTimestamp;
        _syncAction!();
    }

    public void OnSyncCompleted(long serverTimestamp)
    {
        _syncStart = null;
        LastRefreshTimestamp = serverTimestamp;
        Reset(serverTimestamp);
    }

    /// <summary>Makes the refresh due one period from now.</summary>
    public void Reset(long serverTimestamp) => NextRefreshTimestamp = serverTimestamp + _refreshRate;

    /// <summary>Changes the period, of the running one too.</summary>
    public void UpdateRefreshRate(long refreshRate)
    {
        NextRefreshTimestamp += refreshRate - _refreshRate;
        _refreshRate = refreshRate;
    }

    /// <summary>An answer that has not come for a whole period will not come any more.</summary>
    private bool IsInProgress(long serverTimestamp) => _syncStart + _refreshRate > serverTimestamp;
}
