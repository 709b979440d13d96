using Kelvar.Data;

namespace Kelvar.LocalServices.Features;

/// <summary>
/// Offers that something the player has achieved brings up for a while. Only those that start a chain have a trigger; the others
/// follow one that was bought, or that ran out unbought.
/// </summary>
public sealed class TriggeredOffers(Player player)
{
    private List<ShopStateData.DynamicOffer> Active => player.Game.ShopState.DynamicOffers;

    private DynamicOffersDatabase Offers => player.Content.DynamicOffers;

    /// <summary>An offer that is still on begins its time anew, and can be bought once more.</summary>
    public void Activate(string? offerId)
    {
        if (Offers.GetOfferById(offerId) == null)
        {
            return;
        }

        if (Active.Find(entry => entry.OfferID == offerId) is { } entry)
        {
            entry.ActivationTime = player.Now;
            entry.DuplicationCount++;
            entry.Seen = false;
        }
        else
        {
            Active.Add(new() { OfferID = offerId!, ActivationTime = player.Now });
        }
    }

    public void Expire()
    {
        foreach (var entry in Active.ToList())
        {
            var triggered = Offers.GetOfferById(entry.OfferID);
            if (triggered == null || player.Now >= entry.ActivationTime + Ware.Of(triggered.Offer!).Cooldown)
            {
                Active.Remove(entry);
                Activate(entry.BuyCount == 0 ? triggered?.NoBuyOfferId : null);
            }
        }
    }

    /// <summary>Brings up the offers for what the player has achieved meanwhile.</summary>
    internal void TriggerSince(Headway before)
    {
        foreach (var feat in Headway.Of(player).Since(before, player))
        {
            Expire();
            foreach (var triggered in Offers.AllOffers.Where(offer => offer.StartsGraph && feat.Meets(offer)))
            {
                Activate(triggered.Offer!.Id);
            }
        }
    }

    /// <summary>Counts a purchase. None for an offer that isn't on.</summary>
    internal Ware? Take(string offerId)
    {
        if (Active.Find(entry => entry.OfferID == offerId) is not { } entry || Offers.GetOfferById(offerId) is not { } triggered)
        {
            return null;
        }

        var ware = Ware.Of(triggered.Offer!);
        entry.BuyCount++;
        entry.LastBuyTime = player.Now;
        entry.Seen = true;
        if (ware.IsSoldOut(entry.BuyCount / (entry.DuplicationCount + 1)))
        {
            Active.Remove(entry);
            Activate(triggered.BuyOfferId);
        }

        return ware;
    }
}
