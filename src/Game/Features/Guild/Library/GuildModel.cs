using OmbrelNet.WebServices;

namespace Social;

/// <summary>The player's guild, the invitations and requests that wait, and what is known of other guilds.</summary>
public sealed class GuildModel : IDisposable
{
    public const int MaxMemberCount = GuildRules.Seats;

    /// <summary>The preference that holds the guild which the player was last known to be in; 0 after leaving it.</summary>
    public const string PlayerGuildIdKey = "PlayerGuildId";

    /// <summary>The preference that holds whose guild that was.</summary>
    public const string AccountIdKey = "AccountId";

    /// <summary>The preference that lists the guilds which the player has asked since he was in one.</summary>
    private const string AskedGuilds = "AskedGuilds";

    /// <summary>How long invitations and requests last, in milliseconds.</summary>
    public const long Validity = GuildRules.Validity;

    private readonly SocialTracking _tracking = new();

    public GuildModel() => OnChanged += () => _tracking.OnGuildModelChanged(GuildInfo);

    public event Action? OnChanged;

    /// <summary>Follows every full read, and whenever the player's guild is set, replaced or removed.</summary>
    public event Action? OnNewGuild;

    /// <summary>The state has to be read from the server again.</summary>
    public event Action? OnRefreshRequired;

    public event Action? OnInvitationsUpdated;

    /// <summary>None while the player is in no guild.</summary>
    public GuildInfo? GuildInfo { get; private set; }

    public bool IsGuilded => GuildInfo != null;

    /// <summary>Whether the state was read completely at least once.</summary>
    public bool Initialized { get; private set; }

    /// <summary>Whether the last full read has failed, so that the player may be in another guild than this, or in one at all.</summary>
    public bool IsInDoubt { get; set; }

    /// <summary>Whether the player has yet to be told that a guild which he had asked has let him in, perhaps while he was away.</summary>
    public bool HasNewsOfAdmission { get; private set; }

    public List<GuildInvitationInfo> Invitation { get; private set; } = [];

    public List<GuildRequestJoinInfo> RequestedJoin { get; private set; } = [];

    /// <summary>Lets the player into the guild's raid. It is forgotten with the guild.</summary>
    public string? GuildLoopToken { get; set; }

    public string? GuildStatusToken { get; set; }

    /// <summary>Grows with every change and all news, so that a read which these have overtaken can be told.</summary>
    public int Revision { get; private set; }

    public GuildCache Cache { get; } = new();

    /// <summary>Whatever the server is just being asked may be untrue when the answer comes.</summary>
    public void OutdateReads() => Revision++;

    /// <summary>Takes a full read.</summary>
    /// <param name="detailedInfo">None without a guild, and when its profile couldn't be read.</param>
    public void SetInfo(AccountGuildInfoResponse info, GuildProfileResponse? detailedInfo)
    {
        Initialized |= detailedInfo != null || info.GuildInfo == null;
        IsInDoubt = false;

        // A read that began before the player came or went may still be on its way.
        Revision += (info.GuildInfo == null ? null : info.GuildId) == GuildInfo?.Id ? 0 : 1;
        if (info.GuildInfo != null && info.GuildId != 0)
        {
            HasNewsOfAdmission |= !IsGuilded && GetRememberedRequests().Contains(info.GuildId ?? 0);
            Enter(info.GuildId).SetInfo(info, detailedInfo);
        }
        else
        {
            Forget();
        }

        Invitation = info.GuildInvitations.ConvertAll(static entry => new GuildInvitationInfo(new(entry), entry.AccountIdSender, entry.ExpirationDateInMillis));
        RequestedJoin = info.GuildJoinRequestSent.ConvertAll(static entry => new GuildRequestJoinInfo(new(entry), entry.ExpirationDateInMillis));

        // A guild that has refused doesn't let him in later, when he joins it himself. One that has let him in is remembered until he knows.
        HasNewsOfAdmission &= IsGuilded;
        if (!HasNewsOfAdmission)
        {
            RememberRequests(GuildInfo == null ? GetRequestedGuilds() : []);
        }

        OnInvitationsUpdated?.Invoke();
        CallOnNewGuild();
    }

    /// <summary>The player has followed an invitation.</summary>
    public void SetInfo(GuildInvitationInfo info, GuildProfileResponse? detailedInfo)
    {
        Initialized |= detailedInfo != null;
        Enter(info.Guild.Id).SetInfo(info, detailedInfo);
        WithdrawEverywhere();
        CallOnNewGuild();
    }

    /// <summary>The player has founded a guild.</summary>
    public void SetInfo(CreateGuildBody info, CreateGuildResponse response, long guildMasterAccountId)
    {
        Forget();
        GuildInfo = new(info, response, guildMasterAccountId);
        WithdrawEverywhere();
        CallOnNewGuild();
    }

    public void SetInfo(EditGuildBody info) => Revise()?.SetInfo(info);

    public void SetInfo(EditGuildResponse? info) => Revise()?.SetInfo(info);

    public void SetInfo(GetGuildChangeStateResponse info) => GuildInfo?.SetInfo(info);

    public void SetInfo(AcceptJoinGuildResponse info)
    {
        CallOnChanged();
        Revise()?.SetInfo(info);
    }

    public void SetInfo(RefuseJoinGuildResponse info)
    {
        CallOnChanged();
        Revise()?.SetInfo(info);
    }

    public void SetInfo(KickGuildMemberResponse info) => Revise()?.SetInfo(info);

    public void SetInfo(long guildScore)
    {
        if (GuildInfo?.GuildScore != guildScore)
        {
            GuildInfo?.SetInfo(guildScore);
        }
    }

    public bool IsIn(PublicGuildInfo guild) => GuildInfo?.Id == guild.Id;

