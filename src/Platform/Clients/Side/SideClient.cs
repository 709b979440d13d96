using System.Collections;
using OmbrelNet.Authentication;
using OmbrelNet.GameServer;

namespace OmbrelNet.Framework;

/// <summary>What the login asks of a service that has a connection of its own.</summary>
public interface ISideClient
{
    bool IsDisabled { get; }

    bool AutoConnectOnLogin { get; }

    Task ConnectAsync();
}

/// <summary>
/// A connection beside the game server's, opened with its session token. It outlives a short loss of that session, comes back once
/// by itself after an error, and never hands one account's things to the next.
/// </summary>
public abstract class SideClient : ISideClient, ITickable, IDisposable
{
    private const int Attempts = 3;

    private readonly Surroundings _around;
    private readonly string _serviceName;
    private readonly Type _connectivityTag;
    private readonly LoginWithToken _login;
    private readonly AutoConnectTask _postLoginTask;
    private long? _lastAccountId;
    private TimeSpan? _timeUntilDisconnect;
    private bool _attemptedReconnect;
    private bool _isConnecting;

    /// <param name="serviceName">By which the status switches it off.</param>
    protected SideClient(Surroundings around, ISfcEndpoint endpoint, string serviceName, Type connectivityTag)
    {
        _around = around;
        Endpoint = endpoint;
        _serviceName = serviceName;
        _connectivityTag = connectivityTag;
        _login = new LoginWithToken(around.Account, endpoint, around.Token);
        around.PostLoginTasks.Add(_postLoginTask = new AutoConnectTask(this));
        around.GameServer.Disconnected += OnGameServerDisconnected;
        endpoint.StateChanged += OnStateChanged;
    }

    public event EventHandler<Exception>? ConnectionAttemptFailed;

    public event EventHandler<Exception?>? ServerError;

    public event EventHandler? Disconnected;

    /// <summary>The connection has come back by itself after an error. What the service has told meanwhile was not heard.</summary>
    public event EventHandler? Reconnected;

    public bool IsDisabled => _around.DisabledServices.IsDisabled(_serviceName) || Address?.IsValid() != true;

    public bool IsConnected => Endpoint.State == SfcConnectivityState.Connected;

    /// <summary>Whether the service owes it a session or a reply.</summary>
    public bool IsWaiting => Endpoint.IsWaiting;

    /// <summary>How long the connection stays without the game server's session; none for not at all.</summary>
    public TimeSpan? DisconnectTimer { get; set; } = TimeSpan.FromMinutes(1);

    public bool AutoConnectOnLogin { get; set; } = true;

    public bool AutoReconnectOnError { get; set; } = true;

    protected ISfcEndpoint Endpoint { get; }

    protected abstract AddressInformation? Address { get; }

    private bool IsDown => Endpoint.State == SfcConnectivityState.Disconnected;

    /// <summary>Fails as cancelled where the service is off or there is no token.</summary>
    public async Task ConnectAsync()
    {
        _timeUntilDisconnect = null;
        if (IsDisabled && !IsDown)
        {
            Disconnect();
        }

        if (IsDisabled || !_around.Token.IsValid())
        {
            throw new TaskCanceledException();
        }

        if (_lastAccountId == null || _lastAccountId != _around.Account.Identifier)
        {
            BeginAnewFor(_around.Account.Identifier);
        }

        if (IsDown)
        {
            await TryToConnectAsync();
        }
    }

    /// <summary>Never fails: the game goes on without the service.</summary>
    public IEnumerator WaitForConnection()
    {
        if (!IsDisabled)
        {
            var connecting = ConnectAsync();
            while (!connecting.IsCompleted)
            {
                yield return null;
            }

            _ = connecting.Exception;
        }
    }

    public void Disconnect()
    {
        _timeUntilDisconnect = null;
        OnDisconnecting();
        _around.ConnectivityController.Trigger(_connectivityTag, ConnectivityState.Disconnected);
        Endpoint.Disconnect();
        OnDisconnected();
        Disconnected?.Invoke(this, EventArgs.Empty);
    }

