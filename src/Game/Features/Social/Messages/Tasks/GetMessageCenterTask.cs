using System.Collections;
using OmbrelNet.Framework;
using OmbrelNet.GameServer;
using Task = OmbrelNet.Utilities.Task;

namespace Kelvar;

/// <summary>
/// Fetches mail, news and interstitials. When that fails they stay as they were. A list that a claim has overtaken on its way would
/// bring back what the player has taken, and is fetched once more.
/// </summary>
public sealed class GetMessageCenterTask(MessageCenterModel model, Action? onError) : Task, IRepeatable
{
    protected override IEnumerator RunImpl()
    {
        GetMessageCenterRequest request;
        int changes;
        do
        {
            (request, changes) = (new(), model.MailboxModel.Changes);
            yield return request.Send();
        }
        while (request.Continue && changes != model.MailboxModel.Changes);

        if (request is not { Continue: true, Response: { Save: var save } answer })
        {
            onError?.Invoke();
            yield break;
        }

        model.MailboxModel.UpdateMailsFromServer(answer.Messages, answer.ResourcesMail, save.PendingResourceMailData, save.PendingAcknowledgementMailData);
        model.MailboxModel.UpdateMailStatus(save.MessageStatusData);
        model.NewsModel.UpdateNewsFromServer(answer.News);
        model.NewsModel.UpdateNewsStatus(save.MessageStatusData);
        model.InterstitialModel.UpdateInterstitialsFromServer(answer.Interstitials);
        model.InterstitialModel.UpdateInterstitialStatus(save.MessageStatusData, save.RepeatedTimestamps);
    }
}
