using Kelvar.Data;
using Zodireru.Mvc;
using Zodireru.Toolbox;

namespace Kelvar;

/// <content>What the player has bought and been offered.</content>
public sealed partial class PlayerModel
{
    private readonly List<string> _newOffers = [];
    private ShopStateData? _shopState;

    /// <summary>None before the first full state. A later state tells which offers have come up since the one before.</summary>
    public ShopStateData? ShopState
    {
        get => _shopState;
        set
        {
            if (_shopState is { } old && value != null)
            {
                _newOffers.AddRange(value.DynamicOffers.Where(offer => !IsAmong(old.DynamicOffers, offer)).Select(offer => offer.OfferID));
            }

            _shopState = value;
            ApplicationFacade.GetEventBus<ShopEventBus>().UpdateCooldowns.Invoke();
        }
    }

    /// <summary>The offers that came up since the last look. The caller gives the list back to the pool.</summary>
    public ListPool.List<string> ConsumeNewOffers()
    {
        var offers = ListPool.GetCopy(_newOffers);
        _newOffers.Clear();
        return offers;
    }

    /// <summary>None for an offer without an end.</summary>
    public TimeSpan? GetRemainingTime(IBannerableOffer offer) => offer switch
    {
        BannerableEvent special => special.RemainingTime,
        MultiOfferBannerableEvent several => several.RemainingTime,
        _ => null,
    };

    /// <summary>None for an offer without an end, and for one that hasn't come up or is over.</summary>
    public TimeSpan? GetRemainingTime(DynamicOfferData triggered)
    {
        if (triggered.Offer is not { HasCooldown: true } offer || ShopState?.DynamicOffers.Find(held => held.OfferID == offer.Id) is not { } active)
        {
            return null;
        }

        var remaining = active.ActivationTime + (offer.Cooldown * TimeModel.HoursToMs) - ApplicationFacade.GetModel<TimeModel>().ServerUnixMillisecondTimestamp;
        return remaining > 0 ? TimeSpan.FromMilliseconds(remaining) : null;
    }

    // An offer that comes up again keeps its id but not its time.
    private static bool IsAmong(List<ShopStateData.DynamicOffer> known, ShopStateData.DynamicOffer offer) =>
        known.Exists(other => other.OfferID == offer.OfferID && other.ActivationTime == offer.ActivationTime);
}
