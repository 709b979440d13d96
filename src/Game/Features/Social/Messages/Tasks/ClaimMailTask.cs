using System.Collections;
using Kelvar.Data;
using OmbrelNet.Framework;
using OmbrelNet.Localization;
using Zodireru.Mvc;
using Zodireru.Toolbox;
using Task = OmbrelNet.Utilities.Task;

namespace Kelvar;

/// <summary>
/// Claims what mails bring. The backend sends it only once: a claim that is repeated because its answer is late finds the mails empty.
/// </summary>
/// <param name="makeRequest">Makes the claim, each time that it is sent.</param>
/// <param name="mailIds">The mails that are claimed. Those that still wait after an answer without rewards find no room.</param>
/// <param name="callback">Gets the answer, or none when the server has refused it.</param>
/// <param name="whenFoundDone">Is called instead when only the answer was lost, and the player's state has what the mails brought.</param>
public abstract class ClaimMailTask<TResponse>(Func<SfcRequest<TResponse>> makeRequest, List<string> mailIds, Action<TResponse?> callback, Action whenFoundDone) : Task
    where TResponse : ConsumedMailResponse
{
    protected override IEnumerator RunImpl()
    {
        // The answer is taken in as it comes: the next one knows more of what the player has, and may be there in the same frame.
        var claim = Claim();
        while (!claim.IsDone)
        {
            yield return null;
        }
    }

    /// <param name="isRepeated">Whether the answer to an earlier one was lost.</param>
    private PromiseBase Claim(bool isRepeated = false) => ApplicationFacade.GetManager<IBackend>().SendRequest(makeRequest())
        .AddFulfilled(answer =>
        {
            if (isRepeated && !answer.Rewards.HasRewards && !mailIds.TrueForAll(answer.MessageCenterData.PendingResourceMailData.ContainsKey))
            {
                TellThatItIsDone();
            }
            else
            {
                callback(answer);
            }
        })
        .AddFailed(error => OnFailed(error, isRepeated));

    private void OnFailed(BackendError error, bool isRepeated)
    {
        if (isRepeated && error.ErrorType == ErrorType.Mail)
        {
            TellThatItIsDone();
        }
        else if (ErrorModel.IsServerError(error.ErrorType))
        {
            callback(null);
        }
        else
        {
            NetworkUtil.Settle(error, new Question().Then(whenFoundDone).Otherwise(() => callback(null)), () => Claim(isRepeated: error.FindOut != null));
        }
    }

    /// <summary>Mails that bring only energy, which also grows by itself, leave no other sign than that they are gone.</summary>
    private void TellThatItIsDone()
    {
        ApplicationFacade.GetEventBus<FloatingNotificationEventBus>().Tell(LocalizationManager.GetLocalizedValue("global_deed_arrived"));
        whenFoundDone();
    }
}
