using System.Collections;
using OmbrelNet.WebServices;
using Task = OmbrelNet.Utilities.Task;

namespace Social;

/// <summary>Joins an open guild, or asks a closed one. Each callback gets none when there was no answer.</summary>
public sealed class JoinGuildTask(
    GuildModel model,
    PublicGuildInfo guild,
    Action<JoinGuildResponse.FailureReasonCode?> joinGuildResponseCallback,
    Action<QuitJoinGuildResponse.FailureReasonCode?> quitJoinGuildResponseCallback) : Task
{
    protected override IEnumerator RunImpl() => guild.Type == GuildType.Open ? Join() : Ask();

    private IEnumerator Join()
    {
        var request = new QuitJoinGuildRequest(new() { GuildId = guild.Id });
        yield return request.Send();
        var outcome = request.Outcome(request.Payload?.Data?.FailureReason);

        // Without an answer he may be in all the same. A refusal means that the guild isn't as he has seen it.
        yield return outcome == null || request.Continue ? new FindOutTask(model).Run() : new FindGuildTask(model, guild).Run();
        quitJoinGuildResponseCallback(model.IsIn(guild) ? QuitJoinGuildResponse.FailureReasonCode.None : outcome);
    }

    private IEnumerator Ask()
    {
        var request = new JoinGuildRequest(new() { GuildId = guild.Id });
        yield return request.Send();
        var outcome = request.Outcome(request.Payload?.Data?.FailureReason);
        if (request.Continue)
        {
            model.AddRequestedJoin(new(guild, SocialUtil.Now + GuildModel.Validity));
        }
        else if (outcome == null)
        {
            yield return new FindOutTask(model).Run();
            if (model.RequestedJoin.Exists(asked => asked.Guild.Id == guild.Id))
            {
                outcome = JoinGuildResponse.FailureReasonCode.None;
                guild.SetJoinRequestPending();
            }
        }

        joinGuildResponseCallback(outcome);
    }
}

/// <summary>Leaves the player's guild.</summary>
public sealed class QuitGuildTask(GuildModel model, Action<QuitGuildResponse.FailureReasonCode?> responseCallback) : Task
{
    protected override IEnumerator RunImpl()
    {
        var request = new QuitGuildRequest();
        yield return request.Send();
        var outcome = request.Outcome(request.Payload?.Data?.FailureReason);
        if (request.Continue)
        {
            GuildModel.RememberGuild(0);
            model.ClearGuild();
        }
        else if (outcome == null)
        {
            // He may be out all the same, and by his own wish. The read remembers the guild again if he isn't.
            GuildModel.RememberGuild(0);
            yield return new FindOutTask(model).Run();
            outcome = model.IsGuilded ? null : QuitGuildResponse.FailureReasonCode.None;
        }

        responseCallback(outcome);
    }
}

/// <summary>Follows an invitation. One that the server no longer knows leaves the list too.</summary>
public sealed class AcceptGuildInviteTask(GuildModel model, GuildInvitationInfo info, Action<AcceptGuildInviteResponse.FailureReasonCode?>? responseCallback) : Task
{
    protected override IEnumerator RunImpl()
    {
        var (request, revision) = (new AcceptGuildInviteRequest(new() { GuildId = info.Guild.Id, AccountIdSender = info.Inviter }), model.Revision);
        yield return request.Send();
        var outcome = request.Outcome(request.Payload?.Data?.FailureReason);
        if (request.Continue || outcome is AcceptGuildInviteResponse.FailureReasonCode.GuildNotFound or AcceptGuildInviteResponse.FailureReasonCode.InvitationNotFound)
        {
            model.RemoveInvitation(info);
        }

        if (request.Continue)
        {
            yield return Enter(revision);
        }
        else if (outcome == null)
        {
            yield return new FindOutTask(model).Run();
        }

        responseCallback?.Invoke(model.IsIn(info.Guild) ? AcceptGuildInviteResponse.FailureReasonCode.None : outcome);
    }

    /// <summary>An answer that news have overtaken on its way might bring back a guild which the player is out of again.</summary>
    private IEnumerator Enter(int revision)
    {
        var profile = new GetGuildProfileRequest(new() { GuildId = info.Guild.Id });
        yield return profile.Send();
        if (revision != model.Revision)
        {
            yield return new GetCurrentGuildTask(model, null).Run();
            yield break;
        }

        GuildModel.RememberGuild(info.Guild.Id);
        model.SetInfo(info, profile.Continue ? profile.Payload?.Data : null);
    }
}

/// <summary>Turns an invitation down. One that has lapsed leaves the list all the same.</summary>
public sealed class DeclineGuildInviteTask(GuildModel model, GuildInvitationInfo info, Action<bool>? responseCallback) : Task
{
    protected override IEnumerator RunImpl()
    {
        var request = new DeclineGuildInviteRequest(new() { GuildId = info.Guild.Id, AccountIdSender = info.Inviter });
        yield return request.Send();
        if (request.Outcome(request.Payload?.Data?.FailureReason) != null)
        {
            model.OutdateReads();
            model.RemoveInvitation(info);
        }

        responseCallback?.Invoke(request.Continue);
    }
}
