namespace OmbrelNet.Store;

/// <summary>How often a product can be bought.</summary>
public enum ProductType
{
    Consumable = 0,
    NonConsumable = 1,
    Subscription = 2,
}

/// <summary>A product as the platform's store is told of it.</summary>
/// <param name="Id">Its key in the game's back end.</param>
/// <param name="StoreId">Its id in the platform's store.</param>
public sealed record ProductDefinition(string Id, string StoreId, ProductType Type);

/// <summary>A product as the platform's store sells it.</summary>
public sealed record PlatformProduct(ProductDefinition Definition, bool AvailableToPurchase, string LocalizedPriceString, string IsoCurrencyCode, decimal LocalizedPrice);
