/*
 * Drives the online services' store for the game and translates its answers into IapModel,
 * ShopModel, bus events and error popups. Initialize writes the state, the error and the prices
 * before it raises StoreInitialized, so listeners find them in place. A finished purchase goes
 * through OnTransaction, whether Purchase awaited it or the store reported it by
 * UnobservedPurchaseDone. The subscriptions last from the constructor to Dispose, after which late
 * answers to awaited calls are dropped.
 */
using System.ComponentModel;
using Kelvar.Data;
using Kelvar.Shop;
using OmbrelNet.GameServer;
using OmbrelNet.Store;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>What the game needs of a store.</summary>
public interface IGameStoreManager : IDisposable
{
    Task Initialize();

    Task Purchase(string productId);

    bool ProductExist(string offerId);

    void DisplayCurrentError();
}

/// <summary>Turns what the store of the online services says into the game's own state, events and errors.</summary>
public sealed class IapMediator : IGameStoreManager
{
    private readonly IStore _storeManager = ApplicationFacade.GetService<IStore>()!;
    private readonly IProductList _productList = ApplicationFacade.GetService<IProductList>()!;
    private readonly IPlatformPurchasingBridge _platform = ApplicationFacade.GetService<IPlatformPurchasingBridge>()!;
    private readonly IapModel _iapModel = ApplicationFacade.GetModel<IapModel>();
    private readonly IapEventsBus _iapEventBus = ApplicationFacade.GetEventBus<IapEventsBus>();

    /// <summary>The services outlive a restart of the game, and may answer after it.</summary>
    private bool _isDisposed;

    public IapMediator()
    {
        _productList.PropertyChanged += OnProductListPropertyChanged;
        _storeManager.UnobservedPurchaseDone += OnUnobservedPurchaseDone;
    }

    public async Task Initialize()
    {
        var (_, error) = await _storeManager.InitializeAsync();
        if (_isDisposed)
        {
            return;
        }

        _iapModel.State = error == null ? IapState.Initialized : IapState.FailedToInitialize;
        // Success gives a null reason and so Invalid, which IapManager.HasError takes for no
        // error; this also wipes what an earlier start or purchase left behind.
        _iapModel.CurrentError = error?.Reason switch
        {
            null => ErrorType.Invalid,
            StoreInitializationErrorReason.PurchasingUnavailable => ErrorType.IapGplayDenied,
            StoreInitializationErrorReason.NoProductsAvailable => ErrorType.IapNoProductsAvailable,
            StoreInitializationErrorReason.AppNotKnown => ErrorType.IapAppNotKnown,
            _ => ErrorType.Unknown,
        };
        _iapModel.UpdateStorePackageList(_platform.Products);
        _iapEventBus.StoreInitialized.Invoke();
    }

    public async Task Purchase(string productId)
    {
        // Listeners get the map before PurchaseAsync does, so what they add during the event
        // travels with the purchase.
        var metadata = new GameServerMap();
        ApplicationFacade.GetEventBus<IapEventsBus>().AddAdjustTransactionMetadata.Invoke(metadata);
        var (transaction, error) = await _storeManager.PurchaseAsync(productId, metadata);
        if (_isDisposed)
        {
            return;
        }

        // This case skips OnTransaction: no event goes out and the handler in IapModel stays set.
        // The retry passes through IapManager.Purchase again, with a new map, and ends the
        // purchase in the usual way.
        if (error?.Reason == PurchaseErrorReason.NoRoom)
        {
            // Nothing was sold yet. Who has made some is asked for the price again.
            ApplicationFacade.GetResource<ErrorPopupPool>().Show(ErrorType.PreferencesInsufficientSpace, () => ApplicationFacade.GetManager<IapManager>().Purchase(productId));
        }
        else
        {
            OnTransaction(error, transaction.ProductId);
        }
    }

    /// <summary>
    /// A list that is still null gives false, just as an unknown key does.
    /// </summary>
    public bool ProductExist(string offerId) => _productList.Products?.Any(product => product.ProductKey == offerId) == true;

    public void DisplayCurrentError() => ApplicationFacade.GetResource<ErrorPopupPool>().Show(_iapModel.CurrentError);

    public void Dispose()
    {
        _isDisposed = true;
        _productList.PropertyChanged -= OnProductListPropertyChanged;
        _storeManager.UnobservedPurchaseDone -= OnUnobservedPurchaseDone;
    }

    private void OnProductListPropertyChanged(object? sender, PropertyChangedEventArgs change)
    {
        // The list is refilled in place, whichever property has changed; a null catalogue leaves
        // it empty.
        var products = ApplicationFacade.GetModel<ShopModel>().Products;
        products.Clear();
        products.AddRange(_productList.Products ?? []);
    }

    /// <summary>The player may be buying something else by now, which has an end of its own.</summary>
    private void OnUnobservedPurchaseDone(object? sender, TransactionInformation transaction)
    {
        // With a handler set, going on would close the popup of the purchase still running and
        // clear its handler.
        if (_iapModel.BuyInProgressPopupHandler == null)
        {
            OnTransaction(null, transaction.ProductId);
        }
    }

    private void OnTransaction(IPurchaseError? error, string productTransactionId)
    {
        // The handler is cleared before the event, so listeners already find no purchase under
        // way. CurrentError is written only after it, so they must take the error from the
        // payload.
        _iapModel.BuyInProgressPopupHandler?.Close();
        _iapModel.BuyInProgressPopupHandler = null;
        _iapEventBus.OnTransaction.Invoke(error, productTransactionId);
        if (error == null)
        {
            return;
        }

        // A reason not listed here becomes Invalid, which shows no popup and clears an older
        // error. ProductUnavailable, by contrast, becomes IapProductUnavailable and is displayed.
        _iapModel.CurrentError = error.Reason switch
        {
            PurchaseErrorReason.Unknown => ErrorType.IapPurchaseUnknown,

            // The server may have heard of it, and hears of it again with the next login.
            PurchaseErrorReason.Request => ErrorType.IapTransactionServerError,
            PurchaseErrorReason.PurchasingUnavailable => ErrorType.IapPurchasingUnavailable,
            PurchaseErrorReason.ProductUnavailable => ErrorType.IapProductUnavailable,
            _ => ErrorType.Invalid,
        };
        if (_iapModel.CurrentError != ErrorType.Invalid)
        {
            DisplayCurrentError();
        }
    }
}
