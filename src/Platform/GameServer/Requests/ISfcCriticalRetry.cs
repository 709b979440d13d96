namespace OmbrelNet.Framework;

public sealed class SfcCriticalRetryArgs : EventArgs
{
    public List<SfcRequest> SentRequests { get; } = [];

    /// <summary>What was dropped, and what could not be sent and waits for the next time.</summary>
    public List<SfcRequest> SkippedRequests { get; } = [];
}

/// <summary>Keeps critical commands on disk until the server has answered them, beyond the end of the program if need be.</summary>
public interface ISfcCriticalRetry
{
    event EventHandler<SfcCriticalRetryArgs>? CriticalRetriesSent;

    /// <summary>Stores a critical request that is about to be sent. Others are left alone.</summary>
    /// <exception cref="IOException">The disk is full, and the request is too precious to be sent without a copy.</exception>
    void Save(SfcRequest request);

    /// <summary>Forgets the request: it was answered, or nobody wants it any more.</summary>
    void Remove(SfcRequest request);

    /// <summary>Leaves the request to the next <see cref="RetryAsync"/>: its sender has given up.</summary>
    void Release(SfcRequest request);

    void Purge();

    /// <summary>Sends all stored requests again, one after another, but for those whose senders still wait.</summary>
    Task RetryAsync();
}
