/*
 * Connects the chat client, starts the tasks that join, send, fetch and report, and passes what
 * the services announce to ChatModel and ChatEventBus. The constructor subscribes to the services
 * and the client, and Dispose takes the same handlers off again. A finished bootstrap leads to
 * Connect, whose task ends in OnConnectDone, which raises OnConnected. Calls that name a channel
 * look it up in the model first and do nothing if it isn't there.
 */
using Ombrel.Tasks;
using OmbrelNet.Chat;
using Social.GamerId;

namespace Social.Chat;

/// <summary>
/// Keeps the chat connected: after every login, and twice in a row after it has ended. What comes of it is filed into the channels;
/// one that isn't known is passed over. Whoever has joined one hears when it has to be joined again.
/// </summary>
public sealed class ChatManager : IDisposable
{
    public const int MaxReconnectionAttempts = 3;

    private readonly ISocialServicesMediator _services = SocialManager.Services;
    private readonly ChatClient _client = SocialManager.Services.GetChatClientService();
    private readonly SocialManager _socialManager;
    private readonly ChatModel _model;
    private readonly ChatEventBus _events;
    private readonly GamerIdModel _gamerIdModel;
    /// <summary>
    /// One instance serves all connection attempts, so its IsRunning tells whether an attempt is
    /// under way.
    /// </summary>
    private readonly ConnectChatClientTask _connectChatTask;
    /// <summary>
    /// Disconnections since the last successful connection, not attempts made.
    /// </summary>
    private int _reconnectionAttempts;

    public ChatManager(SocialManager socialManager)
    {
        _socialManager = socialManager;
        _model = socialManager.GetModel<ChatModel>();
        _gamerIdModel = socialManager.GetModel<GamerIdModel>();
        _events = socialManager.GetEventBus<ChatEventBus>();
        _connectChatTask = new ConnectChatClientTask(_client, OnConnectDone);
        _services.AddChatMessageReceivedListener(MessageReceived);
        _services.AddChatDisconnectedListener(OnDisconnected);
        _services.AddBootstrapSuccessListener(OnBootstrapDone);
        _client.Reconnected += OnReconnected;
        _client.ChannelDeactivated += OnChannelDeactivated;
        // The connection is started by OnBootstrapDone instead, through the task that reports back
        // to OnConnectDone.
        _client.AutoConnectOnLogin = false;

        // The client outlives a restart of the game; the sources of its tokens don't.
        _client.ClearChannels();
    }

    public void Connect()
    {
        // A call during a running attempt is dropped, not queued; bootstrap and a disconnection
        // may both ask at nearly the same time.
        if (!_client.IsDisabled && !_connectChatTask.IsRunning)
        {
            _socialManager.StartTask(_connectChatTask);
        }
    }

    public bool IsConnected() => _services.IsChatConnected();

    public void JoinChannel(ChatTokenFetchFunction fetchFunction, Action<TaskResult<string>> callback) =>
        _socialManager.StartTask(new JoinChannelTask(_client, fetchFunction, callback));

    public void LeaveChannels() => _client.ClearChannels();

    public void SendMessage(string channelId, string message, Action<TaskResult<ChatMessage>> callback)
    {
        // For an unknown channel no task starts, so the callback is never invoked; a caller can't
        // count on an answer. The two methods below behave alike.
        if (_model.GetChannel(channelId) is { } channel)
        {
            _socialManager.StartTask(new SendMessageTask(_client, channel, message, callback));
        }
    }

    public void GetNextChatLogPage(string channelId, Action<TaskResult<ChatLogPage>>? callback)
    {
        if (_model.GetChannel(channelId) is { } channel)
        {
            _socialManager.StartTask(new GetChatLogTask(_client, channel, _gamerIdModel, callback));
        }
    }

    public void ReportMessage(string channelId, ReportMessageRequest request, Action<bool> callback)
    {
        if (_model.GetChannel(channelId) is { } channel)
        {
            // The task gets the model's one ReportWindow, so reports from all channels share it.
            _socialManager.StartTask(new ReportChatMessageTask(_client, _model.Reports, channel, request, callback));
        }
    }

    public void ShowReportConfirmation(bool hasArrived) => _socialManager.Navigation.ShowReportConfirmation(hasArrived);

    public void Dispose()
    {
        // These must name the same methods as the constructor did. The client outlives this
        // object, and a handler left behind would keep it reachable and still be called.
        _services.RemoveChatMessageReceivedListener(MessageReceived);
        _services.RemoveChatDisconnectedListener(OnDisconnected);
        _services.RemoveBootstrapSuccessListener(OnBootstrapDone);
        _client.Reconnected -= OnReconnected;
        _client.ChannelDeactivated -= OnChannelDeactivated;
    }

    private void OnBootstrapDone(object? sender, EventArgs args) => Connect();

    private void OnConnectDone(bool success)
    {
        // A failure raises no event and leaves the counter as it is; nothing is retried from here.
        if (success)
        {
            _reconnectionAttempts = 0;
            _events.OnConnected.Invoke();
        }
    }

    /// <summary>
    /// The client can also come back by itself. That counts as a full success: the counter restarts
    /// and listeners of OnConnected are told.
    /// </summary>
    private void OnReconnected(object? sender, EventArgs args) => OnConnectDone(success: true);

    private void OnChannelDeactivated(string channelId) => _events.OnChannelDeactivated.Invoke(channelId);

    private void OnDisconnected(object? sender, EventArgs args)
    {
        // The counter rises before the comparison: the first and second disconnection give 1 and 2
        // and connect again, the third gives 3 and doesn't. Only a success sets it back to 0.
        if (++_reconnectionAttempts < MaxReconnectionAttempts)
        {
            Connect();
        }
    }

    private void MessageReceived(string channelId, ChatMessage message)
    {
        // A blocked notice is no message of its own: it marks an earlier one as refused by its id,
        // and must return before it would be added to the channel.
        if (message.Content is MessageBlocked blocked)
        {
            _model.GetChannel(channelId)?.RefuseMessage(blocked.MessageId);
            return;
        }

        _model.GetChannel(channelId)?.AddMessage(message, MessageState.Approved);
        // The name is needed to show the message, so it is requested for a subject that has none
        // yet. Content without a subject yields null, which doesn't match the pattern.
        if (ChatUtility.GetSubject(message) is { GamerInfo: null } stranger)
        {
            _socialManager.StartTask(new GetGamerIdsTask(_gamerIdModel, [stranger.AccountId], callback: null, forceGet: false));
        }
    }
}
