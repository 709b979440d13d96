using System.Collections;
using Kelvar.Engine;
using OmbrelNet.WebServices;
using Outcome = OmbrelNet.WebServices.ChangeGamerIdResponse.State;
using Task = OmbrelNet.Utilities.Task;

namespace Social.GamerId;

/// <summary>Sends a new name, and asks a few times what the moderators say to it. It calls back once.</summary>
public sealed class ChangeGamerIdTask(
    GamerIdModel model, string gamerId, bool paidRename, Action<Outcome, GamerIdState> responseCallback, Action<Exception?> errorCallback) : Task
{
    private const int AllowedAttempts = 3;
    private const float SecondsBetweenAttempts = 2;

    protected override IEnumerator RunImpl()
    {
        var request = new ChangeGamerId(new ChangeGamerIdBody { Alias = gamerId });
        model.SetPaidRename(paidRename);
        model.SetInfo(request.Body);
        yield return request.Send();
        if (request is not { Continue: true, Payload.Data: { } answer })
        {
            yield return FindOut(request.Error);
        }
        else if (answer.Result is Outcome.Created or Outcome.Updated or Outcome.OtherChangePending)
        {
            model.SetPendingGamerId(answer.GamerId);
            yield return AskModerators();
            responseCallback(answer.Result, model.GamerInfo.State);
        }
        else
        {
            model.SetGamerIdRefused();
            responseCallback(answer.Result, GamerIdState.NotFound);
        }
    }

    /// <summary>Without an answer, the name may have been taken all the same, and paid for.</summary>
    private IEnumerator FindOut(Exception? error)
    {
        var state = model.GamerInfo.State;
        model.SetPendingGamerId(gamerId);
        for (var attempt = 0; attempt < AllowedAttempts && model.GamerInfo.State == GamerIdState.PendingValidation; attempt++)
        {
            var read = new GetGamerId();
            yield return read.Send();
            if (read is { Continue: true, Payload.Data: { } known })
            {
                model.SetInfo(known);
            }

            if (model.GamerInfo.State == GamerIdState.PendingValidation)
            {
                yield return new WaitForSecondsRealtime(SecondsBetweenAttempts);
            }
        }

        if (model.GamerInfo is { State: GamerIdState.Validated } info && info.Alias.Equals(gamerId, StringComparison.OrdinalIgnoreCase))
        {
            responseCallback(Outcome.Updated, info.State);
            yield break;
        }

        if (model.GamerInfo.State == GamerIdState.PendingValidation)
        {
            model.GamerInfo.State = state;
        }

        model.CancelPending();
        model.RefreshCache();
        errorCallback(error);
    }

    private IEnumerator AskModerators()
    {
        for (var attempt = 0; attempt < AllowedAttempts && model.GamerInfo.State == GamerIdState.PendingValidation; attempt++)
        {
            yield return new WaitForSecondsRealtime(SecondsBetweenAttempts);
            var poll = new GetGamerIdChangeState();
            yield return poll.Send();
            if (poll is { Continue: true, Payload.Data: { } verdict })
            {
                model.SetInfo(verdict);
            }
        }
    }
}
