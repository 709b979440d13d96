using System.Collections;
using Ombrel.Tasks;
using OmbrelNet.Chat;
using OmbrelNet.Framework;
using Social.GamerId;
using Task = OmbrelNet.Utilities.Task;

namespace Social.Chat;

/// <summary>Brings the next page of a channel's history, with the names of all who appear in it.</summary>
/// <param name="callback">Gets neither a page nor an error when there are no older ones.</param>
public sealed class GetChatLogTask(ChatClient client, ChannelModel model, GamerIdModel gamerIdModel, Action<TaskResult<ChatLogPage>>? callback) : Task, IRepeatable
{
    protected override IEnumerator RunImpl()
    {
        var result = new TaskResult<ChatLogPage>();
        if (model.LastRetrievedPage is not { HasNextPage: false })
        {
            yield return client.GetChatLog(model.Id, model.LastRetrievedPage, result);
        }

        if (result is { Error: null, Result: { } page })
        {
            model.AddPage(page);
            yield return new GetGamerIdsTask(gamerIdModel, [.. model.GetAllPlayers().Select(player => player.AccountId)], callback: null, forceGet: false).Run();
        }

        callback?.Invoke(result);
    }
}
