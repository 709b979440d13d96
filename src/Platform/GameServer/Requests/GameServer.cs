/*
 * Forwards session, command and event calls to the endpoint and turns connectivity changes into
 * news for the rest of the program. Changes arrive in OnConnectivityChanged, where a loss either
 * starts ReconnectAsync or goes straight to TellDisconnected, which raises Disconnected.
 * _isReconnecting and _lastLoss link the two paths: losses during an attempt are only noted, and
 * the attempt reports the latest one when it ends without a session. The subscription made in the
 * constructor lasts until Dispose.
 */
using Ombrel.Support;
using OmbrelNet.Framework;

namespace OmbrelNet.GameServer.Implementation;

/// <summary>Tells the rest of the program how the session is, and opens it again where that is configured.</summary>
[Service(typeof(IGameServer))]
public sealed class GameServer : IGameServer, IDisposable
{
    private readonly IConnectivityController _connectivityBoard;
    private readonly INetworkBehaviorInformation _behavior;
    private readonly ISfcConnectionService _connectionService;
    private readonly ISfcConnectivity _connectivity;
    private readonly ISfcCriticalRetry _criticalRetry;
    private readonly IGameServerEndpoint _endpoint;
    /// <summary>
    /// True from the start of ReconnectAsync until its one attempt has ended. While it is set,
    /// OnConnectivityChanged starts no second attempt and tells nobody of a loss.
    /// </summary>
    private bool _isReconnecting;
    /// <summary>
    /// The latest loss or failed attempt. Each new one overwrites it, so the report after a failed
    /// reconnection names the last cause and not the first.
    /// </summary>
    private Exception? _lastLoss;

    [Inject]
    public GameServer(
        IConnectivityController connectivityBoard,
        INetworkBehaviorInformation behavior,
        ISfcConnectionService connectionService,
        ISfcConnectivity connectivity,
        ISfcCriticalRetry criticalRetry,
        IGameServerEndpoint endpoint)
    {
        _connectivityBoard = connectivityBoard;
        _behavior = behavior;
        _connectionService = connectionService;
        _connectivity = connectivity;
        _criticalRetry = criticalRetry;
        _endpoint = endpoint;
        _connectivity.ConnectivityChanged += OnConnectivityChanged;
    }

    public event DisconnectHandler? Disconnected;

    public event EventHandler<SfcCriticalRetryArgs>? CriticalRetriesSent
    {
        add => _criticalRetry.CriticalRetriesSent += value;
        remove => _criticalRetry.CriticalRetriesSent -= value;
    }

    public bool IsConnected => _connectivity.State == SfcConnectivityState.Connected;

    public void Dispose() => _connectivity.ConnectivityChanged -= OnConnectivityChanged;

    public void RegisterEventCallback<T>(SfcServerEventCallback<T> callback)
        where T : SfcServerEvent => _endpoint.RegisterEventCallback(callback);

    public void UnregisterEventCallback<T>(SfcServerEventCallback<T> callback)
        where T : SfcServerEvent => _endpoint.UnregisterEventCallback(callback);

    public Task ConnectAsync<T>(BaseLoginRequest<T> request, string hostname, int port, bool secure)
        where T : BaseLoginResponse => _endpoint.ConnectAsync(request, hostname, port, secure);

    public void Disconnect() => Disconnect(null);

    public void Disconnect(DisconnectionException? exception) => _endpoint.Disconnect(exception);

    public Task<T?> SendAsync<T>(SfcRequest<T> request, CancellationToken cancellation = default)
        where T : SfcResponse => _endpoint.SendAsync(request, cancellation);

    public Task<SfcResponse> SendAsync(SfcRequest request, CancellationToken cancellation = default) =>
        _endpoint.SendAsync(request, cancellation);

    public void Send<T>(SfcRequest<T> request, Action<T?>? callback)
        where T : SfcResponse => _endpoint.Send(request, callback);

    public void Abort(SfcRequest request) => _endpoint.Abort(request);

    private void OnConnectivityChanged(SfcConnectivityStateArgs args)
    {
        // The board is told at this state already, whereas IsConnected asks for Connected, so the
        // two need not agree at every moment.
        if (args.State == SfcConnectivityState.CommunicationEstablished)
        {
            _connectivityBoard.Trigger(typeof(ConnectivityTags.GameServer), ConnectivityState.Connected);
        }
        else if (args.State == SfcConnectivityState.Disconnected)
        {
            // Noted before the check below, because during an attempt this is the one trace of the
            // loss that ReconnectAsync can report.
            _lastLoss = args.Exception;
            if (_isReconnecting)
            {
                return;
            }

            if (ShouldReconnect(args.Exception))
            {
                ReconnectAsync();
            }
            else
            {
                TellDisconnected(args.Exception);
            }
        }
    }

    /// <summary>
    /// A loss without a cause or of a listed kind is final under every setting. With
    /// RecoverAndReconnect an IOException gives true and a DisconnectionManualException false; with
    /// another setting both give false.
    /// </summary>
    private bool ShouldReconnect(Exception? cause) =>
        _behavior.SfcErrorHandling == SfcErrorHandlingBehavior.RecoverAndReconnect
        && cause is not (null or DisconnectionManualException or DisconnectionShutdownException or DisconnectionBumpException
            or DisconnectionInternalAccountSwitchException or DisconnectionManualAccountSwitchException);

    /// <summary>Tries once. If that fails, or the new session is lost at once, whoever listens decides.</summary>
    private async void ReconnectAsync()
    {
        // Set before the first await, so it already holds when the call returns to
        // OnConnectivityChanged and a further loss cannot start a second attempt.
        _isReconnecting = true;
        try
        {
            // The others who heard of the disconnection clear away the old session first.
            await Task.Yield();
            await _connectionService.ConnectAsync();
        }
        catch (Exception error)
        {
            // An async void method has no task to carry an exception to its caller, so the failure
            // is kept here for the report below.
            _lastLoss = error;
        }

        // Cleared before the report, so that a listener who connects again from Disconnected gets
        // normal handling of the next loss.
        _isReconnecting = false;
        // Asks for the state instead of trusting that the await succeeded: a session that opened
        // and was lost at once throws nothing here, and its loss was held back by the flag.
        if (!IsConnected)
        {
            TellDisconnected(_lastLoss);
        }
    }

    private void TellDisconnected(Exception? cause)
    {
        // The board comes first, so handlers of Disconnected run after it has been triggered.
        _connectivityBoard.Trigger(typeof(ConnectivityTags.GameServer), ConnectivityState.Disconnected);
        // Null and a DisconnectionException pass unchanged. Another type, such as a
        // TimeoutException, is wrapped, because the delegate accepts no other kind.
        Disconnected?.Invoke(this, cause is null or DisconnectionException
            ? (DisconnectionException?)cause
            : new DisconnectionException(cause));
    }
}
