namespace Social.Chat;

/// <summary>The game's screens, as far as the chat needs them.</summary>
public interface IChatNavigation
{
    void ShowGuildChatView(Func<ChatBindings, ChatParameters> callback);

    void ShowDisabledView(Func<ChatDisabledBindings, ChatDisabledParameters> callback);

    void ShowReportChatMessageView(Func<ReportChatMessageBindings, ReportChatMessageParameters> callback);

    void ShowMutePlayerView(Action onAgree, string alias, string tag);

    void ShowUnmutePlayerView(Action onAgree, string alias, string tag);

    void ShowChatGuidelines();
}

/// <summary>Whether the player has accepted the rules of the chat.</summary>
public interface IChatGuidelines
{
    bool NeedsGuidelinesAgreement();

    void Agree();
}
