namespace Kelvar;

/// <summary>The schedule of one refresh. Times are the server's, in Unix milliseconds.</summary>
public sealed class GameSyncData(long refreshRate, bool isActive)
{
    private readonly Patience _patience = new();
    private long _refreshRate = refreshRate;
    private long? _syncStart;

    /// <summary>What is on its way may have been written before whatever has called for the next refresh.</summary>
    private bool _isDueOnceMore;
    private Action? _syncAction;
    private Func<bool> _refreshCondition = static () => true;

    public bool IsActive { get; set; } = isActive;

    /// <summary>The refresh is due after this time.</summary>
    public long NextRefreshTimestamp { get; set; }

    public long LastRefreshTimestamp { get; private set; }

    public bool HasFailed => _patience.IsTried;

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
        (_syncStart, _isDueOnceMore) = (serverTimestamp, false);
        _syncAction!();
    }

    public void OnSyncCompleted(long serverTimestamp)
    {
        _syncStart = null;
        _patience.Recover();
        LastRefreshTimestamp = serverTimestamp;
        Reset(serverTimestamp);
        if (_isDueOnceMore)
        {
            Force(serverTimestamp);
        }
    }

    /// <summary>Makes the refresh due soon, and not only after a whole period.</summary>
    public void OnSyncFailed(long serverTimestamp)
    {
        _syncStart = null;
        NextRefreshTimestamp = Math.Min(_patience.Wait(serverTimestamp), serverTimestamp + _refreshRate);
    }

    /// <summary>Makes the refresh due now, or as soon as the running one has ended.</summary>
    public void Force(long serverTimestamp) => (NextRefreshTimestamp, _isDueOnceMore) = (serverTimestamp, _syncStart != null);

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
