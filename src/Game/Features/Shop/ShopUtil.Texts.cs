using System.Globalization;
using Kelvar.Data;
using OmbrelNet.Localization;

namespace Kelvar;

/// <content>Prices, amounts and bargains as the player reads them.</content>
public static partial class ShopUtil
{
    /// <summary>Empty for real money, whose prices only the store can tell.</summary>
    public static string GetPriceText(Offer offer) => offer.Price is { } price ? GetPriceText(price.Amount, price.Currency) : "";

    public static string GetPriceText(double amount, Currency currency) =>
        currency == Currency.Free ? LocalizationManager.GetLocalizedValue("global_shop_daily_summon_button")
        : ToSpriteId(currency) is { } sprite ? string.Create(CultureInfo.InvariantCulture, $"<sprite={sprite}>{Math.Round(amount)}")
        : "";

    public static int? ToSpriteId(Currency currency) => currency switch
    {
        Currency.HardCash => 1,
        Currency.Fish => 2,
        Currency.SoftCash => 3,
        Currency.Medal => 28,
        _ => null,
    };

    public static string GetRemainingOfferText(int offerRemaining) =>
        string.Format(LocalizationManager.GetLocalizedValue("global_shop_remaining_offers_s"), offerRemaining);

    /// <summary>The amount of a resource, or of the first reward of a list; empty for anything else.</summary>
    public static string GetAmountText(string? rewardGuid)
    {
        var reward = RewardsDatabase.Get().GetEntity(rewardGuid);
        return reward?.GetComponent<RewardTypeData>() switch
        {
            { RewardType: RewardType.List } => GetAmountText(reward.GetComponent<ListRewardData>()?.RewardGuids?.FirstOrDefault()),
            { RewardType: RewardType.Resource, Amount: { } amount } => amount.MaxAmount.ToString(CultureInfo.InvariantCulture),
            _ => "",
        };
    }

    /// <summary>0 unless the final price is lower, and also when it is nothing.</summary>
    public static int CalculateDiscountPerc(int originalPrice, int finalPrice) =>
        finalPrice == 0 || finalPrice >= originalPrice ? 0 : (int)((originalPrice - finalPrice) * 100L / originalPrice);

    /// <summary>0 unless the final quantity is higher.</summary>
    public static int CalculateBonusQtyPerc(int originalQty, int finalQty) =>
        originalQty == 0 || finalQty <= originalQty ? 0 : (int)((finalQty - originalQty) * 100L / originalQty);
}
