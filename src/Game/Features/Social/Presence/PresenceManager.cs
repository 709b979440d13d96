using OmbrelNet.Presence;

namespace Social.Presence;

public sealed class PresenceModule : IModule
{
    public void Create(SocialManager socialManager)
    {
        socialManager.RegisterModel(new PresenceModel());
        socialManager.RegisterManager(new PresenceManager(socialManager));
    }
}

/// <summary>Shows the player as online for as long as the connection stands, and chooses whom it follows.</summary>
public sealed class PresenceManager : IDisposable
{
    private readonly PresenceClient _client = SocialManager.Services.GetPresenceClient();
    private readonly PresenceModel _model;
    private readonly SideConnection _connection;

    public PresenceManager(SocialManager socialManager)
    {
        _model = socialManager.GetModel<PresenceModel>();
        _connection = new SideConnection(_client, OnConnected);
        _client.PresenceStatusChanged += OnStatusChanged;

        // The client outlives a restart of the game, and would not tell again what it has told before.
        _client.ClearWatchedUsers();
    }

    public void SetStatus(PresenceState state) => _client.Status = state.ToString();

    /// <summary>Follows these too.</summary>
    public void GetAndSubscribeToAdditive(IEnumerable<long> accountIds)
    {
        foreach (var accountId in accountIds)
        {
            _model.TryAddToWatchList(accountId);
        }

        _client.WatchUsers([.. _model.WatchedPlayers.Keys]);
    }

    public void UnsubscribeFrom(IReadOnlyList<long> accountIds) => _client.UnwatchUsers(accountIds);

    public void Dispose()
    {
        _connection.Dispose();
        _client.PresenceStatusChanged -= OnStatusChanged;
    }

    /// <summary>The first connection for an account has emptied the client's list.</summary>
    private void OnConnected()
    {
        SetStatus(PresenceState.Online);
        GetAndSubscribeToAdditive([]);
    }

    private void OnStatusChanged(PresenceClient client, IReadOnlyList<PresenceStatus> changed) => _model.OnPresenceStatusChanged(changed);
}
