namespace OmbrelNet.Framework;

/// <summary>What the game-server session does with waiting requests when the connection comes back.</summary>
public enum SfcConnectionBehavior
{
    DoNothing = 0,
    RetryAllPending = 1,
}

/// <summary>What it does with them when the connection is lost.</summary>
public enum SfcDisconnectionBehavior
{
    AbortRequests = 0,
    DoNothing = 1,
}

/// <summary>What it does after a request error that cannot be undone.</summary>
public enum SfcErrorHandlingBehavior
{
    DisconnectionUponError = 0,
    AttemptToRecover = 1,
    RecoverAndReconnect = 2,
}

/// <summary>Which requests may wait for a connection.</summary>
public enum SfcOfflineQueueingBehavior
{
    NotAllowed = 0,
    Allowed = 1,
    CriticalOnly = 2,
}
