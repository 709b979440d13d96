using OmbrelNet.Framework;
using OmbrelNet.Utilities;

namespace Kelvar;

/// <summary>
/// The player's conversation with the support, kept in a file of this machine. Nobody sits at the desk: what he writes is answered
/// after a while by a note that says so.
/// </summary>
public sealed class SupportDesk
{
    public static readonly TimeSpan AnswerDelay = TimeSpan.FromSeconds(10);

    private const int LongestConversation = 100;
    private const string MessagesKey = "Messages";
    private const string MetadataKey = "Metadata";

    private readonly Preferences _file;
    private readonly TimeProvider _clock;
    private readonly List<Message> _messages;

    public SupportDesk(IDirectoryManager directories, long accountId, TimeProvider clock)
    {
        (_file, _clock) = (new Preferences(directories, $"Support.{accountId}.json", encrypt: false), clock);
        _messages = _file.TryGet<List<Message>>(MessagesKey, out var messages) ? messages : [];
    }

    public event Action<int>? UnreadCountReceived;

    public IReadOnlyList<Message> Messages => _messages;

    /// <summary>What is filed with the player's next message; none when he keeps his account to himself.</summary>
    public IReadOnlyDictionary<string, object?>? Metadata { get; set; }

    /// <summary>False when there is nothing to send.</summary>
    public bool Send(string text)
    {
        if (string.IsNullOrWhiteSpace(text))
        {
            return false;
        }

        _file.SetStructure(MetadataKey, Metadata);
        Add(new Message { Text = text.Trim(), Time = _clock.GetUtcNow(), IsRead = true });
        return true;
    }

    /// <summary>Whether an answer has come in with this look. Messages that follow each other quickly get one together.</summary>
    public bool FetchAnswer()
    {
        if (_messages is not [.., { IsAutomaticAnswer: false } last] || _clock.GetUtcNow() < last.Time + AnswerDelay)
        {
            return false;
        }

        Add(new Message { Time = last.Time + AnswerDelay, IsAutomaticAnswer = true });
        return true;
    }

    public void RequestUnreadMessagesCount()
    {
        FetchAnswer();
        UnreadCountReceived?.Invoke(_messages.Count(static message => !message.IsRead));
    }

    public void MarkAllRead()
    {
        if (_messages.Exists(static message => !message.IsRead))
        {
            _messages.ForEach(static message => message.IsRead = true);
            Save();
            UnreadCountReceived?.Invoke(0);
        }
    }

    private void Add(Message message)
    {
        _messages.Add(message);
        _messages.RemoveRange(0, Math.Max(_messages.Count - LongestConversation, 0));
        Save();
    }

    private void Save()
    {
        _file.SetStructure(MessagesKey, _messages);
        _file.SaveToDisk();
    }

    public sealed class Message
    {
        /// <summary>Empty for an answer, which is shown in whatever language the player has then.</summary>
        public string Text { get; init; } = "";

        public DateTimeOffset Time { get; init; }

        public bool IsAutomaticAnswer { get; init; }

        public bool IsRead { get; set; }
    }
}
