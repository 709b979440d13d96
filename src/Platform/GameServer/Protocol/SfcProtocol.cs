using System.Net.Sockets;
using Ombrel.Support;

namespace OmbrelNet.Framework.Implementation;

/// <summary>Sends requests over one connection and finds out which reply belongs to which. It connects once and never again.</summary>
/// <remarks>Made on the main thread: what the game hears of is brought back there.</remarks>
public sealed class SfcProtocol(
    IConnectionManager connectionManager,
    IDebugEventMediator mediator,
    INetworkBehaviorInformation behavior,
    ISfcPendingList pendingList,
    string integrityText,
    TimeProvider clock)
    : ISfcProtocol
{
    private readonly SynchronizationContext _mainThread = SynchronizationContext.Current ?? new SynchronizationContext();
    private readonly ProtocolEvents _debugEvents = new(mediator, clock);
    private readonly CancellationTokenSource _closing = new();
    private volatile SfcChannel? _channel;
    private volatile SfcProtocolState _state;
    private volatile string? _salt;
    private volatile bool _errored;
    private int _connected;
    private int _disconnected;

    public event Action<SfcProtocolExceptionArgs>? UnrecoverableException;

    public event Action<SfcServerEvent>? ServerEventReceived;

    public event Action<SfcProtocolResponseArgs>? ResponseReceived;

    public event Action<SfcProtocolStateArgs>? StateChanged;

    public event Action? Idle;

    public SfcProtocolState State => _state;

    public Task ConnectAsync(string hostname, int port, bool secure, TimeSpan? timeout)
    {
        ArgumentException.ThrowIfNullOrEmpty(hostname);
        ArgumentOutOfRangeException.ThrowIfLessThan(port, 1);
        ArgumentOutOfRangeException.ThrowIfGreaterThan(port, ushort.MaxValue);
        return Interlocked.Exchange(ref _connected, 1) != 0 || _closing.IsCancellationRequested
            ? Task.FromException(new ProtocolAlreadyConnectedException("Can't connect twice."))
            : OpenAsync(hostname, (ushort)port, secure, timeout);
    }

    public void Disconnect(Exception? exception)
    {
        if (Interlocked.Exchange(ref _disconnected, 1) != 0)
        {
            return;
        }

        _closing.Cancel();
        if (_channel is { } channel)
        {
            channel.Close(_errored ? CloseType.Forced : CloseType.Immediate);
            _debugEvents.Disconnected();
        }

        ChangeState(SfcProtocolState.Disconnected, exception);
    }

    public void Dispose() => Disconnect(null);

    public void EnqueueRequest(PendingRequest pending)
    {
        var request = pending.Request;
        if (request.SequenceId == SfcRequest.SequenceIdUnset)
        {
            throw new ProtocolMissingKeyException("Missing the sequenceId");
        }

        if (CanSend(request))
        {
            request.SendingState = SendingState.Sending;
            pendingList.Add(pending);
            _ = SendAsync(pending);
        }
        else if (behavior.SfcOfflineQueueing.Allows(request))
        {
            pendingList.Add(pending);
        }
        else
        {
            request.SetNotConnected();
            pending.Cancellation.Cancel();
            pending.Completion.TrySetException(new InvalidOperationException("Cannot send request now.", request.Error));
        }
    }

    public void SetSalt(string? salt)
    {
        if (_state == SfcProtocolState.AwaitingSalt)
        {
            _salt = salt;
            ChangeState(SfcProtocolState.Connected, null);
        }
    }

    private bool CanSend(SfcRequest request) => _state switch
    {
        SfcProtocolState.AwaitingSalt => !request.RequiresLogin || request is ILoginRequest,
        SfcProtocolState.Connected => !request.RequiresLogin || request is not ILoginRequest,
        _ => false,
    };

    /// <summary>The time-out covers all of it, so that a server that accepts and then says nothing does not hold anybody up.</summary>
    private async Task OpenAsync(string hostname, ushort port, bool secure, TimeSpan? timeout)
    {
        using var limit = new CancellationTokenSource(timeout ?? Timeout.InfiniteTimeSpan, clock);
        using var attempt = CancellationTokenSource.CreateLinkedTokenSource(_closing.Token, limit.Token);
        SfcChannel? channel = null;
        try
        {
            _debugEvents.Connecting(hostname, port);
            ChangeState(SfcProtocolState.Connecting, null);
            var idle = behavior.SfcKeepAliveFrequency is { } delay ? new ConnectionIdleHandler(delay, null, null, OnIdle) : null;
            var connection = await connectionManager.ConnectAsync(hostname, port, timeout, idle, secure, attempt.Token);
            channel = new SfcChannel(connection, _debugEvents);
            await channel.ShakeHandsAsync(attempt.Token);
            _channel = channel;
            attempt.Token.ThrowIfCancellationRequested();
            ChangeState(SfcProtocolState.AwaitingSalt, null);
            _ = new SfcReceiver(channel, _debugEvents) { Received = OnReceived, Failed = OnFailed }.RunAsync();
        }
        catch (Exception error)
        {
            channel?.Close(CloseType.Forced);
            var tookTooLong = attempt.IsCancellationRequested ? new TimeoutException("Handshake timed out.", error) : null;
            ChangeState(SfcProtocolState.Zombie, tookTooLong ?? error);
            if (tookTooLong != null)
            {
                throw tookTooLong;
            }

            throw;
        }
    }

    private async Task SendAsync(PendingRequest pending)
    {
        var request = pending.Request;
        try
        {
            if (pending.Cancellation.IsCancellationRequested)
            {
                pending.Completion.TrySetCanceled();
                return;
            }

            request.Hash = SfcSignature.GenerateHash(request, _salt, integrityText, enumToLower: true);

            // The reply may be there before the write has returned, so everything it is measured by is set first.
            pending.NbAttempts++;
            request.TimeSent = MonotonicTime.Read(clock);
            var channel = _channel ?? throw new SocketException((int)SocketError.NotConnected);
            await channel.WriteAsync(new Packet(new Command(request) { Name = request.Id })).ConfigureAwait(false);
            OnMainThread(() => OnSent(request));
        }
        catch (Exception error)
        {
            OnMainThread(() => Report(pending, error));
        }
    }

    private void OnReceived(object record)
    {
        if (record is SfcServerEvent serverEvent)
        {
            OnMainThread(() => ServerEventReceived?.Invoke(serverEvent));
        }
        else if (record is SfcResponse response)
        {
            response.TimeReceived = MonotonicTime.Read(clock);
            OnMainThread(() => Answer(response));
        }
    }

    private void OnFailed(long sequenceId, Exception error) =>
        OnMainThread(() => Report(pendingList.TryRemove(sequenceId, out var pending) ? pending : null, error));

    private void Answer(SfcResponse response)
    {
        if (pendingList.TryRemove(response.SequenceId, out var pending))
        {
            ResponseReceived?.Invoke(new SfcProtocolResponseArgs(pending, response));
        }
    }

    private static void OnSent(SfcRequest request)
    {
        if (request.SendingState == SendingState.Sending)
        {
            request.SendingState = SendingState.Sent;
        }

        request.OnSent();
    }

    private void OnIdle()
    {
        if (_state == SfcProtocolState.Connected)
        {
            Idle?.Invoke();
        }
    }

    private void Report(PendingRequest? pending, Exception error)
    {
        _errored = true;
        var reported = error switch
        {
            SocketException or { InnerException: SocketException } => new DisconnectionSocketException(error),
            DisconnectionException disconnection => disconnection,
            _ => new DisconnectionException("Disconnected.", error),
        };
        UnrecoverableException?.Invoke(new SfcProtocolExceptionArgs(pending, reported));
    }

    /// <summary>
    /// Brings news to the main thread. When the session has ended by then they are old: its requests have been seen to.
    /// </summary>
    private void OnMainThread(Action tell) => _mainThread.Post(
        _ =>
        {
            if (!_closing.IsCancellationRequested)
            {
                tell();
            }
        },
        null);

    private void ChangeState(SfcProtocolState state, Exception? exception)
    {
        if (_state != state && (state != SfcProtocolState.Zombie || !_closing.IsCancellationRequested))
        {
            _state = state;
            StateChanged?.Invoke(new SfcProtocolStateArgs(state, exception));
        }
    }
}
