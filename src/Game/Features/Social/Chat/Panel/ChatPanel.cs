using Kelvar.Engine;
using OmbrelNet.Chat;

namespace Social.Chat;

/// <summary>One channel, and the line in which the player writes to it.</summary>
public sealed partial class ChatPanel : Component
{
    private const int LongestMessage = 140;

    [Authored] private ChatListPanel _chatMessages;
    [Authored] private InputField _input;
    [Authored] private Button _sendButton;
    [Authored] private GameObject _sendPanel;
    [Authored] private GameObject _scrollDownButton;
    [Authored] private GameObject _warningBox;
    [Authored] private Label _warningText;
    [Authored] private GameObject _guidelinesBox;
    [Authored] private SocialTooltip _tooltip;

    private ChatParameters? _parameters;

    private enum Option
    {
        Report,
        Mute,
        Unmute,
    }

    /// <summary>Is told of the newest message whenever the player has had it before his eyes.</summary>
    public Action<Guid>? OnMessageAdded { get; set; }

    /// <summary>Refuses emoji and all else beyond the basic plane.</summary>
    public static char FilterEmoji(string text, int position, char c) => char.IsSurrogate(c) || c is >= '\uFE00' and <= '\uFE0F' ? '\0' : c;

    public void Show(Func<ChatBindings, ChatParameters> callback)
    {
        GameObject.Active = true;
        _sendPanel.Active = SocialUtil.AreAgeGatesOff;
        _parameters = callback(new ChatBindings
        {
            Close = Close,
            ScrollDown = _chatMessages.ScrollDown,
            ShowScrollDownButton = visible => _scrollDownButton.Active = visible,
            ShowMoreLogsSpinner = _chatMessages.ShowLoadingMessages,
            ShowGuidelines = ShowGuidelinesBox,
            ShowWarning = ShowWarning,
            SetChatMessageList = SetChatMessageList,
            AddChatMessage = AddChatMessage,
            IsFirstElementVisible = _chatMessages.IsFirstElementVisible,
        });
        _chatMessages.SetCallbacks(OnTooltip, _parameters.OnMoreLogs);
        _chatMessages.ScrollDown();
        UpdateSendButton();
    }

    public void Close()
    {
        _chatMessages.Initialize([], hasOlder: false);
        _tooltip.SetActive(false);
        GameObject.Active = false;
        _parameters = null;
    }

    /// <summary>A text that doesn't get through comes back into the line.</summary>
    public void ForceSendChatMessage()
    {
        if (_input.Text.Trim() is { Length: > 0 } text && _input.Interactable)
        {
            _input.Text = "";
            UpdateSendButton();
            _input.Focus();
            _parameters?.OnSendMessage(text, () => GiveBack(text));
        }
    }

    public void ShowGuidelines() => _parameters?.OpenGuidelines();

    public void OnAgree() => _parameters?.OnAgree();

    public void OnScrollDown() => _parameters?.OnScrollDown();

    protected override void OnCreated()
    {
        (_input.CharacterFilter, _input.CharacterLimit) = (FilterEmoji, LongestMessage);
        _input.Changed.AddListener(_ => UpdateSendButton());
        _input.Submit.AddListener(_ => ForceSendChatMessage());
    }

    protected override void OnFrame() => _scrollDownButton.Active &= !_chatMessages.IsFirstElementVisible();

    private void GiveBack(string text)
    {
        if (this.IsAlive && _input.Text.Length == 0)
        {
            _input.Text = text;
            UpdateSendButton();
        }
    }

    private void UpdateSendButton() => _sendButton.Interactable = _input.Interactable && !string.IsNullOrWhiteSpace(_input.Text);

    private void ShowGuidelinesBox(bool visible)
    {
        (_guidelinesBox.Active, _input.Interactable) = (visible, !visible);
        UpdateSendButton();
    }

    private void ShowWarning(string? text) => (_warningBox.Active, _warningText.Text) = (!string.IsNullOrEmpty(text), text ?? "");

    private void SetChatMessageList(IEnumerable<ChatMessage> messages, bool hasOlder)
    {
        var shown = messages.ToList();
        _chatMessages.Initialize(shown, hasOlder);
        if (shown is [.., var newest])
        {
            OnMessageAdded?.Invoke(newest.Identifier);
        }
    }

    private void AddChatMessage(ChatMessage message)
    {
        _chatMessages.AddMessage(message);
        if (GameObject.ActiveInHierarchy)
        {
            OnMessageAdded?.Invoke(message.Identifier);
        }
    }

    private void OnTooltip(RectTransform cell, ChatMessage message)
    {
        var sender = ChatUtility.GetSender(message)!;
        _tooltip.SnapTo(cell, addHalfHeight: true);
        _tooltip.SetActiveButtons([(int)Option.Report, (int)(sender.ChatInfo.IsMuted ? Option.Unmute : Option.Mute)]);
        _tooltip.SetText([Localization.Get("global_chat_report_button"), Localization.Get("global_chat_mute_button"), Localization.Get("global_chat_unmute_button")]);
        _tooltip.SetCallback(option =>
        {
            if ((Option)option == Option.Report)
            {
                _parameters?.OnReport(message);
            }
            else
            {
                ((Option)option == Option.Mute ? _parameters?.OnMute : _parameters?.OnUnmute)?.Invoke(sender);
            }
        });
    }
}
