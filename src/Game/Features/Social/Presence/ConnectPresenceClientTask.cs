using System.Collections;
using OmbrelNet.Framework;
using OmbrelNet.Presence;
using Task = OmbrelNet.Utilities.Task;

namespace Social.Presence;

/// <summary>Connects the presence service, and tells whether it is connected afterwards. A failure is nothing that the player hears of.</summary>
public sealed class ConnectPresenceClientTask(PresenceClient client, Action<bool> callback) : Task, IRepeatable
{
    protected override IEnumerator RunImpl()
    {
        yield return client.WaitForConnection();
        callback(client.IsConnected);
    }
}
