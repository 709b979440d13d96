namespace OmbrelNet.Framework;

/// <summary>How far a request has come.</summary>
public enum SendingState
{
    Undefined = 0,
    Queued = 1,
    RateLimited = 2,
    DelayTriggered = 3,
    Cancelled = 4,
    Cached = 5,
    ReadyToSend = 6,
    Sending = 7,
    Sent = 8,
    Done = 9,
}

/// <summary>Tells the server whether a command is new or comes from the store of critical ones.</summary>
public enum RetryState
{
    [WireName("O")]
    Original = 0,

    [WireName("C")]
    Critical = 1,
}
