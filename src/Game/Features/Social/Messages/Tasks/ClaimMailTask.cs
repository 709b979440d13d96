using System.Collections;
using OmbrelNet.Framework;
using Zodireru.Mvc;
using Task = OmbrelNet.Utilities.Task;

namespace Kelvar;

/// <summary>
/// Claims what mails bring. The backend sends it only once: a claim that is repeated because its answer is late finds the mails empty.
/// </summary>
/// <param name="request">The claim.</param>
/// <param name="callback">Gets the answer, or none when nothing was claimed.</param>
/// <param name="whenFoundDone">Is called instead when only the answer was lost, and the player's state has what the mails brought.</param>
public abstract class ClaimMailTask<TResponse>(SfcRequest<TResponse> request, Action<TResponse?> callback, Action whenFoundDone) : Task
    where TResponse : ConsumedMailResponse
{
    protected override IEnumerator RunImpl()
    {
        var claim = ApplicationFacade.GetManager<IBackend>().SendRequest(request);
        while (!claim.IsDone)
        {
            yield return null;
        }

        if (claim.FailReason?.FindOut is { } findOut)
        {
            findOut(() => callback(null), whenFoundDone);
        }
        else
        {
            callback(claim.Payload);
        }
    }
}
