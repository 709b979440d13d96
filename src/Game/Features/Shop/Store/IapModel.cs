using Kelvar.Data;
using OmbrelNet.Store;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>How far the store has come with its start.</summary>
public enum IapState
{
    NotInitialized = 0,
    Initializing = 1,
    Initialized = 2,
    FailedToInitialize = 3,
}

/// <summary>The price of a product, as the store tells it.</summary>
public sealed record IapProductInfo(string LocalizedPrice, string LocalizedISOCurrencySymbol, decimal Price);

/// <summary>What the game knows of the store, and the one purchase that is under way there.</summary>
public sealed class IapModel : IModel
{
    private Dictionary<string, IapProductInfo> _storeProducts = [];

    public BuyInProgessPopupHandler? BuyInProgressPopupHandler { get; set; }

    public IapState State { get; set; }

    public ErrorType CurrentError { get; set; } = ErrorType.Invalid;

    public bool SkipRewardSequenceForNextTransaction { get; set; }

    /// <summary>How many runes each offer gives, by its id.</summary>
    public Dictionary<string, int> RunePerOfferCache { get; } = [];

    /// <summary>Runs once, when the server has delivered.</summary>
    public Action? TransactionSuccessEvent { get; set; }

    /// <summary>Runs once, when the player has seen what was delivered.</summary>
    public Action? TransactionRewardSequenceEndEvent { get; set; }

    /// <summary>Whether the player waits for what the store delivers next. The store may have answered before the server delivers.</summary>
    public bool IsAwaited { get; set; }

    public IapProductInfo? GetProductInfoForId(string? id) => _storeProducts.GetValueOrDefault(id ?? "");

    public void UpdateStorePackageList(IEnumerable<PlatformProduct> products) => _storeProducts = products
        .Where(product => product.AvailableToPurchase)
        .ToDictionary(product => product.Definition.Id, product => new IapProductInfo(product.LocalizedPriceString, product.IsoCurrencyCode, product.LocalizedPrice));

    /// <summary>Keeps what was meant for one purchase from reaching the next.</summary>
    public void ForgetTransaction()
    {
        (TransactionSuccessEvent, TransactionRewardSequenceEndEvent) = (null, null);
        (SkipRewardSequenceForNextTransaction, IsAwaited) = (false, false);
    }

    public void Clear()
    {
    }
}
