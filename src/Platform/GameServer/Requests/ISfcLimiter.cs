using System.Diagnostics.CodeAnalysis;

namespace OmbrelNet.Framework;

public enum LimitState
{
    /// <summary>The command may go now.</summary>
    None = 0,

    /// <summary>It waits for an earlier request.</summary>
    Queued = 1,

    /// <summary>It waits for a time.</summary>
    RateLimited = 2,
}

/// <summary>What the limiter says of a web request.</summary>
public readonly record struct Limit(LimitState State, TimeSpan Remaining);

/// <summary>What it says of a command.</summary>
/// <param name="Remaining">The time left; without meaning, and below zero, when the command waits for a reply or not at all.</param>
/// <param name="NbOfQueuedRequests">How many requests of the command are queued already.</param>
public readonly record struct SfcLimit(LimitState State, TimeSpan Remaining, int NbOfQueuedRequests)
{
    public static readonly SfcLimit None = new(LimitState.None, TimeSpan.MinValue, 0);
}

/// <summary>The time before which the server does not want a command again, in Unix milliseconds.</summary>
public readonly record struct SfcLimitCommand(string Key, long NextCallTime);

/// <summary>
/// Holds each command back until its last request is answered and its time has come. It is off until the server has given
/// it a table.
/// </summary>
public interface ISfcLimiter
{
    bool IsDisabled { get; }

    void Initialize(IReadOnlyList<SfcLimitCommand> list);

    /// <summary>Sends the queued requests whose turn has come. Called once a frame.</summary>
    void Update(Action<PendingRequest>? send);

    void ClearQueue();

    SfcLimit GetLimit(string key);

    /// <summary>Notes whether the request waits for its reply.</summary>
    void SetExpectation(SfcRequest request, bool expecting);

    void SetNextCallTime(PendingRequest pending, long unixTimestamp);

    void AddToQueue(PendingRequest pending);

    bool TryDequeue(long sequenceId, [MaybeNullWhen(false)] out PendingRequest pending);

    /// <summary>Lets others of the command go when this request's reply is no longer awaited.</summary>
    bool Cancel(SfcRequest request);
}

/// <summary>Fetches the limiter's table after each login.</summary>
public interface ISfcLimiterManager
{
    Task InitializeAsync();
}
