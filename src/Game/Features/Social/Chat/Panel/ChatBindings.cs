using OmbrelNet.Chat;

namespace Social.Chat;

/// <summary>What a controller can do to the chat's panel.</summary>
public sealed class ChatBindings
{
    public required Action Close { get; init; }

    public required Action ScrollDown { get; init; }

    public required Action<bool> ShowScrollDownButton { get; init; }

    public required Action<bool> ShowMoreLogsSpinner { get; init; }

    public required Action<bool> ShowGuidelines { get; init; }

    /// <summary>None hides it.</summary>
    public required Action<string?> ShowWarning { get; init; }

    /// <summary>Forgets what the player was writing.</summary>
    public required Action ClearText { get; init; }

    /// <summary>Gives the player a text to send again. False while he is writing another.</summary>
    public required Func<string, bool> GiveBack { get; init; }

    /// <summary>The newest first.</summary>
    public required Action<List<ChatMessage>> SetChatMessageList { get; init; }

    /// <summary>For one that has just come to the front of the list.</summary>
    public required Action<ChatMessage> AddChatMessage { get; init; }

    /// <summary>Whether the newest message is on screen.</summary>
    public required Func<bool> IsFirstElementVisible { get; init; }
}

/// <summary>Whom the chat's panel calls.</summary>
public sealed class ChatParameters
{
    public required Action OpenGuidelines { get; init; }

    public required Action OnAgree { get; init; }

    public required Action OnMoreLogs { get; init; }

    public required Action OnScrollDown { get; init; }

    public required Action<string> OnSendMessage { get; init; }

    public required Action<ChatMessage> OnReport { get; init; }

    public required Action<PlayerInfo> OnMute { get; init; }

    public required Action<PlayerInfo> OnUnmute { get; init; }
}

public sealed record ChatDisabledBindings(Action Close, Action<bool> ShowSpinner);

public sealed record ChatDisabledParameters(Action OnRefresh);
