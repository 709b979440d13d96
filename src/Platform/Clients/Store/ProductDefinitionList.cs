/*
 * Turns the game server's catalogue into the definitions that the platform's store is started
 * with. A refresh empties the list, asks the product list for a new answer and maps its products
 * only if that succeeds, so a failed request leaves no definitions behind.
 */
using Ombrel.Support;
using OmbrelNet.Framework;

namespace OmbrelNet.Store;

/// <summary>The products that the platform's store is started with.</summary>
public interface IProductDefinitionList
{
    IReadOnlyList<ProductDefinition> ProductDefinitions { get; }

    Task<IRequestError?> RefreshAsync();
}

/// <summary>Takes the definitions from the game server's catalogue.</summary>
[StoreService(typeof(IProductDefinitionList))]
[Backend(typeof(Backend.Pirro1))]
[method: Inject]
public sealed class ProductDefinitionList(IProductList productList) : IProductDefinitionList
{
    public IReadOnlyList<ProductDefinition> ProductDefinitions { get; private set; } = [];

    public async Task<IRequestError?> RefreshAsync()
    {
        ProductDefinitions = [];
        var error = await productList.RefreshAsync();
        ProductDefinitions = error == null ? [.. productList.Products?.Select(Define) ?? []] : [];
        return error;
    }

    /// <summary>
    /// The subscription id is looked at first: a product with id 7 and NonConsumable set becomes a
    /// Subscription, and only at 0 or below does the flag decide.
    /// </summary>
    private static ProductDefinition Define(ResourceProduct product) => new(product.ProductKey, product.StoreKey,
        product.SubscriptionId > 0 ? ProductType.Subscription : product.NonConsumable ? ProductType.NonConsumable : ProductType.Consumable);
}
