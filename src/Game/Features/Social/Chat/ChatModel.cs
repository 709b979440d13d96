using OmbrelNet.Chat;
using OmbrelNet.Utilities;

namespace Social.Chat;

public enum MessageState
{
    /// <summary>Written by this player, and not yet confirmed by the service.</summary>
    Received = 0,
    Approved = 1,
    Refused = 2,
}

/// <summary>The channels, what the moderators have made of each message, and whom the player doesn't want to read.</summary>
public sealed class ChatModel : IDisposable
{
    private const string MutedPlayersCacheKey = "MutedPlayers";

    private readonly Dictionary<string, ChannelModel> _channel = [];
    private Preferences? _mutedPlayersCache;

    /// <summary>The channels or the muted players have changed.</summary>
    public event Action? OnChanged;

    public Dictionary<ChatMessage, MessageState> Messages { get; } = [];

    /// <summary>The cell that shows a message puts itself here, to hear when its state changes.</summary>
    public Dictionary<ChatMessage, Action> OnChanges { get; } = [];

    /// <summary>None until the guild's channel is joined.</summary>
    public string? GuildChannelId { get; set; }

    public ReportWindow Reports { get; } = new();

    public List<PlayerInfo> MutedPlayersList { get; private set; } = [];

    /// <summary>One that is there already stays.</summary>
    public void AddChannel(ChannelModel channel)
    {
        _channel.TryAdd(channel.Id, channel);
        OnChanged?.Invoke();
    }

    public ChannelModel? GetChannel(string? id) => id == null ? null : _channel.GetValueOrDefault(id);

    /// <summary>A state only goes forward: the service's echo may be here before its answer.</summary>
    public void Update(ChatMessage message, MessageState state)
    {
        Messages[message] = (MessageState)Math.Max((int)state, (int)Messages.GetValueOrDefault(message));
        OnChanges.GetValueOrDefault(message)?.Invoke();
    }

    public void InitMutedPlayersCache()
    {
        var services = SocialManager.Services;
        _mutedPlayersCache = services.GetAccountId() == 0 ? null : new Preferences(services.GetDirectoryManager(), "MutedPlayersCache.json", encrypt: false);
        MutedPlayersList = _mutedPlayersCache != null && _mutedPlayersCache.TryGet<List<long>>(MutedPlayersCacheKey, out var muted) ? PlayerInfo.GetPlayers(muted) : [];
        MutedPlayersList.ForEach(player => player.ChatInfo.IsMuted = true);
    }

    public void AddToMuteList(PlayerInfo player)
    {
        player.ChatInfo.IsMuted = true;
        if (!MutedPlayersList.Exists(muted => muted.AccountId == player.AccountId))
        {
            MutedPlayersList.Add(player);
            SaveCacheToDisk();
            OnChanged?.Invoke();
        }
    }

    public void RemoveFromMuteList(PlayerInfo player)
    {
        player.ChatInfo.IsMuted = false;
        if (MutedPlayersList.RemoveAll(muted => muted.AccountId == player.AccountId) > 0)
        {
            SaveCacheToDisk();
            OnChanged?.Invoke();
        }
    }

    public void Dispose() => OnChanged = null;

    private void SaveCacheToDisk()
    {
        _mutedPlayersCache?.SetStructure(MutedPlayersCacheKey, MutedPlayersList.ConvertAll(player => player.AccountId));
        _mutedPlayersCache?.SaveToDisk();
    }
}
