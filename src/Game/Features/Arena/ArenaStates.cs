namespace Kelvar;

/// <summary>Where an attack stands with the server.</summary>
public enum ArenaBattleState
{
    NotInBattle = 0,
    JoiningBattle = 1,
    InBattle = 2,
    EndingBattle = 3,
}

/// <summary>The steps of the search for an opponent.</summary>
public enum ArenaMatchmakingState
{
    /// <summary>The arena is closed, or no season is running.</summary>
    MatchmakingInvalid = 0,
    NotInMatchmaking = 1,
    ArenaGet = 2,

    /// <summary>Looks at what the player has and decides anew. Every step that fails comes back here.</summary>
    RefreshMatchmaking = 3,
    RequestMatchmaking = 4,
    WaitForReconnectAndRefresh = 5,
    WaitForMatchmaking = 6,
    ChooseRequest = 7,
    RequestBot = 8,
    RequestOpponent = 9,
    RerollMatchmaking = 10,
    RerollWaitForMatchmaking = 11,
    RevengeMatchmaking = 12,
    CancelRevengeMatchmaking = 13,
    RetryMatchmaking = 14,
    CancelRetryMatchmaking = 15,
    ExpiredOpponentMatchmaking = 16,
    ExpiredOpponentWaitForMatchmaking = 17,
    MatchmakingDone = 18,
}
