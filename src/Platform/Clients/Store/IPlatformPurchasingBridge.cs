using Ombrel.Support;

namespace OmbrelNet.Store;

/// <summary>The store of the platform, which takes the player's money.</summary>
public interface IPlatformPurchasingBridge
{
    /// <summary>Empty until it is initialized.</summary>
    IReadOnlyList<PlatformProduct> Products { get; }

    Task<IStoreInitializationError?> InitializeAsync(IProductDefinitionList productDefinitionList);

    /// <summary>Asks the player. No error means that he has agreed to pay.</summary>
    Task<IPurchaseError?> ConfirmAsync(PlatformProduct product);
}

/// <summary>For a platform without a store.</summary>
[Service(typeof(IPlatformPurchasingBridge), 0)]
public sealed class PlatformlessPurchasingBridge : IPlatformPurchasingBridge
{
    public IReadOnlyList<PlatformProduct> Products => [];

    public Task<IStoreInitializationError?> InitializeAsync(IProductDefinitionList productDefinitionList) =>
        Task.FromResult<IStoreInitializationError?>(new StoreInitializationError(StoreInitializationErrorReason.PurchasingUnavailable));

    public Task<IPurchaseError?> ConfirmAsync(PlatformProduct product) =>
        Task.FromResult<IPurchaseError?>(new PurchaseError(PurchaseErrorReason.PurchasingUnavailable));
}
