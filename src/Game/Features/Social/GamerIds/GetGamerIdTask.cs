/*
 * Loads the cached name first, then sends one request and waits for it. An answer updates the
 * model, a rate limit leads to its fallback, and after another failure the model keeps what the
 * cache gave. The callback runs in each case, unless the task itself was cancelled.
 */
using System.Collections;
using Kelvar.Engine;
using OmbrelNet.Framework;
using OmbrelNet.GameServer;
using OmbrelNet.WebServices;
using Task = OmbrelNet.Utilities.Task;

namespace Social.GamerId;

/// <summary>Asks for the player's own name, as a part of every login. The login goes on whatever comes of it.</summary>
public sealed class GetGamerIdTask(GamerIdModel model, Action callback) : Task, IRepeatable
{
    protected override IEnumerator RunImpl()
    {
        model.InitCache();
        var request = new GetGamerId();
        var isLimited = false;
        request.OnRateLimitedEvent += (_, _) =>
        {
            // Tells this case from other failures once the wait is over.
            isLimited = true;
            request.Cancel();
        };
        yield return request.Send();
        if (IsCancelled)
        {
            yield break;
        }

        if (request is { Continue: true, Payload.Data: { } answer })
        {
            model.SetInfo(answer);
        }
        else if (isLimited)
        {
            Log.Info("GetGamerIdTask: GetGamerId() has been rate-limited and will be removed from the queue.");
            model.SetFallback();
        }

        callback();
    }
}
