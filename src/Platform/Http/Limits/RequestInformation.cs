namespace OmbrelNet.Framework;

/// <summary>Told, on any thread, when a request has to wait: for others of its kind, or for a time.</summary>
public delegate void RateLimitCallback(LimitState state, IRequestInformation information);

/// <summary>How a request stands in the sending queue, at the moment of asking.</summary>
public interface IRequestInformation
{
    int SequenceId { get; }

    LimiterKey Key { get; }

    IRequest Request { get; }

    LimitState LimitState { get; }

    TimeSpan? TimeRemaining { get; }

    int PreviousQueuedRequestCount { get; }
}

/// <inheritdoc cref="IRequestInformation"/>
public sealed class RequestInformation(
    RequestInstruction requestInstruction, Func<LimiterKey, TimeSpan?> getTimeRemaining, Func<LimiterKey, int, int> getNumberPreviousRequestQueued)
    : IRequestInformation
{
    public int SequenceId => requestInstruction.SequenceId;

    public LimiterKey Key => requestInstruction.Key;

    public IRequest Request => requestInstruction.Request;

    public LimitState LimitState { get; set; }

    public TimeSpan? TimeRemaining => getTimeRemaining(Key);

    public int PreviousQueuedRequestCount => getNumberPreviousRequestQueued(Key, SequenceId);
}
