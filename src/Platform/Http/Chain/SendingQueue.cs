using Ombrel.Support;

namespace OmbrelNet.Framework.Implementation;

/// <summary>
/// Keeps to the limits of the web services: requests of one kind go one after another, and none before the time that the
/// server has set for it.
/// </summary>
public sealed class SendingQueue(INetworkTime networkTime, TimeProvider clock, IHttpConnection inner) : HttpConnectionDecorator(inner)
{
    private const int FailuresBeforePause = 3;

    /// <summary>Clocks are never quite the same.</summary>
    private static readonly TimeSpan DelayOffset = TimeSpan.FromSeconds(1);
    private static readonly TimeSpan Pause = TimeSpan.FromMinutes(1);

    private readonly Lock _lock = new();
    private readonly Limiter _limiter = new(networkTime);
    private readonly Dictionary<LimiterKey, LinkedList<TaskCompletionSource>> _queues = [];
    private readonly Dictionary<LimiterKey, int> _failures = [];

    public override async Task<ResponseInstruction> SendAsync(RequestInstruction instruction, CancellationToken cancellation)
    {
        var key = instruction.Key;
        var place = Enqueue(instruction, out var queue, out var before);
        try
        {
            if (before > 0)
            {
                instruction.RateLimitCallback?.Invoke(LimitState.Queued, TimeSpan.Zero, before);
                await place.Value.Task.WaitAsync(cancellation).ConfigureAwait(false);
            }

            if (GetRemaining(key) is var remaining && remaining > TimeSpan.Zero)
            {
                instruction.RateLimitCallback?.Invoke(LimitState.RateLimited, remaining, 0);
                await Task.Delay(remaining + DelayOffset, clock, cancellation).ConfigureAwait(false);
            }

            var response = await Inner.SendAsync(instruction, cancellation).ConfigureAwait(false);
            Learn(key, response);
            return response;
        }
        finally
        {
            Leave(queue, place);
        }
    }

    private LinkedListNode<TaskCompletionSource> Enqueue(
        RequestInstruction instruction, out LinkedList<TaskCompletionSource> queue, out int before)
    {
        lock (_lock)
        {
            if (!_queues.TryGetValue(instruction.Key, out queue!))
            {
                queue = _queues[instruction.Key] = [];
            }

            before = queue.Count;
            var mustWait = before > 0 || _limiter.GetRemaining(instruction.Key) > TimeSpan.Zero;
            return mustWait && instruction.Flags.HasFlag(RequestFlags.CancelInsteadOfQueue)
                ? throw new OperationCanceledException("The request would have had to wait.")
                : queue.AddLast(new TaskCompletionSource(TaskCreationOptions.RunContinuationsAsynchronously));
        }
    }

    /// <summary>Whoever stands first now may go. A request that has given up waiting just leaves its place.</summary>
    private void Leave(LinkedList<TaskCompletionSource> queue, LinkedListNode<TaskCompletionSource> place)
    {
        lock (_lock)
        {
            queue.Remove(place);
            queue.First?.Value.TrySetResult();
        }
    }

    private TimeSpan GetRemaining(LimiterKey key)
    {
        lock (_lock)
        {
            return _limiter.GetRemaining(key);
        }
    }

    private void Learn(LimiterKey key, ResponseInstruction response)
    {
        lock (_lock)
        {
            if (NeedsPause(key, response.ResponseCode))
            {
                _limiter.Update(key, networkTime.GetCurrentOrDefault() + Pause);
            }
            else if (response.Response.Body is WebServices.IPayload payload)
            {
                _limiter.Update(key, UnixTime.FromUnixTimestamp(payload.NextCallTimeMillis));
            }
        }
    }

    /// <summary>A refusal counts at once, a failure of the server from the third in a row.</summary>
    private bool NeedsPause(LimiterKey key, long code)
    {
        var reason = HttpError.ParseStatusCode(code);
        var failures = reason is HttpErrorReason.ServerError or HttpErrorReason.UnexpectedServerState ? _failures.GetValueOrDefault(key) + 1 : 0;
        _failures[key] = failures % FailuresBeforePause;
        return failures >= FailuresBeforePause || (failures == 0 && reason is not (null or HttpErrorReason.Timeout));
    }
}
