/*
 * Decides whether a command may be sent now, and holds the requests that may not. Each command id
 * has a gate that is closed while a reply is awaited or until a time the server has named; a very
 * long delay closes all commands at once through _lockdown. Initialize must load the table first,
 * as without it nothing is limited and nothing can be queued. The request manager then asks
 * GetLimit, reports sends and replies through SetExpectation and SetNextCallTime, and calls Update
 * in every tick to let waiting requests go.
 */
using System.Diagnostics.CodeAnalysis;
using System.Collections.Concurrent;
using Ombrel.Support;

namespace OmbrelNet.Framework.Implementation;

[Service(typeof(ISfcLimiter))]
[method: Inject]
public sealed class SfcLimiter(
    IDisabledServices disabledServices,
    INetworkBehaviorInformation behavior,
    INetworkTimeProvider serverClocks,
    ISfcLimiterList queue,
    TimeProvider clock)
    : ISfcLimiter
{
    private const string ServiceName = "OMBRELNETRATELIMITHANDLING";
    /// <summary>
    /// Bounds the work of one scan; requests beyond it are neither counted in GetLimit nor sent by
    /// Update until those in front have left.
    /// </summary>
    private const int KeysPerScan = 50;

    /// <summary>A server that puts a command off for longer than this wants to be left alone altogether.</summary>
    private static readonly TimeSpan LockdownThreshold = TimeSpan.FromSeconds(100);

    private readonly INetworkTime _serverClock = serverClocks.GetNetworkTime<Backend.Pirro1>();
    /// <summary>
    /// Null means that limiting is off: before Initialize, or when the service is disabled.
    /// </summary>
    private ConcurrentDictionary<string, CommandGate>? _gates;
    private MonotonicTime _lockdown;

    public bool IsDisabled => disabledServices.IsDisabled(ServiceName);

    public void Initialize(IReadOnlyList<SfcLimitCommand> list)
    {
        ArgumentNullException.ThrowIfNull(list);
        _lockdown = default;
        _gates = null;
        if (IsDisabled)
        {
            return;
        }

        // Filled completely before it goes into the field, so a reader sees no table or a whole
        // one. When a key occurs twice, the later row sets the time.
        var gates = new ConcurrentDictionary<string, CommandGate>(StringComparer.Ordinal);
        foreach (var row in list)
        {
            var gate = gates.GetOrAdd(row.Key, static _ => new CommandGate());
            SetTime(gate, row.NextCallTime);
        }

        _gates = gates;
    }

    public SfcLimit GetLimit(string key)
    {
        if (string.IsNullOrEmpty(key))
        {
            throw new ArgumentException("key");
        }

        if (_gates is not { } gates)
        {
            return SfcLimit.None;
        }

        // Requests already waiting come first: a new one must line up behind them even if the gate
        // is open, or it would overtake them. The wait is given as MaxValue because its length is
        // unknown.
        var queued = queue.IsEmpty ? 0 : Queued(key).Count();
        return queued > 0 ? new SfcLimit(LimitState.Queued, TimeSpan.MaxValue, queued) : GetLimit(key, gates);
    }

    public void SetExpectation(SfcRequest request, bool expecting)
    {
        ArgumentNullException.ThrowIfNull(request);
        if (expecting)
        {
            _gates?.GetOrAdd(request.Id, static _ => new CommandGate()).Expect(request, expecting);
        }
        else if (_gates?.GetValueOrDefault(request.Id) is { } gate)
        {
            // The end of an expectation creates no gate; a command without one has nothing to take
            // back.
            gate.Expect(request, expecting);
        }
    }

    public void SetNextCallTime(PendingRequest pending, long unixTimestamp)
    {
        ArgumentNullException.ThrowIfNull(pending);
        ArgumentOutOfRangeException.ThrowIfNegative(unixTimestamp);
        if (_gates is not { } gates || !pending.Request.CanBeRateLimited)
        {
            return;
        }

        var gate = gates.GetOrAdd(pending.Request.Id, static _ => new CommandGate());
        // The reply is here, so the gate stops waiting for it before the new time is set.
        gate.Open();
        var delay = SetTime(gate, unixTimestamp);
        if (delay > TimeSpan.Zero)
        {
            // Only requests still marked Queued are told, so those already marked as rate-limited
            // get no second event. If a reply asks for 3 seconds, the requests waiting behind it
            // learn of these 3 seconds.
            foreach (var waiting in Queued(pending.Request.Id).Where(waiting => waiting.Request.SendingState == SendingState.Queued))
            {
                waiting.Request.SetRateLimited(delay);
            }
        }
    }

    public void AddToQueue(PendingRequest pending)
    {
        ArgumentNullException.ThrowIfNull(pending);
        if (_gates != null)
        {
            queue.Add(pending);
            return;
        }

        // Without a table Update returns early and would never release the request, so it is
        // cancelled instead of queued.
        pending.Cancellation.Cancel();
        pending.Cancel();
    }

    public void Update(Action<PendingRequest>? send)
    {
        // Hardly ever is anything queued, and this is asked in every frame.
        if (_gates is not { } gates || queue.IsEmpty)
        {
            return;
        }

        foreach (var pending in Queued())
        {
            // Asks the overload that ignores the queue, as a waiting request would otherwise block
            // itself. The limit is read again for each request because sending one may close the
            // gate for the next of the same command. TryRemove makes sure that a request aborted
            // in the meantime is not sent.
            if (GetLimit(pending.Request.Id, gates).State == LimitState.None && queue.TryRemove(pending.Request.SequenceId, out _))
            {
                send?.Invoke(pending);
            }
        }
    }

    public bool TryDequeue(long sequenceId, [MaybeNullWhen(false)] out PendingRequest pending) => queue.TryRemove(sequenceId, out pending);

    public bool Cancel(SfcRequest request)
    {
        ArgumentNullException.ThrowIfNull(request);
        return _gates?.GetValueOrDefault(request.Id)?.TryGiveUp(request) == true;
    }

    public void ClearQueue()
    {
        queue.Purge();
        // The gates stay in the table and _lockdown keeps running; only the waiting for replies is
        // given up.
        foreach (var gate in _gates?.Values ?? [])
        {
            gate.Open();
        }
    }

    private SfcLimit GetLimit(string key, ConcurrentDictionary<string, CommandGate> gates)
    {
        var now = MonotonicTime.Read(clock);
        // Comes before the gate, so it also holds back commands that have none.
        if (_lockdown > now)
        {
            return new SfcLimit(LimitState.RateLimited, _lockdown - now, 0);
        }

        // A gate awaiting its reply gives MinValue as the remaining time, which tells it apart
        // from a delay with a known end; SfcLimiterManager relies on that.
        return gates.GetValueOrDefault(key) switch
        {
            { AwaitsReply: true } => new SfcLimit(LimitState.Queued, TimeSpan.MinValue, 0),
            { } gate when gate.NextCallTime > now => new SfcLimit(LimitState.RateLimited, gate.NextCallTime - now, 0),
            _ => SfcLimit.None,
        };
    }

    /// <summary>Closes the gate until the server's time stamp and tells for how long. 0 stands for no limit.</summary>
    private TimeSpan SetTime(CommandGate gate, long unixTimestamp)
    {
        if (unixTimestamp == 0)
        {
            gate.NextCallTime = default;
            return TimeSpan.Zero;
        }

        // Capped because FromUnixTimeMilliseconds throws on values beyond the range of
        // DateTimeOffset.
        var time = DateTimeOffset.FromUnixTimeMilliseconds(Math.Min(unixTimestamp, UnixTime.Latest));
        // With the server at 12:00:00, a stamp of 12:00:05 and an offset of 1 second, the gate
        // closes for 6 seconds. The end is kept in monotonic time, so changing the device's clock
        // does not move it. A stamp in the past gives a negative delay and leaves the gate open.
        var delay = time - _serverClock.GetCurrentOrDefault() + (behavior.SfcRateLimitOffset ?? TimeSpan.Zero);
        gate.NextCallTime = MonotonicTime.Read(clock) + delay;
        // 101 seconds close every command, exactly 100 only this one.
        if (delay > LockdownThreshold)
        {
            _lockdown = gate.NextCallTime;
        }

        return delay;
    }

    private IEnumerable<PendingRequest> Queued(string key) => Queued().Where(pending => pending.Request.Id == key);

    /// <summary>The first requests of the queue, the oldest in front; there are hardly ever more.</summary>
    private IEnumerable<PendingRequest> Queued()
    {
        // A new array for each enumeration, since a send from within Update can start another
        // scan. The keys are sequence ids, so sorting puts the lowest number in front.
        var keys = new long[KeysPerScan];
        queue.TryGetKeys(ref keys, KeysPerScan, out var length);
        Array.Sort(keys, 0, length);
        for (var index = 0; index < length; index++)
        {
            // The entry may have been taken out since the keys were read; it is then skipped.
            if (queue.TryGetValue(keys[index], out var pending))
            {
                yield return pending;
            }
        }
    }
}
