/*
 * Takes requests from callers and sees each through to an answer, a refusal or a cancellation.
 * SendAsync checks the request, tries the cache and wraps it in a PendingRequest, whose Completion
 * is the task the caller gets. Pass then sends it, queues it at the limiter or parks it in the
 * offline list, and Tick later releases what the limiter holds. Replies come back through the
 * protocol's ResponseReceived event, which updates cache and limiter before it completes the task.
 */
using Ombrel.Support;

namespace OmbrelNet.Framework.Implementation;

[Service(typeof(ISfcRequestManager))]
public sealed class SfcRequestManager : ISfcRequestManager, ITickable, IDisposable
{
    /// <summary>
    /// One cancelled task serves all refusals; the reason is on the request, not in the task.
    /// </summary>
    private static readonly Task<SfcResponse> Refused = Task.FromCanceled<SfcResponse>(new CancellationToken(canceled: true));

    private readonly IAccountInformation _account;
    private readonly SfcResponseCache _cache;
    private readonly INetworkBehaviorInformation _behavior;
    private readonly ISequenceCounter _sequenceCounter;
    private readonly ISfcConnectivity _connectivity;
    private readonly ISfcIdleStrategy? _idleStrategy;
    private readonly ISfcLimiter _limiter;
    private readonly ISfcOfflineList _offlineList;
    private readonly ISfcProtocolDecorator _protocol;

    /// <summary>Made once: it is handed over in every frame.</summary>
    private readonly Action<PendingRequest> _send;

    [Inject]
    public SfcRequestManager(
        IAccountInformation account,
        ICacheController cache,
        INetworkBehaviorInformation behavior,
        ISequenceCounter sequenceCounter,
        ISfcConnectivity connectivity,
        ISfcIdleStrategy? idleStrategy,
        ISfcLimiter limiter,
        ISfcOfflineList offlineList,
        ISfcProtocolDecorator protocol)
    {
        _account = account;
        _cache = new SfcResponseCache(cache);
        _behavior = behavior;
        _sequenceCounter = sequenceCounter;
        _connectivity = connectivity;
        _idleStrategy = idleStrategy;
        _limiter = limiter;
        _offlineList = offlineList;
        _protocol = protocol;
        _send = SendWaiting;
        _protocol.ResponseReceived += OnResponseReceived;
        _protocol.Idle += OnIdle;
    }

    public Task<SfcResponse> SendAsync(SfcRequest request, CancellationToken cancellation = default)
    {
        ArgumentNullException.ThrowIfNull(request);
        // Clears the number of an earlier send, so that reusing a request object does not repeat
        // it.
        request.RenewSequenceId();
        if (!request.IsValid())
        {
            request.Error = new RequestInvalidException(request);
            return Refused;
        }

        if (_cache.TryAnswer(request, LoadCondition.OnSend, out var answer))
        {
            return answer;
        }

        // Limits are asked for only when the request could go out at all; without a session it is
        // parked or refused, whatever its gate says.
        var limit = CanSend(request) ? LimitOf(request) : SfcLimit.None;
        if (limit.State != LimitState.None && request.CancelInsteadOfQueue)
        {
            request.SetCancelled();
            return Refused;
        }

        // Only a request that would have to wait may be answered by this second, throttled look
        // into the cache.
        if (limit.State != LimitState.None && _cache.TryAnswer(request, LoadCondition.OnThrottled, out answer))
        {
            return answer;
        }

        Announce(request, limit);
        var pending = new PendingRequest(request, cancellation);
        // Registered before Pass: if the token is already cancelled, GiveUp runs at once, and
        // TryPrepare then finds the task completed and goes no further.
        pending.Cancellation.Token.Register(() => GiveUp(pending));
        // Pass reads the limit again, as the handlers called by Announce may have sent something
        // themselves.
        Pass(pending);
        return pending.Completion.Task;
    }

    /// <summary>
    /// Returns nothing to await, so the callback is the only sign of the end; null stands for
    /// failure or cancellation.
    /// </summary>
    public async void Send(SfcRequest request, Action<SfcResponse?>? callback)
    {
        var sending = SendAsync(request);
        await sending.Ended();
        callback?.Invoke(sending.IsCompletedSuccessfully ? sending.Result : null);
    }

    public void Abort(SfcRequest request)
    {
        ArgumentNullException.ThrowIfNull(request);
        request.SetCancelled();
        // In either list the request has not gone out, so completing it is enough. Otherwise it
        // may be on its way, and both its gate and the protocol must let go of it.
        if (_limiter.TryDequeue(request.SequenceId, out var waiting) || _offlineList.TryRemove(request.SequenceId, out waiting))
        {
            waiting.Cancel();
            return;
        }

        _limiter.Cancel(request);
        _protocol.Abort(request);
    }

    /// <summary>
    /// Takes a request back for another send with a new number. The PendingRequest stays the same,
    /// so the first caller's task still gets the answer.
    /// </summary>
    public void Enqueue(PendingRequest pending)
    {
        ArgumentNullException.ThrowIfNull(pending);
        pending.Request.TimeSent = default;
        pending.Request.SequenceId = SfcRequest.SequenceIdUnset;
        Pass(pending);
    }

    public void Tick(TimeSpan elapsed)
    {
        _protocol.Update();
        // While disconnected, queued requests stay where they are instead of being taken out and
        // failing.
        if (_connectivity.State != SfcConnectivityState.Disconnected)
        {
            _limiter.Update(_send);
        }
    }

    public void Dispose()
    {
        // The protocol would otherwise go on calling this manager and keep it in memory.
        _protocol.ResponseReceived -= OnResponseReceived;
        _protocol.Idle -= OnIdle;
    }

