/*
 * Runs the platform's store for the game: it loads the definitions, starts the purchasing bridge
 * with them and settles purchases with the game server. A purchase needs the bridge's confirmation
 * before the server is told, and the server's answer decides whether it counts. Purchases whose
 * request is sent again later come back through CriticalRetriesSent and are announced by
 * UnobservedPurchaseDone.
 */
using Ombrel.Support;
using OmbrelNet.Framework;
using OmbrelNet.GameServer;

namespace OmbrelNet.Store.Implementation;

/// <summary>Starts the platform's store with the back end's catalogue, and tells the back end what the player has bought there.</summary>
[StoreService(typeof(IStore))]
public sealed class Store : IStore, IDisposable
{
    private readonly IPlatformPurchasingBridge _bridge;
    private readonly IProductDefinitionList _definitions;
    private readonly IGameServer _gameServer;

    [Inject]
    public Store(IPlatformPurchasingBridge bridge, IProductDefinitionList definitions, IGameServer gameServer)
    {
        _bridge = bridge;
        _definitions = definitions;
        _gameServer = gameServer;
        gameServer.CriticalRetriesSent += OnRetriesSent;
    }

    public event EventHandler<InitializedEventArgs>? Initialized;

    public event EventHandler<TransactionInformation>? UnobservedPurchaseDone;

    public InitializationState CurrentInitializationState { get; private set; }

    public async Task<(IReadOnlyList<ProductDefinition>? Definitions, IStoreInitializationError? Error)> InitializeAsync()
    {
        CurrentInitializationState = InitializationState.PirroConfig;
        if (await _definitions.RefreshAsync() is { } requestError)
        {
            return (null, new StoreInitializationError(requestError));
        }

        var definitions = _definitions.ProductDefinitions;
        CurrentInitializationState = InitializationState.Initializing;
        // An empty catalogue is an error in itself, and the bridge isn't started with it. Either
        // outcome reaches the listeners of Initialized.
        var error = definitions.Count == 0
            ? new StoreInitializationError(StoreInitializationErrorReason.NoProductsAvailable)
            : await _bridge.InitializeAsync(_definitions);
        CurrentInitializationState = error == null ? InitializationState.Initialized : InitializationState.FailedToInitialize;
        Initialized?.Invoke(this, new InitializedEventArgs(error, definitions));
        return (definitions, error);
    }

    public async Task<(TransactionInformation Transaction, IPurchaseError? Error)> PurchaseAsync(string productId, GameServerMap? metadata = null)
    {
        // The id is 32 hex digits without hyphens. It is made once, goes to the server with the
        // request and back to the caller even when the purchase fails.
        var transaction = new TransactionInformation(productId, Guid.NewGuid().ToString("N"));
        var product = _bridge.Products.FirstOrDefault(product => product.Definition.Id == productId && product.AvailableToPurchase);
        // The server is told only if the bridge has confirmed, because ?? skips SettleAsync as
        // soon as there is an error.
        var error = product == null ? new PurchaseError(PurchaseErrorReason.ProductUnavailable) : await _bridge.ConfirmAsync(product);
        return (transaction, error ?? await SettleAsync(transaction, metadata));
    }

    public void Dispose() => _gameServer.CriticalRetriesSent -= OnRetriesSent;

    private async Task<IPurchaseError?> SettleAsync(TransactionInformation transaction, GameServerMap? metadata)
    {
        var request = new StorePurchaseRequest { ProductKey = transaction.ProductId, TransactionId = transaction.TransactionId, Metadata = metadata };
        var (response, error) = await _gameServer.SendWithIErrorAsync(request);
        // A full disk is checked first, because it also arrives as an error and would otherwise be
        // reported as Request. A missing response without an error counts as Request too.
        return error?.Exception is { } cause && DiskSpace.IsExhausted(cause) ? new PurchaseError(PurchaseErrorReason.NoRoom, error)
            : error != null || response == null ? new PurchaseError(PurchaseErrorReason.Request, error)
            : response.IsCharged ? null
            : new PurchaseError(PurchaseErrorReason.Refused);
    }

    private void OnRetriesSent(object? sender, SfcCriticalRetryArgs report)
    {
        // Requests without an answer, or with one that isn't charged, are passed over, so
        // listeners hear only of purchases that went through.
        foreach (var request in report.SentRequests.OfType<StorePurchaseRequest>().Where(request => request.GetResponse() is StorePurchaseResponse { IsCharged: true }))
        {
            UnobservedPurchaseDone?.Invoke(this, new TransactionInformation(request.ProductKey, request.TransactionId));
        }
    }
}
