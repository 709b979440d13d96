namespace Social.Notification;

/// <summary>Hands each push message to those who listen for its kind.</summary>
public sealed class NotificationProvider : IDisposable
{
    private readonly Dictionary<Type, Delegate?> _listeners = [];
    private readonly SocialManager _socialManager;

    public NotificationProvider(SocialManager socialManager)
    {
        _socialManager = socialManager;
        SocialManager.Services.AddBootstrapPostLoginListener(OnLogin);
    }

    public void RegisterListener<T>(Action<T> callback) where T : Message =>
        _listeners[typeof(T)] = Delegate.Combine(_listeners.GetValueOrDefault(typeof(T)), callback);

    public void UnregisterListener<T>(Action<T> callback) where T : Message =>
        _listeners[typeof(T)] = Delegate.Remove(_listeners.GetValueOrDefault(typeof(T)), callback);

    /// <summary>What is of an unknown kind, or has no listener, is dropped.</summary>
    public void OnMessageReceived(IReadOnlyDictionary<string, string> data)
    {
        if (Message.FromData(data) is { } message)
        {
            _listeners.GetValueOrDefault(message.GetType())?.DynamicInvoke(message);
        }
    }

    /// <summary>Asks anew which topics are the player's, as after a change of guild.</summary>
    public void UpdateConfiguration() => _socialManager.StartTask(new FetchConfigTask(_socialManager.GetManager<FirebaseManager>()));

    public void Dispose() => SocialManager.Services.RemoveBootstrapPostLoginListener(OnLogin);

    private void OnLogin(object? sender, EventArgs arguments) => UpdateConfiguration();
}
