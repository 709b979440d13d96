/*
 * Answers a read of the common storage with one store for each account found, holding its customer
 * key and level. Only one key is served; any other gives an empty list and a count of 0, not an
 * error.
 */
using OmbrelNet.GameServer;

namespace Kelvar.LocalServices.Features;

/// <summary>Tells what players may know of each other's accounts before they choose one.</summary>
internal sealed class CommonStorageHandler : CommandHandler<CommonStorageReadRequest, CommonStorageReadResponse>
{
    private const string AccountFacts = "mlsi";

    protected override CommonStorageReadResponse Handle(CommonStorageReadRequest request, Session session)
    {
        // Ids without an account come back as null and OfType drops them, so three ids of which
        // one is unknown give two stores. A missing list of ids counts as empty.
        var accounts = request.KeyId == AccountFacts ? (request.AccountIds ?? []).Select(session.World.Accounts.Find).OfType<Account>() : [];
        var stores = accounts.Select(Describe).ToList();
        return new CommonStorageReadResponse { Store = stores, NumberOfStores = stores.Count };
    }

    private static CommonStorageStore Describe(Account account) => new()
    {
        KeyId = AccountFacts,
        OwnerAccountId = account.Id,
        Content = new GameServerMap { ["ck"] = account.CustomerKey, ["lvl"] = (int)account.ProgressionLevel },
    };
}
