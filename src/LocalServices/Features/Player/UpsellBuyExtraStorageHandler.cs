/*
 * Turns runes into extra room by working out how much is still for sale, refusing amounts outside
 * that range, taking the payment and only then raising the count kept in the player's capacity
 * state.
 */
using Kelvar.Data;

namespace Kelvar.LocalServices.Features;

/// <summary>Sells room for eggs or dragons for runes, up to the limit that the options name.</summary>
internal sealed class UpsellBuyExtraStorageHandler : PlayerCommandHandler<UpsellBuyExtraStorageRequest, UpsellBuyExtraStorageResponse>
{
    protected override UpsellBuyExtraStorageResponse Handle(UpsellBuyExtraStorageRequest request, Player player)
    {
        var (options, capacity) = (player.Content.Options, player.Game.CapacityState);
        // With a limit of 50 and 30 bought already, 20 are left, so a request for 21 is refused.
        var forSale = options.GetMaxExtraStorage(request.StorageType) - capacity.GetExtraStorage(request.StorageType);
        if (request.Amount <= 0 || request.Amount > forSale)
        {
            throw new CommandException($"{request.Amount} more room for \"{request.StorageType}\" can't be bought.", ErrorType.ShopNoSuchOffer);
        }

        player.Wallet.Spend(ResourceType.Rune, options.GetCostForExtraStorage(request.StorageType) * request.Amount, ErrorType.ShopNotEnoughRunes);
        // Any type but "egg" counts for the roster, so a further kind of storage needs its own
        // branch here.
        if (request.StorageType == "egg")
        {
            capacity.ExtraEggStorage += request.Amount;
        }
        else
        {
            capacity.ExtraRosterStorage += request.Amount;
        }

        return new UpsellBuyExtraStorageResponse { UpdatedResources = player.Game.Resources, CapacityStorage = capacity };
    }
}
