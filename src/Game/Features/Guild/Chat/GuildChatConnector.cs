using System.Collections;
using Kelvar.Core;
using Ombrel.Tasks;
using OmbrelNet.Chat;
using OmbrelNet.WebServices;

namespace Social.Chat;

/// <summary>Joins the channel of the player's guild whenever the chat connects or the guild is another.</summary>
public sealed class GuildChatConnector(IChatNavigation navigation, IChatGuidelines guidelines) : IConnector
{
    private readonly BusConnections _connections = new();
    private readonly GuildChatViewEventBus _views = new();
    private SocialManager _socialManager = null!;
    private ChatManager _manager = null!;
    private GuildModel _guildModel = null!;
    private ChatModel _chatModel = null!;
    private long? _guildId;

    public void Initialize(SocialManager socialManager)
    {
        socialManager.AddModuleDependency(typeof(ChatModule));
        (_socialManager, _manager) = (socialManager, socialManager.GetManager<ChatManager>());
        (_guildModel, _chatModel) = (socialManager.GetModel<GuildModel>(), socialManager.GetModel<ChatModel>());
        _guildModel.OnNewGuild += OnNewGuild;
        socialManager.RegisterEventBus(_views);
        socialManager.RegisterController(new GuildChatController(socialManager, navigation, guidelines));
        socialManager.RegisterController(new GuildChatDisabledController(socialManager, navigation));
        socialManager.RegisterController(new ReportChatMessageController(socialManager, navigation));
        socialManager.RegisterController(new MutePlayerController(socialManager, navigation));
        _connections.Connect(_views.ShowChatView, Open);
        _connections.Connect(socialManager.GetEventBus<ChatEventBus>().OnConnected, OnConnected);
    }

    public void Dispose()
    {
        _guildModel.OnNewGuild -= OnNewGuild;
        _connections.Dispose();
    }

    private void Open()
    {
        if (_guildModel.GuildInfo is not { } guild || _chatModel.GetChannel(_chatModel.GuildChannelId) is not { } channel)
        {
            _views.ShowDisabledView.Invoke();
            return;
        }

        _socialManager.GetManager<GuildManager>().RefreshMembers(guild);
        _views.ShowConnectedView.Invoke(channel);
        if (!_manager.IsConnected())
        {
            _manager.Connect();
        }
    }

    private void OnConnected()
    {
        JoinGuildChat();
        _chatModel.InitMutedPlayersCache();
    }

    /// <summary>Is also told when the same guild has only been read anew.</summary>
    private void OnNewGuild()
    {
        if (_guildId != _guildModel.GuildInfo?.Id)
        {
            (_guildId, _chatModel.GuildChannelId) = (_guildModel.GuildInfo?.Id, null);
            _manager.LeaveChannels();
            _socialManager.GetEventBus<ChatEventBus>().OnMessageAdded.Invoke();
        }

        if (_chatModel.GuildChannelId == null && _manager.IsConnected())
        {
            JoinGuildChat();
        }
    }

    private void JoinGuildChat()
    {
        if (_guildModel.IsGuilded)
        {
            _manager.JoinChannel(GetGuildChannelToken, OnJoin);
        }
    }

    private IEnumerator GetGuildChannelToken(TaskResult<ChatToken> result)
    {
        var request = new GetGuildChatChannelRequest();
        yield return request.Send();
        if (request is { Continue: true, Payload.Data.ChannelInfo: { ChannelId: { } id, AccessToken: { } key } info })
        {
            result.Result = new ChatToken(id, key, info.CanWrite, DateTimeOffset.FromUnixTimeMilliseconds(info.ExpirationTimestamp));
            _chatModel.AddChannel(new GuildChannelModel(id, _guildModel));
        }
        else
        {
            result.Error = request.Error ?? new InvalidChatChannelAccessException(_chatModel.GuildChannelId);
        }
    }

    private void OnJoin(TaskResult<string> joined)
    {
        if (joined is { Error: null, Result: { } id } && _guildModel.IsGuilded)
        {
            _chatModel.GuildChannelId = id;
            _chatModel.GetChannel(id)?.RewindHistory();
            _manager.GetNextChatLogPage(id, callback: null);
            _socialManager.GetEventBus<ChatEventBus>().OnChannelJoined.Invoke();
        }
    }
}
