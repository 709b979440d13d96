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
        // The answer is taken in as it comes: the next one knows more of what the player has, and may be there in the same frame.
        var claim = ApplicationFacade.GetManager<IBackend>().SendRequest(request).AddFulfilled(callback).AddFailed(OnFailed);
        while (!claim.IsDone)
        {
            yield return null;
        }
    }

    private void OnFailed(BackendError error)
    {
        if (error.FindOut is { } findOut)
        {
            findOut(() => callback(null), whenFoundDone);
        }
        else
        {
            callback(null);
        }
    }
}
