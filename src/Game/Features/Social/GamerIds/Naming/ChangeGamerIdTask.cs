/*
 * Carries out a rename as a coroutine and keeps the shared GamerIdModel in step with it. RunImpl
 * first settles an earlier change whose result is unknown, then sends the request. An accepted
 * name is followed up in AskModerators, a refused one is marked on the model, and a missing answer
 * leads to FindOut, which reads the name back. Both loops run only while the model's state is
 * PendingValidation, so they depend on the SetPendingGamerId call before them.
 */
using System.Collections;
using OmbrelNet.WebServices;
using Outcome = OmbrelNet.WebServices.ChangeGamerIdResponse.State;
using Task = OmbrelNet.Utilities.Task;

namespace Social.GamerId;

/// <summary>Sends a new name, and asks a few times what the moderators say to it. It calls back once.</summary>
public sealed class ChangeGamerIdTask(
    GamerIdModel model, string gamerId, bool paidRename, Action<Outcome, GamerIdState> responseCallback, Action<Exception?> errorCallback) : Task
{
    private const int AllowedAttempts = 3;

    /// <summary>
    /// Case is ignored, so a validated "MIRA" counts as having "Mira". Without any info, or in
    /// another state, it is false.
    /// </summary>
    private bool HasName => model.GamerInfo is { State: GamerIdState.Validated } info && info.Alias.Equals(gamerId, StringComparison.OrdinalIgnoreCase);

    protected override IEnumerator RunImpl()
    {
        if (model.IsChangeInDoubt)
        {
            // Taken before FindOut, whose SetInfo may replace the info. If 2 attempts become 1,
            // the earlier change did count, and nothing more is sent; if 2 stay 2 and the doubt is
            // gone, the new request goes out.
            var attemptsLeft = model.GamerInfo.RemainingAttempts;
            yield return FindOut();
            if (model.IsChangeInDoubt || model.GamerInfo.RemainingAttempts != attemptsLeft)
            {
                // What the player has agreed to pay now was meant for the name that he may have already.
                Conclude(error: null);
                yield break;
            }
        }

        var request = new ChangeGamerId(new ChangeGamerIdBody { Alias = gamerId });
        model.SetPaidRename(paidRename);
        model.SetInfo(request.Body);
        yield return request.Send();
        if (request is not { Continue: true, Payload.Data: { } answer })
        {
            yield return FindOut();
            Conclude(request.Error);
        }
        else if (answer.Result is Outcome.Created or Outcome.Updated or Outcome.OtherChangePending)
        {
            // The name comes from the answer, not from the request: with OtherChangePending, a
            // different one may be waiting.
            model.SetPendingGamerId(answer.GamerId);
            yield return AskModerators();
            // The state is read after the polling, and can still be PendingValidation when no
            // verdict came in time.
            responseCallback(answer.Result, model.GamerInfo.State);
        }
        else
        {
            model.SetGamerIdRefused();
            responseCallback(answer.Result, GamerIdState.NotFound);
        }
    }

    /// <summary>Without an answer, the name may have been taken all the same, and paid for.</summary>
    private IEnumerator FindOut()
    {
        // Kept because the next call changes the model; it is put back below if no read settles
        // the matter.
        var state = model.GamerInfo.State;
        model.SetPendingGamerId(gamerId);
        // Stays set unless the model drops it while taking in an answer, which is what RunImpl
        // tests after the first FindOut.
        model.IsChangeInDoubt = true;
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
                yield return new RetryPause();
            }
        }

        if (model.GamerInfo.State == GamerIdState.PendingValidation)
        {
            model.GamerInfo.State = state;
        }

        model.CancelPending();
        model.RefreshCache();
    }

    private void Conclude(Exception? error)
    {
        if (HasName)
        {
            responseCallback(Outcome.Updated, GamerIdState.Validated);
        }
        else
        {
            errorCallback(error);
        }
    }

    private IEnumerator AskModerators()
    {
        // Each round pauses before it asks, the first included. A failed poll uses up an attempt
        // and leaves the state alone, so three failures end the loop with the name still pending.
        for (var attempt = 0; attempt < AllowedAttempts && model.GamerInfo.State == GamerIdState.PendingValidation; attempt++)
        {
            yield return new RetryPause();
            var poll = new GetGamerIdChangeState();
            yield return poll.Send();
            if (poll is { Continue: true, Payload.Data: { } verdict })
            {
                model.SetInfo(verdict);
            }
        }
    }
}
