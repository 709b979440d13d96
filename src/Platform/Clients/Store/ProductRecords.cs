/*
 * Carries the catalogue request and its answer between the game and the back end. ProductList
 * sends the request with the platform's store code and keeps the products; ProductDefinitionList
 * then needs only their two keys, SubscriptionId and NonConsumable.
 */
using OmbrelNet.Framework;

namespace OmbrelNet.Store;

/// <summary>Asks what is sold for real money in a store.</summary>
[SfcRequest("c.rp")]
public sealed class ResourceGetProductListRequest : SfcRequest<ResourceGetProductListResponse>
{
    [SfcParameter("st")]
    public string Store { get; set; } = "";

    /// <summary>
    /// The base check goes first, and the validator isn't asked if it fails.
    /// </summary>
    public override bool IsValid() => base.IsValid() && GetProductListValidator.IsValid(this);
}

[SfcResponse("c.rp")]
public sealed class ResourceGetProductListResponse : SfcResponse
{
    [SfcParameter("np")]
    public long NbProducts { get; set; }

    [SfcParameter("p")]
    public List<ResourceProduct> Products { get; set; } = [];
}

public sealed class ResourceProduct
{
    [SfcParameter("k")]
    public string ProductKey { get; set; } = "";

    [SfcParameter("sk")]
    public string StoreKey { get; set; } = "";

    [SfcParameter("pr")]
    public long PriceInCent { get; set; }

    /// <summary>
    /// Null is possible here and for Amount, the two parameters that are marked optional.
    /// </summary>
    [SfcParameter("rt", optional: true)]
    public long? Type { get; set; }

    [SfcParameter("ra", optional: true)]
    public long? Amount { get; set; }

    [SfcParameter("t")]
    public string Title { get; set; } = "";

    [SfcParameter("d")]
    public string Description { get; set; } = "";

    [SfcParameter("i")]
    public string ImageUrl { get; set; } = "";

    /// <summary>Above 0 for a subscription.</summary>
    [SfcParameter("si")]
    public long SubscriptionId { get; set; }

    [SfcParameter("nc")]
    public bool NonConsumable { get; set; }
}
