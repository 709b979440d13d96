using OmbrelNet.Framework;
using OmbrelNet.GameServer;

namespace OmbrelNet.Store;

/// <summary>Tells of a purchase that the player has agreed to. It stays on disk until it is answered, and counts once.</summary>
[SfcRequest("c.store.purchase")]
[IsCritical(CriticalLevel.High)]
public sealed class StorePurchaseRequest : SfcRequest<StorePurchaseResponse>
{
    [SfcParameter("k")]
    public string ProductKey { get; set; } = "";

    [SfcParameter("tx")]
    public string TransactionId { get; set; } = "";

    [SfcParameter("md", optional: true)]
    public GameServerMap? Metadata { get; set; }
}

[SfcResponse("c.store.purchase")]
public sealed class StorePurchaseResponse : SfcResponse
{
    /// <summary>False when the game could not deliver the product.</summary>
    [SfcParameter("ch")]
    public bool IsCharged { get; set; }
}
