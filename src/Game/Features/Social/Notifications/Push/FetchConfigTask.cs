using System.Collections;
using OmbrelNet.Framework;
using OmbrelNet.WebServices;
using Task = OmbrelNet.Utilities.Task;

namespace Social.Notification;

/// <summary>Asks which topics the player shall follow. When that fails they stay as they are.</summary>
public sealed class FetchConfigTask(FirebaseManager manager) : Task, IRepeatable
{
    protected override IEnumerator RunImpl()
    {
        var request = new NotificationConfiguration();
        yield return request.Send();
        if (request is { Continue: true, Payload.Data.CloudMessaging.TopicsToSubscribe: { } topics })
        {
            manager.UpdateSubscriptions(topics);
        }
    }
}
