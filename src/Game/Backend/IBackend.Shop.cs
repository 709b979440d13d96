/*
 * Sends the shop commands through SendRequest, each with a request that the caller has filled in;
 * no price or stock is checked on the way. Offers, gacha and upsells ask for the wait notice,
 * while refreshing the shop or registering what was seen goes without it.
 */
using Zodireru.Toolbox;

namespace Kelvar;

public partial interface IBackend
{
    Promise<ShopBuyOfferResponse, BackendError> ShopBuyOffer(ShopBuyOfferRequest request) => SendRequest(request, showWait: true);

    Promise<ShopResetBuyCountResponse, BackendError> ShopResetBuyCount(ShopResetBuyCountRequest request) => SendRequest(request);

    Promise<ShopBuyGachaResponse, BackendError> ShopBuyGacha(ShopBuyGachaRequest request) => SendRequest(request, showWait: true);

    Promise<ShopVideoGachaResponse, BackendError> ShopVideoGacha(ShopVideoGachaRequest request) => SendRequest(request, showWait: true);

    /// <summary>
    /// Registers offers as seen, with ShopRegisterSeenOffersRequest as the command behind the
    /// shorter method name; chests have their own command in SendSeenChests.
    /// </summary>
    Promise<ShopRegisterSeenOffersResponse, BackendError> SendSeenOffer(ShopRegisterSeenOffersRequest request) => SendRequest(request);

    /// <summary>
    /// The command that goes out is ShopRefreshFeaturedRequest, so search for that name when
    /// following the call.
    /// </summary>
    Promise<ShopRefreshFeaturedResponse, BackendError> ShopRefreshPvpFeatures(ShopRefreshFeaturedRequest request) => SendRequest(request);

    Promise<ShopRefreshDirectChestsResponse, BackendError> ShopRefreshDirectChests(ShopRefreshDirectChestsRequest request) => SendRequest(request);

    Promise<ShopBuyChestResponse, BackendError> ShopBuyChest(ShopBuyChestRequest request) => SendRequest(request);

    Promise<ShopRegisterSeenChestsResponse, BackendError> SendSeenChests(ShopRegisterSeenChestsRequest request) => SendRequest(request);

    Promise<ShopBuyEarlyAccessResponse, BackendError> ShopBuyEarlyAccess(ShopBuyEarlyAccessRequest request) => SendRequest(request);

    Promise<UpsellBuyResourceResponse, BackendError> UpsellBuyResource(UpsellBuyResourceRequest request) => SendRequest(request, showWait: true);

    Promise<UpsellBuyExtraStorageResponse, BackendError> UpsellBuyExtraStorage(UpsellBuyExtraStorageRequest request) => SendRequest(request, showWait: true);

    Promise<UpsellBuyDragonScaleResponse, BackendError> UpsellBuyDragonScale(UpsellBuyDragonScaleRequest request) => SendRequest(request, showWait: true);
}
