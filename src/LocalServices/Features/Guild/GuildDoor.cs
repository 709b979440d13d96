/*
 * Handles the web commands by which players join, leave, apply to, invite to, kick from and hand
 * over guilds. Offer ties each command to a private method that walks a chain of conditions, where
 * the first match decides the answer code. Joining, quitting, applying, admitting, inviting and
 * handing over pass that code to Unless, which changes the guild only on success, while refusing,
 * declining and kicking act directly. Rights to lead are read afresh through LedBy on each call.
 * Applications, and invitations to neighbours, also plan a later answer in GuildLife.
 */
using Kelvar.Data.OnlineOptions;
using OmbrelNet.WebServices;
using AcceptCode = OmbrelNet.WebServices.AcceptGuildInviteResponse.FailureReasonCode;
using AdmitCode = OmbrelNet.WebServices.AcceptJoinRequest.FailureReasonCode;
using ApplyCode = OmbrelNet.WebServices.JoinGuildResponse.FailureReasonCode;
using DeclineCode = OmbrelNet.WebServices.DeclineGuildInviteResponse.FailureReasonCode;
using HandOverCode = OmbrelNet.WebServices.TransferGuildMastershipResponse.FailureReasonCode;
using InviteCode = OmbrelNet.WebServices.SendGuildInviteByGamerIdResponse.FailureReasonCode;
using JoinCode = OmbrelNet.WebServices.QuitJoinGuildResponse.FailureReasonCode;
using QuitCode = OmbrelNet.WebServices.QuitGuildResponse.FailureReasonCode;
using RefuseCode = OmbrelNet.WebServices.RefuseJoinRequest.FailureReasonCode;

namespace Kelvar.LocalServices.Features;

/// <summary>The commands by which players get into guilds and out of them, and who has the right to each.</summary>
internal sealed class GuildDoor(ServiceWorld world) : IWebFeature
{
    /// <summary>
    /// Counted over the open guilds together, not for one guild: a player with ten waiting
    /// invitations cannot get an eleventh from anywhere.
    /// </summary>
    private const int InvitationsOfAPlayer = 10;
    private const int RequestsOfAGuild = 50;

    private Guilds Guilds => world.Guilds;

    /// <summary>
    /// Refuses by an exception and not by a failure code, so callers run it before they change
    /// anything. An unknown account, an account without a player and a player who has not yet
    /// opened the feature are treated alike.
    /// </summary>
    public static void RequireLevel(ServiceWorld world, long accountId)
    {
        if (world.Accounts.Find(accountId) is not { Player: not null } account || !new Player(account, world).IsOpen(Feature.Guild))
        {
            throw new WebRefusal("Guilds are not open to this player yet.");
        }
    }

    public void Offer(WebCommandTable commands)
    {
        commands.Add("quitJoinGuild", call => new QuitJoinGuildResponse { FailureReason = Join(call.Player.Id, call.ReadBody<QuitJoinGuildBody>()) });
        commands.Add("quitGuild", call => new QuitGuildResponse { FailureReason = Quit(call.Player.Id) });
        commands.Add("sendJoinGuildRequest", call => new JoinGuildResponse { FailureReason = Apply(call.Player.Id, call.ReadBody<JoinGuildBody>().GuildId) });
        // The ids are answered one after another, and Admit looks at the guild anew for each. An
        // earlier admission can therefore take the seat that a later id would have needed, and
        // that one gets GuildFull.
        commands.Add("acceptJoinGuildRequest", call => new AcceptJoinGuildResponse
        {
            GuildJoinRequests = [.. call.ReadBody<AcceptJoinGuildBody>().AccountIdSenders.Select(id => new AcceptJoinRequest { AccountId = id, FailureReason = Admit(call.Player.Id, id) })],
        });
        commands.Add("refuseJoinGuildRequest", call => new RefuseJoinGuildResponse
        {
            GuildJoinRequests = [.. call.ReadBody<RefuseJoinGuildBody>().AccountIdSenders.Select(id => new RefuseJoinRequest { AccountId = id, FailureReason = Refuse(call.Player.Id, id) })],
        });
        commands.Add("sendGuildInvite", call => new GuildInviteResponse
        {
            GuildInvitations = [.. call.ReadBody<GuildInviteBody>().AccountIds.Select(id => new GuildInviteEntry { AccountId = id, FailureReason = ToEntryCode(Invite(call.Player.Id, id)) })],
        });
        // The gamer id is a string, so this picks the overload that looks up the owner and answers
        // with a whole response; the command above passes account ids to the other one.
        commands.Add("sendGuildInviteByGamerId", call => Invite(call.Player.Id, call.ReadBody<SendGuildInviteByGamerIdBody>().GamerId));
        commands.Add("acceptGuildInvite", call => new AcceptGuildInviteResponse { FailureReason = Accept(call.Player.Id, call.ReadBody<AcceptGuildInviteBody>().GuildId) });
        commands.Add("declineGuildInvite", call => new DeclineGuildInviteResponse { FailureReason = Decline(call.Player.Id, call.ReadBody<DeclineGuildInviteBody>().GuildId) });
        // Becomes a set, so an id sent twice is kicked and reported once.
        commands.Add("kickGuildMember", call => Kick(call.Player.Id, [.. call.ReadBody<KickGuildMemberBody>().AccountIds]));
        commands.Add("transferMastership", call => new TransferGuildMastershipResponse
        {
            FailureReason = HandOver(call.Player.Id, call.ReadBody<TransferGuildMastershipBody>().AccountId),
        });
    }

