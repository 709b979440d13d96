using Kelvar.Navigation;
using Kelvar.Shop;
using Ombrel.Support;
using OmbrelNet.Framework;
using OmbrelNet.Store;
using Social;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Stands where a phone has its store. It asks before it hands anything over, and never takes any money.</summary>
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
               let price = Find(definition).PriceInCent / 100m
               select new PlatformProduct(definition, AvailableToPurchase: true, Localization.Get("store_price"), "USD", price),
        ];
        return Task.FromResult<IStoreInitializationError?>(null);
    }

    public Task<IPurchaseError?> ConfirmAsync(PlatformProduct product)
    {
        var answer = new TaskCompletionSource<IPurchaseError?>();
        ApplicationFacade.GetManager<KelvarNavigationManager>().ShowPopup<PlayMoneyPopupHandler>(out var popup);
        (popup.Goods, popup.Price) = (NameGoods(Find(product.Definition)), product.LocalizedPriceString);
        popup.SecondsLeft = ShopUtil.GetSecondsLeft(product.Definition.Id);
        popup.Question
            .Then(() => answer.SetResult(null))
            .Otherwise(why => answer.SetResult(new PurchaseError(why == Hindrance.Refused ? PurchaseErrorReason.ProductUnavailable : PurchaseErrorReason.UserCancelled)));
        return answer.Task;
    }

    private static string NameGoods(ResourceProduct product) =>
    (
        from sale in ApplicationFacade.GetModel<ShopModel>().BannerableOffers
        from member in sale.Offer.SubOffers ?? []
        where member.Id == product.ProductKey
        select ShopUtil.GetMemberTitle(sale.Offer, member)
    ).FirstOrDefault() ?? Localization.Get(product.Title);

    private ResourceProduct Find(ProductDefinition definition) => catalogue.Products!.First(product => product.ProductKey == definition.Id);
}
