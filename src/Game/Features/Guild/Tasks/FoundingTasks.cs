using System.Collections;
using OmbrelNet.Framework;
using OmbrelNet.WebServices;
using ChangeState = OmbrelNet.WebServices.GetGuildChangeStateResponse.State;
using Task = OmbrelNet.Utilities.Task;

namespace Social;

/// <summary>Founds a guild that the player leads.</summary>
/// <param name="errorCallback">Gets none when there was no answer.</param>
public sealed class CreateGuildTask(
    GuildModel model, CreateGuildBody body, long guildMasterAccountId, Action responseCallback, Action<CreateGuildResponse.FailureReasonCode?> errorCallback) : Task
{
    protected override IEnumerator RunImpl()
    {
        var request = new CreateGuildRequest(body);
        yield return request.Send();
        var (outcome, answer) = (request.Outcome(request.Payload?.Data?.FailureReason), request.Continue ? request.Payload?.Data : null);
        if (outcome == null)
        {
            // It may have been founded all the same, and paid for.
            yield return new FindOutTask(model).Run();
            answer = model.GuildInfo is { IsGuildMaster: true } founded ? new() { GuildId = founded.Id } : null;
        }

        if (answer == null)
        {
            errorCallback(outcome);
            yield break;
        }

        GuildModel.RememberGuild(answer.GuildId);
        model.SetInfo(body, answer, guildMasterAccountId);
        responseCallback();
    }
}

/// <summary>Changes how the player's guild presents itself. The change is shown at once, and taken back if it fails.</summary>
public sealed class EditGuildTask(GuildModel model, EditGuildBody body, Action responseCallback, Action<EditGuildResponse.FailureReasonCode?> errorCallback) : Task
{
    private const int AllowedAttempts = 4;

    protected override IEnumerator RunImpl()
    {
        body.GuildId = model.GuildInfo?.Id ?? 0;
        model.SetInfo(body);
        var request = new EditGuildRequest(body);
        yield return request.Send();

        // Where it has arrived all the same, the guild is already as it is wanted, and nothing counts twice.
        for (var attempt = 1; attempt < AllowedAttempts && request.IsLost(); attempt++)
        {
            yield return new RetryPause();
            request = new EditGuildRequest(body);
            yield return request.Send();
        }

        model.SetInfo(request.Continue ? request.Payload?.Data : null);
        if (request.Continue)
        {
            responseCallback();
        }
        else
        {
            errorCallback(request.Outcome(request.Payload?.Data?.FailureReason));
        }
    }
}

/// <summary>Closes the player's guild.</summary>
public sealed class DeleteGuildTask(GuildModel model, Action<Exception?> responseCallback) : Task
{
    protected override IEnumerator RunImpl()
    {
        var request = new DeleteGuildRequest(new() { GuildId = model.GuildInfo?.Id ?? 0 });
        yield return request.Send();
        var failure = request.Failure();
        if (request.Continue)
        {
            GuildModel.RememberGuild(0);
            model.ClearGuild();
        }
        else if (!failure!.IsRefusal())
        {
            // It may be closed all the same, and by his own wish. The read remembers the guild again if it isn't.
            GuildModel.RememberGuild(0);
            yield return new FindOutTask(model).Run();
            failure = model.IsGuilded ? failure : null;
        }

        responseCallback(failure);
    }
}

/// <summary>Asks a few times what the moderators say of the leader's new name and description.</summary>
public sealed class RefreshGuildTextStateTask(GuildModel model, Action<RefreshGuildTextStateResult>? responseCallback) : Task, IRepeatable
{
    public const int AllowedAttempts = 3;

    protected override IEnumerator RunImpl()
    {
        var answer = new GetGuildChangeStateResponse();
        for (var attempt = 0; attempt < AllowedAttempts && model.GuildInfo is { IsGuildMaster: true } && !(IsFinal(answer.Alias) && IsFinal(answer.Description)); attempt++)
        {
            yield return new RetryPause();
            var request = new GetGuildChangeState();
            yield return request.Send();
            if (request is { Continue: true, Payload.Data: { } news })
            {
                model.SetInfo(answer = news);
            }
        }

        responseCallback?.Invoke(new(answer.Alias, answer.Description));
    }

    private static bool IsFinal(ChangeState state) => state is ChangeState.Validated or ChangeState.Refused;
}

/// <summary>Tells the moderators about a guild's texts, unless the player has reported too many just now.</summary>
/// <param name="responseCallback">Hears whether the report has reached them.</param>
public sealed class ReportGuildTask(GuildCache cache, ReportGuildBody reportData, Action<bool> responseCallback) : Task
{
    protected override IEnumerator RunImpl()
    {
        if (!cache.Reports.TryReport(SocialUtil.Now))
        {
            responseCallback(false);
            yield break;
        }

        cache.AddRecentlyReportedGuild(reportData.OffenderGuildId);
        reportData.AdditionnalInformation = string.IsNullOrEmpty(reportData.AdditionnalInformation) ? null : reportData.AdditionnalInformation;
        var request = new ReportGuildRequest(reportData);
        if (reportData.GuildAlias.Length + reportData.GuildDescription.Length > 0)
        {
            yield return request.Send();
        }

        responseCallback(request.Continue || request.Payload?.Data?.FailureReason == ReportGuildResponse.FailureReasonCode.PartiallyOutOfDate);
    }
}
