/*
 * Keeps the player in the chat channel of his guild and registers the controllers of the chat's
 * views. Initialize has to run first, as it fills the fields that the handlers read. A new guild,
 * a made connection and a deactivated channel lead to JoinGuildChat, which has a token fetched by
 * GetGuildChannelToken and gets the outcome in OnJoin. They share GuildChannelId in the chat
 * model: null means that no channel is joined, and a successful join sets it.
 */
using System.Collections;
using Kelvar.Core;
using Ombrel.Tasks;
using OmbrelNet.Chat;
using OmbrelNet.WebServices;

namespace Social.Chat;

/// <summary>
/// Joins the channel of the player's guild whenever the chat connects, the guild is another or the service has put the player out of it.
/// What fails is tried again each time the guild is read.
/// </summary>
public sealed class GuildChatConnector(IChatNavigation navigation, IChatGuidelines guidelines) : IConnector
{
    private readonly BusConnections _connections = new();
    private readonly GuildChatViewEventBus _views = new();
    private SocialManager _socialManager = null!;
    private ChatManager _manager = null!;
    private GuildModel _guildModel = null!;
    private ChatModel _chatModel = null!;
    private ChatEventBus _events = null!;
    /// <summary>
    /// The guild that OnNewGuild has last seen, null for none. Comparing with it tells another
    /// guild from the same one read again.
    /// </summary>
    private long? _guildId;
    /// <summary>
    /// Read by the token coroutine, which may still be waiting for its answer when Dispose has run.
    /// </summary>
    private bool _isDisposed;

    public void Initialize(SocialManager socialManager)
    {
        socialManager.AddModuleDependency(typeof(ChatModule));
        (_socialManager, _manager) = (socialManager, socialManager.GetManager<ChatManager>());
        (_guildModel, _chatModel) = (socialManager.GetModel<GuildModel>(), socialManager.GetModel<ChatModel>());
        _events = socialManager.GetEventBus<ChatEventBus>();
        _guildModel.OnNewGuild += OnNewGuild;
        // Has to come before the controllers, whose constructors fetch this bus from the manager.
        socialManager.RegisterEventBus(_views);
        socialManager.RegisterController(new GuildChatController(socialManager, navigation, guidelines));
        socialManager.RegisterController(new GuildChatDisabledController(socialManager, navigation));
        socialManager.RegisterController(new ReportChatMessageController(socialManager, navigation));
        socialManager.RegisterController(new MutePlayerController(socialManager, navigation));
        _connections.Connect(_views.ShowChatView, Open);
        _connections.Connect(_events.OnConnected, OnConnected);
        _connections.Connect(_events.OnChannelDeactivated, OnChannelDeactivated);
        _connections.Connect(socialManager.GetEventBus<GuildEventBus>().GuildRefreshed, ConnectIfLost);
    }

    public void Dispose()
    {
        _isDisposed = true;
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
        // A known channel doesn't prove a live connection, so a lost one is made again while the
        // old messages are already on view.
        ConnectIfLost();
    }

    private void ConnectIfLost()
    {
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
        // Going from guild 5 to guild 8 clears the channel and leaves the old ones; reading 8
        // again skips this. Going from 8 to none does the same, but announces no lost channel.
        if (_guildId != _guildModel.GuildInfo?.Id)
        {
            (_guildId, _chatModel.GuildChannelId) = (_guildModel.GuildInfo?.Id, null);
            _manager.LeaveChannels();
            _events.OnMessageAdded.Invoke();
            if (_guildId != null)
            {
                // Another device may have moved the player on while he is reading.
                _events.OnGuildChannelLost.Invoke();
            }
        }

        // A join that failed has left the id null, so the next reading tries again. Without a
        // connection nothing is asked here, since OnConnected joins later.
        if (_chatModel.GuildChannelId == null && _manager.IsConnected())
        {
            JoinGuildChat();
        }
    }

    private void OnChannelDeactivated(string channelId)
    {
        if (_chatModel.GuildChannelId == channelId)
        {
            // Cleared before joining: if that fails, OnJoin finds null and announces the loss.
            _chatModel.GuildChannelId = null;
            JoinGuildChat();
        }
    }

    private void JoinGuildChat()
    {
        if (_guildModel.GuildInfo?.Id is { } guildId)
        {
            _manager.JoinChannel(GetGuildChannelToken, joined => OnJoin(joined, guildId));
        }
    }

    private IEnumerator GetGuildChannelToken(TaskResult<ChatToken> result)
    {
        var request = new GetGuildChatChannelRequest();
        yield return request.Send();

        // The chat asks by itself when a token runs out, also while another account takes this one's place.
        if (!_isDisposed && request is { Continue: true, Payload.Data.ChannelInfo: { ChannelId: { } id, AccessToken: { } key } info })
        {
            result.Result = new ChatToken(id, key, info.CanWrite, DateTimeOffset.FromUnixTimeMilliseconds(info.ExpirationTimestamp));
            // Added before the coroutine ends, so that OnJoin can find the channel by its id.
            _chatModel.AddChannel(new GuildChannelModel(id, _guildModel));
        }
        else
        {
            // A request without an error of its own still ends as a failure, for instance when the
            // channel data is incomplete.
            result.Error = request.Error ?? new InvalidChatChannelAccessException(_chatModel.GuildChannelId);
        }
    }

    /// <param name="guildId">Where the player was when he asked to be let in. He may be elsewhere by now.</param>
    private void OnJoin(TaskResult<string> joined, long guildId)
    {
        // An answer for guild 5 that comes when the player is in 8 is dropped, or the channel of 5
        // would pass for that of 8.
        if (guildId != _guildModel.GuildInfo?.Id)
        {
            return;
        }

        if (joined is { Error: null, Result: { } id })
        {
            _chatModel.GuildChannelId = id;
            _chatModel.GetChannel(id)?.RewindHistory();
            _manager.GetNextChatLogPage(id, callback: null);
            _events.OnChannelJoined.Invoke();
        }
        else if (_chatModel.GuildChannelId == null)
        {
            _events.OnGuildChannelLost.Invoke();
        }
    }
}
