namespace OmbrelNet.Framework;

public sealed class RateLimitedEventArgs(TimeSpan delay) : EventArgs
{
    public TimeSpan Delay { get; } = delay;
}

public sealed class RequestQueuedEventArgs(int numberPreviousRequestsQueued) : EventArgs
{
    public int NumberPreviousRequestsQueued { get; } = numberPreviousRequestsQueued;
}

/// <summary>Hears that a request has to wait for a time.</summary>
public delegate void RateLimitingHandler(SfcRequest request, RateLimitedEventArgs args);

/// <summary>Hears that a request has to wait for others.</summary>
public delegate void RequestQueuedHandler(SfcRequest request, RequestQueuedEventArgs args);
