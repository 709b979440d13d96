/*
 * Sends the requests that change who is in the player's guild and who leads it. A task sends its
 * request, waits, puts what the answer brings into the shared GuildModel and only then calls back,
 * so a callback finds the model up to date. Letting in, removing and promoting tell a lost answer
 * from a refusal: they run FindOutTask and judge the deed by the guild as it was read again.
 */
using System.Collections;
using OmbrelNet.WebServices;
using Task = OmbrelNet.Utilities.Task;

namespace Social;

/// <summary>Invites a player by the public name.</summary>
public sealed class GuildInviteByGamerIdTask(
    GuildModel model,
    string gamerId,
    Action<SendGuildInviteByGamerIdResponse> successCallback,
    Action<SendGuildInviteByGamerIdResponse.FailureReasonCode?> errorCallback) : Task
{
    protected override IEnumerator RunImpl()
    {
        var request = new SendGuildInviteByGamerId(new() { GamerId = gamerId });
        yield return request.Send();
        if (request is { Continue: true, Payload.Data: { } answer })
        {
            // The answer supplies the account id, as the caller knows only the public name. Marked
            // before the callback, which may already look for it in the model.
            model.SetInvited(answer.AccountId);
            successCallback(answer);
        }
        else
        {
            // None here means that the invitation may have gone out all the same; the guild is not
            // read again to find out.
            errorCallback(request.Outcome(request.Payload?.Data?.FailureReason));
        }
    }
}

/// <summary>Lets an applicant in.</summary>
/// <param name="responseCallback">Gets no code when there was no answer.</param>
public sealed class AcceptJoinGuildTask(GuildModel model, long accountId, Action<long, AcceptJoinRequest.FailureReasonCode?>? responseCallback) : Task
{
    protected override IEnumerator RunImpl()
    {
        var request = new AcceptJoinGuildRequest(new() { AccountIdSenders = { accountId } });
        yield return request.Send();
        if (request is { Continue: true, Payload.Data: { } answer })
        {
            model.SetInfo(answer);
        }

        // Only one applicant is sent, so the first entry holds his result. A success without an
        // entry counts as code 0, because Outcome fills in the default for a missing reason.
        var outcome = request.Outcome(request.Payload?.Data?.GuildJoinRequests.FirstOrDefault()?.FailureReason);
        if (outcome == null)
        {
            // He may be in all the same, and would pass for another guild's member if he were let in again.
            yield return new FindOutTask(model).Run();
            // Only finding him among the members proves success. Otherwise the outcome stays none,
            // which says "unknown" and not "refused".
            outcome = model.GuildInfo?.GetMember(accountId) != null ? AcceptJoinRequest.FailureReasonCode.None : null;
        }

        responseCallback?.Invoke(accountId, outcome);
    }
}

/// <summary>Turns an applicant away.</summary>
public sealed class DeclineJoinGuildTask(GuildModel model, long accountId, Action<bool>? responseCallback) : Task
{
    protected override IEnumerator RunImpl()
    {
        var request = new RefuseJoinGuildRequest(new() { AccountIdSenders = { accountId } });
        yield return request.Send();
        model.SetInfo(request.Payload?.Data ?? new());
        responseCallback?.Invoke(request.Continue);
    }
}

/// <summary>Removes a member.</summary>
public sealed class KickGuildMemberTask(GuildModel model, long accountId, Action<Exception?> responseCallback) : Task
{
    protected override IEnumerator RunImpl()
    {
        var request = new KickGuildMemberRequest(new() { AccountIds = { accountId } });
        yield return request.Send();
        if (request is { Continue: true, Payload.Data: { } answer })
        {
            model.SetInfo(answer);
        }

        var failure = request.Failure();
        // True only for a lost answer: a success has no failure to ask, and a refusal is final and
        // needs no second look.
        if (failure?.IsRefusal() == false)
        {
            // He may be out all the same.
            yield return new FindOutTask(model).Run();
            // The error is dropped only when a member list is there and lacks him. Without a guild
            // or a list, the comparison is null == false, which fails, and the error stays.
            failure = model.GuildInfo?.Members?.Exists(member => member.AccountId == accountId) == false ? null : failure;
        }

        responseCallback(failure);
    }
}

/// <summary>Hands the lead to a member.</summary>
public sealed class PromoteToLeaderTask(GuildModel model, long accountId, Action<Exception?> responseCallback) : Task
{
    protected override IEnumerator RunImpl()
    {
        var request = new TransferGuildMastershipRequest(new() { AccountId = accountId });
        yield return request.Send();
        if (request.Continue)
        {
            model.PromoteMember(accountId);
        }

        var failure = request.Failure();
        if (failure?.IsRefusal() == false)
        {
            // The member may lead all the same.
            yield return new FindOutTask(model).Run();
            // That the player no longer leads is taken as proof; with no guild in the model the
            // error stays.
            failure = model.GuildInfo is { IsGuildMaster: false } ? null : failure;
        }

        responseCallback(failure);
    }
}
