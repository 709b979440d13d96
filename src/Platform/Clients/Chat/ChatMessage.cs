namespace OmbrelNet.Chat;

/// <summary>One line of a channel. It is known by its identifier, and sorted by its date.</summary>
public sealed record ChatMessage(Guid Identifier, DateTimeOffset DatePosted, IMessageContent? Content) : IComparable<ChatMessage>
{
    public static ChatMessage Create(UserMessageEvent line) => new(line.Identifier, line.DatePosted, new UserContent(line.Sender, line.Text));

    public static ChatMessage Create(SystemMessageEvent line, SystemMessageParser parser) =>
        new(line.Identifier, line.DatePosted, parser.ParseNetworkMessage(line.Type, line.Payload));

    public bool Equals(ChatMessage? other) => Identifier == other?.Identifier;

    public override int GetHashCode() => Identifier.GetHashCode();

    public int CompareTo(ChatMessage? other) => other == null ? 1 : DatePosted.CompareTo(other.DatePosted);
}

/// <summary>One page of a channel's history.</summary>
public sealed class ChatLogPage
{
    public ChatLogPage()
    {
    }

    public ChatLogPage(GetMessageHistoryResult history, SystemMessageParser parser)
    {
        Messages = [.. history.UserMessages.Select(ChatMessage.Create).Concat(history.SystemMessages.Select(line => ChatMessage.Create(line, parser))).Order()];
        NextPageToken = Messages.Count == 0 ? "" : history.PaginationToken ?? "";
    }

    /// <summary>The oldest first.</summary>
    public IReadOnlyList<ChatMessage> Messages { get; } = [];

    /// <summary>Leads to the page before this one.</summary>
    public string NextPageToken { get; } = "";

    public bool HasNextPage => NextPageToken.Length > 0;
}
