/*
 * Brings the models into a known state before the shop is shown. The player's purchases are reset
 * first, then the shop takes its sections from the database, and the template's arena offers are
 * laid over them last. SetupPlayer runs again on a rerun, so it has to replace what an earlier run
 * left behind.
 */
using Kelvar.Data;
using Kelvar.Engine;
using Kelvar.Shop;
using OmbrelNet.Framework;
using Zodireru.Mvc;
using Zodireru.Shop;
using Offer = Kelvar.Data.Offer;

namespace Kelvar;

/// <summary>Shows the shop to a player who has bought nothing, with the arena's offers that its template lists. Nothing can be bought.</summary>
public sealed partial class ShopTestHarness : SellingTestHarness<ShopView>
{
    [Authored] private PvpOffer[] _pvpData;
    [Authored] private PvpOffer[] _pvpFeaturesData;

    protected override void SetupPlayer()
    {
        // Both lists are checked before a model is touched, so an unknown reward stops the harness
        // with nothing half set up.
        if (_pvpData.Concat(_pvpFeaturesData).FirstOrDefault(offer => RewardsDatabase.Get().GetEntityByName(offer.RewardId) == null) is { } unknown)
        {
            throw new UserErrorException($"There is no reward \"{unknown.RewardId}\".");
        }

        var player = ApplicationFacade.GetModel<PlayerModel>();
        // Only the state of the direct chests is carried over from the old shop state.
        player.ShopState = new ShopStateData { DirectChestStateData = player.ShopState?.DirectChestStateData ?? new() };
        player.SubscriptionData = new SubscriptionData();
        (player.ArenaData.Private, player.ArenaData.Remote) = (new(), new());

        var shop = ApplicationFacade.GetModel<ShopModel>();
        shop.IsHarnessed = true;
        shop.SetSectionsFromDatabase();
        shop.BannerableOffers.Clear();
        shop.MiscOfferEvents = [];
        shop.MiscOffers = new SectionData { Id = shop.MiscOffers.Id, Offers = [.. _pvpData.Select(Offer.Convert)] };
        shop.FeaturedOffers = [.. _pvpFeaturesData.Select(Offer.Convert)];
    }
}
