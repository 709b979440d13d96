using Kelvar;
using OmbrelNet.Framework;
using OmbrelNet.GameServer;

namespace Social.Notification;

/// <summary>Receives the push messages that are for the player, or for a topic that the player follows.</summary>
public sealed class FirebaseManager : IDisposable
{
    private readonly IGameServer _gameServer;
    private readonly SfcServerEventCallback<PushMessageEvent> _callback;
    private HashSet<string> _topics = [];

    public FirebaseManager(IGameServer gameServer, Action<IReadOnlyDictionary<string, string>> onMessage)
    {
        _gameServer = gameServer;
        _callback = push =>
        {
            if (push.Topic == null || _topics.Contains(push.Topic))
            {
                onMessage(push.Data);
            }
        };
        gameServer.RegisterEventCallback(_callback);
    }

    /// <summary>Follows these, and no others any more.</summary>
    public void UpdateSubscriptions(IEnumerable<string> topics) => _topics = [.. topics];

    public void Dispose() => _gameServer.UnregisterEventCallback(_callback);
}
