using OmbrelNet.Presence;

namespace Social.Presence;

/// <summary>
/// Shows the player as online for as long as the connection stands, and chooses whom it follows. The connection is made after every
/// login, and twice in a row after it has ended.
/// </summary>
public sealed class PresenceManager : IDisposable
{
    public const int MaxReconnectionAttempts = 3;

    private readonly ISocialServicesMediator _services = SocialManager.Services;
    private readonly PresenceClient _client = SocialManager.Services.GetPresenceClientService();
    private readonly SocialManager _socialManager;
    private readonly PresenceModel _model;
    private readonly ConnectPresenceClientTask _connectPresenceTask;
    private int _reconnectionAttempts;

    public PresenceManager(SocialManager socialManager)
    {
        (_socialManager, _model) = (socialManager, socialManager.GetModel<PresenceModel>());
        _connectPresenceTask = new ConnectPresenceClientTask(_client, OnConnectDone);
        _services.AddPresenceStatusChangedListener(OnStatusChanged);
        _services.AddPresenceDisconnectedListener(OnDisconnected);
        _services.AddBootstrapSuccessListener(OnBootstrapDone);
        _client.AutoConnectOnLogin = false;

        // The client outlives a restart of the game, and would not tell again what it has told before.
        _client.ClearWatchedUsers();
    }

    public void Connect()
    {
        if (!_client.IsDisabled && !_connectPresenceTask.IsRunning)
        {
            _socialManager.StartTask(_connectPresenceTask);
        }
    }

    public void SetStatus(PresenceState state) => _services.SetPresenceStatus(state);

    /// <summary>Follows these too.</summary>
    public void GetAndSubscribeToAdditive(IEnumerable<long> accountIds)
    {
        foreach (var accountId in accountIds)
        {
            _model.TryAddToWatchList(accountId);
        }

        _client.WatchUsers([.. _model.WatchedPlayers.Keys]);
    }

    public void Dispose()
    {
        _services.RemovePresenceStatusChangedListener(OnStatusChanged);
        _services.RemovePresenceDisconnectedListener(OnDisconnected);
        _services.RemoveBootstrapSuccessListener(OnBootstrapDone);
    }

    private void OnBootstrapDone(object? sender, EventArgs args) => Connect();

    /// <summary>The first connection for an account has emptied the client's list.</summary>
    private void OnConnectDone(bool success)
    {
        if (success)
        {
            _reconnectionAttempts = 0;
            SetStatus(PresenceState.Online);
            GetAndSubscribeToAdditive([]);
        }
    }

    private void OnDisconnected(object? sender, EventArgs args)
    {
        if (++_reconnectionAttempts < MaxReconnectionAttempts)
        {
            Connect();
        }
    }

    private void OnStatusChanged(PresenceClient client, IReadOnlyList<PresenceStatus> changed) => _model.OnPresenceStatusChanged(changed);
}
