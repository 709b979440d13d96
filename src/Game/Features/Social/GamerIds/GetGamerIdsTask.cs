/*
 * Collects one record for each account in LastResponse: the player's own from the model, others
 * from the cache, and the rest from the server in batches. Only when the last batch is done do the
 * records go to PlayerInfo, then to the callback, and then the bus is told. A failed batch leaves
 * its accounts out, and the others still go through.
 */
using System.Collections;
using OmbrelNet.Framework;
using OmbrelNet.WebServices;
using Task = OmbrelNet.Utilities.Task;

namespace Social.GamerId;

/// <summary>Finds the names of some players, in the cache or else at the server, and puts them into their records.</summary>
/// <param name="forceGet">Asks the server for those in the cache too.</param>
public sealed class GetGamerIdsTask(GamerIdModel model, HashSet<long> accountIds, Action<Dictionary<long, PublicGamerInfo>>? callback, bool forceGet) : Task, IRepeatable
{
    /// <summary>The server takes no more at once.</summary>
    private const int IdsOfARequest = 100;

    /// <summary>Lacks those for which the server couldn't be asked.</summary>
    public Dictionary<long, PublicGamerInfo> LastResponse { get; } = [];

    protected override IEnumerator RunImpl()
    {
        LastResponse.Clear();
        // The filter also fills LastResponse, and ToList runs it to the end before the first
        // request, so accountIds isn't enumerated across the waits. With 250 accounts left, the
        // batches hold 100, 100 and 50.
        foreach (var batch in accountIds.Where(id => !TryAnswerAtOnce(id)).ToList().Chunk(IdsOfARequest))
        {
            yield return Fetch(batch);
        }

        foreach (var (accountId, info) in LastResponse)
        {
            PlayerInfo.GetPlayer(accountId).SetGamerInfo(info);
        }

        callback?.Invoke(LastResponse);
        SocialManager.Instance.GetEventBus<GamerIdEventBus>().GamerIdsReceived.Invoke();
    }

    private bool TryAnswerAtOnce(long accountId)
    {
        if (accountId == SocialManager.Services.GetAccountId())
        {
            LastResponse[accountId] = model.GamerInfo;
        }
        else if (!forceGet && model.Cache.TryGetGamerId(accountId, out var known))
        {
            LastResponse[accountId] = known;
        }

        return LastResponse.ContainsKey(accountId);
    }

    private IEnumerator Fetch(long[] batch)
    {
        var request = new GetGamerIds(new GetGamerIdsBody { AccountIds = [.. batch] });
        yield return request.Send();
        if (request is not { Continue: true, Payload.Data.List: { } entries })
        {
            yield break;
        }

        // Goes through the accounts asked for, not the entries, so one that the server left out or
        // gave no name still gets the fallback name. That one isn't put in the cache, so it is no
        // hit there next time.
        foreach (var accountId in batch)
        {
            LastResponse[accountId] = entries.Find(entry => entry.AccountId == accountId) is { ValidatedGamerId.Length: > 0 } named
                ? Remember(named)
                : new PublicGamerInfo(Localization.Get("gamerid_fallback_name"), PublicGamerInfo.DefaultIconId);
        }
    }

    private PublicGamerInfo Remember(GamerIdEntry entry)
    {
        // With forceGet there may be a cached record already, which is then updated instead of
        // replaced.
        var info = model.Cache.TryGetGamerId(entry.AccountId, out var known) ? known : new PublicGamerInfo(null, PublicGamerInfo.DefaultIconId);
        info.UpdateInfo(entry.ValidatedGamerId, entry.AccountGamerIdIconId);
        model.Cache.AddGamerId(entry.AccountId, info);
        return info;
    }
}
