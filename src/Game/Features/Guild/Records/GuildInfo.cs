/*
 * Keeps the player's own guild up to date from reads, edits, answers and news. Whether
 * GuildMasterInfo exists decides the rank: leader-only changes pass through AsMaster, which drops
 * them while it is null. An edit is shown at once by SetInfo(EditGuildBody), then settled or
 * undone by SetInfo(EditGuildResponse), so the two belong together in that order; the moderators'
 * verdict follows separately. Membership lives both in the Members list and in each player's own
 * record, so a change of members has to touch the two.
 */
using OmbrelNet.WebServices;
using ChangeState = OmbrelNet.WebServices.GetGuildChangeStateResponse.State;

namespace Social;

/// <summary>The player's own guild. What only a leader can do is ignored while the player is none, as an answer may come late.</summary>
public sealed class GuildInfo : PublicGuildInfo
{
    private Action? _undoEdit;

    public GuildInfo()
    {
    }

    public GuildInfo(CreateGuildBody info, CreateGuildResponse response, long guildMasterAccountId)
        : base(info, response, guildMasterAccountId) => GuildMasterInfo = new(info);

    /// <summary>There for as long as the player leads the guild.</summary>
    public GuildMasterInfo? GuildMasterInfo { get; private set; }

    public bool IsGuildMaster => GuildMasterInfo != null;

    public Rank Rank => IsGuildMaster ? Rank.Leader : Rank.Member;

    /// <summary>A text that waits for the moderators is shown to the leader already.</summary>
    protected override string? ShownAlias => GuildMasterInfo?.PendingAlias ?? StoredAlias;

    protected override string? ShownDescription => GuildMasterInfo?.PendingDescription ?? StoredDescription;

    /// <param name="detailedInfo">None when the profile couldn't be read.</param>
    public void SetInfo(AccountGuildInfoResponse info, GuildProfileResponse? detailedInfo)
    {
        // An answer without a guild gives Id 0, no name and icon 0.
        Take(info.GuildId ?? 0, info.GuildInfo?.GuildAlias, info.GuildInfo?.GuildIconId ?? 0);
        // An existing GuildMasterInfo is kept, because the pending texts in it would be lost with
        // a new one; a player who no longer leads loses it.
        GuildMasterInfo = info.GuildInfo?.IsGuildMaster == true ? GuildMasterInfo ?? new() : null;
        GuildMasterInfo?.SetInfo(info, detailedInfo);
        Complete(detailedInfo);
    }

    public void SetInfo(GuildInvitationInfo info, GuildProfileResponse? detailedInfo)
    {
        Take(info.Guild);
        GuildMasterInfo = null;
        Complete(detailedInfo);
    }

    /// <summary>Shows an edit before the server has answered.</summary>
    public void SetInfo(EditGuildBody body) => AsMaster(master =>
    {
        // The tuple copies the six values before they change, and the closure writes them back to
        // the same master.
        var before = (IconId, LocationCode, master.PendingAlias, master.AliasState, master.PendingDescription, master.DescriptionState);
        _undoEdit = () => (IconId, LocationCode, master.PendingAlias, master.AliasState, master.PendingDescription, master.DescriptionState) = before;
        // Compared with the shown text, so an unchanged one isn't set to Pending again: with "A"
        // stored and "B" pending, an edit to "B" changes nothing here.
        if (ShownAlias != body.GuildAlias)
        {
            (master.PendingAlias, master.AliasState) = (body.GuildAlias, AliasPendingStatus.Pending);
        }

        if (ShownDescription != body.GuildDescription)
        {
            (master.PendingDescription, master.DescriptionState) = (body.GuildDescription, AliasPendingStatus.Pending);
        }

        (IconId, LocationCode) = (body.GuildIconId, body.GuildLocationCode);
    });

    /// <summary>Takes the edit back, unless the server has accepted it.</summary>
    public void SetInfo(EditGuildResponse? response)
    {
        // No answer also counts as a failure, since null differs from None.
        if (response?.FailureReason != EditGuildResponse.FailureReasonCode.None)
        {
            AsMaster(_ => _undoEdit?.Invoke());
        }

        _undoEdit = null;
    }

