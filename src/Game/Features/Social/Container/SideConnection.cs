/*
 * Connects a client each time the bootstrap reports success and again when the client reports a
 * disconnect, through one reused task that SocialManager runs. The constructor subscribes through
 * SocialManager.Services, so that has to be set before.
 */
using OmbrelNet.Framework;

namespace Social;

/// <summary>Keeps a client of chat or presence connected: after every login, and twice in a row after it has ended.</summary>
public sealed class SideConnection : IDisposable
{
    public const int MaxReconnectionAttempts = 3;

    private readonly SideClient _client;
    private readonly ConnectClientTask _connectTask;
    private readonly Action _onConnected;
    private int _reconnectionAttempts;

    public SideConnection(SideClient client, Action onConnected)
    {
        (_client, _onConnected) = (client, onConnected);
        _connectTask = new ConnectClientTask(client, OnConnectDone);
        client.AutoConnectOnLogin = false;
        client.Disconnected += OnDisconnected;
        SocialManager.Services.AddBootstrapSuccessListener(OnBootstrapDone);
    }

    public bool IsConnecting => _connectTask.IsRunning;

    public void Connect()
    {
        // Bootstrap and disconnect both lead here, so a task that is still running is not started
        // a second time.
        if (!_client.IsDisabled && !IsConnecting)
        {
            SocialManager.Instance.StartTask(_connectTask);
        }
    }

    public void Dispose()
    {
        _client.Disconnected -= OnDisconnected;
        SocialManager.Services.RemoveBootstrapSuccessListener(OnBootstrapDone);
    }

    private void OnBootstrapDone(object? sender, EventArgs args) => Connect();

    private void OnConnectDone(bool success)
    {
        if (success)
        {
            // Only a success resets the count; a failed attempt leaves it as it is.
            _reconnectionAttempts = 0;
            _onConnected();
        }
    }

    private void OnDisconnected(object? sender, EventArgs args)
    {
        // Counts first: drops 1 and 2 connect again, drop 3 fails 3 < 3 and waits for the next
        // bootstrap.
        if (++_reconnectionAttempts < MaxReconnectionAttempts)
        {
            Connect();
        }
    }
}
