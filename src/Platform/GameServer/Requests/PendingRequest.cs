using Ombrel.Support;

namespace OmbrelNet.Framework;

/// <summary>One send of one request, through queues and retries until the caller has its answer.</summary>
public sealed class PendingRequest
{
    public PendingRequest(SfcRequest request, CancellationToken cancellation = default)
    {
        Request = request;
        Completion = new TaskCompletionSource<SfcResponse>(request);
        Cancellation = CancellationTokenSource.CreateLinkedTokenSource(cancellation);
        if (cancellation.CanBeCanceled)
        {
            Completion.Task.ContinueWith(
                static (_, source) => ((CancellationTokenSource)source!).Dispose(), Cancellation, TaskContinuationOptions.ExecuteSynchronously);
        }
    }

    public TaskCompletionSource<SfcResponse> Completion { get; }

    /// <summary>Follows the caller's token, and is cancelled by whoever refuses the request on its way.</summary>
    public CancellationTokenSource Cancellation { get; }

    public SfcRequest Request { get; }

    /// <summary>The sequence id of the first attempt; each further one takes its own.</summary>
    public long OriginalSequenceId { get; set; } = SfcRequest.SequenceIdUnset;

    public int NbAttempts { get; set; }

    public MonotonicTime TimeQueued { get; set; }

    public long? AccountId { get; set; }

    /// <summary>Ends the request first: whoever waits for it goes on at once, and may even send it anew.</summary>
    public void Cancel()
    {
        Request.SetCancelled();
        Completion.TrySetCanceled();
    }
}
