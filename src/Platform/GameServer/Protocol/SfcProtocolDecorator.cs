using Ombrel.Support;

namespace OmbrelNet.Framework.Implementation;

/// <summary>Makes a new protocol for every connection and passes on what it tells.</summary>
[Service(typeof(ISfcProtocolDecorator))]
[method: Inject]
public sealed class SfcProtocolDecorator(
    ISfcPendingList pendingList, ISfcProtocolFactory protocolFactory, INetworkBehaviorInformation behavior, TimeProvider clock)
    : ISfcProtocolDecorator
{
    private const int KeysPerSweep = 50;

    private readonly ServerEventCallbacks _callbacks = new();
    private long[] _keys = new long[KeysPerSweep];
    private ISfcProtocol? _protocol;

    public event Action<SfcProtocolExceptionArgs>? UnrecoverableException;

    public event Action<SfcServerEvent>? ServerEventReceived;

    public event Action<SfcProtocolResponseArgs>? ResponseReceived;

    public event Action<SfcProtocolStateArgs>? StateChanged;

    public event Action? Idle;

    public SfcProtocolState State => Volatile.Read(ref _protocol)?.State ?? SfcProtocolState.Disconnected;

    public void RegisterEventCallback<T>(SfcServerEventCallback<T> callback)
        where T : SfcServerEvent => _callbacks.Add(callback);

    public void UnregisterEventCallback<T>(SfcServerEventCallback<T> callback)
        where T : SfcServerEvent => _callbacks.Remove(callback);

    public async Task ConnectAsync(string hostname, int port, bool secure)
    {
        TakeProtocol()?.Dispose();
        var protocol = protocolFactory.Create();
        protocol.UnrecoverableException += OnUnrecoverableException;
        protocol.ServerEventReceived += OnServerEvent;
        protocol.ResponseReceived += OnResponse;
        protocol.StateChanged += OnStateChanged;
        protocol.Idle += OnIdle;
        Volatile.Write(ref _protocol, protocol);
        try
        {
            await protocol.ConnectAsync(hostname, port, secure, behavior.SfcTimeout);
        }
        catch (Exception error)
        {
            // Meanwhile somebody may have begun anew.
            if (Volatile.Read(ref _protocol) == protocol)
            {
                Disconnect(error is OperationCanceledException ? null : error);
            }

            throw;
        }
    }

    public void Disconnect(Exception? exception)
    {
        if (TakeProtocol() is { } protocol)
        {
            protocol.Disconnect(exception);
            StateChanged?.Invoke(new SfcProtocolStateArgs(SfcProtocolState.Disconnected, exception));
        }
    }

    public void Update()
    {
        if (!pendingList.TryGetKeys(ref _keys, KeysPerSweep, out var length))
        {
            return;
        }

        foreach (var key in _keys.AsSpan(0, length))
        {
            if (pendingList.TryGetValue(key, out var pending) && IsOver(pending) && pendingList.TryRemove(key, out _)
                && !pending.Completion.Task.IsCompleted)
            {
                OnUnrecoverableException(new SfcProtocolExceptionArgs(pending, new TimeoutException(pending.Request.Id)));
            }
        }
    }

    public void EnqueueRequest(PendingRequest pending) =>
        (Volatile.Read(ref _protocol) ?? throw new InvalidOperationException("Protocol is uninstantiated")).EnqueueRequest(pending);

    public void Abort(SfcRequest request)
    {
        if (pendingList.TryRemove(request.SequenceId, out var pending))
        {
            pending.Cancel();
        }
    }

    public void SetSalt(string? salt) => Volatile.Read(ref _protocol)?.SetSalt(salt);

    private bool IsOver(PendingRequest pending)
    {
        var request = pending.Request;
        var since = request.TimeSent == default ? pending.TimeQueued : request.TimeSent;
        return pending.Completion.Task.IsCompleted || MonotonicTime.Read(clock) - since > request.TimeOut;
    }

    /// <summary>Takes the protocol away and no longer listens to it. Only one caller gets it.</summary>
    private ISfcProtocol? TakeProtocol()
    {
        var protocol = Interlocked.Exchange(ref _protocol, null);
        if (protocol != null)
        {
            protocol.UnrecoverableException -= OnUnrecoverableException;
            protocol.ServerEventReceived -= OnServerEvent;
            protocol.ResponseReceived -= OnResponse;
            protocol.StateChanged -= OnStateChanged;
            protocol.Idle -= OnIdle;
        }

        return protocol;
    }

    private void OnUnrecoverableException(SfcProtocolExceptionArgs args) => UnrecoverableException?.Invoke(args);

    private void OnServerEvent(SfcServerEvent serverEvent)
    {
        _callbacks.Invoke(serverEvent);
        ServerEventReceived?.Invoke(serverEvent);
    }

    private void OnResponse(SfcProtocolResponseArgs args) => ResponseReceived?.Invoke(args);

    private void OnStateChanged(SfcProtocolStateArgs args) => StateChanged?.Invoke(args);

    private void OnIdle() => Idle?.Invoke();
}
