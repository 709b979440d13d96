using System.Collections;
using Ombrel.Tasks;
using OmbrelNet.Chat;
using OmbrelNet.Framework;
using Task = OmbrelNet.Utilities.Task;

namespace Social.Chat;

/// <param name="fetchFunction">Brings the channel's token, also when that has to be renewed.</param>
/// <param name="callback">Gets the id of the channel.</param>
public sealed class JoinChannelTask(ChatClient client, ChatTokenFetchFunction fetchFunction, Action<TaskResult<string>> callback) : Task, IRepeatable
{
    protected override IEnumerator RunImpl()
    {
        var result = new TaskResult<string>();
        yield return client.JoinChannel(fetchFunction, result);
        callback(result);
    }
}
