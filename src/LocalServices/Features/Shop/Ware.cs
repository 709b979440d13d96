using System.Text.Json.Nodes;
using Kelvar.Data;

namespace Kelvar.LocalServices.Features;

/// <summary>The terms of an offer, whether it comes from the content or from the calendar.</summary>
/// <param name="Title">The key of a text.</param>
/// <param name="Cost">In cents for real money.</param>
/// <param name="Reward">Its name or guid.</param>
/// <param name="Limit">0 for none.</param>
/// <param name="Cooldown">In milliseconds; 0 for none.</param>
internal sealed record Ware(string Id, string Title, Currency Currency, int Cost, string? Reward, int Limit, long Cooldown)
{
    private const long Hour = 60 * 60 * 1000;
    private const int CentsInDollar = 100;

    public bool IsVip { get; init; }

    /// <summary>A member that is sold only after the others.</summary>
    public bool IsLocked { get; init; }

    /// <summary>The offers on the panel of a multi-offer.</summary>
    public IReadOnlyList<Ware> Members { get; init; } = [];

    /// <summary>False for a panel whose members are only sold one by one.</summary>
    public bool IsSold { get; init; } = true;

    public static Ware Of(Offer offer)
    {
        var price = offer.Price ?? new();
        var cost = (int)Math.Round(price.Amount * (price.Currency == Currency.RealCash ? CentsInDollar : 1));
        return new(offer.Id!, offer.TitleId ?? "", price.Currency, cost, offer.Rewards,
            offer.HasPurchaseLimit ? offer.PurchaseLimit : 0, offer.HasCooldown ? (long)(offer.Cooldown * Hour) : 0)
        {
            IsVip = offer.IsVip(),
            IsSold = !offer.IsOfferwall,
        };
    }

    /// <param name="live">The event of a special offer, a multi-offer or an offer of the arena.</param>
    public static Ware Of(LiveEvent live) => Of(live.Data["obj"]!);

    public bool IsSoldOut(int bought) => Limit > 0 && bought >= Limit;

    private static Ware Of(JsonNode offer)
    {
        var price = offer["price"];
        int Term(string name) => Math.Max((int?)price?[name] ?? 0, 0);
        var members = offer["lockableOffers"]?.AsArray();
        return new((string)offer["uniqueId"]!, (string?)offer["title"] ?? "", CurrencyOf((string?)price?["currency"]), Term("cost"),
            LiveEvent.NameIn(offer["storeId"]), Term("buyLimit"), Term("buyLimitCooldown") * Hour)
        {
            IsSold = members == null || (bool?)offer["canBuyAll"] == true,
            Members = [.. members?.Select(member => Of(member!["specialOffer"]!) with { IsLocked = (bool?)member["locked"] == true }) ?? []],
        };
    }

    public static Currency CurrencyOf(string? wireName) => wireName switch
    {
        "hardcash" => Currency.HardCash,
        "softcash" => Currency.SoftCash,
        "fishcash" => Currency.Fish,
        "medalcash" => Currency.Medal,
        "tokecash" => Currency.Token,
        "freecash" => Currency.Free,
        _ => Currency.RealCash,
    };
}
