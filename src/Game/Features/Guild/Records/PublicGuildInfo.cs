using OmbrelNet.WebServices;

namespace Social;

/// <summary>A guild as anybody sees it. It is filled as the answers come, and whoever shows it listens to <see cref="OnChanged"/>.</summary>
public class PublicGuildInfo
{
    private readonly int _memberCount;

    public PublicGuildInfo()
    {
    }

    public PublicGuildInfo(CreateGuildBody info, CreateGuildResponse response, long guildMasterAccountId)
        : this(response.GuildId, info.GuildAlias, info.GuildIconId)
    {
        LocationCode = info.GuildLocationCode;
        Type = info.Type ?? GuildType.Open;
        StoredDescription = info.GuildDescription;
        Members = [CreateGuildMember(guildMasterAccountId, Rank.Leader)];
    }

    public PublicGuildInfo(RandomGuild info) : this(info.GuildId, info.GuildAlias, info.GuildIconId) => (Type, _memberCount) = (info.Type, info.NbrMembers);

    /// <summary>Of its members only the sender is known, which would make a wrong list: it stays without one until its profile is read.</summary>
    public PublicGuildInfo(GuildInvitation info) : this(info.GuildId, info.GuildAlias, info.GuildIconId) => _memberCount = 1;

    public PublicGuildInfo(RequestSent info) : this(info.GuildId, info.GuildAlias, info.GuildIconId)
    {
    }

    private PublicGuildInfo(long id, string? alias, long iconId) => (Id, StoredAlias, IconId) = (id, alias, iconId);

    public event Action? OnChanged;

    public long Id { get; private set; }

    /// <summary>The points of its raids.</summary>
    public long GuildScore { get; private set; }

    public long IconId { get; protected set; }

    /// <summary>Unix milliseconds.</summary>
    public long CreationDateTime { get; private set; }

    /// <summary>One of <see cref="GuildLocalizationKey.AvailableCountryCodes"/>; none for anywhere.</summary>
    public string? LocationCode { get; protected set; }

    public GuildType Type { get; private set; }

    public bool IsJoinRequestPending { get; private set; }

    /// <summary>None while only a summary of the guild is known.</summary>
    public List<PlayerInfo>? Members { get; protected set; }

    /// <summary>Children don't get to read what others have typed.</summary>
    public string Alias => SocialUtil.AreAgeGatesOff ? ShownAlias ?? Localization.Get(GuildLocalizationKey.FallbackName) : Localization.Get("global_guild_coppa_name");

    public string? Description => SocialUtil.AreAgeGatesOff ? ShownDescription : Localization.Get("global_guild_coppa_description");

    /// <summary>False when the moderators have taken it away.</summary>
    public bool HasAlias => ShownAlias != null;

    public string LocationName => Localization.Get(LocationCode == null ? GuildLocalizationKey.DefaultLocation : GuildLocalizationKey.CountryName(LocationCode));

    public int MemberCount => Members?.Count ?? _memberCount;

    public bool IsFull => MemberCount >= GuildModel.MaxMemberCount;

    public PlayerInfo? Master => Members?.Find(static member => member.GuildMemberInfo?.Rank == Rank.Leader);

    protected string? StoredAlias { get; set; }

    protected string? StoredDescription { get; set; }

    protected virtual string? ShownAlias => StoredAlias;

    protected virtual string? ShownDescription => StoredDescription;

    public PlayerInfo? GetMember(long accountId) => Members?.Find(member => member.AccountId == accountId);

    /// <summary>Notes in the player's own record that this is their guild. It doesn't add them to the list.</summary>
    public PlayerInfo CreateGuildMember(long accountId, Rank rank)
    {
        var player = PlayerInfo.GetPlayer(accountId);
        player.SetGuildMemberInfo(new(this, rank));
        return player;
    }

    public void SetInfo(GuildProfileResponse info)
    {
        Take(info);
        CallOnChanged();
    }

    public void SetInfo(long guildScore)
    {
        GuildScore = guildScore;
        CallOnChanged();
    }

    public void SetJoinRequestPending()
    {
        IsJoinRequestPending = true;
        CallOnChanged();
    }

    public void CallOnChanged() => OnChanged?.Invoke();

    /// <summary>Takes back what <see cref="CreateGuildMember"/> has noted, unless the player is known to be elsewhere by now.</summary>
    internal void Release(PlayerInfo player)
    {
        if (player.GuildMemberInfo?.GuildInfo.Id == Id)
        {
            player.SetGuildMemberInfo(null);
        }
    }

    protected void Take(GuildProfileResponse info)
    {
        var earlier = Members ?? [];
        Take(info.GuildId ?? Id, info.GuildAlias, info.GuildIconId);
        StoredDescription = info.GuildDescription;
        CreationDateTime = info.CreationDateTimeInMillis;
        LocationCode = info.GuildLocationCode;
        (Type, IsJoinRequestPending) = (info.Type, info.IsJoinRequestPending);
        Members = [CreateGuildMember(info.GuildMasterAccountId, Rank.Leader), .. info.MembersAccountIds?.Select(id => CreateGuildMember(id, Rank.Member)) ?? []];
        earlier.Except(Members).ToList().ForEach(Release);
    }

    protected void Take(PublicGuildInfo summary) => Take(summary.Id, summary.StoredAlias, summary.IconId);

    protected void Take(long id, string? alias, long iconId) => (Id, StoredAlias, IconId) = (id, alias, iconId);
}
