using Kelvar.Data.OnlineOptions;
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>What the player has bought and seen in the shop. Times are Unix milliseconds.</summary>
public sealed class ShopStateData
{
    [SfcParameter("ofl")] public List<Offer> Offers { get; set; } = [];
    [SfcParameter("gl")] public List<Gacha> Gachas { get; set; } = [];
    [SfcParameter("dofl")] public List<DynamicOffer> DynamicOffers { get; set; } = [];

    /// <summary>The pool of the arena shop that is offered now.</summary>
    [SfcParameter("cp")] public int CurrentPool { get; set; }

    /// <summary>How often the player has paid for another pool.</summary>
    [SfcParameter("rc")] public int RefreshCount { get; set; }

    [SfcParameter("pool")] public List<PvpOffer> PvpPool { get; set; } = [];
    [SfcParameter("misc")] public List<PvpOffer> PvpMisc { get; set; } = [];
    [SfcParameter("directChests")] public DirectChestStateData DirectChestStateData { get; set; } = new();

    /// <summary>A boost begins with each draw. 0 when there has been none, or boosts are switched off.</summary>
    public long GetTrustBoostEnd(GoToGachaConfig? options, string? gachaId) =>
        options is { TrustBoostToggle: true } && Gachas.Find(drawn => drawn.GachaID == gachaId) is { PriceList.Count: > 0 } drawn
            ? drawn.PriceList.Max(static price => price.LastBuyTime) + (options.TrustBoostDurationSeconds * TimeSpan.MillisecondsPerSecond)
            : 0;

    /// <summary>How many times the usual trust a draw brings now. Each purchase boosts those that follow it soon.</summary>
    public double GetTrustBoost(GoToGachaConfig? options, string? gachaId, long now) => now < GetTrustBoostEnd(options, gachaId) ? options!.TrustBoostMultiplier : 1;

    public class Offer
    {
        [SfcParameter("oid")] public string OfferID { get; set; } = "";
        [SfcParameter("boc")] public int BuyCount { get; set; }
        [SfcParameter("lbt")] public long LastBuyTime { get; set; }
        [SfcParameter("seen")] public bool Seen { get; set; }
        [SfcParameter("sof")] public List<Offer> SubOffers { get; set; } = [];
    }

    /// <summary>An offer that something the player did has triggered.</summary>
    public sealed class DynamicOffer : Offer
    {
        [SfcParameter("at")] public long ActivationTime { get; set; }

        /// <summary>How often it was triggered again; each time allows as many purchases as the first.</summary>
        [SfcParameter("dup")] public int DuplicationCount { get; set; }
    }

    public sealed class Gacha
    {
        [SfcParameter("id")] public string GachaID { get; set; } = "";
        [SfcParameter("pl")] public List<GachaPrice> PriceList { get; set; } = [];
    }

    /// <summary>How often a draw was paid in a currency, which the id names.</summary>
    public sealed class GachaPrice
    {
        [SfcParameter("id")] public string GachaPriceID { get; set; } = "";
        [SfcParameter("bc")] public int BuyCount { get; set; }
        [SfcParameter("lbt")] public long LastBuyTime { get; set; }
    }

    public sealed class PvpOffer
    {
        [SfcParameter("id")] public string Id { get; set; } = "";
        [SfcParameter("bc")] public int BuyCount { get; set; }
    }
}