    /// <summary>
    /// An entry has fewer codes than a single invitation, so NotInGuild and GamerIdNotFound both
    /// end up as ServerSideError.
    /// </summary>
    private static GuildInviteEntry.FailureReasonCode ToEntryCode(InviteCode code) => code switch
    {
        InviteCode.None => GuildInviteEntry.FailureReasonCode.None,
        InviteCode.OtherPlayerLimit => GuildInviteEntry.FailureReasonCode.PendingInvitationLimit,
        InviteCode.AlreadyExist => GuildInviteEntry.FailureReasonCode.InvitationExistAlready,
        _ => GuildInviteEntry.FailureReasonCode.ServerSideError,
    };

    /// <summary>Changes nothing unless the code is 0, which in every answer stands for success.</summary>
    private static TCode Unless<TCode>(TCode obstacle, Action change) where TCode : struct, Enum
    {
        // The caller works out the obstacle before this call, so the change may rely on all that
        // was checked, such as a guild that is not null.
        if (obstacle.Equals(default(TCode)))
        {
            change();
        }

        return obstacle;
    }

    /// <summary>
    /// Goes by the leader's id among the open guilds and gives null for plain members and for
    /// players without a guild. Most rights here hang on it, so a former leader loses them as soon
    /// as LeaderId changes.
    /// </summary>
    private Guild? LedBy(long accountId) => Guilds.OpenAll().Find(guild => guild.LeaderId == accountId);

    private JoinCode Join(long callerId, QuitJoinGuildBody wish)
    {
        RequireLevel(world, callerId);
        var guild = GuildLookups.Find(world, wish.GuildId, wish.ExactGuildAlias);
        // A member who asks again gets None without a second join. The leader of another guild
        // must first hand it over, whereas a plain member of another guild is not stopped here.
        // The time limit on joining again comes last, so a closed or full guild is reported before
        // it.
        return guild == null ? JoinCode.GuildNotFound
            : guild.Has(callerId) ? JoinCode.None
            : LedBy(callerId) != null ? JoinCode.IsGuildMaster
            : guild.Type == GuildType.Closed ? JoinCode.ClosedGuild
            : guild.IsFull ? JoinCode.GuildIsFull
            : Unless(Guilds.MayJoinAgain(callerId) ? JoinCode.None : JoinCode.JoinLimit, () => Guilds.Join(guild.Id, callerId));
    }

    /// <summary>
    /// A leader cannot simply leave, as the guild would stay behind without one: the lead has to be
    /// handed over first, or a guild with nobody else in it closed through GuildOffice.
    /// </summary>
    private QuitCode Quit(long callerId) => Unless(
        Guilds.OpenOf(callerId) == null ? QuitCode.IsNotInGuild : LedBy(callerId) != null ? QuitCode.IsNotAuthorized : QuitCode.None,
        () => Guilds.Leave(callerId));

    private ApplyCode Apply(long callerId, long guildId)
    {
        RequireLevel(world, callerId);
        var guild = Guilds.TryOpen(guildId);
        // Being in a guild is looked at first, so a member gets AlreadyInGuild even for a guild
        // that does not exist. With 49 requests waiting one more is taken, with 50 none.
        var obstacle = Guilds.OpenOf(callerId) != null ? ApplyCode.AlreadyInGuild
            : guild == null ? ApplyCode.GuildNotFound
            : guild.Requests.Exists(request => request.AccountId == callerId) ? ApplyCode.RequestAlreadyExists
            : guild.Requests.Count >= RequestsOfAGuild ? ApplyCode.TooManyPendingRequests
            : ApplyCode.None;
        // The answer is only planned here. When its time comes, GuildLife admits the applicant
        // only if a neighbour leads the guild; a player who leads it answers through the accept
        // and refuse commands.
        return Unless(obstacle, () =>
        {
            Guilds.Apply(guildId, callerId);
            GuildLife.AnswerRequestSoon(world, guild!, callerId);
        });
    }

    /// <summary>For anybody but the leader there are no requests.</summary>
    private AdmitCode Admit(long callerId, long applicantId) =>
        LedBy(callerId) is not { } guild ? AdmitCode.RequestNotFound
        : Guilds.OpenOf(applicantId) != null ? AdmitCode.AlreadyInGuild
        : !guild.Requests.Exists(request => request.AccountId == applicantId) ? AdmitCode.RequestNotFound
        : Unless(guild.IsFull ? AdmitCode.GuildFull : AdmitCode.None, () => Guilds.Admit(guild.Id, applicantId));

