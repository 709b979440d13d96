/*
 * Connects the widgets of a chat channel with a controller that it knows only through delegates.
 * Show hands out ChatBindings, with which the controller drives the panel, and keeps the
 * ChatParameters it gets back, to which buttons, input and tooltip choices are passed on. Close
 * drops those parameters, after which the handlers that use them do nothing. Whether the send
 * button can be pressed depends on the input field's text and on whether it is interactable, so
 * code that changes either calls UpdateSendButton.
 */
using Kelvar.Engine;
using OmbrelNet.Chat;

namespace Social.Chat;

/// <summary>One channel, and the line in which the player writes to it.</summary>
public sealed partial class ChatPanel : Component
{
    private const float GapBelowGuidelines = 28;

    [Authored] private ChatListPanel _chatMessages;
    [Authored] private InputField _input;
    [Authored] private Button _sendButton;
    [Authored] private GameObject _sendPanel;
    [Authored] private GameObject _scrollDownButton;
    [Authored] private GameObject _warningBox;
    [Authored] private Label _warningText;
    [Authored] private GameObject _guidelinesBox;

    private ChatParameters? _parameters;

    /// <summary>Is told of the newest message whenever the player has had it before his eyes.</summary>
    public Action<ChatMessage>? OnMessageAdded { get; set; }

    /// <summary>Refuses emoji and all else beyond the basic plane.</summary>
    public static char FilterEmoji(string text, int position, char c) => char.IsSurrogate(c) || c is >= '\uFE00' and <= '\uFE0F' ? '\0' : c;

    public void Show(Func<ChatBindings, ChatParameters> callback)
    {
        GameObject.Active = true;
        _sendPanel.Active = SocialUtil.AreAgeGatesOff;
        // The bindings can be called while the callback is still running, when _parameters doesn't
        // hold the new value yet.
        _parameters = callback(new ChatBindings
        {
            Close = Close,
            ScrollDown = _chatMessages.RefreshList,
            ShowScrollDownButton = visible => _scrollDownButton.Active = visible,
            ShowMoreLogsSpinner = _chatMessages.ShowLoadingMessages,
            ShowGuidelines = ShowGuidelinesBox,
            ShowWarning = ShowWarning,
            ClearText = ClearInputMessage,
            GiveBack = GiveBack,
            SetChatMessageList = SetChatMessageList,
            AddChatMessage = AddChatMessage,
            IsFirstElementVisible = _chatMessages.IsFirstElementVisible,
        });
        _chatMessages.SetCallbacks(OnTooltip, _parameters.OnMoreLogs);
        // The position of a label comes back as the option in OnTooltip, so the order must match
        // ChatTooltipOption: report 0, mute 1, unmute 2.
        _chatMessages.Tooltip.SetText(
            [Localization.Get(ChatLocalizationKey.ReportButton), Localization.Get(ChatLocalizationKey.MuteButton), Localization.Get(ChatLocalizationKey.UnmuteButton)]);
        _chatMessages.RefreshList();
        UpdateSendButton();
    }

    public void Close()
    {
        _chatMessages.Reset();
        GameObject.Active = false;
        _parameters = null;
    }

    public void ForceSendChatMessage()
    {
        // Submitting from the input field doesn't pass through the send button, so blank text and
        // a locked field are turned away here too.
        if (_input.Text.Trim() is { Length: > 0 } text && _input.Interactable)
        {
            // Clearing comes before sending, so that a GiveBack from within OnSendMessage finds
            // the field empty and can restore the text.
            ClearInputMessage();
            _input.Focus();
            _parameters?.OnSendMessage(text);
        }
    }

    public void ShowGuidelines() => _parameters?.OpenGuidelines();

    public void OnAgree() => _parameters?.OnAgree();

    public void OnScrollDown() => _parameters?.OnScrollDown();

    protected override void OnCreated()
    {
        (_input.CharacterFilter, _input.CharacterLimit) = (FilterEmoji, GuildRules.LongestMessage);
        _input.Changed.AddListener(_ => UpdateSendButton());
        _input.Submit.AddListener(_ => ForceSendChatMessage());
    }

    /// <summary>
    /// The &amp;= can only hide the button, once the first element is in view. Showing it is left
    /// to the ShowScrollDownButton binding.
    /// </summary>
    protected override void OnFrame() => _scrollDownButton.Active &= !_chatMessages.IsFirstElementVisible();

    private void ClearInputMessage()
    {
        _input.Text = "";
        UpdateSendButton();
    }

    /// <summary>
    /// Puts a text back into the field unless something is written there already; false tells the
    /// caller that the text was not taken.
    /// </summary>
    private bool GiveBack(string text)
    {
        if (_input.Text.Length > 0)
        {
            return false;
        }

        _input.Text = text;
        UpdateSendButton();
        return true;
    }

    /// <summary>Who wants to send nothing finds where to write.</summary>
    public void FocusInput()
    {
        if (_input.Interactable)
        {
            _input.Focus();
        }
    }

    private void UpdateSendButton() => _sendButton.Interactable = _input.Interactable && !string.IsNullOrWhiteSpace(_input.Text);

    private void ShowGuidelinesBox(bool visible)
    {
        (_guidelinesBox.Active, _input.Interactable) = (visible, !visible);
        // The box has just been switched on or off, so its layout is rebuilt before its height is
        // read. A box 200 high leaves 228 of room below the list, a hidden one 0.
        _guidelinesBox.Transform.RebuildLayout();
        _chatMessages.LeaveRoomBelow(visible ? _guidelinesBox.Transform.Size.Y + GapBelowGuidelines : 0);
        UpdateSendButton();
    }

    private void ShowWarning(string? text) => (_warningBox.Active, _warningText.Text) = (!string.IsNullOrEmpty(text), text ?? "");

    private void SetChatMessageList(List<ChatMessage> messages)
    {
        _chatMessages.Initialize(messages);
        // The newest message comes first in the list. An empty list, or a newest message without
        // Content, is not reported.
        if (messages is [{ Content: not null } newest, ..])
        {
            OnMessageAdded?.Invoke(newest);
        }
    }

    private void AddChatMessage(ChatMessage message)
    {
        _chatMessages.AddMessage(message);
        // A message that arrives while the panel is hidden joins the list but is not reported as
        // seen.
        if (GameObject.ActiveInHierarchy)
        {
            OnMessageAdded?.Invoke(message);
        }
    }

    private void OnTooltip(ChatMessage message, int option)
    {
        var sender = ChatUtility.GetSender(message)!;
        switch ((ChatTooltipOption)option)
        {
            case ChatTooltipOption.Report:
                _parameters?.OnReport(message);
                break;
            case ChatTooltipOption.Mute:
                _parameters?.OnMute(sender);
                break;
            case ChatTooltipOption.Unmute:
                _parameters?.OnUnmute(sender);
                break;
        }
    }
}
