namespace Kelvar.Data;

/// <summary>What the shop's currencies are in a player's purse.</summary>
public static class CurrencyExtensions
{
    /// <param name="gachaType">Tells which kind of token is meant.</param>
    public static ResourceType ToResource(this Currency currency, GachaType gachaType = GachaType.Unset) => (currency, gachaType) switch
    {
        (Currency.HardCash, _) => ResourceType.Rune,
        (Currency.SoftCash, _) => ResourceType.Coin,
        (Currency.Fish, _) => ResourceType.Fish,
        (Currency.Medal, _) => ResourceType.Medal,
        (Currency.Token, GachaType.Daily) => ResourceType.DragonTokenBasic,
        (Currency.Token, GachaType.Epic) => ResourceType.DragonTokenPremium,
        _ => ResourceType.Invalid,
    };
}
