/*
 * Keeps the watched players by account id and writes each reported state into their PlayerInfo,
 * then raises an event for it.
 */
using OmbrelNet.Presence;

namespace Social.Presence;

/// <summary>The players whose coming and going is followed. Their state stands in their shared records, where the views listen.</summary>
public sealed class PresenceModel : IDisposable
{
    public event Action<long, PresenceState>? OnPresenceStateChanged;

    public Dictionary<long, PlayerInfo> WatchedPlayers { get; } = [];

    /// <summary>
    /// False if the id is already watched; its entry then stays as it is.
    /// </summary>
    public bool TryAddToWatchList(long accountId) => WatchedPlayers.TryAdd(accountId, PlayerInfo.GetPlayer(accountId));

    /// <summary>
    /// An id that isn't watched counts as Offline.
    /// </summary>
    public PresenceState GetPresenceState(long accountId) => WatchedPlayers.GetValueOrDefault(accountId)?.PresenceInfo.State ?? PresenceState.Offline;

    public void OnPresenceStatusChanged(IReadOnlyList<PresenceStatus> changedStatuses)
    {
        foreach (var change in changedStatuses)
        {
            var state = change.Status.ToPresenceState();
            // A change may concern someone not yet watched; without this the lookup below would
            // throw.
            TryAddToWatchList(change.AccountId);
            WatchedPlayers[change.AccountId].PresenceInfo.State = state;
            // Raised after the record is written, so listeners that read the state find the new
            // one.
            OnPresenceStateChanged?.Invoke(change.AccountId, state);
        }
    }

    public void Dispose() => WatchedPlayers.Clear();
}
