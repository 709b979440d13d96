/*
 * Carries an arena offer from a live event into the game. The event wraps one offer, and that
 * offer holds its id, its price and the reward to sell. Its read-only properties reach through
 * nested objects that may be null, and IsValid decides whether the offer can be used.
 */
using Kelvar;
using Kelvar.Data;
using Ombrel.Brimlo;
using Ombrel.LiveOps.Serialization;
using OmbrelNet.Framework;

namespace Zodireru.Shop;

/// <summary>Schedules an offer of the arena's shop.</summary>
[TemplateType("90197DF5-D1E3-4CB4-B08F-D9F6B069369B")]
public sealed class PvpOfferEventV2 : BrimloEvent
{
    [WireName("obj"), Configurable] public PvpOfferBrimloObjectV2? PvpOffer { get; set; }

    [WireName("dummyField")] public bool mandatoryBrimloEventDefaultField { get; set; } = true;

    public override string GetDescription() => "This is a Brimlo PVP Offer Event";
}

/// <summary>An offer of the arena's shop as it is scheduled. It is paid in medals.</summary>
[TemplateType("BFDBABF2-E588-4EE7-8A71-3E8A4A5BAE3B")]
public sealed class PvpOfferBrimloObjectV2 : BrimloObject, ISelfValidating
{
    [WireName("uniqueId"), Configurable] public string? UniqueId { get; set; } = "";

    [WireName("exclusive"), Configurable] public bool IsExclusive { get; set; }

    [WireName("price"), Configurable] public PricePriorityObjectV2? Price { get; set; }

    [WireName("storeId"), Configurable] public RewardsDatabase.RewardsDatabaseReference? StoreId { get; set; }

    [WireName("priority"), Configurable] public int Priority { get; set; } = -1;

    public string? RewardId => StoreId?.Id;

    /// <summary>
    /// Without a price this is 0, and with an untouched price it is -1. Both mean that there is no
    /// limit, as only a number above 0 sets one.
    /// </summary>
    public int PurchaseLimit => Price?.BuyLimit ?? 0;

    /// <summary>
    /// A missing price also fails the last test, because null is not Medal.
    /// </summary>
    public bool IsValid(string? fallbackName) =>
        GenericValidator.IsValid(Price, fallbackName) && !string.IsNullOrEmpty(UniqueId) && StoreId != null && Price?.Currency == Currency.Medal;
}
