using Ombrel.Support;

namespace OmbrelNet.Framework.Implementation;

[Service(typeof(ISfcConnectionController))]
public sealed class SfcConnectionController : ISfcConnectionController, IDisposable
{
    private readonly Lock _lock = new();
    private readonly ISfcConnectivityUpdater _connectivity;
    private readonly ISfcLimiterManager _limiterManager;
    private readonly ISfcProtocolDecorator _protocol;
    private Task? _connect;

    [Inject]
    public SfcConnectionController(
        ISfcConnectivityUpdater connectivity, ISfcLimiterManager limiterManager, ISfcProtocolDecorator protocol)
    {
        _connectivity = connectivity;
        _limiterManager = limiterManager;
        _protocol = protocol;
        _protocol.StateChanged += OnStateChanged;
        _protocol.RegisterEventCallback<BumpResponse>(OnBump);
        _protocol.RegisterEventCallback<KickResponse>(OnKick);
    }

    public Task ConnectAsync(string hostname, int port, bool secure, Func<Task> authenticate)
    {
        ArgumentException.ThrowIfNullOrEmpty(hostname);
        ArgumentOutOfRangeException.ThrowIfLessThan(port, 1);
        ArgumentOutOfRangeException.ThrowIfGreaterThan(port, ushort.MaxValue);
        ArgumentNullException.ThrowIfNull(authenticate);
        lock (_lock)
        {
            return _connect is { IsCompleted: false } running ? running : _connect = OpenAsync(hostname, port, secure, authenticate);
        }
    }

    public void Disconnect(Exception? exception) => _protocol.Disconnect(exception);

    public void Dispose()
    {
        _protocol.StateChanged -= OnStateChanged;
        _protocol.UnregisterEventCallback<BumpResponse>(OnBump);
        _protocol.UnregisterEventCallback<KickResponse>(OnKick);
        Disconnect(new DisconnectionShutdownException());
    }

    private async Task OpenAsync(string hostname, int port, bool secure, Func<Task> authenticate)
    {
        try
        {
            await _protocol.ConnectAsync(hostname, port, secure);
            await authenticate();
            await _limiterManager.InitializeAsync();
            if (_protocol.State != SfcProtocolState.Connected)
            {
                throw new DisconnectionException("The session ended while it was being set up.");
            }

            _connectivity.Set(SfcConnectivityState.Connected, null);
        }
        catch (Exception error)
        {
            _protocol.Disconnect(error);
            throw;
        }
    }

    private void OnStateChanged(SfcProtocolStateArgs args) => _connectivity.Set(
        args.State switch
        {
            SfcProtocolState.Disconnected or SfcProtocolState.Zombie => SfcConnectivityState.Disconnected,
            SfcProtocolState.Connecting or SfcProtocolState.AwaitingSalt => SfcConnectivityState.Connecting,
            SfcProtocolState.Connected => SfcConnectivityState.CommunicationEstablished,
            _ => throw new ArgumentOutOfRangeException(nameof(args)),
        },
        args.Exception);

    private void OnBump(BumpResponse bump) => Disconnect(new DisconnectionBumpException());

    private void OnKick(KickResponse kick) => Disconnect(new DisconnectionKickException());
}
