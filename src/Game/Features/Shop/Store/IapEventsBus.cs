using Kelvar.Core;
using OmbrelNet.GameServer;
using OmbrelNet.Store;

namespace Kelvar;

/// <summary>The store that takes real money.</summary>
public sealed class IapEventsBus : EventBus
{
    public readonly BusEvent InitializeStoreManager = new();

    /// <summary>Whether it went well or not.</summary>
    public readonly BusEvent StoreInitialized = new();

    /// <summary>Payload: error, productTransactionId.</summary>
    public readonly BusEvent<IPurchaseError?, string> OnTransaction = new();

    /// <summary>Listeners add what they know to the map that goes with a purchase.</summary>
    public readonly BusEvent<GameServerMap> AddAdjustTransactionMetadata = new();
}
