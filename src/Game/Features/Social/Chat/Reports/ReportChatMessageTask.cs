using System.Collections;
using Ombrel.Tasks;
using OmbrelNet.Chat;
using Task = OmbrelNet.Utilities.Task;

namespace Social.Chat;

/// <summary>Tells the moderators about a message, unless the player has reported too many just now.</summary>
/// <param name="responseCallback">Hears whether the report has reached them.</param>
public sealed class ReportChatMessageTask(
    ChatClient client, ReportWindow reports, ChannelModel channel, ReportMessageRequest request, Action<bool> responseCallback) : Task
{
    protected override IEnumerator RunImpl()
    {
        if (!reports.TryReport(SocialUtil.Now))
        {
            responseCallback(false);
            yield break;
        }

        var result = new TaskResult();
        yield return client.ReportMessage(channel.Id, request, result);

        // Nothing is sent, and nothing is wrong, where the player is out of the channel by now.
        responseCallback(result.Error == null && request.Response != null);
    }
}
