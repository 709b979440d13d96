/*
 * Shows one channel in the chat panel and sends what the player writes. ShowConnectedView leads to
 * OnOpenView, which subscribes to the channel, and the navigation then calls OnCreateUi with the
 * panel's bindings. From there on changes rebuild the list, while a newest message is added
 * singly. Texts that couldn't be sent wait in the channel's Unsent queue until the panel takes
 * them back. OnCloseView undoes the subscriptions and clears both fields.
 */
using Kelvar.Core;
using Ombrel.Tasks;
using OmbrelNet.Chat;

namespace Social.Chat;

/// <summary>Keeps the chat's panel and the guild's channel together while it is shown.</summary>
public sealed class GuildChatController : IDisposable
{
    private readonly BusConnections _connections = new();
    private readonly GuildChatViewEventBus _views;
    private readonly ChatManager _manager;
    private readonly ChatModel _model;
    private readonly IChatNavigation _navigation;
    private readonly IChatGuidelines _guidelines;
    private ChannelModel? _channel;
    /// <summary>
    /// Null until the panel is created and after it is closed. Where it is set, the code relies on
    /// _channel being set too.
    /// </summary>
    private ChatBindings? _bindings;

    /// <summary>For whom the player has last been writing.</summary>
    private string? _addressee;

    public GuildChatController(SocialManager socialManager, IChatNavigation navigation, IChatGuidelines guidelines)
    {
        _manager = socialManager.GetManager<ChatManager>();
        _model = socialManager.GetModel<ChatModel>();
        _navigation = navigation;
        _guidelines = guidelines;
        _views = socialManager.GetEventBus<GuildChatViewEventBus>();
        _connections.Connect(_views.ShowConnectedView, OnOpenView);
        _connections.Connect(_views.HideConnectedView, OnCloseView);
        _connections.Connect(socialManager.GetEventBus<ChatEventBus>().OnGuildChannelLost, OnChannelLost);
        _model.OnChanged += SetChatMessageList;
    }

    public void Dispose()
    {
        _connections.Dispose();
        _model.OnChanged -= SetChatMessageList;
    }

    private void OnOpenView(ChannelModel channel)
    {
        // Opening twice without this would leave handlers on the former channel, or put them twice
        // on the same one.
        OnCloseView();
        _channel = channel;
        channel.OnMessageAdded += OnMessageAdded;
        channel.OnChanged += SetChatMessageList;
        _navigation.ShowGuildChatView(bindings => OnCreateUi(bindings, channel));
    }

    private void OnCloseView()
    {
        _channel?.OnMessageAdded -= OnMessageAdded;
        _channel?.OnChanged -= SetChatMessageList;
        _bindings?.Close();
        (_channel, _bindings) = (null, null);
    }

    /// <summary>A chat in which nothing arrives any more makes way for the offer to connect.</summary>
    private void OnChannelLost()
    {
        if (_bindings != null)
        {
            // Closed first, then the connector decides afresh which view fits.
            OnCloseView();
            _views.ShowChatView.Invoke();
        }
    }

    private ChatParameters OnCreateUi(ChatBindings bindings, ChannelModel channel)
    {
        // Set before the calls below, because SetChatMessageList and GiveBackUnsent do nothing
        // without it.
        _bindings = bindings;
        bindings.ShowMoreLogsSpinner(false);
        bindings.ShowScrollDownButton(false);
        bindings.ShowWarning(SocialUtil.AreAgeGatesOff ? null : Localization.Get(ChatLocalizationKey.CoppaWarning));
        bindings.ShowGuidelines(SocialUtil.AreAgeGatesOff && _guidelines.NeedsGuidelinesAgreement());
        // Follows ShowGuidelines, since a player's message in the list hides the guidelines again.
        SetChatMessageList();
        if (_addressee != channel.Id)
        {
            // What was meant for the last guild isn't for this one to read.
            _addressee = channel.Id;
            bindings.ClearText();
        }

        // Follows ClearText, which would otherwise wipe the text just given back.
        GiveBackUnsent();
        return new ChatParameters
        {
            OpenGuidelines = _navigation.ShowChatGuidelines,
            OnAgree = OnAgree,
            OnSendMessage = OnSendMessage,
            OnMoreLogs = OnMoreLogs,
            OnScrollDown = bindings.ScrollDown,
            OnReport = message => _views.ShowReportView.Invoke(channel, message),
            OnMute = player => _views.ShowMuteView.Invoke(player, true),
            OnUnmute = player => _views.ShowMuteView.Invoke(player, false),
        };
    }

    private void SetChatMessageList()
    {
        if (_bindings == null)
        {
            return;
        }

        var displayed = _channel!.DisplayedMessages;
        displayed.Clear();
        // The panel wants the newest first: messages 1, 2, 3 are displayed as 3, 2, 1.
        displayed.AddRange(_channel.Messages.Where(ChatUtility.IsVisible).Reverse());
        if (SocialUtil.AreAgeGatesOff && _channel.LastRetrievedPage is { HasNextPage: true })
        {
            _channel.AddLoadMoreMessage();
        }

        _bindings.SetChatMessageList(displayed);
        if (displayed.Exists(static message => ChatUtility.GetMessageType(message) == MessageType.Player))
        {
            // Nobody writes before he has agreed, maybe on another device.
            _bindings.ShowGuidelines(false);
        }
    }

    private void OnMessageAdded(int index, ChatMessage message)
    {
        if (_bindings == null || !ChatUtility.IsVisible(message))
        {
            return;
        }

        // With three messages, index 2 is the newest and goes to the front below. Index 1 belongs
        // further back, so the whole list is built again.
        if (index + 1 < _channel!.Messages.Count)
        {
            SetChatMessageList();
            return;
        }

        // Keeps the displayed list in step with the panel, which gets the same message singly.
        _channel.DisplayedMessages.Insert(0, message);
        _bindings.AddChatMessage(message);
        _bindings.ShowScrollDownButton(!_bindings.IsFirstElementVisible());
    }

    private void OnAgree()
    {
        _bindings?.ShowGuidelines(false);
        _guidelines.Agree();
    }

    private void OnSendMessage(string text)
    {
        // Held for the answer, which may come when another channel is open. A failed text then
        // waits with the channel it was written for.
        var channel = _channel!;
        _bindings?.ScrollDown();
        _manager.SendMessage(channel.Id, text, sent => OnMessageSent(sent, text, channel));
        GiveBackUnsent();
    }

    private void OnMessageSent(TaskResult<ChatMessage> sent, string text, ChannelModel channel)
    {
        _bindings?.ShowWarning(sent.Result != null ? null : Localization.Get(ChatLocalizationKey.OfflineWarning));
        if (sent.Result == null)
        {
            channel.Unsent.Enqueue(text);
            GiveBackUnsent();
            // A failed sending is taken as a sign that the connection may be gone.
            _manager.Connect();
        }
    }

    private void GiveBackUnsent()
    {
        // Only looked at first: a text that the panel refuses stays at the head of the queue for
        // the next attempt, and one that it takes is removed.
        if (_bindings != null && _channel!.Unsent.TryPeek(out var text) && _bindings.GiveBack(text))
        {
            _channel.Unsent.Dequeue();
        }
    }

    private void OnMoreLogs()
    {
        _bindings?.ShowMoreLogsSpinner(true);
        // The callback reads _bindings when the answer arrives, so a panel closed meanwhile is
        // passed over.
        _manager.GetNextChatLogPage(_channel!.Id, _ => _bindings?.ShowMoreLogsSpinner(false));
    }
}
