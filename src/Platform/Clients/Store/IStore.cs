using OmbrelNet.GameServer;

namespace OmbrelNet.Store;

/// <summary>Sells the game's products for real money.</summary>
public interface IStore
{
    event EventHandler<InitializedEventArgs>? Initialized;

    /// <summary>A purchase that had been broken off has reached the server after all.</summary>
    event EventHandler<TransactionInformation>? UnobservedPurchaseDone;

    InitializationState CurrentInitializationState { get; }

    Task<(IReadOnlyList<ProductDefinition>? Definitions, IStoreInitializationError? Error)> InitializeAsync();

    /// <summary>Ends when the player has declined, or the server has answered. What is bought arrives from the server by itself.</summary>
    /// <param name="metadata">Goes to the server with the purchase.</param>
    Task<(TransactionInformation Transaction, IPurchaseError? Error)> PurchaseAsync(string productId, GameServerMap? metadata = null);
}

/// <summary>The store, and the services that it is made of.</summary>
public interface IStoreFacade : IStore, IServiceProvider;

/// <summary>How far the store has come with its start.</summary>
public enum InitializationState
{
    NotInitialized = 0,

    /// <summary>The catalogue is being fetched.</summary>
    PirroConfig = 1,
    Initializing = 2,
    Initialized = 3,
    FailedToInitialize = 4,
}

/// <summary>How the start of the platform's store has ended.</summary>
public sealed record InitializedEventArgs(IStoreInitializationError? Error, IReadOnlyList<ProductDefinition>? ProductDefinitions)
{
    public bool Success => Error == null;
}

/// <summary>One attempt to buy a product.</summary>
public sealed record TransactionInformation(string ProductId, string TransactionId);