    public void SetInfo(GetGuildChangeStateResponse response) => AsMaster(master =>
    {
        // Must come before master.SetInfo, which clears the pending texts. Stored "Old" and
        // pending "New" become stored "New" when validated; in the other order pending would be
        // null by then and "Old" would stay.
        StoredAlias = Judge(StoredAlias, master.PendingAlias, response.Alias);
        StoredDescription = Judge(StoredDescription, master.PendingDescription, response.Description);
        master.SetInfo(response);

        static string? Judge(string? stored, string? pending, ChangeState verdict) => verdict switch
        {
            ChangeState.Refused => null,
            ChangeState.Validated => pending ?? stored,
            _ => stored,
        };
    });

    public void SetInfo(AcceptJoinGuildResponse response)
    {
        // Where is evaluated lazily, after each Add, so an account that is named twice in the
        // answer is added once.
        foreach (var result in response.GuildJoinRequests.Where(result => result.FailureReason == AcceptJoinRequest.FailureReasonCode.None && GetMember(result.AccountId) == null))
        {
            Members?.Add(CreateGuildMember(result.AccountId, Rank.Member));
        }

        // Not through AsMaster, since the new members count even without GuildMasterInfo.
        GuildMasterInfo?.SetInfo(response);
        CallOnChanged();
    }

    public void SetInfo(RefuseJoinGuildResponse response) => AsMaster(master => master.SetInfo(response));

    public void SetInfo(KickGuildMemberResponse response)
    {
        response.KickedAccountIds.Concat(response.NotInGuildAccountIds).ToList().ForEach(Remove);
        CallOnChanged();
    }

    public void RefuseDescription() => AsMaster(master =>
    {
        StoredDescription = null;
        master.RefuseDescription();
    });

    /// <summary>The news of a newcomer comes by two roads, the later of which must not take the lead from them.</summary>
    public void AddMember(long accountId, Rank rank)
    {
        var player = CreateGuildMember(accountId, Master?.AccountId == accountId ? Rank.Leader : rank);
        // The player has to go before Add, or one who is already listed would stand there twice.
        Members?.Remove(player);
        Members?.Add(player);
        GuildMasterInfo?.RemoveJoinRequest(accountId);
        CallOnChanged();
    }

    public void RemoveMember(long accountId)
    {
        Remove(accountId);
        CallOnChanged();
    }

    public void PromoteMember(long accountId)
    {
        if (Master is { } former)
        {
            // Called for the rank it notes, not for its result. Demoting comes first, so that
            // promoting the present leader ends with Leader and not with Member.
            CreateGuildMember(former.AccountId, Rank.Member);
        }

        if (GetMember(accountId) != null)
        {
            CreateGuildMember(accountId, Rank.Leader);
        }

        // The news of the player's own promotion may come after the guild was read anew.
        if (IsGuildMaster && accountId != SocialManager.Services.GetAccountId())
        {
            GuildMasterInfo = null;
            CallOnChanged();
        }
    }

    /// <summary>The new leader need not be in the list yet.</summary>
    public void TransfertMastership(long accountId)
    {
        PromoteMember(accountId);
        // PromoteMember passes over an account that isn't listed, which leaves the guild without a
        // Master.
        if (Master == null)
        {
            Members?.Add(CreateGuildMember(accountId, Rank.Leader));
        }
    }

    public void AddJoinRequest(long accountId, long expirationDateInMillis) => AsMaster(master => master.AddJoinRequest(accountId, expirationDateInMillis));

    public void SetInvited(long accountId) => AsMaster(master => master.SetInvited(accountId));

    private void Complete(GuildProfileResponse? profile)
    {
        // Without a profile the members and the other details stay as they were, but the listeners
        // are still told.
        if (profile != null)
        {
            Take(profile);
        }

        CallOnChanged();
    }

    private void Remove(long accountId)
    {
        if (GetMember(accountId) is { } player)
        {
            Members!.Remove(player);
            player.SetPlayerScore(0);
            Release(player);
        }
    }

    private void AsMaster(Action<GuildMasterInfo> change)
    {
        if (GuildMasterInfo != null)
        {
            change(GuildMasterInfo);
            CallOnChanged();
        }
    }
}
