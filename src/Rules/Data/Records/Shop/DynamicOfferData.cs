/*
 * Joins an offer to the condition that brings it up and to the details a condition can use, such
 * as level, node, dragon or rarities. Further offers are named by id, which links offers into a
 * graph.
 */
namespace Kelvar.Data;

/// <summary>An offer that appears when something happens.</summary>
[Record]
public partial class DynamicOfferData : IComponent
{
    [Field(1)] public partial string? Guid { get; set; }
    [Field(2)] public partial Offer? Offer { get; set; }
    [Field(3)] public partial OfferCondition Condition { get; set; }
    [Field(4), Refers(To.PlayerLevel)] public partial int Level { get; set; }
    [Field(5), Refers(To.Node)] public partial string? NodeId { get; set; }
    [Field(6), Refers(To.Dragon)] public partial string? DragonId { get; set; }
    [Field(7)] public partial DragonClass Color { get; set; }
    [Field(8)] public partial int Tier { get; set; }
    [Field(9)] public partial List<DragonRarity>? Rarities { get; set; }
    [Field(10)] public partial DragonSpecies Species { get; set; }
    /// <summary>
    /// This id and the next each name another triggered offer, one for a purchase and one for none.
    /// </summary>
    [Field(11), Refers(To.TriggeredOffer)] public partial string? BuyOfferId { get; set; }
    [Field(12), Refers(To.TriggeredOffer)] public partial string? NoBuyOfferId { get; set; }
    [Field(13)] public partial bool StartsGraph { get; set; }

    public void SetupFields()
    {
        // Creates the price too, so Offer.Price can be filled without a null check.
        Offer = new Offer { Price = new Price() };
        Rarities = [];
    }
}
