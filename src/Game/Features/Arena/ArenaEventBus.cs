/*
 * Carries arena messages between classes that need not know each other: one side calls Invoke on a
 * field, and what has been connected to that field reacts. The bus holds nothing but the event
 * objects, so data travels only as the arguments of an event. ArenaMatchmakingController, for one,
 * steers its search by several of these events and raises OnMatchmakingUpdated and
 * UpdateArenaStorage itself.
 */
using Kelvar.Core;
using Kelvar.Data;

namespace Kelvar;

/// <summary>The arena, its leaderboard and the trophy road.</summary>
public sealed class ArenaEventBus : EventBus
{
    /// <summary>
    /// Starts the opponent search if matchmaking is idle or was closed, and cancels a pending
    /// revenge or retry.
    /// </summary>
    public readonly BusEvent OnArenaEntered = new();
    public readonly BusEvent OnMatchmakingReroll = new();
    /// <summary>
    /// Raised when an opponent is settled, and also before a new one is requested, so a listener
    /// must expect that there is no usable opponent yet.
    /// </summary>
    public readonly BusEvent OnMatchmakingUpdated = new();
    public readonly BusEvent SetupMatchmaking = new();
    /// <summary>
    /// Obeyed only while matchmaking has settled on an opponent, as is RetryPlayer; in any other
    /// step the call has no effect on matchmaking.
    /// </summary>
    public readonly BusEvent RevengePlayer = new();
    public readonly BusEvent RetryPlayer = new();
    /// <summary>
    /// Ends matchmaking's wait for a forced arena sync, which otherwise lasts until its patience
    /// runs out.
    /// </summary>
    public readonly BusEvent ArenaStorageUpdated = new();
    public readonly BusEvent GoToArenaBattle = new();
    public readonly BusEvent<IReadOnlyList<string>> GoToTestArenaBattle = new();
    public readonly BusEvent SaveDefenseTeam = new();
    public readonly BusEvent UpdateNotifications = new();

    /// <summary>Payload: trophyCount.</summary>
    public readonly BusEvent<int> ClaimReward = new();

    /// <summary>Payload: battle, serverGameState.</summary>
    public readonly BusEvent<BattleData, GameState?> StartArenaBattle = new();

    /// <summary>Payload: oldResources, oldTrust.</summary>
    public readonly BusEvent<IReadOnlyDictionary<ResourceType, int>, IReadOnlyDictionary<string, int>> EndArenaBattle = new();

    /// <summary>Payload: oldResources, oldTrust.</summary>
    public readonly BusEvent<IReadOnlyDictionary<ResourceType, int>, IReadOnlyDictionary<string, int>> ArenaBattleEnded = new();

    public readonly BusEvent FleeArenaBattle = new();

    /// <summary>Payload: cancelCallback.</summary>
    public readonly BusEvent<Question> KeepWinStreak = new();

    public readonly BusEvent WinStreakUpdated = new();
    public readonly BusEvent UpdateLeaderboard = new();
    public readonly BusEvent CheckLeaderboardRefresh = new();
    /// <summary>
    /// Lets matchmaking that was closed check again whether the arena is open.
    /// </summary>
    public readonly BusEvent SeasonUpdated = new();
    public readonly BusEvent EndSeason = new();
    public readonly BusEvent UpsellProtection = new();
    public readonly BusEvent UpsellProtectionSeen = new();

    /// <summary>Payload: toLeaderboards.</summary>
    public readonly ThrottledBusEvent<bool> ScrollTo = new(1f);

    public readonly BusEvent PlayerTierReached = new();
    public readonly BusEvent LeaderboardReached = new();
    public readonly BusEvent OpenSeasonRewards = new();

    /// <summary>Payload: locked.</summary>
    public readonly BusEvent<bool> SetArenaLockStateForRewardSequence = new();

    public readonly BusEvent ArenaMoveEndSequence = new();
    public readonly BusEvent ReconnectMatchmaking = new();
    public readonly BusEvent DisconnectMatchmaking = new();

    /// <summary>Payload: trophyCount, rewards, updatedResources.</summary>
    public readonly BusEvent<int, RewardPayload, IReadOnlyList<ResourceData>> OnRewardClaimed = new();

    /// <summary>Payload: response.</summary>
    public readonly BusEvent<ArenaEndSeasonConfirmResponse> NewSeasonStarted = new();

    /// <summary>Payload: updatedResources, privateData, remoteData.</summary>
    public readonly BusEvent<IReadOnlyList<ResourceData>?, ArenaData.PrivateData?, ArenaData.RemoteData?> UpdateArenaStorage = new();
}
