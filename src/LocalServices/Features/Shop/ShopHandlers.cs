using Kelvar.Data;

namespace Kelvar.LocalServices.Features;

internal sealed class BuyOfferHandler : PlayerCommandHandler<ShopBuyOfferRequest, ShopBuyOfferResponse>
{
    protected override ShopBuyOfferResponse Handle(ShopBuyOfferRequest request, Player player)
    {
        player.Shop.Restock();
        var rewards = player.Shop.Buy(request.OfferID, request.ParentOfferID);
        return new() { Rewards = rewards, ShopState = player.Shop.State, UpdatedResources = player.Game.Resources, TrustState = player.Game.TrustPoints };
    }
}

internal sealed class BuyChestHandler : PlayerCommandHandler<ShopBuyChestRequest, ShopBuyChestResponse>
{
    protected override ShopBuyChestResponse Handle(ShopBuyChestRequest request, Player player)
    {
        player.Shop.Restock();
        var rewards = player.Shop.Chests.Buy(request.ChestId);
        return new() { Rewards = rewards, ShopState = player.Shop.State, UpdatedResources = player.Game.Resources, TrustState = player.Game.TrustPoints };
    }
}

internal sealed class ResetBuyCountHandler : PlayerCommandHandler<ShopResetBuyCountRequest, ShopResetBuyCountResponse>
{
    protected override ShopResetBuyCountResponse Handle(ShopResetBuyCountRequest request, Player player)
    {
        player.Shop.Restock();
        player.Shop.ConfirmReset(request.OfferId);
        return new() { ShopState = player.Shop.State };
    }
}

/// <summary>Also how the game asks what time has done to the shop.</summary>
internal sealed class SeenOffersHandler : PlayerCommandHandler<ShopRegisterSeenOffersRequest, ShopRegisterSeenOffersResponse>
{
    protected override ShopRegisterSeenOffersResponse Handle(ShopRegisterSeenOffersRequest request, Player player)
    {
        player.Shop.Restock();
        player.Shop.MarkSeen([.. request.DynamicOffers, .. request.SpecialOffers]);
        return new() { ShopState = player.Shop.State };
    }
}

internal sealed class SeenChestsHandler : PlayerCommandHandler<ShopRegisterSeenChestsRequest, ShopRegisterSeenChestsResponse>
{
    protected override ShopRegisterSeenChestsResponse Handle(ShopRegisterSeenChestsRequest request, Player player)
    {
        player.Shop.Chests.MarkSeen();
        return new() { ShopState = player.Shop.State };
    }
}

internal sealed class RefreshChestsHandler : PlayerCommandHandler<ShopRefreshDirectChestsRequest, ShopRefreshDirectChestsResponse>
{
    protected override ShopRefreshDirectChestsResponse Handle(ShopRefreshDirectChestsRequest request, Player player)
    {
        player.Shop.Chests.Refresh();
        return new() { ShopState = player.Shop.State, UpdatedResources = player.Game.Resources };
    }
}

internal sealed class RefreshFeaturedHandler : PlayerCommandHandler<ShopRefreshFeaturedRequest, ShopRefreshFeaturedResponse>
{
    protected override ShopRefreshFeaturedResponse Handle(ShopRefreshFeaturedRequest request, Player player)
    {
        player.Shop.Arena.Refresh();
        return new() { ShopState = player.Shop.State, UpdatedResources = player.Game.Resources };
    }
}

/// <summary>Stands in for the advertisers of an offer wall: once a day they have a few runes.</summary>
internal sealed class OfferWallHandler : PlayerCommandHandler<VisitOfferWallRequest, VisitOfferWallResponse>
{
    private const string Gift = "offer_wall";

    protected override VisitOfferWallResponse Handle(VisitOfferWallRequest request, Player player)
    {
        var (ledger, today) = (player.State.Shop, player.Now / ShopCounter.Day);
        if (request.Collect && ledger.OfferWallDay < today)
        {
            ledger.OfferWallDay = today;
            player.Lessons.Keep(player.Rewards.Give(Gift));
            player.Tell(new GetPlayerResourcesEvent { Resources = player.Game.Resources });
        }

        var runes = player.Content.Rewards.SplitFlattenReward([Gift], player).Resources[ResourceType.Rune];
        return new() { Runes = runes, NextGiftTime = (ledger.OfferWallDay + 1) * ShopCounter.Day };
    }
}
