namespace Kelvar.LocalServices.Features;

/// <summary>What the shop keeps of a player without telling the game. Days are counted from 1970, UTC.</summary>
public sealed class ShopLedger
{
    /// <summary>When the arena's featured offers last changed by themselves.</summary>
    public long ArenaDay { get; set; }

    public long OfferWallDay { get; set; }

    /// <summary>The latest purchases in the store, so that one which is told twice is delivered once.</summary>
    public List<StoreReceipt> Receipts { get; set; } = [];
}

/// <summary>A purchase in the store, and what it gave.</summary>
public sealed record StoreReceipt(string TransactionId, RewardPayload Rewards);