    public void Tick(TimeSpan elapsed)
    {
        if (IsDown)
        {
            return;
        }

        // Not every login asks for this connection again: one that only moves the session to another server doesn't.
        _timeUntilDisconnect = _around.GameServer.IsConnected ? null : _timeUntilDisconnect - elapsed;
        if (_timeUntilDisconnect <= TimeSpan.Zero)
        {
            Disconnect();
            return;
        }

        Endpoint.Tick(elapsed);
        if (_around.Token.IsValid())
        {
            OnTick();
        }
    }

    public void Dispose()
    {
        _around.PostLoginTasks.CancelAndRemove(_postLoginTask);
        _around.GameServer.Disconnected -= OnGameServerDisconnected;
        Endpoint.StateChanged -= OnStateChanged;
        Endpoint.Dispose();
    }

    /// <summary>Tells the service on a new connection what it has to know.</summary>
    protected abstract Task RestoreAsync();

    /// <summary>Another account is going to use the connection.</summary>
    protected abstract void ForgetAccount();

    protected abstract void OnDisconnecting();

    protected virtual void OnDisconnected()
    {
    }

    /// <summary>Not while the session's token is too old to ask other services for anything, as it is for a moment after the machine has slept.</summary>
    protected virtual void OnTick()
    {
    }

    private void BeginAnewFor(long? accountId)
    {
        if (!IsDown)
        {
            Disconnect();
        }

        ForgetAccount();
        _lastAccountId = accountId;
    }

    private async Task TryToConnectAsync()
    {
        _isConnecting = true;
        try
        {
            for (var attempt = 1; !await TryOnceAsync(isLast: attempt == Attempts); attempt++)
            {
                Endpoint.Disconnect();
            }
        }
        catch (Exception error)
        {
            ConnectionAttemptFailed?.Invoke(this, new DisconnectionException("All attempts at connecting to the server failed.", error));
            throw;
        }
        finally
        {
            _isConnecting = false;
        }
    }

    private async Task<bool> TryOnceAsync(bool isLast)
    {
        try
        {
            await Endpoint.ConnectAsync(Address, _login.InvokeAsync);
            _around.ConnectivityController.Trigger(_connectivityTag, ConnectivityState.Connected);
            await RestoreAsync();
            return true;
        }
        catch (Exception) when (!isLast)
        {
            return false;
        }
    }

    private void OnGameServerDisconnected(object sender, DisconnectionException? cause)
    {
        _timeUntilDisconnect = DisconnectTimer;
        if (DisconnectTimer == null)
        {
            Disconnect();
        }
    }

    private void OnStateChanged(SfcProtocolStateArgs change)
    {
        _attemptedReconnect &= change.State != SfcProtocolState.Connected;
        if (change.State != SfcProtocolState.Disconnected)
        {
            return;
        }

        ServerError?.Invoke(this, change.Exception);
        if (AutoReconnectOnError && change.Exception != null && _around.GameServer.IsConnected && !_attemptedReconnect && !_isConnecting)
        {
            _attemptedReconnect = true;
            _ = ReconnectAsync();
        }
    }

    private async Task ReconnectAsync()
    {
        // The endpoint has yet to finish with the old connection.
        await Task.Yield();
        await ConnectAsync().ConfigureAwait(ConfigureAwaitOptions.SuppressThrowing | ConfigureAwaitOptions.ContinueOnCapturedContext);
        if (IsConnected)
        {
            Reconnected?.Invoke(this, EventArgs.Empty);
        }
    }

    /// <summary>The services that every such client needs.</summary>
    protected sealed record Surroundings(
        IAccountInformation Account,
        PostLoginTasks PostLoginTasks,
        IConnectivityController ConnectivityController,
        IDisabledServices DisabledServices,
        IGameServer GameServer,
        ISfcToken Token);

    private sealed class AutoConnectTask(SideClient client) : Utilities.Task
    {
        protected override IEnumerator RunImpl()
        {
            if (client.AutoConnectOnLogin)
            {
                yield return client.WaitForConnection();
            }
        }
    }
}
