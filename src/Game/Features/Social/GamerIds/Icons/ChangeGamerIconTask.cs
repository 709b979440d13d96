using System.Collections;
using OmbrelNet.WebServices;
using Task = OmbrelNet.Utilities.Task;

namespace Social.GamerId;

/// <summary>Shows the player's new picture at once, and tells the server of it.</summary>
public sealed class ChangeGamerIconTask(GamerIdModel model, int iconId, Action<bool>? responseCallback) : Task
{
    protected override IEnumerator RunImpl()
    {
        var request = new ChangeGamerIdIconId(new ChangeGamerIdIconIdBody { AccountGamerIdIconId = iconId });
        model.SetInfo(request.Body);
        yield return request.Send();
        responseCallback?.Invoke(request.Continue);
    }
}
