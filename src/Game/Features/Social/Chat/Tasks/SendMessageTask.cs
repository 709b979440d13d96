using System.Collections;
using Ombrel.Tasks;
using OmbrelNet.Chat;
using OmbrelNet.Framework;
using Task = OmbrelNet.Utilities.Task;

namespace Social.Chat;

/// <summary>Posts a message. It stands in the channel at once, and counts as approved when the service has sent it round. The next is a wish of its own, however soon it comes.</summary>
public sealed class SendMessageTask(ChatClient client, ChannelModel model, string message, Action<TaskResult<ChatMessage>> callback) : Task, IRepeatable
{
    protected override IEnumerator RunImpl()
    {
        var result = new TaskResult<ChatMessage>();
        yield return client.SendMessage(model.Id, message, result);
        if (result is { Error: null, Result: { } sent })
        {
            model.AddMessage(sent, MessageState.Received);
        }

        callback(result);
    }
}
