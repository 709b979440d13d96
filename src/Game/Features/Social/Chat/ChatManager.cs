using System.Collections;
using Ombrel.Tasks;
using OmbrelNet.Chat;
using Social.GamerId;

namespace Social.Chat;

/// <summary>Drives the chat's client, and files what comes of it into the channels. A channel that isn't known is passed over.</summary>
public sealed class ChatManager : IDisposable
{
    private readonly ChatClient _client = SocialManager.Services.GetChatClient();
    private readonly SocialManager _socialManager;
    private readonly ChatModel _model;
    private readonly SideConnection _connection;

    public ChatManager(SocialManager socialManager)
    {
        (_socialManager, _model) = (socialManager, socialManager.GetModel<ChatModel>());
        _connection = new SideConnection(_client, socialManager.GetEventBus<ChatEventBus>().OnConnected.Invoke);
        _client.ChatMessageReceived += MessageReceived;

        // The client outlives a restart of the game; the sources of its tokens don't.
        _client.ClearChannels();
    }

    public bool IsConnecting => _connection.IsConnecting;

    public void Connect() => _connection.Connect();

    public bool IsConnected() => _client.IsConnected;

    public void JoinChannel(ChatTokenFetchFunction fetchFunction, Action<TaskResult<string>> callback) =>
        Run(result => _client.JoinChannel(fetchFunction, result), callback);

    public void LeaveChannels() => _client.ClearChannels();

    public void SendMessage(string channelId, string message, Action<TaskResult<ChatMessage>> callback)
    {
        if (_model.GetChannel(channelId) is { } channel)
        {
            Run(result => Send(channel, message, result), callback);
        }
    }

    public void GetNextChatLogPage(string channelId, Action<TaskResult<ChatLogPage>>? callback)
    {
        if (_model.GetChannel(channelId) is { } channel)
        {
            Run(result => GetChatLog(channel, result), callback);
        }
    }

    /// <summary>Only a few in a minute go out. The player is thanked for the others too.</summary>
    public void ReportMessage(string channelId, ReportMessageRequest request, Action<bool> callback)
    {
        if (_model.GetChannel(channelId) == null || !_model.Reports.TryReport(SocialUtil.Now))
        {
            callback(false);
            return;
        }

        Run<bool>(result => _client.ReportMessage(channelId, request, result), result => callback(result.Error == null));
    }

    public void ShowReportConfirmation() => _socialManager.Navigation.ShowConfirmationPopup(new()
    {
        TitleLocalizationKey = "global_guild_reportconfirmation_title",
        MessageLocalizationKey = "global_guild_reportconfirmation_message",
        ButtonLocalizationKey = "global_ok",
    });

    public void Dispose()
    {
        _connection.Dispose();
        _client.ChatMessageReceived -= MessageReceived;
    }

    private static void Run<T>(Func<TaskResult<T>, IEnumerator> work, Action<TaskResult<T>>? callback)
    {
        SocialManager.Services.StartRoutine(WorkAndCallBack());

        IEnumerator WorkAndCallBack()
        {
            var result = new TaskResult<T>();
            yield return work(result);
            callback?.Invoke(result);
        }
    }

    private IEnumerator Send(ChannelModel channel, string message, TaskResult<ChatMessage> result)
    {
        yield return _client.SendMessage(channel.Id, message, result);
        if (result.Result is { } sent)
        {
            channel.AddMessage(sent, MessageState.Received);
        }
    }

    private IEnumerator GetChatLog(ChannelModel channel, TaskResult<ChatLogPage> result)
    {
        yield return _client.GetChatLog(channel.Id, channel.LastRetrievedPage, result);
        if (result.Result is { } page)
        {
            channel.AddPage(page);
            yield return AskForNames(channel.GetAllPlayers()).Run();
        }
    }

    private GetGamerIdsTask AskForNames(IEnumerable<PlayerInfo> players) =>
        new(_socialManager.GetModel<GamerIdModel>(), [.. players.Select(player => player.AccountId)], callback: null, forceGet: false);

    private void MessageReceived(string channelId, ChatMessage message)
    {
        if (message.Content is MessageBlocked blocked)
        {
            _model.GetChannel(channelId)?.RefuseMessage(blocked.MessageId);
            return;
        }

        _model.GetChannel(channelId)?.AddMessage(message, MessageState.Approved);
        if (ChatUtility.GetSubject(message) is { GamerInfo: null } stranger)
        {
            _socialManager.StartTask(AskForNames([stranger]));
        }
    }
}
