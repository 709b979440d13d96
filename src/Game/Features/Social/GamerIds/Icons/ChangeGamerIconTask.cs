using System.Collections;
using OmbrelNet.WebServices;
using Task = OmbrelNet.Utilities.Task;

namespace Social.GamerId;

/// <summary>Shows the player's new picture at once, and tells the server of it.</summary>
public sealed class ChangeGamerIconTask(GamerIdModel model, int iconId, Action<bool>? responseCallback) : Task
{
    private const int AllowedAttempts = 4;

    protected override IEnumerator RunImpl()
    {
        var request = new ChangeGamerIdIconId(new ChangeGamerIdIconIdBody { AccountGamerIdIconId = iconId });
        model.SetInfo(request.Body);
        yield return request.Send();

        // The player sees his picture already, and would only learn of the loss when the old one is back at the next start.
        for (var attempt = 1; attempt < AllowedAttempts && request.IsLost(); attempt++)
        {
            yield return new RetryPause();
            if (model.UnheardIconId != iconId)
            {
                // He has chosen another meanwhile.
                break;
            }

            request = new ChangeGamerIdIconId(request.Body);
            yield return request.Send();
        }

        model.UnheardIconId = model.UnheardIconId == iconId ? null : model.UnheardIconId;
        responseCallback?.Invoke(request.Continue);
    }
}
