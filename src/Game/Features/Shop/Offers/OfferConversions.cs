/*
 * Turns the shop's working offers into the content's own Offer record, through static members
 * added to that type, where the type of the argument picks the overload of Convert. Special offers
 * and multi-offers first go through ConvertTerms, which copies what their common base class holds,
 * and then get their art, reward and count. A lockable offer is converted as the special offer
 * inside it and then given its lock. The PvP forms fill the record directly and look the reward's
 * guid up by name.
 */
using Kelvar;
using Kelvar.Data;
using ContentOffer = Kelvar.Data.Offer;

namespace Zodireru.Shop;

/// <summary>Makes the records that the shop shows and sells of the offers of live events.</summary>
public static class OfferConversions
{
    extension(ContentOffer)
    {
        /// <summary>None for an event without an offer.</summary>
        public static ContentOffer? Create(PvpOfferEventV2 source) => source.PvpOffer is not { Price: { } price } offer ? null : new()
        {
            Id = offer.UniqueId,
            Price = new() { Currency = (Kelvar.Data.Currency)price.Currency, Amount = price.Cost },
            Rewards = RewardsDatabase.Get().GetEntityByName(offer.RewardId)?.Guid ?? "",
            HasPurchaseLimit = true,
            PurchaseLimit = offer.PurchaseLimit,
            Exclusive = offer.IsExclusive,
        };

        // The reward's name becomes the Id as well. A name that the rewards database doesn't have
        // gives empty Rewards instead of an exception. A PurchaseLimit of 3 turns the limit on, 0
        // turns it off.
        public static ContentOffer Convert(PvpOffer source) => new()
        {
            Id = source.RewardId,
            Price = new() { Currency = (Kelvar.Data.Currency)source.Price.Currency, Amount = source.Price.Amount },
            Rewards = RewardsDatabase.Get().GetEntityByName(source.RewardId)?.Guid ?? "",
            HasPurchaseLimit = source.PurchaseLimit > 0,
            PurchaseLimit = source.PurchaseLimit,
            Exclusive = source.Exclusive,
        };

        public static ContentOffer Convert(SpecialOffer source)
        {
            var offer = ConvertTerms(source);
            offer.Art = source.Art;
            offer.Rewards = source.StoreId;
            offer.RewardCount = source.RewardCount;
            offer.ParentId = source.ParentId;
            return offer;
        }

        public static ContentOffer Convert(MultiOffer source)
        {
            var offer = ConvertTerms(source);
            (offer.Art, offer.Rewards) = (source.Art, source.StoreId);
            // Members that give 2, 3 and 1 rewards make 6 for the panel; without members the sum
            // is 0.
            offer.RewardCount = source.Offers.Sum(member => member.Offer.RewardCount);
            offer.SubOffers = [.. source.Offers.Select(ContentOffer.Convert)];
            // Has to come after SubOffers is filled. It overwrites the ParentId that each member
            // brought from its own source, so that members and panel agree on the id.
            offer.SubOffers.ForEach(member => member.ParentId = source.Id);
            return offer;
        }

        public static ContentOffer Convert(LockableOffer source)
        {
            var offer = ContentOffer.Convert(source.Offer);
            offer.Locked = source.Locked;
            return offer;
        }
    }

    /// <summary>
    /// The enums are cast by number, not by name, so both sides must keep the same numbers: a
    /// member renumbered on one side alone would turn into another currency or feature type without
    /// any error.
    /// </summary>
    private static ContentOffer ConvertTerms(Offer source) => new()
    {
        Id = source.Id,
        TitleId = source.Title,
        Price = new() { Currency = (Kelvar.Data.Currency)source.Price.Currency, Amount = source.Price.Amount },
        HasPurchaseLimit = source.HasPurchaseLimit,
        PurchaseLimit = source.PurchaseLimit,
        HasCooldown = source.HasCooldown,
        Cooldown = source.Cooldown,
        Tag = (int)source.Tags,
        ValueRating = source.Value,
        Featured = source.Featured,
        FeatureType = (Kelvar.Data.FeatureType)source.FeatureType,
        ResourceType = source.ResourceType,
        IconImage = source.IconImage,
        HideCards = source.HideCards,
        HideResources = source.HideResources,
    };
}
