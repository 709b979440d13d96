namespace Social;

/// <summary>
/// All that is known of one player. There is one record for each account, which every list shares and which is filled as the
/// answers come. Whoever shows it listens to <see cref="OnChanged"/>, and stops when showing another.
/// </summary>
public sealed class PlayerInfo
{
    private static readonly Dictionary<long, PlayerInfo> Players = [];

    private PlayerInfo(long accountId) => AccountId = accountId;

    public event Action? OnChanged;

    public static PlayerInfoComparer PlayerInfoComparer { get; } = new();

    public long AccountId { get; }

    /// <summary>None until somebody has asked for it.</summary>
    public PublicGamerInfo? GamerInfo { get; private set; }

    /// <summary>None while the player isn't known to be in a guild.</summary>
    public GuildMemberInfo? GuildMemberInfo { get; private set; }

    public FriendshipInfo? FriendshipInfo { get; private set; }

    public PresenceInfo PresenceInfo { get; private set; } = new();

    public ChatInfo ChatInfo { get; private set; } = new();

    public GameInfoBase? GameInfo { get; private set; }

    public bool IsVip { get; private set; }

    /// <summary>What the player is ranked by in the guild.</summary>
    public long PlayerScore { get; private set; }

    public static PlayerInfo GetPlayer(long accountId) =>
        Players.TryGetValue(accountId, out var player) ? player : Players[accountId] = new PlayerInfo(accountId);

    public static List<PlayerInfo> GetPlayers(IEnumerable<long> accountIds) => [.. accountIds.Select(GetPlayer)];

    public static void ClearCache() => Players.Clear();

    public void SetGamerInfo(PublicGamerInfo? info) => Change(() => GamerInfo = info);

    public void SetGuildMemberInfo(GuildMemberInfo? info) => Change(() => GuildMemberInfo = info);

    public void SetFriendshipInfo(FriendshipInfo? info) => Change(() => FriendshipInfo = info);

    public void SetChatInfo(ChatInfo info) => Change(() => ChatInfo = info);

    public void SetGameInfo(GameInfoBase? info) => Change(() => GameInfo = info);

    public void SetPlayerScore(long score) => Change(() => PlayerScore = score);

    /// <summary>Tells nobody: presence has an event of its own.</summary>
    public void SetPresenceInfo(PresenceInfo info) => PresenceInfo = info;

    public void UpdateVipState(bool isVip)
    {
        if (isVip != IsVip)
        {
            Change(() => IsVip = isVip);
        }
    }

    public void CallOnChanged() => OnChanged?.Invoke();

    private void Change(Action change)
    {
        change();
        CallOnChanged();
    }
}
