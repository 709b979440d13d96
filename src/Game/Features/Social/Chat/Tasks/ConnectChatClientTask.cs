using System.Collections;
using OmbrelNet.Chat;
using OmbrelNet.Framework;
using Task = OmbrelNet.Utilities.Task;

namespace Social.Chat;

/// <summary>Connects the chat, and tells whether it is connected afterwards. A failure is nothing that the player hears of.</summary>
public sealed class ConnectChatClientTask(ChatClient client, Action<bool> callback) : Task, IRepeatable
{
    protected override IEnumerator RunImpl()
    {
        yield return client.WaitForConnection();
        callback(client.IsConnected);
    }
}
