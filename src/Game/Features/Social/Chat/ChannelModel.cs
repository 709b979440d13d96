using OmbrelNet.Chat;

namespace Social.Chat;

/// <summary>What is known of one channel.</summary>
public class ChannelModel(string id)
{
    private readonly ChatModel _chat = SocialManager.Instance.GetModel<ChatModel>();
    private readonly ChatEventBus _chatEventBus = SocialManager.Instance.GetEventBus<ChatEventBus>();
    private readonly List<ChatMessage> _messages = [];

    /// <summary>A page of the history has come, or the order is another.</summary>
    public event Action? OnChanged;

    /// <summary>A message has just been written; with its place in <see cref="Messages"/>.</summary>
    public event Action<int, ChatMessage>? OnMessageAdded;

    public string Id => id;

    /// <summary>The oldest first; those of one moment in the order in which they came.</summary>
    public IReadOnlyList<ChatMessage> Messages => _messages;

    /// <summary>What the chat's panel shows, the newest first.</summary>
    public List<ChatMessage> DisplayedMessages { get; } = [];

    /// <summary>What the player has written and nobody has got. It waits until the line for writing is free.</summary>
    public Queue<string> Unsent { get; } = [];

    /// <summary>None before the first.</summary>
    public ChatLogPage? LastRetrievedPage { get; private set; }

    public virtual void AddMessage(ChatMessage message, MessageState state)
    {
        if (_messages.Contains(message))
        {
            _chat.Update(message, state);
            if (state == MessageState.Approved)
            {
                PutInPlace(message);
            }

            return;
        }

        var index = AddMessageToList(message, state);
        _chatEventBus.OnMessageAdded.Invoke();
        OnMessageAdded?.Invoke(index, message);
    }

    public void AddPage(ChatLogPage page)
    {
        LastRetrievedPage = page;
        foreach (var message in page.Messages.Except(_messages).ToList())
        {
            AddMessageToList(message, MessageState.Approved);
        }

        _chatEventBus.OnMessageAdded.Invoke();
        OnChanged?.Invoke();
    }

    /// <summary>Lets the next page be the newest again, which has what was said while the connection was down.</summary>
    public void RewindHistory() => LastRetrievedPage = null;

    public void RefuseMessage(Guid identifier)
    {
        if (_messages.Find(message => message.Identifier == identifier) is { } refused)
        {
            _chat.Update(refused, MessageState.Refused);
        }
    }

    /// <summary>Ends what is shown with the way to older messages.</summary>
    public void AddLoadMoreMessage() => DisplayedMessages.Add(new ChatMessage(Guid.Empty, DateTimeOffset.MinValue, null));

    /// <summary>Those who write and those who are written about, each as often as that happens.</summary>
    public IEnumerable<PlayerInfo> GetAllPlayers() => _messages.Select(ChatUtility.GetSubject).OfType<PlayerInfo>();

    /// <returns>The message's place.</returns>
    private int AddMessageToList(ChatMessage message, MessageState state)
    {
        _chat.Update(message, state);
        return Insert(message);
    }

    /// <summary>What the player wrote was dated by his clock. The service tells where it stands for everybody.</summary>
    private void PutInPlace(ChatMessage message)
    {
        var place = _messages.IndexOf(message);
        _messages.RemoveAt(place);
        if (Insert(message) != place)
        {
            OnChanged?.Invoke();
        }
    }

    private int Insert(ChatMessage message)
    {
        var index = _messages.FindLastIndex(other => other.DatePosted <= message.DatePosted) + 1;
        _messages.Insert(index, message);
        return index;
    }
}
