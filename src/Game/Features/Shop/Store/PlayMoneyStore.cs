using Ombrel.Support;
using OmbrelNet.Framework;
using OmbrelNet.Store;
using Social;

namespace Kelvar;

/// <summary>Stands where a phone has its store, and never takes any money. So it has nothing to ask either: the button that leads here says "free", as on every gift.</summary>
[Service(typeof(IPlatformPurchasingBridge), 1)]
[method: Inject]
public sealed class PlayMoneyStore(IProductList catalogue) : IPlatformPurchasingBridge
{
    public IReadOnlyList<PlatformProduct> Products { get; private set; } = [];

    public Task<IStoreInitializationError?> InitializeAsync(IProductDefinitionList productDefinitionList)
    {
        Products =
        [
            .. from definition in productDefinitionList.ProductDefinitions
               let price = catalogue.Products!.First(product => product.ProductKey == definition.Id).PriceInCent / 100m
               select new PlatformProduct(definition, AvailableToPurchase: true, Localization.Get("store_price"), "USD", price),
        ];
        return Task.FromResult<IStoreInitializationError?>(null);
    }

    public Task<IPurchaseError?> ConfirmAsync(PlatformProduct product) => Task.FromResult<IPurchaseError?>(null);
}
