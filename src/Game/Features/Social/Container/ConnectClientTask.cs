using System.Collections;
using OmbrelNet.Framework;
using Task = OmbrelNet.Utilities.Task;

namespace Social;

/// <summary>Connects the client of chat or presence, and tells whether it is connected afterwards. A failure is nothing the player hears of.</summary>
public sealed class ConnectClientTask(SideClient client, Action<bool> callback) : Task
{
    protected override IEnumerator RunImpl()
    {
        if (!client.IsDisabled)
        {
            var connecting = client.ConnectAsync();
            while (!connecting.IsCompleted)
            {
                yield return null;
            }

            _ = connecting.Exception;
        }

        callback(client.IsConnected);
    }
}