    /// <summary>Every record that stands for one guild: each list makes its own.</summary>
    public List<PublicGuildInfo> GetRecords(long guildId) =>
    [
        .. Invitation.Select(static invitation => invitation.Guild)
            .Concat(RequestedJoin.Select(static request => request.Guild))
            .Concat([GuildInfo, Cache.GetPublicGuild(guildId), Cache.TryGetGuild(guildId, out var read) ? read : null])
            .OfType<PublicGuildInfo>().Where(guild => guild.Id == guildId).Distinct(),
    ];

    /// <summary>Takes the place of any earlier one into that guild.</summary>
    public void AddInvitation(GuildInvitationInfo info) => ChangeInvitations([.. Invitation.Where(other => other.Guild.Id != info.Guild.Id), info]);

    public void RemoveInvitation(GuildInvitationInfo info) => ChangeInvitations(Invitation.FindAll(other => other.Guild.Id != info.Guild.Id));

    public void AddRequestedJoin(GuildRequestJoinInfo info)
    {
        OutdateReads();
        RequestedJoin.Add(info);
        RememberRequests(GetRequestedGuilds());
        info.Guild.SetJoinRequestPending();
        CallOnChanged();
    }

    /// <summary>The player may ask that guild again.</summary>
    public void RemoveRequestedJoin(GuildRequestJoinInfo info)
    {
        RequestedJoin.Remove(info);
        CallOnChanged();
    }

    /// <summary>For the player as for any other member.</summary>
    public void KickFromGuild(long accountId)
    {
        if (accountId == SocialManager.Services.GetAccountId())
        {
            KickFromGuild();
        }
        else
        {
            RemoveMember(accountId);
        }
    }

    public void KickFromGuild() => ClearGuild();

    public void DeleteGuild() => ClearGuild();

    /// <summary>The news that the player is out comes by several roads. Only the first does anything.</summary>
    public void ClearGuild()
    {
        if (Revise() != null)
        {
            Forget();
            CallOnNewGuild();
        }
    }

    public void RemoveMember(long accountId) => Revise()?.RemoveMember(accountId);

    public void AddMember(long accountId, Rank rank) => Revise()?.AddMember(accountId, rank);

    public void PromoteMember(long accountId) => Revise()?.PromoteMember(accountId);

    /// <summary>A player who takes the lead has yet to learn what only leaders know.</summary>
    public void TransfertMastership(long accountId)
    {
        Revise()?.TransfertMastership(accountId);
        if (accountId == SocialManager.Services.GetAccountId())
        {
            CallOnRefreshRequired();
        }
    }

    public void RefuseDescription() => GuildInfo?.RefuseDescription();

    public void AddJoinRequest(long accountId, long expirationDateInMillis) => GuildInfo?.AddJoinRequest(accountId, expirationDateInMillis);

    public void SetInvited(long accountId) => Revise()?.SetInvited(accountId);

    /// <summary>The player has been told that he was let in.</summary>
    public void ConfirmAdmission()
    {
        HasNewsOfAdmission = false;
        RememberRequests([]);
    }

    /// <summary>Notes on the disk where the player is, so that one who is removed while away can be told.</summary>
    public static void RememberGuild(long guildId)
    {
        var services = SocialManager.Services;
        if (GetRememberedGuild() != guildId)
        {
            services.SetPreference(AccountIdKey, services.GetAccountId());
            services.SetPreference(PlayerGuildIdKey, guildId);
            services.SavePreferences();
        }
    }

    /// <summary>0 for none, and when the note is another account's.</summary>
    public static long GetRememberedGuild() =>
        SocialManager.Services is var services && services.GetPreference<long>(AccountIdKey) == services.GetAccountId() ? services.GetPreference<long>(PlayerGuildIdKey) : 0;

    public void CallOnChanged() => OnChanged?.Invoke();

    public void CallOnNewGuild()
    {
        CallOnChanged();
        OnNewGuild?.Invoke();
    }

    public void CallOnRefreshRequired() => OnRefreshRequired?.Invoke();

    public void Dispose() => (OnChanged, OnNewGuild, OnRefreshRequired, OnInvitationsUpdated) = (null, null, null, null);

    /// <summary>The record is the same for as long as the guild is.</summary>
    private GuildInfo Enter(long? guildId)
    {
        if (GuildInfo?.Id != guildId)
        {
            Forget();
        }

        return GuildInfo ??= new();
    }

    private GuildInfo? Revise()
    {
        OutdateReads();
        return GuildInfo;
    }

    private void Forget()
    {
        GuildInfo?.Release(PlayerInfo.GetPlayer(SocialManager.Services.GetAccountId()));
        GuildInfo = null;
        GuildLoopToken = null;
        GuildStatusToken = null;
    }

    private List<long> GetRequestedGuilds() => RequestedJoin.ConvertAll(static request => request.Guild.Id);

    private static List<long> GetRememberedRequests() => SocialManager.Services.GetPreference<List<long>>(AskedGuilds) ?? [];

    private static void RememberRequests(List<long> guildIds)
    {
        if (!guildIds.SequenceEqual(GetRememberedRequests()))
        {
            SocialManager.Services.SetPreference(AskedGuilds, guildIds);
            SocialManager.Services.SavePreferences();
        }
    }

    /// <summary>As the server does for whoever gets into a guild.</summary>
    private void WithdrawEverywhere()
    {
        Revise();
        RememberRequests([]);
        (Invitation, RequestedJoin) = ([], []);
        OnInvitationsUpdated?.Invoke();
    }

    private void ChangeInvitations(List<GuildInvitationInfo> invitations)
    {
        Invitation = invitations;
        CallOnChanged();
        OnInvitationsUpdated?.Invoke();
    }
}