    private static void Announce(SfcRequest request, SfcLimit limit)
    {
        switch (limit.State)
        {
            case LimitState.Queued:
                request.SetQueued(limit.NbOfQueuedRequests);
                break;
            case LimitState.RateLimited:
                request.SetRateLimited(limit.Remaining);
                break;
            default:
                request.SendingState = SendingState.ReadyToSend;
                break;
        }
    }

    /// <summary>Sends the request now, or puts it where it waits for its turn or for a session.</summary>
    private void Pass(PendingRequest pending)
    {
        if (!CanSend(pending.Request))
        {
            Park(pending);
        }
        else if (LimitOf(pending.Request).State == LimitState.None)
        {
            // The number is given in Send itself, through the same TryPrepare as for waiting
            // requests.
            Send(pending);
        }
        else if (TryPrepare(pending))
        {
            // TryPrepare has to come first, because the queue is searched by sequence id and Abort
            // could not find a request without one.
            _limiter.AddToQueue(pending);
        }
    }

    /// <summary>
    /// Relies on the order of the protocol's states: anything below Connecting cannot send. While
    /// the connection is still being set up, only requests that need no login pass.
    /// </summary>
    private bool CanSend(SfcRequest request) =>
        _protocol.State >= SfcProtocolState.Connecting
        && _connectivity.State switch
        {
            SfcConnectivityState.Disconnected => false,
            SfcConnectivityState.Connected => true,
            _ => !request.RequiresLogin,
        };

    /// <summary>What belongs to the login never waits: a reply that was lost with the last session would hold it up for ever.</summary>
    private SfcLimit LimitOf(SfcRequest request) =>
        request.RequiresLogin && request.CanBeRateLimited ? _limiter.GetLimit(request.Id) : SfcLimit.None;

    /// <summary>Keeps the request until there is a session, or refuses it.</summary>
    private void Park(PendingRequest pending)
    {
        // A refused request carries its reason as Error, while its task is merely cancelled.
        if (!_behavior.SfcOfflineQueueing.Allows(pending.Request))
        {
            pending.Request.SetNotConnected();
            pending.Cancel();
        }
        else if (TryPrepare(pending))
        {
            _offlineList.Add(pending);
        }
    }

    /// <summary>
    /// Gives the request its account and id, unless its caller has given it up. It is cancelled when another account has come in
    /// between.
    /// </summary>
    private bool TryPrepare(PendingRequest pending)
    {
        if (pending.Completion.Task.IsCompleted)
        {
            return false;
        }

        // AccountId is null on the first pass. A request parked under account A and taken up again
        // under B is cancelled here, so it never runs for the wrong player.
        if (pending.AccountId != null && pending.AccountId != _account.Identifier)
        {
            pending.Cancel();
            return false;
        }

        pending.AccountId = _account.Identifier;
        // A number already given is kept, so a request from the offline list or a saved critical
        // one goes out under the number it was filed with.
        if (pending.Request.SequenceId == SfcRequest.SequenceIdUnset)
        {
            pending.Request.SequenceId = _sequenceCounter.GetNextId();
        }

        return true;
    }

    /// <summary>Sends a request whose turn has come. The server takes no number that too many others have overtaken.</summary>
    private void SendWaiting(PendingRequest pending)
    {
        // If it was queued as 12 and the counter has since reached 40, it leaves as 41. The
        // limiter has already taken it out under the old number, so changing it here is harmless
        // to the queue.
        pending.Request.SequenceId = SfcRequest.SequenceIdUnset;
        Send(pending);
    }

    private void Send(PendingRequest pending)
    {
        if (!TryPrepare(pending))
        {
            return;
        }

        var request = pending.Request;
        // Zero is replaced by the configured time; null is not equal to zero and stays, meaning no
        // timeout.
        request.TimeOut = request.TimeOut == TimeSpan.Zero ? _behavior.SfcTimeout : request.TimeOut;
        // Set at the first send only, so it still names that send after the request has got newer
        // numbers.
        if (pending.OriginalSequenceId == SfcRequest.SequenceIdUnset)
        {
            pending.OriginalSequenceId = request.SequenceId;
        }

        request.Initialize();
        // The gate must know of the reply before the request goes out, or a second one of the same
        // command could slip through in between.
        _limiter.SetExpectation(request, true);
        try
        {
            _protocol.EnqueueRequest(pending);
        }
        catch (InvalidOperationException error)
        {
            // The session has ended this very moment.
            request.SetNotConnected();
            // The caller's task fails with this error, while the request itself reads as not
            // connected.
            pending.Completion.TrySetException(error);
        }
    }

    /// <summary>The caller does not want the answer any more, wherever the request is.</summary>
    private void GiveUp(PendingRequest pending)
    {
        // Abort completes only requests that were still waiting in a list; for one already with
        // the protocol the task may be open, so it is cancelled here.
        Abort(pending.Request);
        if (!pending.Completion.Task.IsCompleted)
        {
            pending.Cancel();
        }
    }

    private void OnResponseReceived(SfcProtocolResponseArgs args)
    {
        var (pending, response) = args;
        var request = pending.Request;
        request.SendingState = SendingState.Done;
        try
        {
            request.OnResponseReceived(response);
        }
        catch (Exception error)
        {
            // The task still succeeds with the response, so callers have to look at the request's
            // Error or Continue as well.
            request.Error = error;
        }

        _cache.Save(request, response);
        // SetNextCallTime throws on negative values, so -5 becomes 0, which means no limit. It
        // comes before the completion, so that a caller who sends the same command right away
        // meets the new limit.
        _limiter.SetNextCallTime(pending, Math.Max(0, response.NextCallTime));
        // The caller may have cancelled in the meantime; the result is then dropped without an
        // exception.
        pending.Completion.TrySetResult(response);
    }

    private void OnIdle() => _idleStrategy?.Invoke();
}