    /// <summary>A request that is gone already counts as refused.</summary>
    private RefuseCode Refuse(long callerId, long applicantId) =>
        LedBy(callerId)?.Requests.RemoveAll(request => request.AccountId == applicantId) == null ? RefuseCode.InternalError : RefuseCode.None;

    /// <summary>
    /// The pattern wants one '#' with a name before it and four characters after it. "Ana#1234"
    /// passes, while "Ana#12", "#1234", "A#b#1234" and null are a BadGamerId. Once the owner is
    /// found, the account id is returned even if the invitation itself is then refused.
    /// </summary>
    private SendGuildInviteByGamerIdResponse Invite(long callerId, string? gamerId) =>
        Guilds.OpenOf(callerId) == null ? new() { FailureReason = InviteCode.NotInGuild }
        : gamerId?.Split('#') is not [{ Length: > 0 }, { Length: 4 }] ? new() { FailureReason = InviteCode.BadGamerId }
        : GamerIds.FindOwner(world, gamerId) is { } invitedId ? new() { AccountId = invitedId, FailureReason = Invite(callerId, invitedId) }
        : new() { FailureReason = InviteCode.GamerIdNotFound };

    private InviteCode Invite(long callerId, long invitedId)
    {
        bool HasInvited(Guild any) => any.Invitations.Exists(invitation => invitation.AccountId == invitedId);
        var guild = Guilds.OpenOf(callerId);
        // Any member may invite, not only the leader. The own guild is checked before the limit,
        // so a second invitation from it is AlreadyExist even when the player has ten waiting.
        var obstacle = guild == null ? InviteCode.NotInGuild
            : world.Accounts.Find(invitedId) == null ? InviteCode.GamerIdNotFound
            : guild.Has(invitedId) || HasInvited(guild) ? InviteCode.AlreadyExist
            : Guilds.OpenAll().Count(HasInvited) >= InvitationsOfAPlayer ? InviteCode.OtherPlayerLimit
            : InviteCode.None;
        return Unless(obstacle, () =>
        {
            Guilds.Invite(guild!.Id, invitedId, callerId);
            // Only neighbours need an answer planned for them; a player answers with the accept or
            // decline command.
            if (Neighbourhood.IsNeighbour(invitedId))
            {
                GuildLife.AnswerInvitationSoon(world, guild, invitedId);
            }
        });
    }

    private AcceptCode Accept(long callerId, long guildId)
    {
        RequireLevel(world, callerId);
        // Here the invitation takes the place of the check for a closed guild in Join, so an
        // invited player gets into one. A full guild still refuses, and the invitation is not
        // touched by that.
        return Guilds.TryOpen(guildId) is not { } guild ? AcceptCode.GuildNotFound
            : !guild.Invitations.Exists(invitation => invitation.AccountId == callerId) ? AcceptCode.InvitationNotFound
            : LedBy(callerId) != null ? AcceptCode.IsNotAuthorized
            : guild.IsFull ? AcceptCode.GuildIsFull
            : Unless(Guilds.MayJoinAgain(callerId) ? AcceptCode.None : AcceptCode.InvitedPlayerLimit, () => Guilds.Join(guildId, callerId));
    }

    /// <summary>
    /// Without such a guild the count is null, and null &gt; 0 is false, so that too gives
    /// InvitationNotFound. Declining twice gives None and then InvitationNotFound, unlike Refuse,
    /// which accepts the repetition.
    /// </summary>
    private DeclineCode Decline(long callerId, long guildId) =>
        Guilds.TryOpen(guildId)?.Invitations.RemoveAll(invitation => invitation.AccountId == callerId) > 0 ? DeclineCode.None : DeclineCode.InvitationNotFound;

    private KickGuildMemberResponse Kick(long callerId, HashSet<long> accountIds)
    {
        // A leader who is on the list spoils the whole command: nobody is kicked, not even the
        // others named.
        if (LedBy(callerId) is not { } guild || accountIds.Contains(callerId))
        {
            return new() { FailureReason = KickGuildMemberResponse.FailureReasonCode.IsNotAuthorized };
        }

        // Has to be a finished list before the first kick. A lazy query would run again for the
        // answer below, when those just kicked are no longer members, and would report them as not
        // in the guild. Of ids 5, 7 and 9 with 7 a stranger, 5 and 9 are kicked and 7 is reported.
        var members = accountIds.Where(guild.Has).ToList();
        members.ForEach(Guilds.Kick);
        return new() { KickedAccountIds = members, NotInGuildAccountIds = [.. accountIds.Except(members)] };
    }

    private HandOverCode HandOver(long callerId, long heirId) =>
        LedBy(callerId) is not { } guild ? HandOverCode.IsNotAuthorized
        : heirId == callerId ? HandOverCode.IsCallerAccountId
        : Unless(guild.Has(heirId) ? HandOverCode.None : HandOverCode.PlayerNotInGuild, () =>
        {
            // Marks the old leader as one who gave up the lead by choice. GuildLife reads this in
            // Stir, so that a neighbour who leads later does not hand the guild back to that
            // member.
            guild.Members.Find(member => member.AccountId == callerId)!.HasHandedOverLead = true;
            Guilds.HandOver(heirId);
        });
}
