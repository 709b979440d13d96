using Kelvar.Data;
using OmbrelNet.Store;

namespace Kelvar.LocalServices.Features;

internal sealed class ProductListHandler : PlayerCommandHandler<ResourceGetProductListRequest, ResourceGetProductListResponse>
{
    private readonly IStoreGoods[] _goods = Discovery.MakeAll<IStoreGoods>();

    protected override ResourceGetProductListResponse Handle(ResourceGetProductListRequest request, Player player)
    {
        List<ResourceProduct> products =
        [
            .. from product in _goods.SelectMany(goods => goods.List(player)).DistinctBy(product => product.Key)
               select new ResourceProduct
               {
                   ProductKey = product.Key,
                   StoreKey = product.Key,
                   Title = product.Title,
                   PriceInCent = product.Cents,
                   SubscriptionId = product.SubscriptionId,
               },
        ];
        return new() { Products = products, NbProducts = products.Count };
    }
}

/// <summary>
/// Delivers a product, once for each transaction however often it is told. What the game refuses is no failure of the command,
/// which would be sent again and again: it is answered as not charged.
/// </summary>
internal sealed class StorePurchaseHandler : CommandHandler<StorePurchaseRequest, StorePurchaseResponse>
{
    private const int KeptReceipts = 32;

    private readonly IStoreGoods[] _goods = Discovery.MakeAll<IStoreGoods>();

    protected override StorePurchaseResponse Handle(StorePurchaseRequest request, Session session)
    {
        try
        {
            session.World.ChangePlayer(session.AccountId!.Value, player => Settle(request, player));
            return new() { IsCharged = true };
        }
        catch (CommandException)
        {
            session.World.Documents.Discard();
            session.Push(new TransactionEventError { ProductKey = request.ProductKey });
            return new() { IsCharged = false };
        }
    }

    private void Settle(StorePurchaseRequest request, Player player)
    {
        var receipts = player.State.Shop.Receipts;
        var receipt = receipts.Find(receipt => receipt.TransactionId == request.TransactionId);
        if (receipt == null)
        {
            var seller = Array.Find(_goods, goods => goods.List(player).Any(product => product.Key == request.ProductKey))
                ?? throw new CommandException($"The store has no {request.ProductKey}.", ErrorType.ShopNoSuchOffer);
            receipts.Add(receipt = new(request.TransactionId, seller.Deliver(request.ProductKey, player)));
            receipts.RemoveRange(0, Math.Max(receipts.Count - KeptReceipts, 0));
            player.State.CheckPoint?.Add(receipt.Rewards);
        }

        player.Tell(new TransactionEvent
        {
            UpdatedResources = player.Game.Resources,
            Rewards = receipt.Rewards,
            ShopState = player.Game.ShopState,
            TrustState = player.Game.TrustPoints,
            Drafts = player.Draws.Tell(),
        });
    }
}
