/*
 * Gathers the ids of the mails, news and interstitials whose status is Read from the three models
 * of the message centre, and sends them in a single request. The models aren't changed here, so
 * whatever is still Read is named again by the next run.
 */
using System.Collections;
using OmbrelNet.Framework;
using OmbrelNet.GameServer;
using Task = OmbrelNet.Utilities.Task;

namespace Kelvar;

/// <summary>Tells the server of everything that was read. What doesn't arrive goes along the next time.</summary>
public sealed class UpdateMessageStatusTask(MessageCenterModel model) : Task, IRepeatable
{
    protected override IEnumerator RunImpl()
    {
        var request = new UpdateMessageStatusRequest
        {
            SeenMessages =
            [
                .. from mail in model.MailboxModel.Mails where mail.Status == MessageStatus.Read select mail.MailId,
                .. from news in model.NewsModel.NewsItems where news.Status == MessageStatus.Read select news.NewsEvent.TrackingId,
            ],
        };
        // Interstitials need a loop of their own, as each also brings its RepeatTimestamp, kept
        // under the same TrackingId.
        foreach (var item in model.InterstitialModel.AllInterstitialItems.Where(static item => item.Status == MessageStatus.Read))
        {
            request.SeenMessages.Add(item.InterstitialEvent.TrackingId);
            request.MessageTimestamps[item.InterstitialEvent.TrackingId] = item.RepeatTimestamp;
        }

        yield return request.Send();
    }
}
