/*
 * Lines up requests by their key of command and method, and sends each through the base class when
 * its turn and its time have come. SendAsync takes a place with Enqueue, waits in HoldAsync, and
 * gives the place back in Leave, which notes the next call time and wakes the next in line. Kinds
 * don't wait for each other, unless the limiter has a far-off time that stops them all.
 * InitializeAsync fills the limiter from the server's own list, with a request that goes past the
 * queue.
 */
using Ombrel.Inklet;
using Ombrel.Support;
using OmbrelNet.Framework;

namespace OmbrelNet.WebServices.Implementation;

/// <summary>
/// Keeps to the limits of the web services: requests of one kind go one after another, and none before the time that the
/// server has set for it.
/// </summary>
[HttpConnectionDecorator]
public sealed class SendingQueue(
    INetworkTime networkTime, INetworkBehaviorInformation behavior, TimeProvider clock, IRoute route, ILogger? logger)
    : HttpConnectionDecorator, ICloneable<(IRoute Route, ILogger? Logger)>
{
    private const int FailuresBeforePause = 3;

    /// <summary>Clocks are never quite the same.</summary>
    private static readonly TimeSpan DelayOffset = TimeSpan.FromSeconds(1);

    /// <summary>
    /// Stays below the 100 seconds from which Limiter stops all kinds, so a pause holds back just
    /// the kind that failed.
    /// </summary>
    private static readonly TimeSpan Pause = TimeSpan.FromMinutes(1);

    private static readonly TimeSpan LongestWaitForLimits = TimeSpan.FromSeconds(3);

    // Guards the queues, the limiter and the count of failures.
    private readonly Lock _lock = new();
    private readonly Limiter<LimiterKey> _limiter = new(networkTime) { Enabled = true };
    /// <summary>
    /// The first place in a list is being sent or waits for its time; those behind it wait for
    /// their turn.
    /// </summary>
    private readonly Dictionary<LimiterKey, List<Place>> _queues = [];

    private readonly Dictionary<LimiterKey, int> _failedAttempts = [];

    [Inject]
    public SendingQueue(INetworkTimeProvider clocks, INetworkBehaviorInformation behavior, TimeProvider clock)
        : this(clocks.GetNetworkTime<Backend.Pirro1>(), behavior, clock, Routes.OutsideServices, Logging.GetLogger("OmbrelNet.WebServices.SendingQueue"))
    {
    }

    /// <summary>
    /// A copy starts with queues, limits and failure counts of its own, and learns nothing from
    /// this one.
    /// </summary>
    public object Clone() => new SendingQueue(networkTime, behavior, clock, route, logger);

    public object Clone((IRoute Route, ILogger? Logger) arg) =>
        new SendingQueue(networkTime, behavior, clock, arg.Route, this.GetChildLogger(arg.Logger) ?? logger);

    public override async Task<ResponseInstruction> SendAsync(
        RequestInstruction instruction, CancellationToken cancellation, IProgress<IProgressInformation>? progress)
    {
        var information = new RequestInformation(instruction, GetTimeRemaining, GetPreviousQueuedRequestCount);
        var place = Enqueue(instruction, information);
        DateTimeOffset? nextCallTime = null;
        try
        {
            if (information.LimitState == LimitState.Queued && await HoldAsync(place.Turn.Task).ConfigureAwait(false) is { } supplied)
            {
                return supplied;
            }

            // Asked only now, since the answer to the request before may have set a new time.
            var remaining = information.TimeRemaining ?? TimeSpan.Zero;
            information.LimitState = remaining > TimeSpan.Zero ? LimitState.RateLimited : LimitState.None;
            if (information.LimitState == LimitState.RateLimited
                && await HoldAsync(Task.Delay(remaining + DelayOffset, clock, cancellation)).ConfigureAwait(false) is { } cached)
            {
                return cached;
            }

            // WhenAny also ends normally when the delay was cancelled, so HoldAsync can return
            // null then; without this check the request would still be sent.
            cancellation.ThrowIfCancellationRequested();
            information.LimitState = LimitState.None;
            progress?.Report(new LimiterProgressInformation(instruction, information, null));
            var response = await base.SendAsync(instruction, cancellation, progress).ConfigureAwait(false);
            nextCallTime = DetermineNextCallTime(response, instruction.Key);
            return response;
        }
        finally
        {
            // Runs on failure and cancellation too, or those behind would wait forever. The time
            // is then null, and the limiter keeps the one it had.
            Leave(instruction.Key, place, nextCallTime);
        }

        // Gives the answer that somebody above has supplied meanwhile, or none when the wait is over.
        async Task<ResponseInstruction?> HoldAsync(Task wait)
        {
            // With no progress listener nobody can complete this task, and only the wait or a
            // cancellation ends the hold.
            var early = ReportProgress(instruction, information, progress);
            await Task.WhenAny(early, wait).WaitAsync(cancellation).ConfigureAwait(false);
            return early.IsCompleted ? await early.ConfigureAwait(false) : null;
        }
    }

    /// <summary>
    /// Zero also while an answer is awaited, as the end of that wait is not known.
    /// </summary>
    public TimeSpan? GetTimeRemaining(LimiterKey key)
    {
        lock (_lock)
        {
            return _limiter.GetLimit(key).Remaining;
        }
    }

    public int GetPreviousQueuedRequestCount(LimiterKey key, int sequenceId)
    {
        lock (_lock)
        {
            // The index is the number of requests ahead: with 7, 9 and 12 in line, 12 gets 2. One
            // that has left gives -1, which becomes 0.
            return Math.Max(0, _queues.GetValueOrDefault(key)?.FindIndex(place => place.SequenceId == sequenceId) ?? 0);
        }
    }

    private Task<ResponseInstruction> ReportProgress(
        RequestInstruction instruction, RequestInformation information, IProgress<IProgressInformation>? progress)
    {
        logger?.Log(LogLevel.Debug, null, $"{instruction} is {information.LimitState}.");
        // Called outside the lock, so a slow callback does not stop other requests.
        instruction.RateLimitCallback?.Invoke(information.LimitState, information);
        var early = new TaskCompletionSource<ResponseInstruction>(TaskCreationOptions.RunContinuationsAsynchronously);
        progress?.Report(new LimiterProgressInformation(instruction, information, early));
        return early.Task;
    }

    private Place Enqueue(RequestInstruction instruction, RequestInformation information)
    {
        lock (_lock)
        {
            var key = instruction.Key;
            var queue = _queues.GetValueOrDefault(key) ?? (_queues[key] = []);
            // The line comes before the limiter: even when the time has come, a newcomer must not
            // overtake those who wait.
            information.LimitState = queue.Count > 0 ? LimitState.Queued : _limiter.GetLimit(key).State;
            if (information.LimitState == LimitState.None)
            {
                _limiter.SetWaitForResponse(key);
            }
            else if (instruction.GetAllFlags().HasFlag(RequestFlags.CancelInsteadOfQueue))
            {
                // Thrown before a place is taken, so there is nothing for Leave to undo.
                throw new OperationCanceledException("The request would have had to wait.");
            }

            queue.Add(new Place(instruction.SequenceId, new TaskCompletionSource(TaskCreationOptions.RunContinuationsAsynchronously)));
            return queue[^1];
        }
    }

    /// <summary>The first in line lets the next one go. One that has given up waiting just leaves its place.</summary>
    private void Leave(LimiterKey key, Place place, DateTimeOffset? nextCallTime)
    {
        lock (_lock)
        {
            var queue = _queues[key];
            // Each place has its own TaskCompletionSource, so record equality matches only the
            // place itself, even if sequence ids repeat.
            var wasFirst = queue[0] == place;
            queue.Remove(place);
            if (wasFirst)
            {
                _limiter.UpdateRequestLimit(key, nextCallTime);
                // The woken request goes on asynchronously, not inside this lock.
                queue.FirstOrDefault()?.Turn.TrySetResult();
            }
        }
    }

    /// <summary>The login waits for this, and can do without it: limits that come late count from then on.</summary>
    public override async Task InitializeAsync()
    {
        await base.InitializeAsync().ConfigureAwait(false);
        var patience = Task.Delay(LongestWaitForLimits, clock);
        // Learning goes on after the patience has run out. It catches its own errors, as nobody
        // awaits it any more.
        await Task.WhenAny(LearnLimitsAsync(), patience).ConfigureAwait(false);
    }

    private async Task LearnLimitsAsync()
    {
        try
        {
            foreach (var entry in await FetchLimitsAsync().ConfigureAwait(false))
            {
                lock (_lock)
                {
                    // Clears the mark of a request under way as well, but its place in the queue
                    // still holds back the others.
                    _limiter.UpdateRequestLimit(new LimiterKey(entry.Uri, entry.RequestMethod), UnixTime.FromUnixTimestamp(entry.NextCallTimeMillis));
                }
            }
        }
        catch (Exception error)
        {
            logger?.Log(LogLevel.Warning, error, "The limits of the web services are not known; their answers will tell them.");
        }
    }

    private async Task<List<RateLimiterStateEntriesResponse>> FetchLimitsAsync()
    {
        var request = new HttpRequest<RateLimiterStateEntriesBody, Payload<RateLimiterStateEntriesResponseList>>(
            route, HttpMethod.Get, RateLimiterStateEntries.Command, null, new RateLimiterStateEntriesBody(), RequestFlags.None);
        var instruction = new RequestInstruction(0, request, typeof(HttpResponse<Payload<RateLimiterStateEntriesResponseList>>))
        {
            Timeout = behavior.HttpTimeout,
        };
        // Goes to the base directly, so it neither takes a place nor waits for a limit.
        var response = await base.SendAsync(instruction, CancellationToken.None, null).ConfigureAwait(false);
        return response is { IsSuccess: true, Body: Payload<RateLimiterStateEntriesResponseList> { Data: { } limits } } ? limits.CollectionData : [];
    }

    /// <summary>
    /// A pause from the status code wins over the time in the body.
    /// </summary>
    private DateTimeOffset? DetermineNextCallTime(ResponseInstruction response, LimiterKey key) =>
        CheckStatusCode(response.ResponseCode, key)
            ?? (response.Body is IPayload payload ? UnixTime.FromUnixTimestamp(payload.NextCallTimeMillis) : null);

    /// <summary>A refusal is followed by a pause at once, a failure of the server from the third in a row.</summary>
    private DateTimeOffset? CheckStatusCode(long code, LimiterKey key)
    {
        var reason = HttpError.ParseStatusCode(code);
        var hasFailed = reason is HttpErrorReason.ServerError or HttpErrorReason.UnexpectedServerState;
        lock (_lock)
        {
            // The count wraps to 0 on the third failure: 1, 2, 0 gives a pause at the last, and a
            // fourth starts again at 1. Other outcomes set it to 0, a time-out included, but that
            // brings no pause.
            var failures = _failedAttempts[key] = hasFailed ? (_failedAttempts.GetValueOrDefault(key) + 1) % FailuresBeforePause : 0;
            return failures == 0 && reason is not (null or HttpErrorReason.Timeout) ? networkTime.GetCurrentOrDefault() + Pause : null;
        }
    }

    private sealed record Place(int SequenceId, TaskCompletionSource Turn);
}
